/*
 * Remembers which squares alliance weapons cover and works out what those weapons do to a tile.
 * The storage holds only places and squares: GetInfluenceAllianceWeapons finds the squares over a
 * tile and fetches the model for each, and the three effect queries filter that list by owner and
 * effect. Owner and effects are therefore read anew at each query, while a changed range has to
 * come in through AddWeaonModel.
 */
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/territory/TerritoryTiles.h"

void WorldMapAllianceWeaponInfluenceController::OnSendToBack() { mInfluenceStorage.Clear(); }

void WorldMapAllianceWeaponInfluenceController::AddWeaonModel(Ptr<BaseTileModel> model) {
    const Ptr<AllianceWeaponTileModel> weapon = Cast<AllianceWeaponTileModel>(model);
    if (!weapon || weapon->TileOwnerType == EnumTileOwnerType::PlayerNone) return;
    // A weapon's range counts on each side of it; that of a fortress is the whole side of its square.
    const int32_t range = std::clamp(weapon->Range, 0, WorldMapSpec::Tile_COUNT_X);
    // Range 3 at (10, 10) covers (7, 7) to (13, 13), seven tiles a side; range 0 covers the
    // weapon's own tile.
    const TileSquare square{weapon->Location() - RapidVector2Int{range, range},
                            weapon->Location() + RapidVector2Int{range, range}};
    const Ptr<StorageCell> before = mInfluenceStorage.Get(weapon->LocationId);
    // Only the square matters here: a new owner or effect needs no new entry, as queries take
    // those from the model.
    if (before && before->Square == square) return;
    const auto influence = Make<StorageCell>();
    influence->PointId = weapon->LocationId;
    influence->Square = square;
    mInfluenceStorage.AddInfluence(influence);
}

void WorldMapAllianceWeaponInfluenceController::OnTileModelDelete(Ptr<BaseTileModel> model) {
    if (model) mInfluenceStorage.RemoveInfluence(model->LocationId);
}

// ---- what they do to a tile ----

RefList<AllianceWeaponTileModel> WorldMapAllianceWeaponInfluenceController::GetInfluenceAllianceWeapons(
    int64_t locationId) const {
    RefList<AllianceWeaponTileModel> weapons;
    // A square whose place no longer has a weapon's model is left out, so the list holds no nulls.
    for (const auto& influence : mInfluenceStorage.AllOver(WorldMapSpec::LocationIdToLogicPosition(locationId)))
        if (const auto weapon =
                Cast<AllianceWeaponTileModel>(mParentSystem.Tiles().GetModelByLocationId(influence->PointId)))
            weapons.push_back(weapon);
    return weapons;
}

int32_t WorldMapAllianceWeaponInfluenceController::GetTileEffectValueToPlayerSelf(GameEffect effect,
                                                                                  int64_t locationId) const {
    // Several weapons over one tile add up; with none of the player's alliance there, the sum
    // stays 0.
    int32_t sum = 0;
    for (const Ref<AllianceWeaponTileModel>& weapon : GetInfluenceAllianceWeapons(locationId))
        if (weapon->TileOwnerType == EnumTileOwnerType::PlayerAlliance) sum += weapon->EffectValue(effect);
    return sum;
}

bool WorldMapAllianceWeaponInfluenceController::IsTileInSpaceDisturbance(int64_t locationId) const {
    // One such weapon is enough; a tile under no weapon gives false.
    return std::ranges::any_of(GetInfluenceAllianceWeapons(locationId), [](const Ref<AllianceWeaponTileModel>& weapon) {
        return weapon->TileOwnerType == EnumTileOwnerType::PlayerOther && weapon->HasEffect(SpaceDisturbance);
    });
}

bool WorldMapAllianceWeaponInfluenceController::IsTileContainAllianceWeaponEffect(int64_t locationId,
                                                                                  GameEffect effect) const {
    return std::ranges::any_of(
        GetInfluenceAllianceWeapons(locationId), [&](const Ref<AllianceWeaponTileModel>& weapon) {
            return weapon->TileOwnerType == EnumTileOwnerType::PlayerAlliance && weapon->HasEffect(effect);
        });
}
