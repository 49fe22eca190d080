#pragma once
// "Welcome Gifts": a reward for each of the first seven days on which a new player signs in ("QianDao").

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
    void ParseNewPlayerRewardInfo(const SFSObject& data);

private:
    void TellChanged();
    void OnNewDay() override;
    EnumActivityState GetCustomizedState() override;
};

}  // namespace PlayerQianDao
