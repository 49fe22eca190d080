#pragma once
// "Daily Sign-in": a reward for each day on which he signs in, and boxes for a number of days. The board lasts until
// the end of the month. The second tab is the paid sign-in (DeluxeCheckInActivity.h).

#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

namespace MonthCheckIn {

struct MonthCheckInInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    void ParseExtraRewardLog(const SFSObject& data);
    bool IsGotExtraReward(int32_t day) const;
    bool CanSignToday() const { return IsValid == 0; }
    bool CanSign(int32_t day) const;
    bool IsSigned(int32_t day) const { return day <= CurrentDay && !CanSign(day); }
    void Reset();

    int32_t CurrentDay = 0;   // days with a sign-in this month
    int32_t DoubleTimes = 0;  // doubled rewards left, for the tip; our server sends 0
    int32_t IsValid = 0;      // 0 while he can sign in today
    int32_t IsVipValid = 0;   // 1: he can sign in for the last day once more
    OrderedMap<int32_t, Ref<ItemPresenterInfo>> DictLoginReward;  // by day
    OrderedMap<int32_t, ItemPresenterInfoList> DictExtraReward;   // the boxes, by day
    std::vector<int32_t> ListExtraRewardLog;                      // days whose box he has claimed
    int32_t HeroSpecId = 0;                                       // on the poster
};

// The end is that of the month, whatever the event's data say.
class MonthCheckInActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
};

class MonthCheckInActivity : public GameActivity<MonthCheckInActivityInfo> {
public:
    using GameActivity::GameActivity;

    const Ref<MonthCheckInInfoModel> Model = Make<MonthCheckInInfoModel>();
    Subject<> ModelChanged;

    void SendMonthSignInInfoCommand();
    bool IsOutdated() const { return mIsOutdated; }       // the board may lack a day or a claim
    void SendMonthSignInRewardCommand();                  // signs in for today
    void SendMonthSignInExtraRewardCommand(int32_t day);  // claims that day's box

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void OnLoginRequestReply(const SFSObject& reply);

private:
    void OnAllSystemInitEnd() override;
    void OnNewDay() override;
    EnumActivityState GetCustomizedState() override;
    void BeginMonthIfOver(int64_t now);
    void OnSecond(int64_t now);
    bool CanGetReward();

    bool mIsUnseenToday = true;  // he hasn't seen the page today
    bool mIsOutdated = false;
};

}  // namespace MonthCheckIn
