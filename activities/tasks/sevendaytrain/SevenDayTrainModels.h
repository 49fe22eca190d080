#pragma once
// What the server sends about "Training Camp".

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/ActivityInfo.h"

namespace SevenDayTrain {

class ActivitySevenDayTrainDataCom : public DefaultSkinActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    // The best of the box; its window shows the first.
    const ItemPresenterInfoList& RewardInfoList() { return mRewards.Get(); }

    bool HaveReward = false;            // something can be claimed
    int32_t RewardGetLimitTime = 0;     // seconds at the event's end in which only the box can be claimed
    int32_t BoxId = 0, ExchangeId = 0;  // item ids: the box, and what it can be exchanged for; below 1: none

private:
    LazyRewards mRewards;
};

struct TaskRewardInfo : ActivityTask {
    enum TaskStatus { Claimed = 2, Claimable = 1, Running = 0, Expired = -1, ClaimedAndOver = -2 };

    void ParseFrom(const SFSObject& data) override;
    void Go() const override;
    void OnTaskOverdue() { Status = Status == Claimed || Status == ClaimedAndOver ? ClaimedAndOver : Expired; }

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(TotalNum); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    int32_t TaskId = 0, CurNum = 0, TotalNum = 0;
    int32_t N = 0;          // nobody reads it
    int32_t JumpType = 0;   // an ActivitySevendayTrainGotoType
    std::string SubjectId;  // what the task is about, such as a building or an event; may be empty
    int32_t Status = Running;
    ItemPresenterInfoList RewardInfoList;
};

struct TaskDayRewardInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override { data.Take("task_info", TaskInfos).Take("day", Day); }

    int32_t Day = 0;
    RefList<TaskRewardInfo> TaskInfos;
};

// The tabs of a day, with their titles and the ids of their tasks.
struct TaskDisplayInfo : ISFSModel {
    static constexpr size_t Tabs = 3;

    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    std::array<std::string, Tabs> Titles;
    std::array<std::vector<int32_t>, Tabs> Tasks;
};

struct ActivitySevenDayTrainModel : ISFSModel {
    enum BoxState { BoxClaimable = 1, BoxClaimed = 2 };

    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;
    void OnTasksOverdue();
    RefList<TaskRewardInfo> TasksOf(size_t day, size_t tab) const;
    bool HasReward(size_t day) const;
    bool HasReward(size_t day, size_t tab) const;

    int32_t CountTime = 0;  // seconds; nobody reads it, nor MaxDay
    int32_t MaxDay = 0;
    int32_t CurBoxNum = 0, MaxBoxNum = 0;
    int32_t CanReward = 0;                             // a BoxState, or neither
    RefList<TaskDayRewardInfo> TaskDayRewardInfoList;  // the days that have begun
    RefList<TaskDisplayInfo> TaskDisplayeInfoList;     // by day
};

}  // namespace SevenDayTrain
