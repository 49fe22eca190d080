/*
 * Turns what a tile shows into a model on the map. Some methods map types and monster ids to an
 * asset, or to an empty one where nothing fits; others rent bodies and effects for such assets
 * from two caches that live from OnBringToFront to OnSendToBack. An empty asset or an absent cache
 * gives null, which callers have to expect. Standalone effects are also kept in a list here, and
 * returned by a timer or by OnSendToBack if that comes first.
 */
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

#include "config/combat/MonsterTables.h"
#include "config/types/ResourceType.h"
#include "engine/text/Format.h"
#include "engine/time/Timer.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/Goblins.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

constexpr const char* noSuchMonster = "The tables have no monster {0}";

// A prefab in a bundle that bears its name.
AssetBundleCacheContext PrefabIn(const char* folder, std::string_view name) {
    // The name serves twice: "UnknownTileRender" in "worldmapothers" asks for the asset
    // UnknownTileRender in the bundle worldmapothers/prefab/UnknownTileRender.
    return WorldMapRenderCacheManager::Asset(Format("{0}/prefab/{1}", folder, name), std::string(name));
}
AssetBundleCacheContext CityEffect(const char* bundle, const char* name = "") {
    return WorldMapRenderCacheManager::Asset(Format("worldmapcityeffects/prefab/{0}", bundle), name);
}
AssetBundleCacheContext ThroneModel(const char* name) {
    // "ArcadeGame" gives the bundle worldmapthrone_ArcadeGame/res and the asset ArcadeGame_Prefab.
    return WorldMapRenderCacheManager::Asset(Format("worldmapthrone_{0}/res", name), Format("{0}_Prefab", name));
}

template <class Table>
auto MonsterRow(int32_t monsterId) {
    const auto row = Table::GetDataById(monsterId);
    // Only logs: the caller still gets the empty row and has to test it before use.
    if (!row) Log::Error(noSuchMonster, monsterId);
    return row;
}

}  // namespace

// ---- which model shows what ----

AssetBundleCacheContext WorldMapRenderCacheManager::Asset(const std::string& bundle, std::string name) {
    return {EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle), std::move(name)};
}

TileAsset WorldMapRenderCacheManager::GetResourceBodyRenderAssetInfo(EnumWorldResourceType type,
                                                                     std::string_view subType) {
    using enum EnumWorldResourceType;
    static constexpr struct {
        EnumWorldResourceType type;
        const char *name, *subTypeWithDrops;
    } fields[] = {{Wood, "tuliao", "100"},
                  {Stone, "jinshu", "101"},
                  {Iron, "dianchi", "102"},
                  {Food, "suliao", "103"},
                  {Gold, "jinbi", nullptr}};
    for (const auto& field : fields) {
        if (field.type != type) continue;
        // Iron of sub type "102" gives dianchi_drop_tile, and of another one dianchi_tile. Gold
        // has no such sub type; its null must be tested first, as a string_view can't be compared
        // with a null pointer.
        const bool drops = field.subTypeWithDrops && subType == field.subTypeWithDrops;
        return PrefabIn("worldmapresourcetiles", Format(drops ? "{0}_drop_tile" : "{0}_tile", field.name));
    }
    // A type outside the table has no model, so CreateBodyRender will give no body for it.
    return {};
}

TileAsset WorldMapRenderCacheManager::GetFieldMonsterBodyRenderAssetInfo(int32_t monsterId) {
    if (const auto row = Field_Monster_FancyConfig::GetDataById(monsterId))
        return PrefabIn("worldmapfieldmonsters", row->Monster);
    // Unlike the others it gets a stand-in model.
    CriticalEvent::Trace(CriticalEventType::Error, Format(noSuchMonster, monsterId));
    return PrefabIn("worldmapothers", "UnknownTileRender");
}

TileAsset WorldMapRenderCacheManager::GetLargeMonsterBodyRenderAssetInfo(int32_t monsterId) {
    const auto row = MonsterRow<Largemoster_MapmailConfig>(monsterId);
    if (!row) return {};
    // Goblins take their model from their own list, while the other large monsters share the one
    // below.
    if (row->IsGoblin()) return GetSummonMonsterAssetInfo(monsterId);
    return Asset("worldmaplargemonster/res", "Bigmap_KuangReJunShiJia");
}

TileAsset WorldMapRenderCacheManager::GetSummonMonsterAssetInfo(int32_t monsterId) {
    if (!MonsterRow<Largemoster_MapmailConfig>(monsterId)) return {};
    // A row in the table isn't enough: without an entry among the goblins the asset is empty too.
    const Goblin* goblin = GoblinOf(monsterId);
    return goblin ? TileAsset(PrefabIn("worldmapfieldmonsters", goblin->Model)) : TileAsset();
}

