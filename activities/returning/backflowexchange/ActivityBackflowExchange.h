#pragma once
// "Star Exchange": returning players exchange their stars for packs. Each has fixed rewards, and one that they choose.

#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"

namespace BackflowExchange {

struct ActivityBackflowExchangeSingleRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t SelectId = 0;
    bool IsPicked = false;
    Ref<ItemPresenterInfo> Info;
};

struct ActivityBackflowExchangeRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    int32_t HasExchangeCount = 0, TotalExchangeCount = 0;  // exchanges that he has made, and may make
    RefList<ActivityBackflowExchangeSingleRewardModel> Selects;
    ItemPresenterInfoList FixedReward;
    ItemPrice Cost;

    int32_t Left() const { return std::max(TotalExchangeCount - HasExchangeCount, 0); }
    bool CanExchange() const { return Left() > 0 && Cost.IsHeld(); }
    Ptr<ActivityBackflowExchangeSingleRewardModel> GetSelectedReward() const;
    void SetSelected(int32_t selectId);  // valid until the server sends the packs again
    std::string GetSpriteName() const;
    std::string GetNameKey() const;
};

class ActivityBackflowExchange : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static constexpr int32_t CurrencyId = 213726;
    RefList<ActivityBackflowExchangeRewardModel> Models;
    Subject<> ModelsChanged;

    void CmdGetPanel();
    void CmdReward(const ActivityBackflowExchangeRewardModel& pack, int32_t selectId);  // exchanges stars for the pack

    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace BackflowExchange
