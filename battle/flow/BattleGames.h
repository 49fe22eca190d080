#pragma once
// The differences between the kinds of battles, a row for each.

#include "battle/flow/BattleGameTypes.h"
#include "scene/core/SceneTypes.h"

// What a battle's result tells besides level and place: flags.
enum BattleResultKey {
    RobotKey = 1,
    DamagedKey = 2,  // the defenders' remaining health
    HeroesKey = 4,   // his losses
    NewYearKeys = 8,
    StarKeys = 16,
    BattleKey = 32,  // the state of his troops
};

struct BattleGame {
    EnumRTSGameType type;
    EnumRTSGameLevelValue serverType = EnumRTSGameLevelValue::None;
    const char* resultCommand = nullptr;  // null: the result isn't sent
    int32_t resultKeys = 0;               // BattleResultKey
    const char* music = "bgm_battle";
    SceneType wayBack = SceneType::RTSZone;  // after a refused start; other failures lead to the campaign
    int32_t mapSize = 45;                    // the side length of the ground
    bool isAlwaysWon = false;                // any damage counts: he wins even if the time runs out or his troops die
};

namespace BattleGames {

constexpr int32_t LevelOffset = 100;  // the campaign's first level is 101; results and starts call it 1
constexpr float ResultPatience = 60;  // seconds; also for opening an alliance's battle

const BattleGame& Of(EnumRTSGameType type);

}  // namespace BattleGames
