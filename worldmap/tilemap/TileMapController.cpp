/*
 * Keeps a map's ground and decoration as two byte arrays and draws single cells of them into the
 * layers of a grid. Init has to run before any drawing, because it finds the layers and fills the
 * arrays and picture tables that the other methods read. One index, made from a cell's row and
 * column, serves both arrays and the overrides. An override changes the terrain answer at once,
 * but the picture only at the next UpdateGroundAt of its cell.
 */
#include "worldmap/tilemap/TileMapController.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"

namespace {

constexpr const char *bundleName = "bigmap/res.assetbundle", *picturesName = "BigmapBackground",
                     *cloudsName = "BigmapClouds";

// The result has exactly `count` bytes, which lets GidIn index it after checking only the cell. An
// asset of another size is refused like a missing one, and zeros take its place.
std::string LoadGids(const std::string& assetName, size_t count) {
    auto asset = AssetBundleLoader::LoadAssetAsDisposable<BytesAsset>(
        EnumLoaderType::Scene, AssetBundleLocator::Create(bundleName), assetName);
    if (Ref<BytesAsset> loaded = asset.LoomEngineAsset(); loaded && loaded->Bytes.size() == count) return loaded->Bytes;
    Log::Error("TileLayer.LoadGidArrayFailed:{0}", assetName);
    return std::string(count, '\0');
}

// The parts of a picture, by the numbers that are their names.
std::unordered_map<int32_t, Ref<Sprite>> LoadPictures(const char* name) {
    std::unordered_map<int32_t, Ref<Sprite>> pictures;
    auto sprites = AssetBundleLoader::LoadSubAssetsAsDisposable<Sprite>(EnumLoaderType::Scene,
                                                                        AssetBundleLocator::Create(bundleName), name);
    // Sprites whose names don't parse as numbers are left out; of two with the same number, the
    // later one stays.
    for (const Ref<Sprite>& sprite : sprites.LoomEngineSubAssets())
        if (auto number = ParseNumber<int32_t>(sprite->Name())) pictures[*number] = sprite;
    return pictures;
}

Ptr<Sprite> PictureIn(const std::unordered_map<int32_t, Ref<Sprite>>& pictures, int32_t number) {
    const auto found = pictures.find(number);
    return found == pictures.end() ? nullptr : Ptr<Sprite>(found->second);
}

}  // namespace

bool TileMapUpdateContext::IsVisible(RapidVector2Int cell) const {
    const RapidVector2Int offset = cell - Center;
    // One step in x or y changes both sums by one. With the centre at (100, 100), cell (107, 106)
    // has across 13 and along -1 and is visible, while (107, 107) has across 14 and is not: the
    // upper bounds are exclusive.
    const int32_t across = offset.x + offset.y, along = offset.y - offset.x;
    return across >= -HalfShortSide && across < HalfShortSide && along >= -HalfLongSide && along < HalfLongSide &&
           cell.x >= 0 && cell.x < Width && cell.y >= 0 && cell.y < Height;
}

void TileMapController::Init(Ref<TileMapConfig> newConfig) {
    mConfig = std::move(newConfig);
    mGrid = GetNode()->GetBelow<TileGrid>();
    mGround = mGrid->GetNode()->Find("Ground")->Get<TileLayerRenderer>();
    mClouds = mGrid->GetNode()->Find("Clouds")->Get<TileLayerRenderer>();
    mGround->ClearTiles();
    mClouds->ClearTiles();
    // Overrides are keyed by an index that depends on the map's width and height, so keys from an
    // earlier map would point at other cells.
    mOverrides.clear();
    // The cast comes before the product, so that it is not computed in 32 bits.
    const size_t count = static_cast<size_t>(mConfig->Width) * mConfig->Height;
    mGroundGids = LoadGids(mConfig->Name + "Tiles0", count);
    mAdorningGids = LoadGids(mConfig->Name + "Tiles1", count);
    mPictures = LoadPictures(picturesName);
    mCloudPictures = LoadPictures(cloudsName);
}

// ---- places ----

