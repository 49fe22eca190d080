/*
 * Keeps one influence for each fortress that a tile model tells of, and answers which one has a
 * given tile. AddAreaModel and OnTileModelDelete change the storage and then name the squares
 * whose borders need an update. The borders ask BorderOf, which looks up the tile and its four
 * neighbours through GetInfluenceAllianceArea. A change to the storage without an UpdateAround
 * would leave old lines on the map. OnSendToBack empties both.
 */
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"

#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/territory/TerritoryTiles.h"

namespace {

// The place breaks ties between equal times, so an overlap goes to the same fortress in whatever
// order the two were told.
bool IsOlder(const Ref<AreaInfluence>& one, const Ref<AreaInfluence>& other) {
    return std::pair(one->CreateTime, one->PointId) < std::pair(other->CreateTime, other->PointId);
}

}  // namespace

WorldMapAllianceAreaInfluenceController::WorldMapAllianceAreaInfluenceController(WorldMapSystem& system)
    : KelSystemController(system),
      mInfluenceStorage(&IsOlder),
      mBorders(system, [this](RapidVector2Int tile) { return BorderOf(tile); }) {}

void WorldMapAllianceAreaInfluenceController::OnSendToBack() {
    mInfluenceStorage.Clear();
    mBorders.Clear();
}

// ---- fortresses ----

// An even side reaches one tile further towards lower positions, as the fortress itself does.
TileSquare WorldMapAllianceAreaInfluenceController::SquareOf(RapidVector2Int middle, int32_t side) {
    // Side 4 around (10, 10) gives before 2 and after 1, so (8, 8) to (11, 11). Side 0 gives after
    // -1: the last corner lies before the first one.
    const int32_t before = side / 2, after = side - before - 1;
    return {middle - RapidVector2Int{before, before}, middle + RapidVector2Int{after, after}};
}

void WorldMapAllianceAreaInfluenceController::AddAreaModel(Ptr<BaseTileModel> model) {
    const Ptr<AllianceAreaTileModel> area = Cast<AllianceAreaTileModel>(model);
    if (!area || !mParentSystem.TargetLayer || area->TileOwnerType == EnumTileOwnerType::PlayerNone) return;
    const auto influence = Make<AreaInfluence>();
    influence->PointId = area->LocationId;
    influence->Square = SquareOf(area->Location(), std::clamp(area->Range, 0, WorldMapSpec::Tile_COUNT_X));
    influence->CreateTime = area->StartTimestampInMilliSec;
    influence->TileOwnerType = area->TileOwnerType;
    if (const Ref<AreaInfluence> before = mInfluenceStorage.Get(area->LocationId)) {
        // A model told again without a change stops here, so its borders aren't updated for
        // nothing.
        if (before->CreateTime == influence->CreateTime && before->TileOwnerType == influence->TileOwnerType &&
            before->Square == influence->Square)
            return;
        // The old square may reach where the new one doesn't, so its borders need an update as
        // well.
        mBorders.UpdateAround(before->Square);
    }
    mInfluenceStorage.AddInfluence(influence);
    mBorders.UpdateAround(influence->Square);
}

void WorldMapAllianceAreaInfluenceController::OnTileModelDelete(Ptr<BaseTileModel> model) {
    // The Ref keeps the influence alive once the storage has dropped it, as its square is still
    // read below.
    const Ref<AreaInfluence> gone = model ? mInfluenceStorage.Get(model->LocationId) : nullptr;
    if (!gone) return;
    mInfluenceStorage.RemoveInfluence(gone->PointId);
    mBorders.UpdateAround(gone->Square);
}

// ---- whose a tile is ----

bool WorldMapAllianceAreaInfluenceController::CanBeHeld(RapidVector2Int tile) const {
    if (!WorldMapSpec::IsTileInMap(tile) || !mParentSystem.TargetLayer) return false;
    const auto terrain = mParentSystem.TargetLayer->GetTerrainConfigByLogicPosition(tile);
    return terrain && terrain->Type != EnumTileMapTerrainType::Neutrally;
}

Ptr<AreaInfluence> WorldMapAllianceAreaInfluenceController::GetInfluenceAllianceArea(RapidVector2Int tile) const {
    // Neutral ground isn't cut out of the stored squares, so it is tested here, and only where a
    // square covers the tile.
    const Ptr<AreaInfluence> oldest = mInfluenceStorage.FirstOver(tile);
    return oldest && CanBeHeld(tile) ? oldest : nullptr;
}

RefList<AreaInfluence> WorldMapAllianceAreaInfluenceController::GetAllInfluenceAllianceArea(int64_t locationId) const {
    const RapidVector2Int tile = WorldMapSpec::LocationIdToLogicPosition(locationId);
    return CanBeHeld(tile) ? mInfluenceStorage.AllOver(tile) : RefList<AreaInfluence>();
}

bool WorldMapAllianceAreaInfluenceController::IsInPlayerSelfAllianceTerritory(int64_t locationId) const {
    const Ptr<AreaInfluence> area = GetInfluenceAllianceArea(locationId);
    return area && area->TileOwnerType == EnumTileOwnerType::PlayerAlliance;
}

// ---- borders ----

void WorldMapAllianceAreaInfluenceController::ProcessTileInViewport(RapidVector2Int logic) {
    if (mInfluenceStorage.FirstOver(logic)) mBorders.UpdateElementRender(logic);
}

// Two fortresses of one alliance have a border, too.
RangeRenderProperty WorldMapAllianceAreaInfluenceController::BorderOf(RapidVector2Int tile) const {
    using Side = RangeRenderDiretion;
    // Areas are compared by identity, not by owner. Beyond the map's edge or on neutral ground the
    // neighbour has no area, so that side gets a line too.
    static constexpr std::pair<RapidVector2Int, int32_t> sides[] = {
        {{-1, 0}, Side::Left}, {{0, -1}, Side::Top}, {{1, 0}, Side::Right}, {{0, 1}, Side::Bottom}};
    const Ptr<AreaInfluence> area = GetInfluenceAllianceArea(tile);
    if (!area) return {};
    RangeRenderProperty border{.IsSelf = area->TileOwnerType == EnumTileOwnerType::PlayerAlliance};
    for (const auto& [toNeighbour, side] : sides)
        if (GetInfluenceAllianceArea(tile + toNeighbour) != area) border.Directions |= side;
    return border;
}
