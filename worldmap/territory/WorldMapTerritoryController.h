#pragma once
// Requests about an alliance's buildings on the map. If one is refused, the player sees why, and the callback doesn't
// run.

#include "engine/core/Callback.h"
#include "net/data/SFSObject.h"

class AllianceAreaTileModel;
class AllianceBuildingTileModel;
class AllianceWeaponTileModel;

namespace WorldMapTerritoryController {

// When the callback runs, the building's model has its details. The reply's "army" contains its troops.
void SendAllianceTerritoryDetailCommand(int64_t pointId, Callback<SFSObject> callback = nullptr);
void SendAllianceTerritoryRepairCommand(const Ref<AllianceAreaTileModel>& area, Callback<> callback = nullptr);
void SendCancelCommand(const AllianceBuildingTileModel& building);  // takes it off the map
void SendChargeCommand(const AllianceWeaponTileModel& weapon);
void SendDismissCommand(const std::string& marchUuid);  // sends an ally's troop home from such a building

}  // namespace WorldMapTerritoryController
