#pragma once
// Lends the models and effects of objects on the map, while the map is in front. Call Return() on what is no longer
// needed. A new kind of tile names its own model: CreateBodyRender(Asset("worldmapweathertiles/prefab/suishi",
// "suishi")).

#include "scene/properties/CategorizedCacheProperty.h"
#include "worldmap/core/WorldMapSystem.h"

enum class EnumWorldResourceType : int32_t;

// The children of a model's "Attachments".
enum class EnumWorldMapRenderNodeAttachment { None = -1, Head, Center, Foot, Name, Shield, BadgePoint, Max };

enum class EnumWorldMapTileEffectType {
    None = 0,
    ZengyiHuang,  // looks like AllianceWeaponPositive; nobody uses it
    Shield,
    CatchFire,
    CrossSeverYellowShield,
    RiderSelfAlliance,             // at a super weapon of his alliance
    RiderOtherAlliance,            // at another's
    AllianceWeaponPositive,        // on what a super weapon favours
    AllianceWeaponNegative,        // and what it weakens
    BuildOrUpgradeConstructors_M,  // at an alliance's building that is worked on
    AllianceBossProtect1,
    AllianceBossProtect2,
    AllianceBossProtect3,
    AllianceBossProtect4,
    ResourceTileActivityFlag,
    BattleLeagueShield
};

enum class EnumSmallThroneInfoType {  // the kinds of small thrones, and the bastions that are built like them
    CommandoAttack = 0,
    VehicleAttack,
    CopterAttack,
    CrossDefend,
    AllianceCrossDefend
};

using TileAsset = std::optional<AssetBundleCacheContext>;
using TileBody = Ref<CachedRenderNodeProperty>;
using TileEffect = Ref<CachedParticleEffectProperty>;

class WorldMapRenderCacheManager : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    Ref<CategorizedParticleEffectCacheProperty> ParticleEffectCache;  // none while the map isn't shown

    // ---- which model shows what; none for what has no model ----
    static AssetBundleCacheContext Asset(const std::string& bundle, std::string name = "");
    static TileAsset GetResourceBodyRenderAssetInfo(EnumWorldResourceType type, std::string_view subType);
    static TileAsset GetFieldMonsterBodyRenderAssetInfo(int32_t monsterId);
    static TileAsset GetLargeMonsterBodyRenderAssetInfo(int32_t monsterId);
    static TileAsset GetSummonMonsterAssetInfo(int32_t monsterId);
    static TileAsset GetWorldBossBodyRenderAssetInfo();
    static TileAsset GetChristmasBossAssetInfo(int32_t monsterId);
    static TileAsset GetNpcComingRenderAssetInfo(int32_t monsterId);
    static TileAsset GetBigThroneBodyRenderAssetInfo();
    static TileAsset GetTrebuchetBodyRenderAssetInfo();
    static TileAsset GetAllianceAreaBodyRenderAssetInfo(int32_t level);
    static TileAsset GetAllianceAreaMineBodyRenderAssetInfo(EnumWorldResourceType type);
    static TileAsset GetAllianceWeaponBodyRenderAssetInfo();
    static TileAsset GetAllianceBossBodyRenderAssetInfo(int32_t monsterId, int32_t health);  // below 1: its remains
    static TileAsset GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType type);
    static TileAsset GetWorldMapTileEffectAsset(EnumWorldMapTileEffectType type);

    // ---- bodies; none if the bundle isn't on the device ----
    TileBody CreateBodyRender(const TileAsset& asset);
    TileBody CreateCampBodyRender();
    TileBody CreateBattleMaskRender();
    TileBody CreateDownloadingPlaceHolder();
    TileBody CreateUnknownTileRender();
    Disposable CreateCityBadge3D(const std::string& badgeAssetName, Callback<TileBody> callback);  // after its download

    // ---- effects that their caller places, or that hang on a node ----
    TileEffect CreateParticleEffectByType(EnumWorldMapTileEffectType type);
    TileEffect CreateEffectOn(Ptr<Node> target, const TileAsset& asset);
    TileEffect CreateEffectOn(Ptr<Node> target, EnumWorldMapTileEffectType type);

    // ---- effects that stand at a place for a moment, and go back by themselves ----
    TileEffect CreateStandaloneEffect(const Vector3& worldPosition, const TileAsset& asset, double durationInSec = 2);
    TileEffect CreateCityMoveInEffect(const Vector3& worldPosition);
    void CreateCityMoveOutEffect(const Vector3& worldPosition);
    void CreateAirAttackEffect(const Vector3& worldPosition);
    void RemoveStandaloneEffect(const TileEffect& effect);
    int32_t StandaloneEffectCount() const { return static_cast<int32_t>(mStandaloneEffects.size()); }

private:
    void OnBringToFront() override;
    void OnSendToBack() override;
    void OnUnloaded() override { OnSendToBack(); }
    TileEffect RentEffect(const TileAsset& asset);

    struct Standalone {
        TileEffect effect;
        Disposable timer;
    };
    Ref<CategorizedRenderNodeCacheProperty> mBodyCache;
    std::vector<Standalone> mStandaloneEffects;
};
