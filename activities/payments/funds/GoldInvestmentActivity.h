#pragma once
// "Gold Investment": a pack that pays back day by day.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace Funds {

struct ActivityGoldInvestmentItemData : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;
    bool CanReceive() const { return !HasRecieved && CurCount >= TargetCount; }

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(TargetCount); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    bool IsActive = false, IsBought = false;
    bool HasRecieved = false;
    int32_t CurCount = 0;     // days
    int32_t TargetCount = 0;  // days; also identifies the row in a claim
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityGoldInvestmentModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CheckHasReward() const;

    std::string ExchangeId;                   // of the pack
    bool IsActive = false, IsBought = false;  // it pays out now; it has paid out, and isn't sold again
    RefList<ActivityGoldInvestmentItemData> RewardItemList;
};

class GoldInvestmentActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityGoldInvestmentModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    void SendActivityInvestmentInfoCommand();
    void SendActivityInvestmentRewardCommand(int32_t targetCount);

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace Funds