TileAsset WorldMapRenderCacheManager::GetWorldBossBodyRenderAssetInfo() {
    return Asset("worldmaplargemonster/res", "Bigmap_KuangReJunShiJia_Red");
}

TileAsset WorldMapRenderCacheManager::GetChristmasBossAssetInfo(int32_t monsterId) {
    const auto row = MonsterRow<Christmas_MonsterConfig>(monsterId);
    if (!row || row->Monster != "christmas_snowman") return {};  // the only kind that has a model
    return PrefabIn("worldmapfieldmonsters", "CastleMonster");
}

// The visitors' cities look like those of players with such a skin.
TileAsset WorldMapRenderCacheManager::GetNpcComingRenderAssetInfo(int32_t monsterId) {
    // Indexed by the visitor's type: 0 takes skin 13, and so the asset
    // citytile_entity_wm_city_custom_13 from entity_wm_city_custom_13/res. Types outside the array
    // get the world boss's model.
    static constexpr int32_t skins[] = {13, 7, 8};
    const int32_t type = Npc_ComingConfig::EnsureGetMonsterConfigById(monsterId)->Type;
    if (type < 0 || type >= std::ssize(skins)) return GetWorldBossBodyRenderAssetInfo();
    const std::string name = Format("entity_wm_city_custom_{0}", skins[type]);
    return Asset(name + "/res", "citytile_" + name);
}

TileAsset WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo() {
    return ThroneModel(Systems().WorldMap()->CrossArenaController().IsLookAtCrossArena() ? "ArcadeGame"
                                                                                         : "ZhongXinHuangCheng");
}

TileAsset WorldMapRenderCacheManager::GetTrebuchetBodyRenderAssetInfo() { return ThroneModel("HuangChengSiZhouPaoTa"); }

TileAsset WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(int32_t level) {
    // The 0 is a fixed part of the text, so this fits levels of one digit: 3 gives
    // prefab_LianMengDaBen_03.
    return Asset(Format("alliancebuildings_lianmengdaben_0{0}/res", level), Format("prefab_LianMengDaBen_0{0}", level));
}

TileAsset WorldMapRenderCacheManager::GetAllianceAreaMineBodyRenderAssetInfo(EnumWorldResourceType type) {
    static constexpr const char* names[] = {"wood", "stone", "iron", "food"};
    // As size_t a negative value becomes huge, so one comparison guards both ends of the array.
    // The names have to stand in the order of the enum's values from 0.
    if (static_cast<size_t>(type) >= std::size(names)) return {};
    const char* name = names[static_cast<size_t>(type)];
    return Asset(Format("alliancebuildings_lianmengmine_{0}/res", name), Format("prefab_LianMengMine_{0}", name));
}

TileAsset WorldMapRenderCacheManager::GetAllianceWeaponBodyRenderAssetInfo() {
    return Asset("alliancebuildings_chaojiwuqi/res", "prefab_chaojiwuqi");
}

// Some parts are ordinary monsters, or a yellow giant: those leave no remains.
TileAsset WorldMapRenderCacheManager::GetAllianceBossBodyRenderAssetInfo(int32_t monsterId, int32_t health) {
    constexpr std::string_view fieldMonster = "WorldMapFieldMonsters_", yellow = "_yellow";
    const auto row = MonsterRow<Alliance_Big_Boss_MonsterConfig>(monsterId);
    if (!row) return {};
    // Zero health already counts as dead.
    const bool isAlive = health > 0;
    const std::string key(row->Animationkey);
    // The rest of such a key is a field monster's name. It is cut off by the length of the prefix,
    // so the prefix has to stand at the very start, though the search would find it anywhere.
    if (key.find(fieldMonster) != key.npos) {
        if (!isAlive) return {};
        return PrefabIn("worldmapfieldmonsters", key.substr(fieldMonster.size()));
    }
    // The key giant_yellow, for example, gives the name BigMap_giant and the bundle
    // giant_yellow/prefab/BigMap_giant.
    if (const size_t end = key.find(yellow); end != key.npos) {
        if (!isAlive) return {};
        const std::string name = "BigMap_" + key.substr(0, end);
        return Asset(Format("{0}/prefab/{1}", key, name), name);
    }
    // The key alboss_1 without health gives entity_alboss_1_dead from
    // worldmapallianceboss_alboss/res. Keys without "alboss_" are looked up in the bundle that the
    // others share, and both forms have a model for the dead.
    const bool isAlone = key.find("alboss_") != key.npos;
    return Asset(isAlone ? "worldmapallianceboss_alboss/res" : "worldmapallianceboss_pack/res",
                 Format("entity_{0}_{1}", key, isAlive ? "normal" : "dead"));
}

