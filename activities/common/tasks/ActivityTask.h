#pragma once
// The tasks of events. A model says what its row shows and where it is done; the list does the rest:
//
//   mTasks->SetUp(*mActivity, ClaimOrGo<GoalTaskModel>({mActivity, &MazeActivity::SendGetReward}));
//   mTasks->ShowTasks(ClaimableFirst(model.Tasks));        void SendGetReward(const GoalTaskModel& task);

#include "activities/framework/views/ActivityRewardItem.h"
#include "net/data/SFSObject.h"

enum class ActivitySevendayTrainGotoType : int32_t;  // progression/quests/jumps/ActivityTaskTypes.h

struct ActivityTask : ISFSModel, IActivityRewardItemDataAdapter {
    bool CanReceive() const { return AdapterStatusType() == EnumActivityRewardItemStatusType::GetType; }
    virtual void Go() const = 0;  // closes all windows and goes to where it is done
};

// For tasks with the id of a jump. If there is no way there, the windows stay.
void GoToTask(int32_t jumpId, int32_t param = 0);
// For tasks that state their kind. Without a way there, he still gets to the main screen.
void GoToTaskOfType(ActivitySevendayTrainGotoType type, std::vector<std::string> params = {});

// What the button of a row does.
template <class TASK>
Callback<Ref<IActivityRewardItemDataAdapter>> ClaimOrGo(Callback<const TASK&> claim) {
    return [claim](const Ref<IActivityRewardItemDataAdapter>& row) {
        const Ref<TASK> task = Cast<TASK>(row);
        if (task->CanReceive())
            claim(*task);
        else
            task->Go();
    };
}

// ---- "g_c", "f_c", "jump_para": a goal, and a jump ----

// An event whose tasks bring points of its own, or have another parameter for their jump, derives from it.
struct GoalTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;  // missing fields keep their values
    bool Complete() const { return CurNum >= TargetNum; }
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(TargetNum); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    int32_t Id = 0, CurNum = 0, TargetNum = 0;
    int32_t JumpType = 0;  // an ActivitySevendayTrainGotoType
    std::string Des, JumpParam;
    std::vector<std::string> Params;  // of the description: the goal, and what else there is
    ItemPresenterInfoList RewardInfoList;
    bool GetReward = false;      // claimed
    bool EveryDayReset = false;  // it starts again each day

protected:
    virtual ItemPresenterInfoList RewardsIn(const SFSObject& data) const;
    virtual std::vector<std::string> JumpParams() const;
};

// ---- "execution", "progress", "status" ----

struct StatusTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;  // all but the description's key and the rewards

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rewards; }

    std::string Id, DescKey;
    int32_t TargetProgress = 0, CurProgress = 0;
    enum { Claimable = 1, Claimed = 2 };  // of Status
    int32_t Status = 0;
    std::vector<int32_t> Params;  // of the description
    ItemPresenterInfoList Rewards;
};

// ---- "mission_infos" ----

struct MissionModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;
    int64_t Number() const;  // its id: ClaimableFirst(missions, &MissionModel::Number)

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    std::string Id;
    int32_t CurProgress = 0, TotalProgress = 0;
    enum { Claimable = 0, UnderWay = 1, Claimed = 2 };  // of Status
    int32_t Status = -1;
    std::string Desc;  // a key, and up to three arguments: "key|5|a"
    int32_t Type = 0;  // an ActivitySevendayTrainGotoType, if there is a way to where it is done
    ItemPresenterInfoList RewardInfoList;
};

// A mission of a game: in a state that this version doesn't know, its button leads to the game, too.
struct GameMissionModel : MissionModel {
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
};
