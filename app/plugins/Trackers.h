#pragma once
// Third-party analytics: how each service is told about events in the game.

#include "foundation/utils/analytics/AnalyticsTracker.h"

Ref<IAnalyicsTracker> MakeFBTracker();        // app events of the social network
Ref<IAnalyicsTracker> MakeFirebaseTracker();  // analytics
Ref<IAnalyicsTracker> MakeAppsTracker();      // which advertisement brought the player
