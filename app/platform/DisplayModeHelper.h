#pragma once
// The phone's display: the parts of the screen that are cut out, as shares of its height.

#include "engine/core/Callback.h"

namespace DisplayModeHelper {

float GetSafeInsetTopHeightRatio();
float GetSafeInsetBottomHeightRatio();
Callback<>& OnModeChanged();  // one listener

}  // namespace DisplayModeHelper
