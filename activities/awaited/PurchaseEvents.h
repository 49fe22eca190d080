#pragma once
// What others need of the events around purchases, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "app/localization/Lang.h"
#include "engine/core/Unbuilt.h"
#include "foundation/utils/time/TimeHelper.h"

class PlayerQianDaoActivity : public GameActivity<DefaultActivityInfo> {
public:
    void ParseNewPlayerRewardInfo(const SFSObject& data) override { Unbuilt(); }
};

class RushGiftActivity : public GameActivity<DefaultActivityInfo> {
public:
    int64_t RewardTime() const { return Unbuilt(); }
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override {
        const int64_t untilReward = RewardTime() - TimeHelper::GetWorldTimestampInSec();
        format = Lang::GetString(untilReward > 0 ? 163647 : 163648);
        if (untilReward > 0) seconds = untilReward;
    }
};

struct ResponsiveHouseRewardModel : Counted {
    enum Currency : int32_t { Gold = 0, VoucherCoins = 1 };

    std::string Id;
    Currency TypeEnum = Gold;
    int32_t Price = 0, DiscountPrice = 0, FinalPrice = 0;
    ReactiveProperty<int32_t> ItemCostCount;  // of the discount's item
    int32_t LeftTime = 0;                     // purchases
    ItemPresenterInfoList Rewards;
};

class ResponsiveHouseActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    struct {
        ReactiveProperty<int32_t> ItemId;  // that buys a discount
    } Provider;

    void SelectViewTab(int32_t index) { Unbuilt(); }
    void SendRewardDiscountCmd(const std::string& id) { Unbuilt(); }
    void SendGetRewardCmd(const std::string& id) { Unbuilt(); }
};

namespace Christmas2020PrivilegeSpec {
// Per cent that a piece of a plane's series gives more while the event runs.
inline float CalculateEquipExtraValue(int32_t equipId) { return Unbuilt(); }
}  // namespace Christmas2020PrivilegeSpec
