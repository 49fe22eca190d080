/*
 * Builds and sends the server commands about alliance buildings, and keeps no state between calls.
 * Replies to the detail and repair requests are parsed into the building's DetailModel before the
 * caller's callback runs, so the callback can read the new values there. The cancel and dismiss
 * requests are sent without a reply handler, so nothing here changes a model after them.
 */
#include "worldmap/territory/WorldMapTerritoryController.h"

#include "net/Command.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/marches/control/WorldMapMassMarchController.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {

const char* CancelCommandFor(EnumTileType type, bool isMine) {
    // Mines are told by their class, so their command doesn't depend on the tile type.
    if (isMine) return "territory.resource.cancel";
    return type == EnumTileType::AllianceWeapon ? "territory.super.weapon.cancel" : "territory.cancel";
}

}  // namespace

void WorldMapTerritoryController::SendAllianceTerritoryDetailCommand(int64_t pointId, Callback<SFSObject> callback) {
    // Keeps only the point and looks the building up when the reply comes, as it may have left the
    // map by then. If no alliance building is found there, nothing is parsed, but the callback
    // still gets the reply.
    const auto onReply = [pointId, callback](const SFSObject& reply) {
        if (const auto building =
                Cast<AllianceBuildingTileModel>(Systems().WorldMap()->Tiles().GetModelByLocationId(pointId)))
            building->DetailModel->ParseFrom(reply);
        callback(reply);
    };
    Command("territory.detail").PutLong("point", pointId).Loading().Send({Systems().WorldMap().Raw(), onReply});
}

void WorldMapTerritoryController::SendAllianceTerritoryRepairCommand(const Ref<AllianceAreaTileModel>& area,
                                                                     Callback<> callback) {
    // The captured Ref keeps the fortress's model alive until the reply, even if the map drops it.
    const auto onReply = [area, callback](const SFSObject& reply) {
        area->DetailModel->ParseFrom(reply);
        callback();
    };
    Command("territory.def.repair")
        .PutLong("point", area->LocationId)
        .PutUtfString("uid", area->Uuid)
        .Waiting()
        .Send({Systems().WorldMap().Raw(), onReply});
}

void WorldMapTerritoryController::SendCancelCommand(const AllianceBuildingTileModel& building) {
    // Null for a fortress or a weapon. Only a mine's request carries a resource type.
    const auto* mine = dynamic_cast<const AllianceAreaMineTileModel*>(&building);
    Command command(CancelCommandFor(building.TileType, mine != nullptr));
    command.PutLong("point", building.LocationId).PutUtfString("uid", building.Uuid);
    if (mine) command.PutInt("resType", static_cast<int32_t>(mine->ResourceType));
    command.Waiting().Send();
}

void WorldMapTerritoryController::SendChargeCommand(const AllianceWeaponTileModel& weapon) {
    Command("recharge.super.weapon")
        .PutLong("point", weapon.LocationId)
        .PutUtfString("uid", weapon.Uuid)
        .Waiting()
        .Send([] { ToastOf("alliance_wepaon_charge_succeed"); });
}

void WorldMapTerritoryController::SendDismissCommand(const std::string& marchUuid) {
    Make<AllianceTerritoryQianfanCommand>(marchUuid)->Send();
}
