/*
 * Answers how a kind of battle differs from the usual one. The rows of a constant table name only
 * what departs from the defaults in BattleGame, and Of() returns a reference into that table,
 * which stays valid for the whole run. Designated initialisers must follow the order of the
 * struct's fields, so a new field belongs at the same place in both.
 */
#include "battle/flow/BattleGames.h"

#include <algorithm>

#include "battle/flow/RTSCommandString.h"

namespace {

using Game = EnumRTSGameType;
using Level = EnumRTSGameLevelValue;

// Rows that share this command still differ in the extra keys that they ask for. The keys are
// flags joined with |: DamagedKey | NewYearKeys is 2 | 8 = 10.
constexpr const char* usualResultCommand = RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER;

// A new year's battle leads home, however it ends.
constexpr BattleGame games[] = {
    {.type = Game::None},
    {.type = Game::RTS_GAMELEVEL, .resultCommand = RTSCommandString::RTSGAMELEVEL_FIGHT_RESULT},
    {.type = Game::RTS_CLIMBTOWER, .resultCommand = usualResultCommand, .resultKeys = RobotKey},
    {.type = Game::RTS_ALLIANCEGVE,
     .resultCommand = usualResultCommand,
     .resultKeys = DamagedKey,
     .mapSize = 90,
     .isAlwaysWon = true},
    {.type = Game::RTS_CHALLENGE, .resultCommand = usualResultCommand},
    {.type = Game::RTS_RES_LEVEL,
     .serverType = Level::RTS_RES_LEVEL_TYPE,
     .resultCommand = usualResultCommand,
     .resultKeys = HeroesKey},
    {.type = Game::RTS_JOINT_ATTACK, .serverType = Level::RTS_JOINT_ATTACK_TYPE, .resultCommand = usualResultCommand},
    {.type = Game::RTS_WORLD_BOSS_ATTACK, .isAlwaysWon = true},  // RTSActivityBossResultCmd sends its result
    {.type = Game::RTS_ACTIVITY_NEWYEAR,
     .serverType = Level::RTS_ACTIVITY_NEWYEAR_TYPE,
     .resultCommand = usualResultCommand,
     .resultKeys = DamagedKey | NewYearKeys,
     .wayBack = SceneType::Home,
     .isAlwaysWon = true},
    {.type = Game::RTS_ACTIVITY_PERSONAL_BOSS,
     .serverType = Level::RTS_ACTIVITY_PERSONALBOSS_TYPE,
     .resultCommand = usualResultCommand,
     .resultKeys = DamagedKey,
     .music = "bgm_battle_personal_boss"},
    {.type = Game::RTS_HARD_STRIKE_BACK,
     .serverType = Level::RTS_Hard_StrikeBack_Type,
     .resultCommand = usualResultCommand,
     .resultKeys = BattleKey},
    {.type = Game::RTS_PLUG_BATTLE,
     .serverType = Level::RTS_Plug_Type,
     .resultCommand = usualResultCommand,
     .resultKeys = RobotKey},
    {.type = Game::RTS_Enemy_Battle,
     .serverType = Level::RTS_Enemy_Battle_Type,
     .resultCommand = usualResultCommand,
     .resultKeys = StarKeys},
    {.type = Game::RTS_Maze_Battle,
     .serverType = Level::RTS_Maze_Type,
     .resultCommand = usualResultCommand,
     .resultKeys = BattleKey},
};

}  // namespace

// A kind without a row gets that of None.
const BattleGame& BattleGames::Of(EnumRTSGameType type) {
    // Compares by the `type` field alone; were a kind listed twice, the first row would win.
    const BattleGame* found = std::ranges::find(games, type, &BattleGame::type);
    // The row of None must stay the first one. RTS_Editor, for example, has no row, so it gets
    // games[0]: no result command, server type -1 and a ground of 45.
    return found == std::end(games) ? games[0] : *found;
}