TileAsset WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType type) {
    static constexpr const char* names[] = {"FenJiDi_GongJi", "FenJiDi_ZhanCheGongJi", "FenJiDi_KongJunGongJi",
                                            "CrossThrone", "AllianceCrossThrone"};
    // Guards the index as for the mines above, and here too the names have to follow the enum's
    // values.
    if (static_cast<size_t>(type) >= std::size(names)) return {};
    return ThroneModel(names[static_cast<size_t>(type)]);
}

TileAsset WorldMapRenderCacheManager::GetWorldMapTileEffectAsset(EnumWorldMapTileEffectType type) {
    using enum EnumWorldMapTileEffectType;
    switch (type) {
        // Types that share a model are still told apart by an applier, which compares types and
        // not assets.
        case ZengyiHuang:
        case AllianceWeaponPositive: return CityEffect("e_bigmap_zengyi_huang");
        case Shield:
        case BattleLeagueShield: return CityEffect("e_mainbuilding_shield_new");
        case CatchFire: return CityEffect("e_bigmap_catchsmoke");
        case CrossSeverYellowShield: return CityEffect("e_mainbuilding_shield_huang");
        case RiderSelfAlliance: return CityEffect("e_bigmap_superweapon");
        case RiderOtherAlliance: return CityEffect("e_bigmap_superweapon_01");
        case AllianceWeaponNegative: return CityEffect("e_bigmap_debuff_lan");
        case BuildOrUpgradeConstructors_M:
            return Asset("e_buildings_buildingupgrades/res", "E_Buildings_BuildingUpgrades_M");
        case AllianceBossProtect1: return CityEffect("e_bigmap_boss_01_shield_1");
        case AllianceBossProtect2: return CityEffect("e_bigmap_boss_01_shield_2");
        case AllianceBossProtect3: return CityEffect("e_bigmap_boss_01_shield_3");
        case AllianceBossProtect4: return CityEffect("e_bigmap_boss_01_shield_4");
        case ResourceTileActivityFlag: return Asset("worldmapresourcetiles/prefab/manhuahuodong");
        // None ends up here too, so an applier whose state is None clears its effect and gets no
        // new one.
        default: return {};
    }
}

// ---- its life ----

void WorldMapRenderCacheManager::OnBringToFront() {
    using enum EnumWorldMapRenderNodeAttachment;
    // Pairs the names of nodes with the attachments that tiles ask for, so a new attachment needs
    // its pair here.
    const HangPointStruct layout{"Attachments",
                                 "Body",
                                 {{"Head", Head},
                                  {"Foot", Foot},
                                  {"Center", Center},
                                  {"Name", Name},
                                  {"Shield", Shield},
                                  {"BadgePoint", BadgePoint}},
                                 {HangPointIndex::BoxCollider()}};
    ParticleEffectCache = Make<CategorizedParticleEffectCacheProperty>("ParticleEffectCacheRoot");
    mBodyCache = Make<CategorizedRenderNodeCacheProperty>("RenderBodyCacheRoot", /*attachmentCapacity=*/Max,
                                                          /*bodyCapacity=*/0, layout);
    // Without a layer there is no offscreen root to hang the caches under, and they stay without
    // this parent.
    if (!mParentSystem.TargetLayer) return;
    for (const auto& root : {ParticleEffectCache->OffsetScreenRoot, mBodyCache->OffsetScreenRoot})
        root->SetParent(*mParentSystem.TargetLayer->OffscreenCacheRoot, /*keepWorldPlace=*/false);
}

void WorldMapRenderCacheManager::OnSendToBack() {
    // Effects go back before the cache they came from is disposed. Emptying the list first leaves
    // nothing in it that RemoveStandaloneEffect could return a second time.
    for (const Standalone& each : std::exchange(mStandaloneEffects, {})) each.effect->Return();
    if (ParticleEffectCache) std::exchange(ParticleEffectCache, nullptr)->Dispose();
    if (mBodyCache) std::exchange(mBodyCache, nullptr)->Dispose();
}

// ---- bodies ----

TileBody WorldMapRenderCacheManager::CreateBodyRender(const TileAsset& asset) {
    // An unknown monster or type arrives here as an empty asset, and the cache is absent while the
    // map is in the back; both give null.
    if (!asset || !mBodyCache) return nullptr;
    return mBodyCache->Rent(asset->Loader, asset->Locator, asset->AssetName);
}

TileBody WorldMapRenderCacheManager::CreateCampBodyRender() {
    return CreateBodyRender(PrefabIn("worldmapresourcetiles", "YingDi"));
}

TileBody WorldMapRenderCacheManager::CreateBattleMaskRender() {
    return CreateBodyRender(PrefabIn("bigmapadorning", "BigmapAdorning_99"));
}

