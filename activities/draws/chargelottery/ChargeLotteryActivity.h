#pragma once
// "Charge Lottery", a board of rewards: a pack unlocks a draw, and after it he removes one of the other rewards, until
// the board is used up.

#include "activities/framework/GameActivity.h"

namespace ChargeLottery {

struct LotteryItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string ID;
    Ref<ItemPresenterInfo> Reward;
    int32_t State = 0;  // of a ChargeLotteryItem
};

struct ChargeLotteryPanelModel : ISFSModel {
    enum PanelState : int32_t { Charge = 0, Lottery = 1, Remove = 2, Reset = 3 };

    void ParseFrom(const SFSObject& data) override;
    int32_t DrawnIndex() const;  // -1: none

    PanelState CurrentState = Charge;
    bool IsDiscount = false;
    int32_t ResetPrice = 0;           // gold; below 1 it is free
    std::string ChargeID, ChargeID2;  // packs: the one that unlocks a draw, and the one with its old price
    RefList<LotteryItemModel> LotteryItems;
    std::string GetItemID;  // just drawn
};

class ChargeLotteryActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    Ref<ChargeLotteryPanelModel> Panel;    // none until it is asked for
    Subject<> PanelChanged;                // also when a request for it was refused
    Subject<ItemPresenterInfoList> Drawn;  // what he has got; nothing when the draw was refused

    void SendGetCommand();
    void Draw();
    void Remove(const std::string& id) { SendOperateCommand(ChargeLotteryPanelModel::Remove, id); }
    void Reset() { SendOperateCommand(ChargeLotteryPanelModel::Reset, ""); }

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    Command OperateRequest(ChargeLotteryPanelModel::PanelState operate, const std::string& id);
    void SendOperateCommand(ChargeLotteryPanelModel::PanelState operate, const std::string& id);
    void OnData(const SFSObject& reply);

    ItemPresenterInfoList mGot;  // by a draw, until its request has ended
};

}  // namespace ChargeLottery
