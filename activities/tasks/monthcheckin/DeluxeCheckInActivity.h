#pragma once
// "Deluxe Sign-in", the paid sign-in, the second tab of the month's: whoever buys has a reward a day. The shop sells;
// this only claims.

#include "activities/framework/GameActivity.h"

namespace MonthCheckIn {

struct SignInBoardModel : ISFSModel {
    enum { Claimable = 1, Claimed = 2, ToBeBought = 3, Later = 4 };

    void ParseFrom(const SFSObject& data) override;

    std::string Rid;  // what is claimed
    int32_t Status = 0;
    ItemPresenterInfoList Rewards;
};

class DeluxeCheckInActivityInfo : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    bool ShowRedTip = false;  // only the server changes it
};

class DeluxeCheckInActivity : public GameActivity<DeluxeCheckInActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<SignInBoardModel> SignInBoards;
    int64_t TodayEndTime = 0;  // world seconds
    std::string ProductId;     // whose price is shown
    Subject<> BoardChanged;

    void SendDeluxeSignInInfoCommand();
    void SendDeluxeSignInRewardCommand(const SignInBoardModel& day);
    static bool ShowsRedTip();

    std::string GetTipStr() override;

private:
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void ParseFrom(const SFSObject& data);
};

}  // namespace MonthCheckIn
