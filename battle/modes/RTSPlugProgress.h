#pragma once
// How far the player has come in the short campaign of his first days.

#include "engine/core/Unbuilt.h"

namespace RTSPlugProgress {
inline int32_t CurrentChapter() { return Unbuilt(); }
inline int32_t CurrentPosition() { return Unbuilt(); }
inline int32_t MaxPosInChapter() { return Unbuilt(); }
inline void SetJumpNextChapter(bool jumps) { Unbuilt(); }  // once its map is shown again
}  // namespace RTSPlugProgress
