#pragma once
// "Welcome Gifts": a reward for each of the first seven days on which a new player signs in.
//
// The small event to copy. Only new players have it, and it has no times. In an event with times:
// - GetCustomizedState goes, and the page shows the time left with an ActivityCommonTimeNode, as the bounties' does.
// - ParseNewPlayerRewardInfo and OnNewDay go: the page asks for the data when it opens, and with AskEachDay after each
//   midnight (activities/common/AskForNext.h): Request("x.info").Loading().Send({this, &X::OnData});
// - TellToComeTomorrow and GoesOnTomorrow, in the same header, know that nothing comes after the last day.
// - devserver/features/activities/ActivityHandlers.h shows the game server's side.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace PlayerQianDao {

struct ActivityPlayerQianDaoRewardInfoModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override { return ""; }
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    int32_t Day = 0;
    ItemPresenterInfoList RewardInfoList;
    // ---- copies of the panel's, which decide whether he can claim it ----
    bool TodayHasGot = false;
    int32_t HasGotTotalDays = 0;
};

struct ActivityPlayerQianDaoModel {
    void ParseFrom(const SFSObject& data);
    void BeginDay();
    bool IsOver() const;  // also true before the first data
    bool CanClaim() const { return !IsOver() && !TodayHasGot; }

    bool TodayHasGot = false;
    int32_t HasGotTotalDays = 0;
    RefList<ActivityPlayerQianDaoRewardInfoModel> RewardInfoList;

private:
    void UpdateRewards();
};

class PlayerQianDaoActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    ActivityPlayerQianDaoModel Model;
    Subject<> RefreshModel;

    void SendNewPlayerRewardCommand();

    std::string GetTipStr() override;
    void ParseNewPlayerRewardInfo(const SFSObject& data) override;

private:
    void TellChanged();
    void OnNewDay() override;
    EnumActivityState GetCustomizedState() override;
};

}  // namespace PlayerQianDao
