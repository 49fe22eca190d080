#pragma once
// What the campaign's data tell its map and its windows.

#include "battle/flow/map/ZoneData.h"

struct RTSRefreshMapMessage {
    int32_t ViewType = ALL;  // EnumRTSZoneViewType
};
struct RTSRefreshTimeVisibleMessage {};  // shows or hides the panel of the next new levels, in turns
struct RTSBoxClearCDMessage {};
struct RTSStageRefreshMessage {};
struct StrikeBackRefreshView {};
struct ClimbEnterFinishedMessage {};
