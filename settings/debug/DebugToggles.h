#pragma once
// What developers switch on for themselves.

#include "engine/core/Unbuilt.h"

namespace DebugToggles {

inline bool LoginTest() { return Unbuilt(); }  // a login first asks where and as whom
inline void SetIsEnableDebugWindow(bool) { Unbuilt(); }

}  // namespace DebugToggles
