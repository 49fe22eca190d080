#pragma once
// The ground that alliances hold: the squares around their fortresses, as far as those were told since the map was
// entered. Where two overlap, the older fortress has the tile. Nobody holds neutral ground.

#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/territory/influence/AreaInfluenceRenderManager.h"

struct AreaInfluence : StorageCell {
    int64_t CreateTime = 0;
    EnumTileOwnerType TileOwnerType = EnumTileOwnerType::PlayerNone;
};

class WorldMapAllianceAreaInfluenceController : public KelSystemController<WorldMapSystem> {
public:
    explicit WorldMapAllianceAreaInfluenceController(WorldMapSystem& system);

    void AddAreaModel(Ptr<BaseTileModel> model);
    void OnTileModelDelete(Ptr<BaseTileModel> model);

    Ptr<AreaInfluence> GetInfluenceAllianceArea(RapidVector2Int tile) const;  // whose tile it is
    Ptr<AreaInfluence> GetInfluenceAllianceArea(int64_t locationId) const {
        return GetInfluenceAllianceArea(WorldMapSpec::LocationIdToLogicPosition(locationId));
    }
    RefList<AreaInfluence> GetAllInfluenceAllianceArea(int64_t locationId) const;  // the oldest first
    bool IsInPlayerSelfAllianceTerritory(int64_t locationId) const;

    void ProcessTileInViewport(RapidVector2Int logic);
    void ProcessTileOffViewport(RapidVector2Int logic) { mBorders.RemoveRender(logic); }

    static TileSquare SquareOf(RapidVector2Int middle, int32_t side);
    RangeRenderProperty BorderOf(RapidVector2Int tile) const;
    const AreaInfluenceRenderManager& Borders() const { return mBorders; }

private:
    void OnSendToBack() override;
    bool CanBeHeld(RapidVector2Int tile) const;

    InfluenceStorage<AreaInfluence> mInfluenceStorage;
    AreaInfluenceRenderManager mBorders;
};
