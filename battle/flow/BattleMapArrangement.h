#pragma once
// How the battle that comes is laid out. The battle's layer also owes the scenes its IsEnteredAgain (SceneLayer.h).

#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"

enum class EnumRTSGameType { RTS_ACTIVITY_NEWYEAR = 11, RTS_Maze_Battle = 17, RTS_PreBattle = 19 };

// For the scenes around the battle, which ask without a battle's layer at hand.
namespace CurrentBattle {

inline float MaxCameraFov() {  // by GetRtsBackgroundName: 12 for NewYear_RUS, 10 for NewYear_JP, else 15
    Unbuilt();
    return 15;
}
inline EnumRTSGameType GameType() { return Unbuilt(); }  // of the preparation data
inline bool GetCameraOffset(Vector2& offset) { return Unbuilt(); }

}  // namespace CurrentBattle
