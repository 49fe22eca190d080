#pragma once
// What events of the new year let players place on the map: a beast that an alliance calls, its mines, and a tent.

#include "worldmap/territory/PlaceControllers.h"

class PlaceNewYearController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder();
    bool IsPlacing() const override { return mIsPlacing; }

private:
    void ForgetObject() override { mIsPlacing = false; }

    bool mIsPlacing = false;
};

// The beast.
class WorldMapNewYearWishController : public PlaceNewYearController {
    using PlaceNewYearController::PlaceNewYearController;
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
};

// The mines: on the alliance's ground, like those that it builds at other times.
class WorldMapNewYearWishResController : public WorldMapPlaceAllianceAreaResController {
public:
    using WorldMapPlaceAllianceAreaResController::WorldMapPlaceAllianceAreaResController;

private:
    void ConfirmToMoveCity(RapidVector2Int place) override;
};

// The tent.
class WorldMapNewYearActiveController : public PlaceNewYearController {
    using PlaceNewYearController::PlaceNewYearController;
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
};
