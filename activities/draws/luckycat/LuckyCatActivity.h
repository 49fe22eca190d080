#pragma once
// "Lucky Cat": it is fed with gold a few times, and gives some back. A month card brings further feeds.

#include "activities/framework/GameActivity.h"

namespace LuckyCat {

struct LuckyCatInfoModel : ISFSModel {
    int32_t TotalTimes = 0, BonusTimes = 0;  // feeds, and those that a month card adds
    int32_t LeftTimes = 0;                   // feeds made, not those that are left
    int32_t FeedGold = 0, MaxGold = 0;       // what a feed costs, and the most that it may give back
    double ReturnMin = 0, ReturnMax = 0;     // nobody reads these

    void ParseFrom(const SFSObject& data) override;
    int32_t FeedsAllowed(bool hasMonthCard) const { return TotalTimes + (hasMonthCard ? BonusTimes : 0); }
    bool IsFeedMaxTimes() const { return LeftTimes >= FeedsAllowed(/*hasMonthCard=*/true); }
};

class LuckyCatActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<LuckyCatInfoModel> InfoModel;  // none before the first reply

    void SendPlutusCatInfoCommand(Callback<> onDone);
    void SendPlutusCatFeedCommand(Callback<SFSObject> onDone);

    void OnAllSystemInitEnd() override;
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void ReadModel(const SFSObject& data);

    bool mHasSeenPage = false;
};

}  // namespace LuckyCat
