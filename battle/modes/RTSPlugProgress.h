#pragma once
// How far the player has come in the short campaign. Nothing without its system.

#include "ui/items/ItemPresenterInfo.h"

namespace RTSPlugProgress {
int32_t CurrentChapter();
int32_t CurrentPosition();
int32_t MaxPosInChapter();
ItemPresenterInfoList LevelRewards(int32_t id);
void SetJumpNextChapter(bool jumps);  // once its map is shown again
}  // namespace RTSPlugProgress
