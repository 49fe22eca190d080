#pragma once
// The campaign's map.

#include "battle/flow/RTSZoneProvider.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"

class HeroCardInfo;
class ItemPresenterInfo;
enum class SkillAddType : int32_t;

// How much of a room is taken, and what that earns.
struct RTSStageData : Counted {
    struct RewardData {
        int32_t MaxProgress = 0, Index = 0;
        int32_t State = 0;  // 1: claimed
    };

    EnumClimbRoom Room = EnumClimbRoom::None;
    int32_t CurProgress = 0, MaxProgress = 1;
    OrderedMap<int32_t, RewardData> Data;
};
struct RTSStageRefreshMessage {};

struct RTSStageReward {
    static void Open(EnumClimbRoom room) { Unbuilt(); }  // it goes with the zone's view
};

// For the other scenes; nothing happens while there is no such layer.
namespace RTSZone {
inline Ptr<RTSZoneProvider> Provider() { return Unbuilt(); }
inline Ptr<RTSStageData> GetRoomStageData(EnumClimbRoom room) { return Unbuilt(); }
inline float EnemyAttackBuff() { return Unbuilt(); }  // of its EnemyBattleContainer, in percent
inline float EnemyHpBuff() { return Unbuilt(); }
// Of all buffs that the battle layer gives him, those of the source CRAZY_ROBOT_TYPE: a fraction.
inline float GetCrazyRobotBuffValue(const HeroCardInfo& hero, SkillAddType type) { return Unbuilt(); }
inline EnumClimbRoom GetCurrentRoomByCamera() { return Unbuilt(); }  // None before its map stands
inline int32_t BoxStage() { return Unbuilt(); }
inline int32_t MaxLevelIdOfFirstRoom() { return Unbuilt(); }
struct Levels {
    int32_t CurLevels = 0, MaxLevels = 0;
};
// What a level promises, by its id or its place; empty for one that it doesn't have.
inline RefList<ItemPresenterInfo> GameLevelRewards(int32_t id) { return Unbuilt(); }  // a boss's, or the level's own
inline RefList<ItemPresenterInfo> ResLevelRewards(int32_t pos) { return Unbuilt(); }
struct ResLevel {
    std::string Name;  // empty: there is none
    EnumClimbRoom Room = EnumClimbRoom::None;
};
inline ResLevel GetResLevelData(int32_t pos) { return Unbuilt(); }
inline Levels RefreshLevels() { return Unbuilt(); }               // of its refresh container
inline bool HasDynamicLevel(int32_t index) { return Unbuilt(); }  // GetDynamicGameLevelDataByIndex
inline void MoveZoneCamera() { Unbuilt(); }
inline void SendClimbTowerGetInfo() { Unbuilt(); }
}  // namespace RTSZone
