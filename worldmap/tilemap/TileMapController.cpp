#include "worldmap/tilemap/TileMapController.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"

namespace {

constexpr const char *bundleName = "bigmap/res.assetbundle", *picturesName = "BigmapBackground",
                     *cloudsName = "BigmapClouds";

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
    for (const Ref<Sprite>& sprite : sprites.LoomEngineSubAssets())
        if (auto number = ParseNumber<int32_t>(sprite->Name())) pictures[*number] = sprite;
    return pictures;
}

}  // namespace

bool TileMapUpdateContext::IsVisible(RapidVector2Int cell) const {
    const RapidVector2Int way = cell - Center;
    const int32_t across = way.x + way.y, along = way.y - way.x;
    return across >= -14 && across < 14 && along >= -26 && along < 26 && cell.x >= 0 && cell.x < Width && cell.y >= 0 &&
           cell.y < Height;
}

void TileMapController::Init(Ref<TileMapConfig> newConfig) {
    config = std::move(newConfig);
    grid = GetNode()->GetBelow<TileGrid>();
    ground = grid->GetNode()->Find("Ground")->Get<TileLayerRenderer>();
    clouds = grid->GetNode()->Find("Clouds")->Get<TileLayerRenderer>();
    ground->ClearTiles();
    clouds->ClearTiles();
    overrides.clear();
    const size_t count = static_cast<size_t>(config->Width) * config->Height;
    groundGids = LoadGids(config->Name + "Tiles0", count);
    adorningGids = LoadGids(config->Name + "Tiles1", count);
    pictures = LoadPictures(picturesName);
    cloudPictures = LoadPictures(cloudsName);
}

// ---- places ----

void TileMapController::SetCenter(Vector2 newCenter) {
    center = newCenter;
    tileCenter = WorldToCell(center);
}

RapidVector2Int TileMapController::WorldToCell(Vector2 place) const {
    return grid ? grid->WorldToCell({place.x, 0, place.y}) : RapidVector2Int();
}

Vector2 TileMapController::CellToWorld(Vector2 cell) const {
    if (!grid) return {};
    Vector3 corner =
        grid->CellToWorld({static_cast<int32_t>(std::floor(cell.x)), static_cast<int32_t>(std::ceil(cell.y)) + 1});
    return {corner.x, corner.z};
}

bool TileMapController::IsCellPositionValide(RapidVector2Int cell) const {
    return config && cell.x >= 0 && cell.x < config->Width && cell.y >= 0 && cell.y < config->Height;
}

size_t TileMapController::CalcTileIndex(RapidVector2Int cell) const {
    return static_cast<size_t>(config->Height - 1 - cell.y) * config->Width + cell.x;
}

int32_t TileMapController::GidIn(const std::string& gids, RapidVector2Int cell) const {
    return IsCellPositionValide(cell) ? static_cast<uint8_t>(gids[CalcTileIndex(cell)]) : 0;
}

// ---- terrain: of the decoration, of an override, of the ground. The first two only count when something blocks there ----

Ptr<const TileMapTerrainConfig> TileMapController::GetTileTerrianConfigByCellPos(RapidVector2Int cell) const {
    if (!IsCellPositionValide(cell)) return nullptr;
    auto changed = overrides.find(CalcTileIndex(cell));
    for (int32_t gid : {GetAdorningTileGid(cell), changed == overrides.end() ? 0 : changed->second}) {
        Ptr<const TileMapTerrainConfig> terrain = config->GetTerrainConfigForGid(gid);
        if (terrain && terrain->Type != EnumTileMapTerrainType::Space) return terrain;
    }
    return config->GetTerrainConfigForGid(GidIn(groundGids, cell));
}

// ---- the picture ----

void TileMapController::UpdateGroundAt(RapidVector2Int cell) {
    if (!IsCellPositionValide(cell)) return;
    auto changed = overrides.find(CalcTileIndex(cell));
    auto picture = pictures.find(changed == overrides.end() ? GidIn(groundGids, cell) : changed->second);
    ground->SetTile(cell, picture == pictures.end() ? nullptr : Ptr<Sprite>(picture->second));
}

void TileMapController::ClearGroundAt(RapidVector2Int cell) {
    ground->SetTile(cell, nullptr);
    clouds->SetTile(cell, nullptr);
}

void TileMapController::ShowClouds(RapidVector2Int cell, int32_t quarters) {
    const auto picture = cloudPictures.find(quarters);
    clouds->SetTile(cell, picture == cloudPictures.end() ? nullptr : Ptr<Sprite>(picture->second));
}

void TileMapController::SetGroundTileOverride(int32_t gid, RapidVector2Int cell) {
    if (!IsCellPositionValide(cell)) return;
    if (gid == 0)
        overrides.erase(CalcTileIndex(cell));
    else
        overrides[CalcTileIndex(cell)] = gid;
}

void TileMapController::SetTileMapEnable(bool enable) {
    if (ground) ground->SetEnabled(enable);
}
