#pragma once
// Tells the engine whether the current language runs from right to left. The engine joins Arabic letters and orders
// lines by itself.

#include <cstdint>

#include "engine/text/Direction.h"

namespace TextContentFixer {

enum class EnumFixers : int32_t { None = 0, Arabic = 1 };

inline void EnableFixer(EnumFixers fixers, bool enabled) {
    if (fixers == EnumFixers::Arabic) TextDirection::SetRightToLeft(enabled);
}
inline bool IsEnableFixer(EnumFixers fixers) { return fixers == EnumFixers::Arabic && TextDirection::IsRightToLeft(); }

}  // namespace TextContentFixer
