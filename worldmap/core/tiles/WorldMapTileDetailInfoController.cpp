#include "worldmap/core/tiles/WorldMapTileDetailInfoController.h"

#include <memory>

#include "net/Command.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/seasonal/AlienDefendTiles.h"

namespace {

Command TileDetailCommand(const BaseTileModel& model) {
    Command command("world.get.detail");
    command.PutLong("point", model.LocationId).PutInt("serverId", model.ServerId);
    return command;
}

void SendOrFail(Command& command, const Callback<SFSObject>& onResponse, const Callback<>& onFailed) {
    const auto answered = std::make_shared<bool>();
    command
        .Finally([answered, onFailed] {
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
    SendOrFail(command,
               {this, [model, onResponse](const SFSObject& reply) { onResponse(model->ParseTileDetailModel(reply)); }},
               onFailed);
}

void WorldMapTileDetailInfoController::RequestDetailForModeling(Ptr<BaseTileModel> model) {
    if (model) TileDetailCommand(*model).Send();
}

void WorldMapTileDetailInfoController::RequestAlienDefendTileDetail(int64_t locationId, int32_t serverId,
                                                                    Callback<SFSObject> onResponse,
                                                                    Callback<> onFailed) {
    Command command("get.alien.defend.point");
    command.PutInt("point_id", static_cast<int32_t>(locationId)).PutInt("server_id", serverId);
    SendOrFail(command, onResponse, onFailed);
}

Ptr<AlienDefendWallTileModel> WorldMapTileDetailInfoController::GetAlienDefendMainWallTileModel(
    Ptr<AlienDefendTileModel> data) const {
    if (!data) return nullptr;
    return Cast<AlienDefendWallTileModel>(
        mParentSystem.Tiles().GetModelByLocationId(WorldMapSpec::GetAlienDefendRealWallLocationId(data->LocationId)));
}
