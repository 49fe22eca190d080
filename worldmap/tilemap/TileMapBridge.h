#pragma once
// Connects the world map to the ground that is drawn: loads a map, and converts the server's positions to world
// positions.
//
//   logic position   the map's own coordinates, from (0, 0) to sWorldMax, as the server tells them
//   cell             of the ground; its y runs the other way
//   world            a place on the ground: x and z. A tile covers one unit
//
// What the camera sees is kept up to date around the viewport's centre: the ground at once, the tiles on it a few a
// frame.

#include "scene/properties/CategorizedCacheProperty.h"
#include "worldmap/tilemap/TileChangeDispatcher.h"
#include "worldmap/tilemap/TileMapController.h"

// Whether a decoration stands there: Tile1x1 is also told of those that cover four tiles.
enum class EnumTileAdorningType { None = 0, Tile1x1 = 1 };

class TileMapBridge : public Counted {
public:
    // ---- the size of the world, also before a map is loaded and after it ----
    static RapidVector2Int sWorldConfigMax();  // tiles on each axis
    static RapidVector2Int sWorldMax();        // the last position on each axis

    // None if the ground itself can't be loaded. If only this map is missing, Loaded() says so, after a line in the
    // log.
    Ptr<Node> LoadTileMap(Ptr<Node> parent, const std::string& mapName);
    void Unload();
    bool Loaded() const { return mIsLoaded; }
    void SetTileMapEnable(bool enable);

    // ---- viewport ----
    Callback<Vector2> OnViewportCenterChanged;
    Callback<RapidVector2Int> OnLogicTileMoveInViewport, OnLogicTileMoveOutViewport;

    Vector2 ViewportWorldCenter() const { return mViewportCenter; }
    void SetViewportWorldCenter(Vector2 center);
    float ViewportScale = 1;
    RapidVector2Int ScaledHalfViewportSize() const;  // in tiles
    void RefreshTilesInViewport();
    void Update();  // each frame
    bool IsLogicPositionInViewport(RapidVector2Int logic) const { return mTiles.IsTileVisible(LogicToCell(logic)); }

    // ---- places. A position's place in the world is the corner where its tile begins ----
    RapidVector2Int WorldToLogic(Vector2 world) const;
    Vector2 LogicToWorld(Vector2 logic) const;
    Vector2 LogicToWorld(RapidVector2Int logic) const;
    // The middle of the object there. If it is two tiles long, it extends from its position towards smaller ones.
    Vector3 GetTileCenterInWorld(RapidVector2Int logic, int32_t tileLength, float height) const;
    bool IsLogicPositionValide(RapidVector2Int logic) const;

    // ---- ground ----
    Ptr<const TileMapTerrainConfig> GetTerrainConfigByLogicPosition(RapidVector2Int logic) const;
    EnumTileAdorningType GetAdorningTypeByLogicPosition(RapidVector2Int logic) const;
    void SetGroundTileOverride(int32_t gid, RapidVector2Int logic);
    void ClearTileOverrides();
    // What a position shows under clouds: a bit for each clouded quarter (TileMapController::ShowClouds). None where
    // there are no clouds at all.
    Function<int32_t, RapidVector2Int> CloudsAt;
    void OnCloudsChanged(RapidVector2Int logic);
    // Decorations aren't drawn where something stands, nor trees right in front of it.
    Function<bool, RapidVector2Int> IsBuiltOn;
    void RemoveAdorningWhenTilePlaced(RapidVector2Int logic);

private:
    static RapidVector2Int LogicToCell(RapidVector2Int logic) { return {logic.x, sWorldMax().y - logic.y}; }
    static RapidVector2Int CellToLogic(RapidVector2Int cell) { return LogicToCell(cell); }
    bool LoadGround(Ptr<Node> parent);  // false: something is missing, as the log says
    void ReadConfig(const std::string& mapName);

    void ShowGround(RapidVector2Int cell);
    void AddAdorning(RapidVector2Int cell);
    bool MayGrow(RapidVector2Int logic, bool isLarge) const;
    void RemoveAdorning(RapidVector2Int cell);
    const AssetBundleLocator& AdorningBundle(int32_t gid);

    Ref<AssetBundleRenderProperty> mTilemap = Make<AssetBundleRenderProperty>("tilemap");
    Ref<TileMapController> mController;
    Ref<GameObjectProperty> mAdorningRoot = Make<GameObjectProperty>("AdorningRoot");
    Ref<CategorizedAssetBundleGameObjectCacheProperty> mAdorningCache;
    std::unordered_map<RapidVector2Int, Ref<CachedAssetBundleGameObjectProperty>> mAdorning;  // by cell
    std::unordered_map<int32_t, AssetBundleLocator> mAdorningBundles;                         // by gid
    TileChangeDispatcher mTiles;
    Vector2 mViewportCenter;
    bool mIsLoaded = false;
};
