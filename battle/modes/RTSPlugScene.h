#pragma once

#include "engine/core/Unbuilt.h"

namespace RTSPlug {
inline bool CheckAnimationScene() { return Unbuilt(); }  // one of its battles plays by itself, without their sounds
}
