#pragma once
// The player's progress in the short campaign. Without its system the functions do nothing.

#include "ui/items/ItemPresenterInfo.h"

namespace RTSPlugProgress {
int32_t CurrentChapter();
int32_t CurrentPosition();
int32_t MaxPosInChapter();
ItemPresenterInfoList LevelRewards(int32_t id);
void SetJumpNextChapter(bool jumps);  // once its room is entered again; after the last chapter he stays
}  // namespace RTSPlugProgress
