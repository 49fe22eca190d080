#pragma once
// "Online Rewards": rewards for being online. A switch of the server chooses between two forms: milestones for the day,
// or one cargo after the other.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace TimeRwd {

struct TimeRwdModel : ISFSModel, IActivityRewardItemDataAdapter {
    enum { Claimable = 0, Claimed = 3 };  // 1 and 2: not yet

    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardList; }

    std::string Id;
    int32_t Status = Claimable;
    int64_t TargetTime = 0;  // minutes
    ItemPresenterInfoList RewardList;
};

class TimeRwdOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    std::string RewardInfo;                // the cargo: "goods,200201,2"
    int32_t MultiTimes = 0, MultiPer = 0;  // the cargo's multiplier, as the server applies it
    int64_t Multi = 0;
    int64_t NextRewardTime = -1;  // in both forms; world seconds; -1: not told yet
    RefList<TimeRwdModel> Milestones;
    Subject<> PanelChanged, CargoClaimed;

    void ParseData(const SFSObject& data);
    bool IsCanReward() const;
    int64_t OnlineTime() const;  // seconds online today; 0: not asked yet; below 0: a live server may not know it
    void ShortCutClick();

    void SendTimeRwdCommand();  // claims the cargo
    void SendGetPanelInfoCmd();
    void SendReward(const TimeRwdModel& milestone);

private:
    void OnParseInitData(const SFSObject& data) override;
    void OnRenewInitData(const SFSObject& data) override { OnParseInitData(data); }
    void TakePanel(const SFSObject& reply);
    void RemindOfCargo();

    int64_t mOnlineTime = 0;  // seconds, at the time of the last reply
    int64_t mToldAt = 0;      // world seconds: time of that reply
};

}  // namespace TimeRwd
