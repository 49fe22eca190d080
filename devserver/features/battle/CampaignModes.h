#pragma once
// The mines and modes of the campaign's map. The functions of each are where its requests are answered, as in
// GveHandlers.cpp.

#include "devserver/DevPlayer.h"

// 3007 is the mine at place 7. There are RES_LEVELS_MAX of them; levels above belong to other modes.
constexpr int32_t mineLevelBase = 3000;
// 1-3 of the short campaign, which the client fights as CurrentBattle::FIRSTTRY_ID.
constexpr int32_t plugTrialLevel = 8013;

bool IsCampaignAreaOpen(DevPlayer& player, int32_t area);
void PaySweepOfCampaign(DevPlayer& player, int32_t level, int32_t ticket);  // the ticket only if no free one is left
bool PaySweepOfStrikeBack(DevPlayer& player, int32_t level);  // false for other levels, whose sweeps are counted apart
void PushCampaign(DevPlayer& player, int32_t parts);          // EnumRTSZoneViewType
DevValue MinesOfCampaign(DevPlayer& player);
bool IsOwnMine(DevPlayer& player, int32_t pos);
DevValue GveOfCampaign(DevPlayer& player);  // none without an alliance
DevValue RobotBossOf(DevPlayer& player);    // none while its event doesn't run, like the next
DevValue StrikeBackOf(DevPlayer& player);
DevValue PersonalBossOf(DevPlayer& player);
DevValue* GiantLives(DevPlayer& player, int32_t level);  // the life that his alliance has left; null for other levels
bool IsClosedGiant(DevPlayer& player, int32_t level);
int32_t BrickTowerBonus(DevPlayer& player, int32_t level);    // of its enemies, in percent; 0 for other levels
bool IsLent(DevPlayer& player, const std::string& heroUuid);  // he may fight, too

// The assistant's rows show this record.
DevValue BrickTowerRecord(DevPlayer& player);
DevValue GiantRecord(DevPlayer& player);
DevValue SweepGiant(DevPlayer& player);    // for a key
DevRewards SweepRobot(DevPlayer& player);  // an attack like his last one

// The reward of a win; none for levels of other modes.
DevValue NewLevelReward(DevPlayer& player, int32_t level);
DevValue MineReward(DevPlayer& player, int32_t level);
DevValue GveReward(DevPlayer& player, int32_t level);
DevValue StrikeBackReward(DevPlayer& player, int32_t level);
DevValue PlugReward(DevPlayer& player, int32_t level);
DevValue PersonalBossReward(DevPlayer& player, int32_t level);
DevValue GiantReward(DevPlayer& player, const SFSObject& result);       // with what has fallen from his buildings
DevValue BrickTowerReward(DevPlayer& player, const SFSObject& result);  // and keeps the result
