#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"

#include "activities/awaited/HeroWorldArenaDataProvider.h"
#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"
#include "heroes/core/posts/HeroGuardHandler.h"

namespace HeroBehaviorProviderFactory {

namespace {

using enum EnumBehaviorType;

template <class Provider>
Ref<Provider> With(const Ref<UserBehaviorFilter>& filter) {
    const Ref<Provider> provider = Make<Provider>();
    provider->UserBehaviorFilter = filter;
    return provider;
}

template <class Provider>
Ref<Provider> With(EnumBehaviorType type) {
    return With<Provider>(HeroBehaviorFilterFactory::CreateBehaviorCommon(type));
}

}  // namespace

MarchTargetInfo Convert2MarchTargetInfo(Ptr<BaseTileModel> tile, EnumMarchMethodType method) { return Unbuilt(); }

Ref<HeroBehaviorMarchDataProvider> CreateMarch(Ptr<BaseTileModel> tile, EnumMarchMethodType method) {
    return With<HeroBehaviorMarchDataProvider>(
        HeroBehaviorFilterFactory::CreateBehaviorMarch(Convert2MarchTargetInfo(tile, method)));
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroEditFormationDataProvider(bool isPvp) {
    return With<HeroEditFormationDataProvider>(isPvp ? BehaviorType_PVP : BehaviorType_AllSkill);
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroWorldArenaDataProvider(bool isPvp) {
    return With<HeroWorldArenaDataProvider>(isPvp ? BehaviorType_PVP : BehaviorType_AllSkill);
}

Ref<HeroBehaviorMarchDataProvider> CreateHeroBehaviorSinglePvpDataProvider() {
    return With<HeroBehaviorSinglePVPDataProvider>(BehaviorType_AllSkill);
}

Ref<HeroBehaviorGuardDataProvider> CreateGuardDataProvider(EnumHeroGuradArea area) {
    return With<HeroBehaviorGuardDataProvider>(
        area == EnumHeroGuradArea::AREA_None ? nullptr : HeroBehaviorFilterFactory::CreateBehaviorGuard(area));
}

Ref<HeroBehaviorRtsDataProvider> CreateRtsDataProvider(EnumBehaviorType type) {
    return With<HeroBehaviorRtsDataProvider>(type);
}
Ref<HeroBehaviorRtsDataProvider> CreateRtsHelpDataProvider() {
    return With<HeroBehaviorRtsHelpDataProvider>(BehaviorType_Rebellion_Crusade);
}

}  // namespace HeroBehaviorProviderFactory
