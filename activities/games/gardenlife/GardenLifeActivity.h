#pragma once
// "Garden": pages of closed cells that he opens with vouchers, one that he picks or some at random. What grows there is
// exchanged in the event's shop.

#include "activities/common/stores/ExchangeRow.h"
#include "activities/framework/GameActivity.h"

namespace GardenLife {

struct GardenLifeCellModel : ISFSModel {
    int32_t Pos = 0, Color = 0;  // Color: the number of its picture
    bool Open = false;
    bool Self = false;  // by him; all players of the kingdom open the same cells
    bool BigReward = false;
    ItemPresenterInfoList Rewards;

    void ParseFrom(const SFSObject& data) override;
};

struct GardenLifeRewardModel : ExchangeOffer, ISFSModel {
    std::string Id;
    int32_t State = 0;  // nobody reads it
    bool Tip = false;   // he wants to be reminded of it, as the server last saved it

    void ParseFrom(const SFSObject& data) override;
};

class GardenLifeModel : public DefaultActivityInfo {
public:
    int32_t CurNum = 0, TotalNum = 0;        // cells that he has opened, and may open
    int32_t OneNeedNum = 0, TenNeedNum = 0;  // prices of one cell and of ten, in vouchers (ToyPoints)
    int32_t CurPage = 1, MaxPage = 1, Round = 0;
    RefList<GardenLifeCellModel> CellList;
    RefList<GardenLifeRewardModel> ExchangeList;
    std::vector<std::string> ExchangeIdList;  // what the shop takes
    ItemPresenterInfoList RewardList;         // of the page
    std::string MustGetItemId;                // quoted in the event's rules

    void ParseFrom(const SFSObject& data) override;
    bool CanOpen() const { return CurNum < TotalNum; }
    bool HasBoxUnopen() const;
    bool HasShowTip() const;
    bool IsExchangeItem(const ItemPresenterInfo& item) const;

private:
    void TakeRound(int32_t round);

    int32_t mRoundPage = 1;  // the page to which Round belongs: each page has rounds of its own
};

class GardenLifeActivity : public GameActivity<GardenLifeModel> {
public:
    using GameActivity::GameActivity;

    Subject<> Changed;  // after each reply, and when a reminder was refused

    void SendPanelCmd(int32_t page);
    void SendAppointCmd(const GardenLifeCellModel& cell);  // opens the one that he has picked
    void SendRandomCmd(int32_t times);                     // opens so many
    void SendExchangePanelCmd();
    void SendTipCmd(const Ref<GardenLifeRewardModel>& offer);  // saves his reminder
    void SendExchangeCmd(const GardenLifeRewardModel& offer);

    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    std::string GetTipStr() override;

private:
    void OnReply(const SFSObject& reply);
    void OnOpened(const SFSObject& reply);
};

}  // namespace GardenLife
