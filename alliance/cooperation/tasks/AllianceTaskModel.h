#pragma once
// A task of the alliance, for each member or for all together; and a reward box on the bar that their points fill.

#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

struct Alliance_TaskConfigLine;
struct Alliance_Task_ForallConfigLine;

class AllianceTaskModel : public ISFSModel {
public:
    // 71...: for all together; 61...: for each member.
    static constexpr int32_t AllianceTaskID_AttackBOSS = 7100001, AllianceTaskID_GVE = 7100002,
                             AllianceTaskID_SMALLTHRONE = 7100003, AllianceTaskID_AttackBOSS2 = 6100015;

    int32_t ID = 0, GoType = 0, Go = 0;  // GoType: where its button leads (QuestGoSpec.cpp); Go: a detail of that
    int32_t UnlockLv = 0;                // of the alliance
    bool UnlockFlag = false;
    std::string Name, Desc, Icon;  // texts' keys, and a sprite
    int32_t Point = 0, Supplies = 0, ScienceParts = 0;
    int32_t Type = -1;  // of a task for all; nothing reads it, as the ids above tell these tasks apart
    std::string Uuid, BossId;
    int32_t TargetNum = 0, CurrentNum = 0;
    int32_t RewardState = 0;       // 1: claimed
    int32_t TaskState = 0;         // 1: done, whatever the numbers say
    int32_t WorldMapPosition = 0;  // of its target; 0: it has none
    int32_t EndTime = 0;           // world seconds
    int32_t AllianceHonor = 0;     // among its rewards
    ItemPresenterInfoList Rewards;

    void ParseFromClient(const Alliance_TaskConfigLine& row);
    void ParseFromClient(const Alliance_Task_ForallConfigLine& row);
    void ParseFrom(const SFSObject& data) override;  // its progress
    void ParseFromServerForAll(const SFSObject& data);

    std::string GetName() const;
    bool IsRewarded() const { return RewardState == 1; }
    bool IsComplete() const { return TaskState == 1 || (TargetNum != 0 && CurrentNum >= TargetNum); }
    bool CanGetReward() const { return IsComplete() && !IsRewarded(); }
    bool isAllianceBOSSTask() const { return ID == AllianceTaskID_AttackBOSS || ID == AllianceTaskID_AttackBOSS2; }
    bool isAllianceGVETask() const { return ID == AllianceTaskID_GVE; }
    bool isAllianceForAllTask() const {
        return ID == AllianceTaskID_AttackBOSS || ID == AllianceTaskID_GVE || ID == AllianceTaskID_SMALLTHRONE;
    }

private:
    void TakeRewards(const SFSArray& records);
    void PrepareAllianceHonor();

    size_t mTableRewardCount = 0;  // the first of Rewards come from its row, the others from the server
};

struct AllianceTaskStageModel : ISFSModel {
    int32_t Index = 0;  // from 1
    int32_t NeedPoint = 0;
    ItemPresenterInfoList Rewards;

    void ParseFrom(const SFSObject& data) override;
};
