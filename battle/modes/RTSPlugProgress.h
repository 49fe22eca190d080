#pragma once
// How far the player has come in the short campaign of his first days.

#include "engine/core/Unbuilt.h"
#include "ui/items/ItemPresenterInfo.h"

namespace RTSPlugProgress {
inline int32_t CurrentChapter() { return Unbuilt(); }
inline int32_t CurrentPosition() { return Unbuilt(); }
inline int32_t MaxPosInChapter() { return Unbuilt(); }
inline ItemPresenterInfoList LevelRewards(int32_t id) { return Unbuilt(); }
inline void SetJumpNextChapter(bool jumps) { Unbuilt(); }  // once its map is shown again
}  // namespace RTSPlugProgress