void TileMapController::SetCenter(Vector2 newCenter) {
    mCenter = newCenter;
    mTileCenter = WorldToCell(mCenter);
}

RapidVector2Int TileMapController::WorldToCell(Vector2 place) const {
    return mGrid ? mGrid->WorldToCell({place.x, 0, place.y}) : RapidVector2Int();
}

Vector2 TileMapController::CellToWorld(Vector2 cell) const {
    if (!mGrid) return {};
    // The y that comes in is a reversed one, so rounding it up matches rounding the map's own y
    // down. With 1201 rows, a map y of 20.2 is 1179.8 here and rounds to 1180, just as a map y of
    // 20 does; the 1 added leads to that cell's far edge.
    Vector3 corner =
        mGrid->CellToWorld({static_cast<int32_t>(std::floor(cell.x)), static_cast<int32_t>(std::ceil(cell.y)) + 1});
    return {corner.x, corner.z};
}

bool TileMapController::IsCellPositionValide(RapidVector2Int cell) const {
    return mConfig && cell.x >= 0 && cell.x < mConfig->Width && cell.y >= 0 && cell.y < mConfig->Height;
}

size_t TileMapController::CalcTileIndex(RapidVector2Int cell) const {
    // The highest y is row 0. On a map of 1201 by 1201, cell (10, 1180) gives 20 * 1201 + 10 =
    // 24030. The cell must be valid: an x equal to the width would give the first cell of the next
    // row.
    return static_cast<size_t>(mConfig->Height - 1 - cell.y) * mConfig->Width + cell.x;
}

int32_t TileMapController::GidIn(const std::string& gids, RapidVector2Int cell) const {
    // Where char is signed, a gid of 130 would come out as -126 without the cast.
    return IsCellPositionValide(cell) ? static_cast<uint8_t>(gids[CalcTileIndex(cell)]) : 0;
}

// Doesn't check the cell; its callers do that first.
int32_t TileMapController::OverrideAt(RapidVector2Int cell) const {
    const auto found = mOverrides.find(CalcTileIndex(cell));
    return found == mOverrides.end() ? 0 : found->second;
}

// ---- terrain: of the decoration, of an override, of the ground; the first two only count if they block ----

Ptr<const TileMapTerrainConfig> TileMapController::GetTileTerrianConfigByCellPos(RapidVector2Int cell) const {
    if (!IsCellPositionValide(cell)) return nullptr;
    for (int32_t gid : {GetAdorningTileGid(cell), OverrideAt(cell)}) {
        Ptr<const TileMapTerrainConfig> terrain = mConfig->GetTerrainConfigForGid(gid);
        if (terrain && terrain->Type != EnumTileMapTerrainType::Space) return terrain;
    }
    return mConfig->GetTerrainConfigForGid(GidIn(mGroundGids, cell));
}

// ---- the picture ----

void TileMapController::UpdateGroundAt(RapidVector2Int cell) {
    if (!IsCellPositionValide(cell)) return;
    const int32_t overrideGid = OverrideAt(cell);
    mGround->SetTile(cell, PictureIn(mPictures, overrideGid ? overrideGid : GidIn(mGroundGids, cell)));
}

void TileMapController::ClearGroundAt(RapidVector2Int cell) {
    mGround->SetTile(cell, nullptr);
    mClouds->SetTile(cell, nullptr);
}

// The bits together are the name of one sprite: quarters 1 and 2 clouded make 3, and the sprite
// named 3 is drawn.
void TileMapController::ShowClouds(RapidVector2Int cell, int32_t quarters) {
    mClouds->SetTile(cell, PictureIn(mCloudPictures, quarters));
}

void TileMapController::SetGroundTileOverride(int32_t gid, RapidVector2Int cell) {
    if (!IsCellPositionValide(cell)) return;
    // 0 stands for no override in OverrideAt, so it is removed rather than stored.
    if (gid == 0)
        mOverrides.erase(CalcTileIndex(cell));
    else
        mOverrides[CalcTileIndex(cell)] = gid;
}

void TileMapController::SetTileMapEnable(bool enable) {
    if (mGround) mGround->SetEnabled(enable);
}
