#pragma once
// What the server sends about the pass: its levels with their two rows of rewards, and the tasks that bring score.

#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

namespace BattlefieldPass {

// His progress towards the next level.
struct PassProgress {
    int32_t Level = 0, LvUpNeedScore = 0;
    int64_t Score = 0;
};

// ---- levels ----

struct BattlefieldPassLevelRewardModel : Counted {
    int32_t Level = 0;  // from 1
    ItemPresenterInfoList ListOrdinaryRewards, ListAdvancedRewards;
};

// Parsing keeps values that a reply lacks.
struct BattlefieldPassInfoModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    static constexpr int32_t LevelsPerMilestone = 10;  // the rewards of each tenth level are also shown in advance

    int32_t MaxLevel() const { return static_cast<int32_t>(ListLevelRewards.size()); }
    static int32_t MilestoneAfter(int32_t level) { return level - level % LevelsPerMilestone + LevelsPerMilestone; }
    int32_t NextMilestone() const { return MilestoneAfter(Progress.Level); }
    bool IsAtTop() const { return Progress.Level >= MaxLevel(); }
    bool AdcancedRewardEnable() const { return PaymentStatus != 0; }  // he has bought the pass
    bool CanGetReward() const;

    PassProgress Progress;
    int32_t LvUpNeedToyPoint = 0;                              // price of a level in vouchers
    int32_t CurOrdinaryRewardLv = 0, CurAdvancedRewardLv = 0;  // the highest levels whose rewards he has claimed
    int32_t PaymentStatus = 0;
    std::string OrdinaryExchangeId, AdcancedExchangeId;  // the packs that sell it; the second also brings levels
    RefList<BattlefieldPassLevelRewardModel> ListLevelRewards;
    ItemPresenterInfoList Ra1, Ra2;  // the best rewards of both rows

private:
    void ParseLevels(const SFSObject& data);
};

// ---- tasks. Each brings score once it is done, and a whole group once more ----

struct BattlefieldPassTaskDetailModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsReached() const { return CurProgress >= TotalProgress; }

    std::string TaskId;
    std::string NameId;    // key of a text, with the goal as its parameter
    int32_t TaskType = 0;  // an ActivitySevendayTrainGotoType: where he can do it
    int32_t TaskScore = 0, CurProgress = 0, TotalProgress = 0;
    int32_t NeedItemCount = 0;  // items that finish it at once
    bool IsHad = false;         // he has collected its score
};

struct BattlefieldPassTaskModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t HadFinishCount() const;  // tasks whose score he has collected
    bool CanCollect() const;         // the score of the whole group
    bool IsHaveRedPoint() const;

    std::string G_id, NameId;
    int32_t Score = 0;
    bool IsHad = false;   // he has collected the group's score
    bool IsLock = false;  // it opens on a later day of the event
    RefList<BattlefieldPassTaskDetailModel> TaskDetailList;
};

class BattlefieldPassTaskProvider {
public:
    void InitTaskDatas(const SFSObject& data);  // keeps the tasks if the data have none
    Ptr<BattlefieldPassTaskModel> GetTaskModelByGroupId(const std::string& g_id) const;  // or null
    void ResetSomeTaskData(const std::string& taskId);  // counts it as reached, as he has used items

    std::string mItemId;  // the item that finishes a task at once
    RefList<BattlefieldPassTaskModel> mTaskDatas;
    bool mShowTaskRedPoint = false;
};

// The progress of one task, for the bubble on the main screen.
struct TaskProgress {
    std::string NameId;
    int32_t CurProgress = 0, TotalProgress = 0;
};

}  // namespace BattlefieldPass
