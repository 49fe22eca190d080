#pragma once
// Small helpers of the world map.

#include <unordered_map>

#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/Routine.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileDetailModels.h"

// The latest data of the players whose cities were opened.
class WorldMapPlayerController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddOrUpdatePlayer(const std::string& name, const Ref<PlayerTileDetailModel>& playerModel);
    Ptr<PlayerTileDetailModel> GetPlayerByName(const std::string& name) const;
    // Nothing calls it. The reply has no name, so the player is stored by uid, and GetPlayerByName finds none.
    void RequestPlayerInfo(const std::string& uid, Callback<Ref<PlayerTileDetailModel>> onResponse,
                           int64_t locationId = -1);

private:
    void OnUnloaded() override { mPlayersByName.clear(); }

    std::unordered_map<std::string, Ref<PlayerTileDetailModel>> mPlayersByName;
};

// Points at a tile, if that is drawn within three seconds.
class WorldMapGuideController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ShowGuidHand(int64_t locationID);

private:
    void OnUnloaded() override { mWaiting.Stop(); }
    Routine ShowHandOnceDrawn(int64_t locationID);

    Routine mWaiting;
};

// What developers switch on and off at the cities; follows their settings while the map is shown.
class WorldMapCityToggles : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<bool> PlayerHudBadgeVisible{true};

private:
    void OnBringToFront() override;
    void OnSendToBack() override { Disposables().Clear(); }
};
