#pragma once
// The way to the lord's profession.

#include "engine/core/Unbuilt.h"

namespace PlayerAgentEntrance {
inline bool CanShow() { return Unbuilt(); }
inline int32_t RequiredMainLevel() { return Unbuilt(); }
inline void Open(int32_t tab) { Unbuilt(); }  // in the HeroViewContainerView
}  // namespace PlayerAgentEntrance
