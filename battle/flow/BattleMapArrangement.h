#pragma once
// How the battle that comes is laid out.

#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"

// For the scenes around the battle, which ask without a battle's layer at hand.
namespace CurrentBattle {

inline float MaxCameraFov() {  // by GetRtsBackgroundName: 12 for NewYear_RUS, 10 for NewYear_JP, else 15
    Unbuilt();
    return 15;
}
inline bool GetCameraOffset(Vector2& offset) { return Unbuilt(); }

}  // namespace CurrentBattle
