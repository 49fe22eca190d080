#pragma once
// Which scripts the current language needs help with. The engine joins Arabic letters and orders lines by itself; what it
// must be told is the direction in which the language runs.

#include <cstdint>

#include "engine/text/Direction.h"

namespace TextContentFixer {

enum class EnumFixers : int32_t { None = 0, Arabic = 1 };

inline void EnableFixer(EnumFixers fixers, bool enabled) {
    if (fixers == EnumFixers::Arabic) TextDirection::SetRightToLeft(enabled);
}
inline bool IsEnableFixer(EnumFixers fixers) { return fixers == EnumFixers::Arabic && TextDirection::IsRightToLeft(); }

}  // namespace TextContentFixer
