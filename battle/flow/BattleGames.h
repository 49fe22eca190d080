#pragma once
// What each kind of battle changes, a row for each.

#include "battle/flow/BattleGameTypes.h"
#include "scene/core/SceneTypes.h"

// What its result tells besides level and place.
enum BattleResultKey {
    RobotKey = 1,
    DamagedKey = 2,  // what is left of the defenders
    HeroesKey = 4,   // his losses
    NewYearKeys = 8,
    StarKeys = 16,
    BattleKey = 32,  // the state of his troops
};

struct BattleGame {
    EnumRTSGameType type;
    EnumRTSGameLevelValue serverType;
    const char* resultCommand;  // none: the server is told nothing
    int32_t resultKeys;
    const char* music = "bgm_battle";
    SceneType wayBack = SceneType::RTSZone;
    int32_t mapSize = 45;
    bool endCounts = false;  // he did damage: when it ends by itself, he has won
};

namespace BattleGames {

constexpr int32_t LevelOffset = 100;  // results and starts count levels from there
constexpr float ResultPatience = 60;  // seconds

const BattleGame& Of(EnumRTSGameType type);

}  // namespace BattleGames
