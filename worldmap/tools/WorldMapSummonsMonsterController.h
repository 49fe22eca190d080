#pragma once
// Placing a monster that an item calls.

#include "worldmap/tools/MoveTileRenderProperty.h"
#include "worldmap/tools/WorldMapPlacingController.h"

class ItemInfo;

// The preview of something that a player summons: some super weapons keep it away.
class PlaceSummonMonsterRender : public MoveTileRenderProperty {
public:
    using MoveTileRenderProperty::MoveTileRenderProperty;
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override;
};

class WorldMapSummonsMonsterController : public WorldMapPlacingController {
public:
    explicit WorldMapSummonsMonsterController(WorldMapSystem& system);

    void ShowPlaceHolder(int32_t monsterId, Ref<ItemInfo> item);
    bool IsPlacing() const override { return mMonsterId > 0; }

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetObject() override;

    int32_t mMonsterId = 0;
    Ref<ItemInfo> mItem;
};
