#pragma once
// "Daily Sign-in": a reward for each day on which he signs, and boxes for so many days. The board lasts until the month
// ends. Its second tab is the paid one (DeluxeCheckInActivity.h).

#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

namespace MonthCheckIn {

struct MonthCheckInInfoModel : ISFSModel {
    struct Box {
        int32_t Day = 0;
        ItemPresenterInfoList Rewards;
    };

    void ParseFrom(const SFSObject& data) override;
    void ParseExtraRewardLog(const SFSObject& data);
    bool IsGotExtraReward(int32_t day) const;
    bool CanSign(int32_t day) const;
    bool IsSigned(int32_t day) const { return day <= CurrentDay && !CanSign(day); }
    void Reset();

    int32_t CurrentDay = 0;                                       // days signed this month
    int32_t DoubleTimes = 0;                                      // shown in the tip
    int32_t IsValid = 0;                                          // 0: he may sign today
    int32_t IsVipValid = 0;                                       // 1: then it is the last signed day again
    OrderedMap<int32_t, Ref<ItemPresenterInfo>> DictLoginReward;  // by the days
    std::vector<Box> DictExtraReward;
    std::vector<int32_t> ListExtraRewardLog;  // the days whose box he has
    int32_t HeroSpecId = 0;                   // on the poster: the board's first hero
};

// Its end is the month's, whatever the event's own element says.
class MonthCheckInActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

class MonthCheckInActivity : public GameActivity<MonthCheckInActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<MonthCheckInInfoModel> Model = Make<MonthCheckInInfoModel>();
    Subject<> ModelChanged;

    void SendMonthSignInInfoCommand(bool isAwaited = false);  // by the page, which has nothing to show yet
    void SendMonthSignInRewardCommand();
    void SendMonthSignInExtraRewardCommand(int32_t day);

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnLoginRequestReply(const SFSObject& reply) override;

private:
    void OnAllSystemInitEnd() override;
    EnumActivityState GetCustomizedState() override;
    void CheckMonth(int64_t now);
    void TickSecondJob(int64_t now);
    bool CanGetReward();

    bool mShowTipFlag = true;  // until he has seen the page
    int64_t mAskAt = 0;        // for the next day
};

}  // namespace MonthCheckIn
