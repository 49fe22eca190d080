#pragma once
// The offices that heroes hold.

#include <string>

#include "engine/core/Unbuilt.h"

namespace HeroOfficerSpec {
inline std::string GetOfficerName(int32_t officeType) { return Unbuilt(); }
inline int32_t GetOfficerUnlockLevel(int32_t officeType) { return Unbuilt(); }
inline bool IsOfficerDisplayed(int32_t officeType) { return Unbuilt(); }  // also while there is no such list
inline void ShowOfficeDetailView(int32_t officeType) { Unbuilt(); }       // if there is such an officer
}  // namespace HeroOfficerSpec
