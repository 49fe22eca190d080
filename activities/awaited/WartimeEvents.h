#pragma once
// What hospital and watchtower need of the four kingdoms and of the turkeys' attacks.

#include <optional>

#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"

namespace FourKing {
struct HospitalTerms {
    int64_t FourKingScore = 0;
    OrderedMap<std::string, int32_t> VirtualHospitalScoreDic;  // the price of a soldier, by his level
    int32_t WoundedAutoCureReduce = 0;                         // percent
};
inline std::optional<HospitalTerms> CurrentHospitalTerms() {
    Unbuilt();
    return {};
}
}  // namespace FourKing

namespace TurkeyComing {
struct ChooseModel {
    bool IsOpen = false;
    int32_t AttackTimes = 0, NextAttackTime = 0;
};
inline ChooseModel CurrentChoice() {
    Unbuilt();
    return {};
}
inline void SendInfoCommand() { Unbuilt(); }
}  // namespace TurkeyComing
