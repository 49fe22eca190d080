#pragma once
// Joins the models of the tiles to the renders that show them, while the map is in front.

#include "config/types/GameEffect.h"
#include "worldmap/core/WorldMapSystem.h"

class TileRenderManager;

class WorldMapTileController : public KelSystemController<WorldMapSystem> {
public:
    explicit WorldMapTileController(WorldMapSystem& system);

    const Ref<::TileModelManager> TileModelManager;
    Ref<::TileRenderManager> TileRenderManager;  // none while the map isn't shown

    void Update(float delta);
    void ParseTileData(const SFSObject& tileData);  // of a reply; dropped while the map isn't shown
    void AddOrUpdateTileRenderByLogicPosition(RapidVector2Int logic);
    void RemoveTileRenderByLogicPosition(RapidVector2Int logic);

    // ---- the target's data in the result of a march ----
    void CacheUpOwner(int64_t targetLocationId, const SFSObject& param);
    void CacheUpCurrentHp(int64_t targetLocationId, const SFSObject& param, bool isAirAttack);
    void CacheUpTileRefresh(const SFSObject& param, bool isDelay);

    // Whether the tile is owned by a player who is no ally, and IsTileContainAllianceWeaponEffect holds for it.
    bool IsOtherPlayersTileUnderWeapon(RapidVector2Int logic, GameEffect effect) const;

private:
    void OnBringToFront() override;
    void OnSendToBack() override { Clear(); }
    void OnUnloaded() override { Clear(); }
    void Clear();
    void OnTileModelAdded(const Ref<BaseTileModel>& model, bool isDelay);

    void AddOrUpdateTileRenderByModel(const Ref<BaseTileModel>& model, bool isDelay);
    void RemoveTileRenderByModel(const Ref<BaseTileModel>& model, bool isDelay);
    void SweepRenders();

    float mSecondsSinceSweep = 0;
};
