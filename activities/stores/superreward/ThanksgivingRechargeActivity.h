#pragma once
// "Super Rewards": he exchanges cards for rewards, each with a limit.

#include "activities/common/stores/ExchangeRow.h"
#include "activities/framework/GameActivity.h"
#include "config/types/ItemIds.h"

namespace SuperReward {

struct SuperRewardInfo : ExchangeOffer, ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0, NeedCards = 0;
    int32_t Sold = 0, Limit = 0;  // exchanges: made, and allowed in all (below 1: any number)
};

class ThanksgivingRechargeActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    static constexpr int32_t CostItemId = ItemIds::RewardCard;  // the card
    RefList<SuperRewardInfo> SuperRewardList;
    Subject<> ModelChanged;

    void SendNewThanksgivingRechargeGetDataCommand();
    void SendNewThanksgivingRechargeExchangeCommand(const SuperRewardInfo& row);
    void SaveInfo();  // which rows he wants to be reminded of

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void OnAllSystemInitEnd() override;
    void OnUnlockByMainCityLevel() override;

private:
    void OnData(const SFSObject& reply);
    void RefreshRedPoint();
};

}  // namespace SuperReward
