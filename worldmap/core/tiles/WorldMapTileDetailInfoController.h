#pragma once
// Asks the server for what a tile's pop-up and its window show.

#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModels.h"

class AlienDefendTileModel;
class AlienDefendWallTileModel;

class WorldMapTileDetailInfoController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // The callback gets none for a tile whose detail is of another class. `onFailed`: refused, or never answered.
    template <class Detail>
    void RequestTileDetail(const Ref<BaseTileModel>& model, Callback<Ref<Detail>> onResponse,
                           Callback<> onFailed = nullptr) {
        Request(
            model, [onResponse](const Ref<TileDetailModel>& detail) { onResponse(Cast<Detail>(detail)); },
            std::move(onFailed));
    }
    void RequestDetailForModeling(Ptr<BaseTileModel> model);  // nothing calls it; it ignores the reply

    // For the window of a contested building: who holds it, and what it brings. `onEnd`: however the request ended.
    void RequestHolder(const BaseTileModel& building, Callback<SFSObject> onReply, Callback<> onEnd = nullptr);
    void RequestAlienDefendTileDetail(int64_t locationId, int32_t serverId, Callback<SFSObject> onResponse,
                                      Callback<> onFailed);
    Ptr<AlienDefendWallTileModel> GetAlienDefendMainWallTileModel(Ptr<AlienDefendTileModel> data) const;

private:
    void Request(const Ref<BaseTileModel>& model, Callback<Ref<TileDetailModel>> onResponse, Callback<> onFailed);
};
