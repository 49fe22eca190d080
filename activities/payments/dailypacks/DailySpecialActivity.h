#pragma once
// "Daily Special": a few packs with a daily limit of purchases, and a free box.

#include "activities/framework/GameActivity.h"

namespace DailyPacks {

struct ActivityDailySpecialRewardInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsSoldOut() const { return CurrentCount >= TotalCount; }

    std::string ExchangeId;                    // of the pack
    int32_t TotalCount = 0, CurrentCount = 0;  // purchases today
};

struct ActivityDailySpecialModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    RefList<ActivityDailySpecialRewardInfo> RewardInfoList;
    bool HasGetReward = false;  // he has claimed today's box
};

class DailySpecialActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityDailySpecialModel> Model;  // null until the server has sent it
    Subject<> ModelChanged;

    void SendUserDailySpecialOpenCommand();
    void SendUserDailySpecialRewardCommand();

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnLoginRequestReply(const SFSObject& reply) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace DailyPacks
