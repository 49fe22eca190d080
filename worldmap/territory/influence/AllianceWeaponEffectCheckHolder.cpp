#include "worldmap/territory/influence/AllianceWeaponEffectCheckHolder.h"

#include "player/models/PlayerModel.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

namespace {
namespace WeaponEffects {

using enum EnumAllianceWeaponEffectType;
using Effect = EnumAllianceWeaponEffectType;

bool IsSameAlliance(const std::string& alliance, const std::string& other) {
    return !alliance.empty() && alliance == other;
}

Effect SupportChecker(const HaveOwnerTileModel& tile, const AllianceWeaponTileModel& weapon) {
    return weapon.IsAlliance() && IsSameAlliance(weapon.AllianceId, tile.AllianceId) ? Positive : None;
}

// His alliance marches faster around its weapon, which is bad for the others' cities there.
Effect SpaceWarpChecker(const HaveOwnerTileModel& tile, const AllianceWeaponTileModel& weapon) {
    return weapon.IsAlliance() && weapon.AllianceId != tile.AllianceId ? Negative : None;
}

// Nobody can attack his alliance in the fields around its weapon, so a free one there is a good place to gather.
Effect PeaceTreatyChecker(const HaveOwnerTileModel& tile, const AllianceWeaponTileModel& weapon) {
    if (!tile.HasOwner()) return weapon.IsAlliance() ? Positive : None;
    return IsSameAlliance(weapon.AllianceId, tile.AllianceId) ? Protected : None;
}

// Troops on their way reveal a camouflaged city, and those that hunt monsters at all times.
bool IsBetrayedByMarch(const CityTileModel& city) {
    return bool(city.ParentSystem.MarchController().RunningMarchFilter([&](const MarchQueueEntry& march) {
        return march.Ouid == city.Uid &&
               (march.DstLocationId == city.LocationId || march.SrcLocationId == city.LocationId) &&
               (march.MarchMethod == EnumMarchMethodType::MethodFieldMonster ||
                march.MarchState != EnumMarchState::StateOccupy);
    }));
}

// Members and friends see through the mask. It ends with the weapon's time; the other marks stay until the weapon has
// left the map.
Effect BattleMaskChecker(const HaveOwnerTileModel& tile, const AllianceWeaponTileModel& weapon) {
    const auto* city = dynamic_cast<const CityTileModel*>(&tile);
    if (!city || !weapon.IsValideToPresent() || !IsSameAlliance(weapon.AllianceId, city->AllianceId)) return None;
    if (weapon.IsAlliance() || city->IsFriend()) return Positive;
    return IsBetrayedByMarch(*city) ? None : BattleMask;
}

constexpr struct {
    GameEffect effect;
    Effect (*check)(const HaveOwnerTileModel& tile, const AllianceWeaponTileModel& weapon);
} checkers[] = {{GameEffect::SUPER_WEAPON_PEACE, PeaceTreatyChecker},
                {GameEffect::SUPER_WEAPON_ATK_BUFF, SupportChecker},
                {GameEffect::SUPER_WEAPON_UNION_DEFENCE, SupportChecker},  // only live servers have such weapons
                {GameEffect::ADD_MARCH_SPEED, SpaceWarpChecker},
                {GameEffect::SUPER_WEAPON_CAMOUFLAGE, BattleMaskChecker}};

}  // namespace WeaponEffects
}  // namespace

void AllianceWeaponEffectCheckHolder::DoCheck() {
    const int32_t before = std::exchange(EffectType, 0);
    const auto& influence = mTileModel->ParentSystem.AllianceWeaponInfluence();
    for (const Ref<AllianceWeaponTileModel>& weapon : influence.GetInfluenceAllianceWeapons(mTileModel->LocationId)) {
        if (std::ranges::none_of(mEffectsNeedCheck, [&](GameEffect effect) { return weapon->HasEffect(effect); }))
            continue;
        for (const auto& [effect, check] : WeaponEffects::checkers)
            if (weapon->HasEffect(effect)) EffectType |= static_cast<int32_t>(check(*mTileModel, *weapon));
    }
    EffectTypeDirty = EffectType != before;
}
