#pragma once
// A phone's navigation bar: the game hides it, unless the player or his device want it shown. Also which parts of the
// screen are covered.

#include "engine/core/Callback.h"

namespace DisplayModeHelper {

bool GetDefaultNavigationBarVisible();  // some devices lose touches without it

void OnApplicationInitialize(bool showNavigationBar);
void OnApplicationPause();
void OnApplicationResume();  // the phone may have changed it meanwhile

bool NavigationBarVisible();
void SetNavigationBarVisible(bool visible);
Callback<>& OnModeChanged();  // one listener, after each change

// The parts of the screen that cameras and round corners cover, as fractions of its height.
float GetSafeInsetTopHeightRatio();
float GetSafeInsetBottomHeightRatio();

}  // namespace DisplayModeHelper
