/*
 * Builds the requests for details of tiles and buildings, sends them and passes the replies on.
 * For an ordinary tile the model itself turns the reply into its detail; the requests for holders
 * and alien defence hand the raw reply to the caller. Failure is told by a flag that the reply
 * sets once it has been dealt with, and that is looked at when the request ends.
 */
#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"

#include <memory>

#include "net/Command.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/seasonal/AlienDefendTiles.h"

namespace {

Command TileDetailCommand(const BaseTileModel& model) {
    Command command("world.get.detail");
    command.PutLong("point", model.LocationId).PutInt("serverId", model.ServerId);
    return command;
}

// Each kind of building has a request of its own.
Command HolderCommand(const BaseTileModel& building, int32_t shownServer) {
    // Some of these requests take the location as a 32-bit number, so it has to fit into one.
    const auto place = static_cast<int32_t>(building.LocationId);
    switch (building.TileType) {
        case EnumTileType::CrossDefend:
        case EnumTileType::AllianceCrossDefend:
            return std::move(Command("activity.defend.build.info")
                                 .PutInt("serverId", building.ServerId)
                                 .PutUtfString("pointId", std::to_string(building.LocationId)));  // a text only here
        case EnumTileType::ALLIANCE_ARENA_CENTER:
        case EnumTileType::ALLIANCE_ARENA_BASE:
            return std::move(Command("alliance.arena.build.info.get").PutLong("pId", building.LocationId));
        case EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW:
        case EnumTileType::FOUR_KINGDOMS_MINE_NEW:
            return std::move(Command("four.kingdoms.moat.info")
                                 .PutInt("serverId", building.ServerId)
                                 .PutLong("index", building.LocationId));
        case EnumTileType::Trebuchet:
            // Asks with the server that is looked at, not with the building's own as the cases
            // above do.
            return std::move(Command("kingdom.throne.info").PutInt("serverId", shownServer).PutInt("pointId", place));
        default: return std::move(Command("small.throne.info").PutInt("pId", place));
    }
}

void SendOrFail(Command& command, const Callback<SFSObject>& onResponse, const Callback<>& onFailed) {
    // Starts as false and is shared by both callbacks, which run after this function has returned.
    const auto answered = std::make_shared<bool>();
    command
        .Finally([answered, onFailed] {
            // Relies on running after the reply's handler; otherwise every request would count as
            // failed.
            if (!*answered) onFailed();
        })
        .Send([answered, onResponse](const SFSObject& reply) {
            onResponse(reply);
            *answered = true;  // last: a reply that can't be read has failed, too
        });
}

}  // namespace

void WorldMapTileDetailInfoController::Request(const Ref<BaseTileModel>& model,
                                               Callback<Ref<TileDetailModel>> onResponse, Callback<> onFailed) {
    Command command = TileDetailCommand(*model);
    // The callback holds a reference to the model, so the reply can be read even if the tile has
    // left the map by then. A kind without details yields null, which goes to onResponse and is no
    // failure.
    SendOrFail(command,
               {this, [model, onResponse](const SFSObject& reply) { onResponse(model->ParseTileDetailModel(reply)); }},
               onFailed);
}

void WorldMapTileDetailInfoController::RequestDetailForModeling(Ptr<BaseTileModel> model) {
    if (model) TileDetailCommand(*model).Send();
}

void WorldMapTileDetailInfoController::RequestHolder(const BaseTileModel& building, Callback<SFSObject> onReply,
                                                     Callback<> onEnd) {
    // onEnd runs after success and refusal alike, so it can't tell the caller which it was.
    HolderCommand(building, mParentSystem.NavigateController().CurrentLookAtBattleFieldId)
        .Finally(std::move(onEnd))
        .Loading()
        .Send(std::move(onReply));
}

void WorldMapTileDetailInfoController::RequestAlienDefendTileDetail(int64_t locationId, int32_t serverId,
                                                                    Callback<SFSObject> onResponse,
                                                                    Callback<> onFailed) {
    Command command("get.alien.defend.point");
    command.PutInt("point_id", static_cast<int32_t>(locationId)).PutInt("server_id", serverId);
    // The reply goes to the caller unread, and one that it can't handle ends in onFailed.
    SendOrFail(command, onResponse, onFailed);
}

Ptr<AlienDefendWallTileModel> WorldMapTileDetailInfoController::GetAlienDefendMainWallTileModel(
    Ptr<AlienDefendTileModel> data) const {
    // Null also comes back when the wall's tile isn't loaded or another kind of tile stands at its
    // place, so callers have to check.
    if (!data) return nullptr;
    return Cast<AlienDefendWallTileModel>(
        mParentSystem.Tiles().GetModelByLocationId(WorldMapSpec::GetAlienDefendRealWallLocationId(data->LocationId)));
}
