/*
 * Maps troops, planes and other things on the maps to the bundles that hold their models and
 * effects. Troops are looked up by type in one table, which serves both the home scene and the
 * world map; the other names are fixed or built from an argument. Nothing is loaded or checked
 * here, so a returned locator doesn't mean that the bundle exists.
 */
#include "assets/bundles/AssetPathUtils.h"

namespace {

// The types' names are misleading: ARM_INFANTRY are the tanks, ARM_CAVALRY the infantry, ARM_ARCHER the helicopters.
struct Troop {
    ArmyType type;
    const char *bundle, *asset;  // in the home scene
    const char *fly, *hit;       // on the world map
};
// The bundle names need their full form in lower case, as GetHomeMatrixResInfo uses them
// unchanged. The effects are bare names, which ProjectileEffects completes.
constexpr Troop troops[] = {
    {ArmyType::ARM_INFANTRY, "home_tank/res.assetbundle", "Home_Tank", "e_tank_fly", "e_tank_hit"},
    {ArmyType::ARM_CAVALRY, "home_infantry/res.assetbundle", "Home_Infantry", "e_infantry_fly", "e_infantry_hit"},
    {ArmyType::ARM_ARCHER, "home_helicopter/res.assetbundle", "Home_Helicopter", "e_helicopter_fly",
     "e_helicopter_hit"},
    {ArmyType::ARM_BATTERING, "home_artillery/res.assetbundle", "Home_Artillery", "e_artillery_fly", "e_artillery_hit"},
};

// Null for a type without a row; the callers then return an empty result.
const Troop* FindTroop(ArmyType type) {
    for (const Troop& each : troops)
        if (each.type == type) return &each;
    return nullptr;
}

AssetBundleLocator FixedBundle(std::string_view name) { return AssetBundleLocator::CreateWithFix(name); }

// "e_tank_fly" becomes "effect_rts/prefab/projectile/e_tank_fly.assetbundle".
AssetPathUtils::AttackEffects ProjectileEffects(const std::string& fly, const std::string& hit) {
    return {FixedBundle("effect_rts/prefab/projectile/" + fly), FixedBundle("effect_rts/prefab/projectile/" + hit)};
}

}  // namespace

AssetBundleLocator AssetPathUtils::GetAirPlaneAbFullPath(const std::string& assetName) {
    return FixedBundle(assetName + "/res.assetbundle");
}
AssetBundleLocator AssetPathUtils::GetAirForceShadowPath() {
    return FixedBundle("worldmapfieldmonsters/prefab/airforceshadow.assetbundle");
}
AssetBundleLocator AssetPathUtils::GetAirPlaneShadowPath() {
    return FixedBundle("worldmapfieldmonsters/prefab/planeshadow.assetbundle");
}
AssetBundleLocator AssetPathUtils::GetBigMapCollectCarPath() { return FixedBundle("truck/res.assetbundle"); }

AssetBundleLocator AssetPathUtils::ChangeBigMapAsset(const AssetBundleLocator& locator) {
    std::string name = locator.AssetBundleName();
    // Puts the prefix before the last part of the path: "truck/res.assetbundle" becomes
    // "truck/bigmap_res.assetbundle". Without a slash, rfind gives npos, and adding 1 wraps to 0,
    // so the prefix goes to the front.
    return FixedBundle(name.insert(name.rfind('/') + 1, "bigmap_"));
}

AssetPathUtils::AssetName AssetPathUtils::GetHomeMatrixResInfo(ArmyType armyType) {
    const Troop* troop = FindTroop(armyType);
    return troop ? AssetName{AssetBundleLocator::Create(troop->bundle), troop->asset} : AssetName();
}

AssetPathUtils::AttackEffects AssetPathUtils::GetBigMapSoldierButtle(ArmyType armyType) {
    const Troop* troop = FindTroop(armyType);
    return troop ? ProjectileEffects(troop->fly, troop->hit) : AttackEffects();
}
AssetPathUtils::AttackEffects AssetPathUtils::GetBigMapPlaneButtle() {
    return ProjectileEffects("e_bigmap_warplane_attack_fly", "e_bigmap_warplane_attack_hit");
}
AssetPathUtils::AttackEffects AssetPathUtils::GetBigMapTurkleyButtle() {
    // Shares the artillery's effects, so a change to that row shows here too.
    return GetBigMapSoldierButtle(ArmyType::ARM_BATTERING);
}
