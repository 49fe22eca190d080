#pragma once
// "Wheel of Luck", a daily one. The server decides each draw; its reward is booked once, when the wheel has stopped or
// its page has closed.

#include "activities/framework/GameActivity.h"

class HeroCardInfo;

namespace SignInLottery {

struct ActivitySignInLotteryModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Pos = 0;              // on the wheel, 1 to 12
    Ref<ItemPresenterInfo> Info;  // none: a star
};

class ActivitySignInLotteryActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivitySignInLotteryModel> RewardList;
    ReactiveProperty<int32_t> LotteryCount;  // draws that are left
    int64_t ST = 0, ET = 0;                  // the event's start and end, in world seconds
    int32_t StarNum = 0, Ultra = 0;          // Ultra: great prizes that he has won
    int32_t RewardId = 0;                    // where the last draw stops
    Ref<HeroCardInfo> HeroInfo;
    Subject<> WheelChanged;

    void ShowView();
    void SendGetDataCmd();
    void SendLotteryCmd();
    bool IsWheelKnown() const { return mIsWheelKnown; }
    bool IsDrawing() const { return mIsDrawing; }            // the server hasn't answered yet
    bool HasResult() const { return bool(mLotteryResult); }  // that hasn't been taken
    void DoLotteryResult();                                  // takes it: the rewards are booked, and fly to him

private:
    Callback<SFSObject> OnRegisterPushInitExtDataHandler() override;
    void ParseInitData(const SFSObject& data);
    void ParseFrom(const SFSObject& data);
    void TakeHero(const SFSObject& featured);
    void OnDrawn(const SFSObject& reply);

    std::string mDrawToken;  // is sent back to the server with each draw
    SFSObject mLotteryResult = nullptr;
    Weak<UIItem> mWheel;
    bool mIsWheelKnown = false;  // RewardList doesn't tell: the reply to a draw may come without the rewards
    bool mIsDrawing = false;
};

}  // namespace SignInLottery
