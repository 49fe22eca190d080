#pragma once
// "Daily Special": a few packs with a daily limit of purchases, and a free box.

#include "activities/framework/GameActivity.h"

struct PackOffer;

namespace DailyPacks {

struct ActivityDailySpecialRewardBoxInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("type", Type).Take("value", Value); }

    int32_t Type = 0, Value = 0;
};

struct ActivityDailySpecialRewardInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsSoldOut() const { return CurrentCount >= TotalCount; }

    std::string ExchangeId;                    // of the pack
    int32_t TotalCount = 0, CurrentCount = 0;  // purchases today
    int32_t RewardIndex = 0;                   // nobody reads it
};

struct ActivityDailySpecialModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    RefList<ActivityDailySpecialRewardBoxInfo> Rs;  // what the free box contains
    RefList<ActivityDailySpecialRewardInfo> RewardInfoList;
    bool HasGetReward = false;  // he has claimed today's box
};

class DailySpecialActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityDailySpecialModel> Model;  // null until the server has sent it
    Subject<> ModelChanged;

    void SendUserDailySpecialOpenCommand();    // opens nothing: requests Model
    void SendUserDailySpecialRewardCommand();  // opens the free box
    void ProcessBuyGift(const ActivityDailySpecialRewardInfo& gift, const PackOffer& offer);  // begins the payment

    void OnLoginRequestReply(const SFSObject& reply);
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnResponseBuyExchangeItem(bool isDelivered);
};

}  // namespace DailyPacks
