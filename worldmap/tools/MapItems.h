// What items ask of the map's tools.
#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class ItemInfo;

namespace MapItems {
inline void MoveCitybyUseRandomMoveCityItem() { Unbuilt(); }
inline void MoveCityByUseAllianceInviteItem() { Unbuilt(); }
inline bool IsMovingCity() { return Unbuilt(); }  // its new place is being chosen
inline bool IsCityInBlackArea(int64_t locationId) { return Unbuilt(); }
inline void ShowSummonsPlaceHolder(int32_t monsterId, ItemInfo& item) { Unbuilt(); }
// "monster.find", with "al". Tells where the first result is, if there is one.
inline void FindOnMap(int32_t dataType, int32_t resType, int32_t level, Callback<int64_t> onFound) { Unbuilt(); }
}  // namespace MapItems
