#pragma once
// The levels of the campaign, as the server describes them.
//
// A level has up to three numbers. Its position on the map is 1 to 54, which also identifies passed levels; its Id
// counts from 101; a dynamic one also has the server's Pos. Levels that the server puts in place of a passed room's
// levels have Ids of their own.

#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumClimbRoom;

struct IRTSGameLevelData : Counted {
    int32_t Id = 0, Level = 0;
};

struct RTSMainlineGameLevelData : IRTSGameLevelData {
    ItemPresenterInfoList Rewards;
    void Parse(const SFSObject& data);
};

// A level that the server puts on the map: one to win, a boss, a resource level, or one of the modes.
struct RTSDynamicGameLevelData : IRTSGameLevelData {
    int32_t Pos = 0, Index = 0;  // the server's number of its place, and the position on the map: 1 to 54
    std::string Version;         // live servers may send it; nothing depends on it
    std::string AllianceName, AllianceId, Name, Desc;
    bool IsRewardsHasHero = false;               // for sure, not by chance: the map then shows the boss with a cage
    int32_t UnLockLv = 0, UnLockRTSBuildLv = 0;  // the required levels of the main building and the War Room
    int32_t WinPoint = 0;                        // points for a joint attack that wins it
    // Rewards for winning it, random ones, and those for each attack on an alliance's base.
    ItemPresenterInfoList RewardsInfo, ProbabilityRewardsInfo, GveAttackRewardsInfo;
    void Parse(const SFSObject& data);  // may be partial: missing fields keep their values
    static std::string NameOf(int32_t id);
};

// A base that an alliance attacks together.
struct RTSGVEData : Counted {
    Ref<RTSDynamicGameLevelData> GameLevelData = Make<RTSDynamicGameLevelData>();
    int32_t Pos = 0;  // the same as its level's
    int32_t CurBlood = 0, MaxBlood = 0;
    int32_t Level = 0;  // the difficulty that the leader chooses, from 1
    bool IsAttacking = false;
    void Parse(const SFSObject& data);
};

enum class EnumJointLevelType { NO_PASS = 0, PASS = 1 };
struct JointLevelData : Counted {
    Ref<RTSDynamicGameLevelData> GameLevelData;
    EnumJointLevelType Status{};
    bool Sweep = false;
};

// How much of a room he has conquered, and the rewards for that.
struct RTSStageData : Counted {
    struct RewardData {
        int32_t MaxProgress = 0, Index = 0;
        int32_t State = 0;
        SFSArray Rewards;
        bool IsClaimed() const { return State > 0; }
    };

    EnumClimbRoom Room{};
    int32_t CurProgress = 0, MaxProgress = 1;
    OrderedMap<int32_t, RewardData> Data;
    void setStageState(int32_t index, int32_t state);
};
