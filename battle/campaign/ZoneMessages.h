#pragma once
// Messages from the campaign's data to its map and its windows.

#include "battle/flow/map/ZoneData.h"

struct RTSRefreshMapMessage {
    int32_t ViewType = ALL;  // EnumRTSZoneViewType
};
struct RTSRefreshTimeVisibleMessage {};  // toggles the panel with the time of the next new levels
struct RTSRefreshUseMessage {};          // he used the item that brings new levels while he was here
struct RTSBoxClearCDMessage {};          // he has skipped the wait for the next box
struct RTSStageRefreshMessage {};        // the rewards for a room's progress may have changed
struct StrikeBackRefreshView {};         // the strike-back's window asks for its data again
struct ClimbEnterFinishedMessage {};     // he enters the campaign; nobody hears it yet
