#pragma once
// What the other scenes ask of the campaign's map, without its layer at hand. Without one there is nothing.

#include <string>

#include "battle/flow/CurrentBattle.h"
#include "battle/flow/map/RTSZoneProvider.h"

class HeroCardInfo;
class ItemPresenterInfo;
enum class EnumRTSJumperType;
enum class RtsBuildingBubbleType;
enum class SkillAddType : int32_t;

namespace RTSZone {

bool Exists();  // its layer
Ptr<RTSZoneProvider> Provider();

// ---- the login and the scenes ----
void ParsePushInit(const SFSObject& data);
void SendClimbTowerGetInfo();
void MoveZoneCamera();

// ---- the city and jumpers ----
bool IsShowBubble(RtsBuildingBubbleType type, bool ignoreClick = false);  // true: also one that he has seen today
bool IsCounterattackUnlocked();
void ClearAttackedFlag();
void SetJumperType(EnumRTSJumperType type);
void SetIsJumpeInActivity();
void UseRefreshGoods();  // he comes from the item that brings new levels

// ---- what levels promise, by their ids or places; empty for none ----
RefList<ItemPresenterInfo> GameLevelRewards(int32_t id);  // a boss's, or the level's own
RefList<ItemPresenterInfo> ResLevelRewards(int32_t pos);
struct ResLevel {
    std::string Name;  // empty: there is none
    EnumClimbRoom Room = EnumClimbRoom::None;
};
ResLevel GetResLevelData(int32_t pos);

// ---- heroes ----
float EnemyAttackBuff();  // of what stands against him in the enemy's battles, in percent
float EnemyHpBuff();
float GetCrazyRobotBuffValue(const HeroCardInfo& hero, SkillAddType type);  // a fraction

// ---- the tutorial ----
int64_t RefreshBossCDTime();
RTSNamedEntity FindNodeEntity(std::string_view name);

}  // namespace RTSZone
