#pragma once
// What events of the new year let players place on the map: a beast that an alliance calls, its mines, and a tent.

#include "worldmap/territory/PlaceControllers.h"

class WorldMapNewYearWishController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder();
    bool IsPlacing() const override { return mIsPlacing; }

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetRequest() override { mIsPlacing = false; }

    bool mIsPlacing = false;
};

// On its own ground, like the mines that it builds.
class WorldMapNewYearWishResController : public WorldMapPlaceAllianceAreaResController {
public:
    using WorldMapPlaceAllianceAreaResController::WorldMapPlaceAllianceAreaResController;

private:
    void ConfirmToMoveCity(RapidVector2Int place) override;
};

class WorldMapNewYearActiveController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder();
    bool IsPlacing() const override { return mIsPlacing; }

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetRequest() override { mIsPlacing = false; }

    bool mIsPlacing = false;
};
