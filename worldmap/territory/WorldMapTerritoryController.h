#pragma once
// What an alliance's screens ask of its buildings on the map. A refused request shows why, and calls nobody back.

#include "engine/core/Callback.h"
#include "net/data/SFSObject.h"

class AllianceAreaTileModel;
class AllianceBuildingTileModel;

namespace WorldMapTerritoryController {

// The building's model has its details by the time of the call. Its troops are the reply's "army".
void SendAllianceTerritoryDetailCommand(int64_t pointId, Callback<SFSObject> callback = nullptr);
void SendAllianceTerritoryRepairCommand(const Ref<AllianceAreaTileModel>& area, Callback<> callback = nullptr);
void SendCancelCommand(const AllianceBuildingTileModel& building);  // takes it off the map

}  // namespace WorldMapTerritoryController
