#include "battle/flow/BattleGames.h"

#include <algorithm>

#include "battle/flow/RTSCommandString.h"

namespace {

using Game = EnumRTSGameType;
using Level = EnumRTSGameLevelValue;

constexpr const char *bgm = "bgm_battle", *result = RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER;

// The world boss has a kind of result of its own. A new year's battle leads home, however it ends.
constexpr BattleGame games[] = {
    {Game::None, Level::None, nullptr, 0},
    {Game::RTS_GAMELEVEL, Level::None, RTSCommandString::RTSGAMELEVEL_FIGHT_RESULT, 0},
    {Game::RTS_CLIMBTOWER, Level::None, result, RobotKey},
    {Game::RTS_ALLIANCEGVE, Level::None, result, DamagedKey, bgm, SceneType::RTSZone, 90, true},
    {Game::RTS_CHALLENGE, Level::None, result, 0},
    {Game::RTS_RES_LEVEL, Level::RTS_RES_LEVEL_TYPE, result, HeroesKey},
    {Game::RTS_JOINT_ATTACK, Level::RTS_JOINT_ATTACK_TYPE, result, 0},
    {Game::RTS_WORLD_BOSS_ATTACK, Level::None, nullptr, 0, bgm, SceneType::RTSZone, 45, true},
    {Game::RTS_ACTIVITY_NEWYEAR, Level::RTS_ACTIVITY_NEWYEAR_TYPE, result, DamagedKey | NewYearKeys, bgm,
     SceneType::Home, 45, true},
    {Game::RTS_ACTIVITY_PERSONAL_BOSS, Level::RTS_ACTIVITY_PERSONALBOSS_TYPE, result, DamagedKey,
     "bgm_battle_personal_boss"},
    {Game::RTS_HARD_STRIKE_BACK, Level::RTS_Hard_StrikeBack_Type, result, BattleKey},
    {Game::RTS_PLUG_BATTLE, Level::RTS_Plug_Type, result, RobotKey},
    {Game::RTS_Enemy_Battle, Level::RTS_Enemy_Battle_Type, result, StarKeys},
    {Game::RTS_Maze_Battle, Level::RTS_Maze_Type, result, BattleKey},
};

}  // namespace

// Kinds without a row are as none.
const BattleGame& BattleGames::Of(EnumRTSGameType type) {
    const BattleGame* found = std::ranges::find(games, type, &BattleGame::type);
    return found == std::end(games) ? games[0] : *found;
}
