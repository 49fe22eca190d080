#pragma once
// For the scenes around a battle, which ask without its layer at hand. Without one, what a battle answers that has not begun.

#include "battle/flow/BattleGameTypes.h"
#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"

namespace CurrentBattle {

inline float MaxCameraFov() {  // by its ground
    Unbuilt();
    return 15;
}
inline EnumRTSGameType GameType() { return Unbuilt(); }  // of the preparation data
inline bool GetCameraOffset(Vector2& offset) { return Unbuilt(); }

}  // namespace CurrentBattle
