/*
 * Builds the data providers for hero-picking screens and hands each its filter. For a march, the
 * tile and the march method are first reduced to a MarchTargetInfo, HeroBehaviorFilterFactory
 * turns that into a filter, and ProviderWith puts it into a new provider. The other creators need
 * no tile: they go by a behavior type or a guard area. Nothing is kept between calls, so two calls
 * never share a provider.
 */
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"

#include "activities/battles/worldarena/WorldArenaFormation.h"
#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"
#include "heroes/core/posts/HeroGuardHandler.h"
#include "worldmap/core/tiles/TileModels.h"

namespace HeroBehaviorProviderFactory {

namespace {

using enum EnumBehaviorType;

// The template argument is the concrete class. The creators below return it as a Ref to a base, so
// the overrides of that class decide what the screen gets.
template <class Provider>
Ref<Provider> ProviderWith(const Ref<UserBehaviorFilter>& filter) {
    const Ref<Provider> provider = Make<Provider>();
    provider->UserBehaviorFilter = filter;
    return provider;
}

template <class Provider>
Ref<Provider> ProviderWith(EnumBehaviorType type) {
    return ProviderWith<Provider>(HeroBehaviorFilterFactory::CreateBehaviorCommon(type));
}

bool IsRally(EnumMarchMethodType method) {
    return method == EnumMarchMethodType::MethodRally || method == EnumMarchMethodType::MethodUnion;
}

EnumAttackType AttackTypeOf(EnumMarchMethodType method) {
    if (IsRally(method)) return EnumAttackType::DeclareMass;
    return method == EnumMarchMethodType::MethodYuanSolider ? EnumAttackType::Reenforce : EnumAttackType::Normal;
}

// False for a null tile, so the result of a failed As can be passed in unchecked.
bool IsNobodys(const HaveOwnerTileModel* tile) { return tile && tile->TileOwnerType == EnumTileOwnerType::PlayerNone; }
bool IsWithoutOwner(const HaveOwnerTileModel* tile) { return IsNobodys(tile) && !tile->HasOwner(); }

}  // namespace

MarchTargetInfo Convert2MarchTargetInfo(Ptr<BaseTileModel> tile, EnumMarchMethodType method) {
    MarchTargetInfo target;
    // No tile or an empty one keeps the defaults: type Empty and a normal attack.
    if (!tile || tile->As<EmptyTileModel>()) return target;
    target.TitleType = tile->TileType;
    const auto* owned = tile->As<HaveOwnerTileModel>();
    const auto* mine = tile->As<ITileModelResourceComponent>();
    // The order of the branches matters: a tile that has both a monster point and a resource is
    // treated as a monster.
    if (tile->As<ITileModelMonsterPointComponent>()) {
        target.BossId = tile->ServerId;
        // Against monsters only a rally changes the attack type. MethodYuanSolider stays Normal
        // here, unlike in the last branch.
        if (IsRally(method)) target.AttackType = EnumAttackType::DeclareMass;
    } else if (mine) {
        target.WorldResourceType = mine->ResourceType;
        target.HasOwnerByPlayerOther = owned && owned->TileOwnerType == EnumTileOwnerType::PlayerOther;
        target.IsCrossEnemy = IsWithoutOwner(owned);
    } else if (tile->As<CampTileModel>()) {
        target.HasOwnerByPlayerOther = !owned->HasOwner();
        target.IsCrossEnemy = IsWithoutOwner(owned);
    } else {
        // For the remaining tiles the method alone decides: MethodRally and MethodUnion give
        // DeclareMass, MethodYuanSolider gives Reenforce, anything else Normal.
        target.AttackType = AttackTypeOf(method);
        target.IsCrossEnemy = IsNobodys(owned) && tile->TileType == EnumTileType::City;
    }
    return target;
}

Ref<HeroBehaviorMarchDataProvider> CreateMarch(Ptr<BaseTileModel> tile, EnumMarchMethodType method) {
    return ProviderWith<HeroBehaviorMarchDataProvider>(
        HeroBehaviorFilterFactory::CreateBehaviorMarch(Convert2MarchTargetInfo(tile, method)));
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroEditFormationDataProvider(bool isPvp) {
    return ProviderWith<HeroEditFormationDataProvider>(isPvp ? BehaviorType_PVP : BehaviorType_AllSkill);
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroWorldArenaDataProvider(bool isPvp) {
    return ProviderWith<WorldArena::HeroWorldArenaDataProvider>(isPvp ? BehaviorType_PVP : BehaviorType_AllSkill);
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroBehaviorSinglePvpDataProvider() {
    return ProviderWith<HeroBehaviorSinglePVPDataProvider>(BehaviorType_AllSkill);
}

Ref<HeroBehaviorGuardDataProvider> CreateGuardDataProvider(EnumHeroGuradArea area) {
    return ProviderWith<HeroBehaviorGuardDataProvider>(
        area == EnumHeroGuradArea::AREA_None ? nullptr : HeroBehaviorFilterFactory::CreateBehaviorGuard(area));
}

Ref<HeroBehaviorRtsDataProvider> CreateRtsDataProvider(EnumBehaviorType type) {
    return ProviderWith<HeroBehaviorRtsDataProvider>(type);
}
Ref<HeroBehaviorRtsDataProvider> CreateRtsHelpDataProvider() {
    return ProviderWith<HeroBehaviorRtsHelpDataProvider>(BehaviorType_Rebellion_Crusade);
}

}  // namespace HeroBehaviorProviderFactory
