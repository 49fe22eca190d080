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

}  // namespace

void WorldMapTileDetailInfoController::Request(const Ref<BaseTileModel>& model,
                                               Callback<Ref<TileDetailModel>> onResponse, Callback<> onFailed) {
    const auto answered = std::make_shared<bool>();
    TileDetailCommand(*model)
        .Finally([answered, onFailed] {
            if (!*answered) onFailed();
        })
        .Send({this, [model, answered, onResponse](const SFSObject& reply) {
                   const Ref<TileDetailModel> detail = model->ParseTileDetailModel(reply);
                   *answered = true;
                   onResponse(detail);
               }});
}

void WorldMapTileDetailInfoController::RequestDetailForModeling(Ptr<BaseTileModel> model) {
    if (model) TileDetailCommand(*model).Send();
}

void WorldMapTileDetailInfoController::RequestAlienDefendTileDetail(int64_t locationId, int32_t serverId,
                                                                    Callback<SFSObject> callback) {
    Command("get.alien.defend.point")
        .PutInt("point_id", static_cast<int32_t>(locationId))
        .PutInt("server_id", serverId)
        .OnError([callback](const std::string&) { callback(nullptr); })
        .Send(callback);
}

Ptr<AlienDefendWallTileModel> WorldMapTileDetailInfoController::GetAlienDefendMainWallTileModel(
    Ptr<AlienDefendTileModel> data) const {
    if (!data) return nullptr;
    return Cast<AlienDefendWallTileModel>(
        ParentSystem.Tiles().GetModelByLocationId(WorldMapSpec::GetAlienDefendRealWallLocationId(data->LocationId)));
}
