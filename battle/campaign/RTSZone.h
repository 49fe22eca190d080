#pragma once
// Access to the campaign's map for other scenes, without its layer. Without the layer the results are empty.

#include <string>

#include "battle/flow/CurrentBattle.h"
#include "battle/flow/map/RTSZoneProvider.h"

class HeroCardInfo;
class ItemPresenterInfo;
enum class EnumRTSJumperType;
enum class RtsBuildingBubbleType;
enum class SkillAddType : int32_t;

namespace RTSZone {

bool Exists();  // whether the campaign's layer is there
Ptr<RTSZoneProvider> Provider();

// ---- the login and the scenes ----
void ParsePushInit(const SFSObject& data);
void SendClimbTowerGetInfo();
void MoveZoneCamera();

// ---- the city and jumpers ----
bool IsShowBubble(RtsBuildingBubbleType type, bool ignoreClick = false);  // ignoreClick: even if he has seen it today
bool IsCounterattackUnlocked();
void ClearAttackedFlag();
void SetJumperType(EnumRTSJumperType type);
void SetIsJumpeInActivity();  // sets a flag that nobody reads
void UseRefreshGoods();       // he used the item that brings new levels

// ---- what levels promise, by their ids or places; empty for none ----
RefList<ItemPresenterInfo> GameLevelRewards(int32_t id);  // of a boss or another level
RefList<ItemPresenterInfo> ResLevelRewards(int32_t pos);
struct ResLevel {
    std::string Name;  // empty: there is none
    EnumClimbRoom Room = EnumClimbRoom::None;
};
ResLevel GetResLevelData(int32_t pos);

// ---- heroes ----
float EnemyAttackBuff();  // strengthens his opponents in the brick tower, in percent
float EnemyHpBuff();
float GetCrazyRobotBuffValue(const HeroCardInfo& hero, SkillAddType type);  // a fraction

// ---- the tutorial ----
int64_t RefreshBossCDTime();  // when the next world boss comes (world seconds)
RTSNamedEntity FindNodeEntity(std::string_view name);

}  // namespace RTSZone
