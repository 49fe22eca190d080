#pragma once
// What events add to a hero's troop in a real-time battle.

#include "engine/core/Unbuilt.h"
#include "heroes/core/HeroCardInfo.h"

enum class GameEffect : int32_t;

struct CrazyRobotWeaponModel : Counted {
    int32_t GetEffectValue(GameEffect effect) const { return Unbuilt(); }  // 0 for one that it hasn't
};
struct CrazyRobotModel : Counted {
    std::vector<std::string> Rs;  // its skills, by their ids
    bool IsMaxLv = false;
    Ref<CrazyRobotWeaponModel> CurrentWeaponInfo;
};
namespace CrazyRobotOperation {
inline Ptr<CrazyRobotModel> GetRobot(const std::string& id) { return Unbuilt(); }  // of its data provider
}

namespace MazeMapRTSController {  // of the maze that is open; percent, and 0 for none
inline float GetAttackBuffValue(const HeroCardInfo& hero) { return Unbuilt(); }
inline float GetHpBuffValue(const HeroCardInfo& hero) { return Unbuilt(); }
}  // namespace MazeMapRTSController

namespace RTSEnemyBattleContainer {  // by its strategy, while such a battle is fought
inline float GetStrategyValueByHero(const HeroCardInfo& hero) { return Unbuilt(); }
}
