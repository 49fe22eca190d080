#pragma once
// Helpers for the .cpp files of this folder.

#include "app/KelSystemManager.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"

namespace Buffs {

inline BuffSystemDataController& Statuses() { return Systems().Buff()->DataController(); }

// Tables name some pictures by their files.
inline std::string ImageId(std::string_view icon) { return std::string(icon.substr(0, icon.rfind(".png"))); }

// A source of a value as developers read it: "12.50%" or "250". Empty for one that has no name or adds nothing.
std::string SourceValueText(const EffectSource& source);

}  // namespace Buffs
