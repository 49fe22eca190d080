#pragma once
// "Deluxe Sign-in": the paid sign-in, which is the second tab of the daily one. It isn't sold itself: any pack that the
// player pays for while the event runs opens it. Then he claims a reward a day.

#include "activities/framework/GameActivity.h"

namespace MonthCheckIn {

struct SignInBoardModel : ISFSModel {
    enum { Claimable = 1, Claimed = 2, ToBeBought = 3, Later = 4 };

    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    std::string Tid;  // nobody reads it
    std::string Rid;  // id of the reward: sent as a text, but claimed as a number
    int32_t Status = 0;
    ItemPresenterInfoList Rewards;
};

class DeluxeCheckInActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    ReactiveProperty<bool> ShowRedTip;  // only the server changes it; the daily sign-in and this one's tab show it
};

class DeluxeCheckInActivity : public GameActivity<DeluxeCheckInActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<SignInBoardModel> SignInBoards;
    int64_t TodayEndTime = 0;  // world seconds
    std::string ProductId;     // the product whose price is shown
    double CurDollar = 0, TotalDollar = 0;
    Subject<> BoardChanged;

    void SendDeluxeSignInInfoCommand();
    void SendDeluxeSignInRewardCommand(const SignInBoardModel& day);
    static bool ShowsRedTip();  // only while the event runs: then it has its tab

    std::string GetTipStr() override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { element.Take("bulb", Info.ShowRedTip); }

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void ParseFrom(const SFSObject& data);
};

}  // namespace MonthCheckIn
