#pragma once
// What a building's numbers mean (BuildingModel::Para): each kind of building has its own.

#include <cstdint>

namespace BuildingPara {
constexpr int32_t BarrackTrainCount = 1, BarrackTrainSpeed = 2;
constexpr int32_t HospitalCapacity = 1;
constexpr int32_t Output = 1, OutputStorage = 2;  // of a resource building; the output is per hour, before effects
constexpr int32_t TrainFieldMarchSize = 1;
constexpr int32_t FortTrapSpeed = 3;
constexpr int32_t WallTrapCapacity = 1, WallDefence = 2, WallTrapsPerOrder = 3;
constexpr int32_t StableRallySize = 1, StableHelps = 2, StableHelpSeconds = 3;    // the seconds that each help saves
constexpr int32_t StableGuests = 4, StableTradeCapacity = 5, StableTradeTax = 6;  // guests: troops of allies
}  // namespace BuildingPara
