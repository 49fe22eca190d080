#pragma once
// The player's robots, of whom one may join a battle: CrazyRobotDataProvider of their event.

#include <string>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

enum class GameEffect : int32_t;

struct CrazyRobotWeaponModel : Counted {
    int32_t GetEffectValue(GameEffect effect) const { return Unbuilt(); }  // 0 for one that it hasn't
};
struct CrazyRobotModel : Counted {
    std::string I;                // its id: a number
    std::string NameKey;          // a text
    std::vector<std::string> Rs;  // its skills, by their ids
    bool IsMaxLv = false;
    Ref<CrazyRobotWeaponModel> CurrentWeaponInfo;
};

namespace CrazyRobotDataProvider {
inline RefList<CrazyRobotModel> GetAllRobot() { return Unbuilt(); }  // by ascending numbers
inline Ptr<CrazyRobotModel> GetRobot(const std::string& id) { return Unbuilt(); }
inline void SetChooseHeroList(const std::vector<std::string>& uuids) { Unbuilt(); }  // who fights beside it
}  // namespace CrazyRobotDataProvider

struct CrazyRobotChangeView {
    static void Open(Ptr<CrazyRobotModel> current, Callback<Ref<CrazyRobotModel>> onConfirm, Callback<> onDemount) {
        Unbuilt();
    }
};

namespace CrazyRobotOperation {
// His robots' window, with that one open; or what he lacks for it.
inline void ShowRobot(const std::string& id) { Unbuilt(); }
}  // namespace CrazyRobotOperation
