#pragma once
// Analytics services outside the game: what each of them is told of the player's moments, in its own words.

#include "foundation/utils/analytics/AnalyticsTracker.h"

Ref<IAnalyicsTracker> MakeFBTracker();        // app events of the social network
Ref<IAnalyicsTracker> MakeFirebaseTracker();  // analytics
Ref<IAnalyicsTracker> MakeAppsTracker();      // which advertisement brought the player
