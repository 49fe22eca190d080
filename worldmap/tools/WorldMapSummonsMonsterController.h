#pragma once
// Placing a monster that an item calls.

#include "worldmap/tools/WorldMapPlacingController.h"

class ItemInfo;

class WorldMapSummonsMonsterController : public WorldMapPlacingController {
public:
    explicit WorldMapSummonsMonsterController(WorldMapSystem& system);
    ~WorldMapSummonsMonsterController() override;

    void ShowPlaceHolder(int32_t monsterId, Ref<ItemInfo> item);
    bool IsPlacing() const override { return mMonsterId > 0; }

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetRequest() override;

    int32_t mMonsterId = 0;
    Ref<ItemInfo> mItemInfo;
};
