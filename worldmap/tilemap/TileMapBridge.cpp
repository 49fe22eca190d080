/*
 * Loads the drawn ground, reads a map's config into it, and shows or hides what the viewport gains
 * and loses. RefreshTilesInViewport hands the centre cell and the world's size to the dispatcher,
 * whose callbacks, bound in LoadGround, draw ground, clouds and decorations and pass tiles on as
 * logic positions. The size in worldSize decides how logic positions turn into cells, so
 * ReadConfig sets it before the controller is given the map. Without a controller, conversions and
 * ground queries give empty results.
 */
#include "worldmap/tilemap/TileMapBridge.h"

#include <algorithm>

#include "assets/resources/ResourceLoader.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/controllers/IWorldMapSizeOverride.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

constexpr const char *mapBundle = "bigmap/prefab/worldmap.assetbundle", *mapAsset = "WorldMap";
constexpr float viewportSize = 20;  // tiles on each axis, seen from nearest

Slot<RapidVector2Int> worldSize;  // none before the first map

// Decorations of one tile, and of four: one of these carries the object.
constexpr bool IsSupportedAdorning1x1(int32_t gid) { return gid >= 111 && gid <= 123; }
constexpr bool IsSupportedAdorning4x4Root(int32_t gid) { return gid == 99 || gid == 103 || gid == 107; }
constexpr RapidVector2Int towardsCamera[] = {{1, 0}, {0, 1}, {1, 1}};

// The battlefield of an event has the size that the server has sent, if any.
void ResetWorldMapSizeFromServer() {
    if (!HasSystems() || !Systems().Player() || !Systems().Session()) return;
    const auto state = static_cast<int32_t>(User().CrossServerState);
    const Ptr<IWorldMapSizeOverride> battlefield = Systems().Player()->GetWorldMapDataProvider(state);
    const int32_t sent = battlefield ? battlefield->GetOverrideWorldMapSize() : 0;
    // What is sent is the last position, not a count: 600 gives 601 tiles on each axis. It is
    // capped at Tile_COUNT_X, and 0 or less leaves the config's size.
    if (const int32_t lastTile = std::min(sent, WorldMapSpec::Tile_COUNT_X); lastTile > 0)
        *worldSize = {lastTile + 1, lastTile + 1};
}

}  // namespace

RapidVector2Int TileMapBridge::sWorldConfigMax() { return worldSize->x > 0 ? *worldSize : RapidVector2Int{1201, 1201}; }
RapidVector2Int TileMapBridge::sWorldMax() { return sWorldConfigMax() - RapidVector2Int{1, 1}; }

// ---- loading ----

Ptr<Node> TileMapBridge::LoadTileMap(Ptr<Node> parent, const std::string& mapName) {
    // Ground that is already there is kept, and only the config is read again.
    if (!mTilemap->Target() && !LoadGround(parent)) return nullptr;
    try {
        ReadConfig(mapName);
        mIsLoaded = true;
    } catch (const std::exception& error) {
        Log::Error("TileMapBridgeLoad.WorldMap.Failed.cfg{0}", error.what());
    }
    return mTilemap->Target();
}

bool TileMapBridge::LoadGround(Ptr<Node> parent) {
    if (!mTilemap->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::Create(mapBundle), mapAsset)) {
        Log::Error("TileMapBridgeLoadFailed.tilemap");
        return false;
    }
    mTilemap->SetParent(parent, /*keepWorldPlace=*/false);
    mController = mTilemap->Target()->GetBelow<TileMapController>();
    if (!mController || !mTilemap->Target()->GetBelow<TileGrid>()) {
        Log::Error("TileMapBridgeLoadFailed.Grid");
        // Destroyed so that Target() is empty and the next LoadTileMap tries the ground again.
        mTilemap->DestroyTarget();
        return false;
    }
    const Ref<Node> map = mTilemap->Target()->Child(0);
    mAdorningRoot->CreateTarget();
    mAdorningRoot->SetParent(map, /*keepWorldPlace=*/false);
    mAdorningCache = Make<CategorizedAssetBundleGameObjectCacheProperty>("AdorningCacheRoot");
    mAdorningCache->OffsetScreenRoot->SetParent(map, /*keepWorldPlace=*/false);
    mTiles.OnGroundIn = {this, &TileMapBridge::ShowGround};
    mTiles.OnGroundOut = {this, [this](RapidVector2Int cell) {
                              mController->ClearGroundAt(cell);
                              RemoveAdorning(cell);
                          }};
    mTiles.OnTileIn = {this, [this](RapidVector2Int cell) { OnLogicTileMoveInViewport(CellToLogic(cell)); }};
    mTiles.OnTileOut = {this, [this](RapidVector2Int cell) { OnLogicTileMoveOutViewport(CellToLogic(cell)); }};
    return true;
}

