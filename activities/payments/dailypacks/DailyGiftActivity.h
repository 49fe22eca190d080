#pragma once
// "Daily Packs": one or several packs a day. Buying one allows him to claim its gift.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace DailyPacks {

struct ActivityDailyGiftRewardItemData : ISFSModel, IActivityRewardItemDataAdapter {
    enum DailyGiftRewardStatus : int32_t { NotAchieve = 0, CanGet = 1, HasGet = 2 };

    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override;
    std::string AdapterProgressDesc() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    std::string ExchangeItemId, RewardId;  // the pack's id, and the id for the claim
    DailyGiftRewardStatus Status = NotAchieve;
    float Target = 0;
    bool IsRMB = false;  // sold in yuan: other words stand around the price
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityDailyGiftModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CheckHasReward() const;

    RefList<ActivityDailyGiftRewardItemData> RewardItemDataList;
};

class DailyGiftActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityDailyGiftModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    void SendActivityDailyGiftInfoCommand();
    void SendActivityDailyGiftRwdCommand(const std::string& rewardId);

    std::string GetTipStr() override;
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    EnumActivityState GetCustomizedState() override;
    void OnData(const SFSObject& reply);
};

}  // namespace DailyPacks
