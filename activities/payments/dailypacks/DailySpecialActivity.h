#pragma once
// "Daily Special": a few packs that can be bought so many times a day, and a free box beside them.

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
    bool HasGetReward = false;  // today's box
};

class DailySpecialActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityDailySpecialModel> Model;  // none until the server has told of it
    Subject<> ModelChanged;

    void SendUserDailySpecialOpenCommand();
    void SendUserDailySpecialRewardCommand();

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnLoginRequestReply(const SFSObject& reply) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace DailyPacks