void TileMapBridge::ReadConfig(const std::string& mapName) {
    Ref<Stream> file = ResourceLoader::OpenInternalResourceStream(TileMapConfig::File(mapName));
    if (!file) throw std::runtime_error("there is no map " + mapName);
    Ref<TileMapConfig> config = TileMapConfig::Read(file->ReadToEnd());
    config->Name = mapName;
    *worldSize = {config->Width, config->Height};
    // Has to follow the config's own size, which it may replace; the other way round the
    // battlefield's size would be lost.
    ResetWorldMapSizeFromServer();
    mController->Init(config);
}

void TileMapBridge::Unload() {
    // Cleared without callbacks, so nothing is drawn into a ground that is about to be destroyed.
    mTiles.Clear();
    // Decorations go first, while the cache and the root they hang on still exist.
    for (const auto& [cell, decoration] : std::exchange(mAdorning, {})) decoration->DestroyTarget();
    if (mAdorningCache) std::exchange(mAdorningCache, nullptr)->Dispose();
    mAdorningRoot->DestroyTarget();
    mTilemap->DestroyTarget();
    mController = nullptr;
    mIsLoaded = false;
}

void TileMapBridge::SetTileMapEnable(bool enable) {
    if (mController) mController->SetTileMapEnable(enable);
}

// ---- viewport ----

void TileMapBridge::SetViewportWorldCenter(Vector2 center) {
    // Remembered even without a ground, though the callback hears of it only when there is one.
    mViewportCenter = center;
    if (!mController) return;
    mController->SetCenter(center);
    OnViewportCenterChanged(center);  // last: beyond the edge, it leads to the neighbouring kingdom
}

RapidVector2Int TileMapBridge::ScaledHalfViewportSize() const {
    // Rounded up to whole tiles, then halved downwards: scale 1 gives 10, scale 1.25 gives 25 and
    // so 12.
    const int32_t half = static_cast<int32_t>(std::ceil(viewportSize * ViewportScale)) / 2;
    return {half, half};
}

void TileMapBridge::RefreshTilesInViewport() {
    if (mIsLoaded) mTiles.OnRecalcTileContext({mController->TileCenter(), sWorldConfigMax().x, sWorldConfigMax().y});
}

void TileMapBridge::Update() {
    if (mIsLoaded) mTiles.Update();
}

// ---- places ----

RapidVector2Int TileMapBridge::WorldToLogic(Vector2 world) const {
    // Without a ground the answer is (0, 0), itself a position on the map.
    return mController ? CellToLogic(mController->WorldToCell(world)) : RapidVector2Int();
}

Vector2 TileMapBridge::LogicToWorld(Vector2 logic) const {
    // The same turn of y as in LogicToCell, but in floats, so a place within a tile keeps its
    // fraction: with a last position of 1200, y 200.5 becomes 999.5.
    return mController ? mController->CellToWorld({logic.x, static_cast<float>(sWorldMax().y) - logic.y}) : Vector2();
}

Vector2 TileMapBridge::LogicToWorld(RapidVector2Int logic) const {
    return LogicToWorld(Vector2{static_cast<float>(logic.x), static_cast<float>(logic.y)});
}

Vector3 TileMapBridge::GetTileCenterInWorld(RapidVector2Int logic, int32_t tileLength, float height) const {
    Vector2 center = LogicToWorld(logic);
    // An object two tiles long at (5, 5) covers 4 to 6 on each axis, so the corner at 5 is already
    // its middle. Any other length gets the middle of the one tile, halfway to the corner (6, 6).
    if (tileLength != 2) center = (center + LogicToWorld(logic + RapidVector2Int{1, 1})) / 2;
    return {center.x, height, center.y};
}

bool TileMapBridge::IsLogicPositionValide(RapidVector2Int logic) const {
    return mController && mController->IsCellPositionValide(LogicToCell(logic));
}

// ---- ground ----

Ptr<const TileMapTerrainConfig> TileMapBridge::GetTerrainConfigByLogicPosition(RapidVector2Int logic) const {
    return mController ? mController->GetTileTerrianConfigByCellPos(LogicToCell(logic)) : nullptr;
}