TileBody WorldMapRenderCacheManager::CreateDownloadingPlaceHolder() {
    return CreateBodyRender(PrefabIn("worldmapothers", "TileRenderPlaceHolder"));
}

TileBody WorldMapRenderCacheManager::CreateUnknownTileRender() {
    return CreateBodyRender(PrefabIn("worldmapothers", "UnknownTileRender"));
}

// Calls back within this call if nothing needs a download, so the caller must be ready before it
// holds the result; the Disposable is then empty. Otherwise the callback waits for the download.
// The body is rented only at that moment, and is null if the map has gone to the back meanwhile.
Disposable WorldMapRenderCacheManager::CreateCityBadge3D(const std::string& badgeAssetName,
                                                         Callback<TileBody> callback) {
    const AssetBundleCacheContext badge = Asset("effect_maincity_badge/res", badgeAssetName);
    // Copies the badge and the callback, as it may run long after this call has returned.
    const auto rent = [this, badge, callback] { callback(CreateBodyRender(badge)); };
    if (AssetDownloader::NeedDownload(badge.Loader, badge.Locator))
        return AssetDownloader::Download(badge.Loader, badge.Locator,
                                         {this, [rent](EnumLoaderType, const AssetBundleLocator&) { rent(); }});
    rent();
    return {};
}

// ---- effects ----

// Resets what its last user may have changed: its place and scale.
TileEffect WorldMapRenderCacheManager::RentEffect(const TileAsset& asset) {
    // The check has to come before the resets below, which need an effect to work on.
    if (!asset || !ParticleEffectCache) return nullptr;
    const TileEffect effect = ParticleEffectCache->Rent(asset->Loader, asset->Locator, asset->AssetName);
    effect->SetLocalScale(1);
    effect->SetLocationPosition(Vector3::Zero);
    return effect;
}

TileEffect WorldMapRenderCacheManager::CreateParticleEffectByType(EnumWorldMapTileEffectType type) {
    return RentEffect(GetWorldMapTileEffectAsset(type));
}

TileEffect WorldMapRenderCacheManager::CreateEffectOn(Ptr<Node> target, const TileAsset& asset) {
    const TileEffect effect = RentEffect(asset);
    // The zero place and the scale of 1 that RentEffect set now count relative to the target.
    if (effect) effect->SetParent(target, /*keepWorldPlace=*/false);
    return effect;
}

TileEffect WorldMapRenderCacheManager::CreateEffectOn(Ptr<Node> target, EnumWorldMapTileEffectType type) {
    return CreateEffectOn(target, GetWorldMapTileEffectAsset(type));
}

// Shows an effect that belongs to no tile and takes it back after durationInSec. The caller may
// still adjust what it gets, but doesn't have to return it.
TileEffect WorldMapRenderCacheManager::CreateStandaloneEffect(const Vector3& worldPosition, const TileAsset& asset,
                                                              double durationInSec) {
    if (!mParentSystem.TargetLayer) return nullptr;
    const TileEffect effect = CreateEffectOn(mParentSystem.TargetLayer->StandaloneEffectRoot->Target(), asset);
    if (!effect) return nullptr;
    // Sets a place below StandaloneEffectRoot, which is the world position only as long as that
    // root lies unmoved at the origin.
    effect->SetLocationPosition(worldPosition);
    // The effect and its timer share one entry, so removing the entry drops both together.
    mStandaloneEffects.push_back(
        {effect, Timer::After(durationInSec, {this, [this, effect] { RemoveStandaloneEffect(effect); }})});
    return effect;
}

TileEffect WorldMapRenderCacheManager::CreateCityMoveInEffect(const Vector3& worldPosition) {
    const TileEffect effect = CreateStandaloneEffect(worldPosition, CityEffect("e_bigmap_moving_01"));
    if (effect) effect->ReStart();  // without the dust that its last use has left in the air
    return effect;
}

void WorldMapRenderCacheManager::CreateCityMoveOutEffect(const Vector3& worldPosition) {
    CreateStandaloneEffect(worldPosition, CityEffect("e_bigmap_moving_yan"));
}

void WorldMapRenderCacheManager::CreateAirAttackEffect(const Vector3& worldPosition) {
    // The asset differs from its bundle in its capitals, so it is named here.
    CreateStandaloneEffect(worldPosition, CityEffect("e_bigmap_airattack_foot", "E_BigMap_AirAttack_foot"));
}

void WorldMapRenderCacheManager::RemoveStandaloneEffect(const TileEffect& effect) {
    const TileEffect held = effect;  // its timer may be the last to hold it
    // Returns the effect only if it was still in the list, so a second removal does nothing.
    if (std::erase_if(mStandaloneEffects, [&](const Standalone& each) { return each.effect == held; })) held->Return();
}