EnumTileAdorningType TileMapBridge::GetAdorningTypeByLogicPosition(RapidVector2Int logic) const {
    return mController && mController->GetAdorningTileGid(LogicToCell(logic)) ? EnumTileAdorningType::Tile1x1
                                                                              : EnumTileAdorningType::None;
}

void TileMapBridge::SetGroundTileOverride(int32_t gid, RapidVector2Int logic) {
    if (!mController) return;
    const RapidVector2Int cell = LogicToCell(logic);
    mController->SetGroundTileOverride(gid, cell);
    // The override is handed over either way; a cell out of view is updated when ShowGround brings
    // it in.
    if (mTiles.IsGroundVisible(cell)) mController->UpdateGroundAt(cell);
}

void TileMapBridge::ClearTileOverrides() {
    if (mController) mController->ClearTileOverrides();
}

void TileMapBridge::OnCloudsChanged(RapidVector2Int logic) {
    // A cell out of view can wait, since ShowGround asks CloudsAt when it comes in.
    if (const RapidVector2Int cell = LogicToCell(logic); mTiles.IsGroundVisible(cell)) ShowGround(cell);
}

// Nothing is seen of what lies wholly under clouds.
void TileMapBridge::ShowGround(RapidVector2Int cell) {
    const int32_t clouds = CloudsAt ? CloudsAt(CellToLogic(cell)) : 0;
    mController->ShowClouds(cell, clouds);
    if (clouds == TileMapController::AllClouded) return;
    mController->UpdateGroundAt(cell);
    AddAdorning(cell);
}

void TileMapBridge::AddAdorning(RapidVector2Int cell) {
    const int32_t gid = mController->GetAdorningTileGid(cell);
    const bool isLarge = IsSupportedAdorning4x4Root(gid);
    // A cell can be shown again when its clouds change, and must not get a second decoration.
    if ((!isLarge && !IsSupportedAdorning1x1(gid)) || mAdorning.contains(cell)) return;
    if (!MayGrow(CellToLogic(cell), isLarge)) return;
    Ref<CachedAssetBundleGameObjectProperty> decoration =
        mAdorningCache->Rent(EnumLoaderType::Scene, AdorningBundle(gid), "");
    decoration->SetParent(*mAdorningRoot, /*keepWorldPlace=*/false);
    const int32_t tileLength = isLarge ? 2 : 1;
    decoration->SetPosition(GetTileCenterInWorld(CellToLogic(cell), tileLength, /*height=*/0.005f));
    mAdorning[cell] = decoration;
}

bool TileMapBridge::MayGrow(RapidVector2Int logic, bool isLarge) const {
    if (!IsBuiltOn) return true;
    // A small decoration at (5, 5) is held back if something stands at (4, 5), (5, 4) or (4, 4). A
    // large one is tested only at its own position.
    const auto hides = [&](RapidVector2Int step) { return IsBuiltOn(logic - step); };
    return !IsBuiltOn(logic) && (isLarge || std::ranges::none_of(towardsCamera, hides));
}

void TileMapBridge::RemoveAdorningWhenTilePlaced(RapidVector2Int logic) {
    RemoveAdorning(LogicToCell(logic));
    // MayGrow seen from the other side: something placed at (4, 4) clears small decorations at (5,
    // 4), (4, 5) and (5, 5). Large ones there stay.
    for (RapidVector2Int step : towardsCamera) {
        const RapidVector2Int cell = LogicToCell(logic + step);
        // Looked up in mAdorning first: without a ground it is empty, so the controller isn't
        // touched.
        if (mAdorning.contains(cell) && IsSupportedAdorning1x1(mController->GetAdorningTileGid(cell)))
            RemoveAdorning(cell);
    }
}

void TileMapBridge::RemoveAdorning(RapidVector2Int cell) {
    auto found = mAdorning.find(cell);
    if (found == mAdorning.end()) return;
    found->second->Return();
    mAdorning.erase(found);
}

const AssetBundleLocator& TileMapBridge::AdorningBundle(int32_t gid) {
    // The first request for a gid inserts an empty locator, which is filled below and reused
    // afterwards. The returned reference stays valid while the map grows, as an unordered_map
    // doesn't move its elements.
    AssetBundleLocator& bundle = mAdorningBundles[gid];
    if (bundle.IsEmpty())
        bundle =
            AssetBundleLocator::Create("bigmapadorning/prefab/bigmapadorning_" + std::to_string(gid) + ".assetbundle");
    return bundle;
}
