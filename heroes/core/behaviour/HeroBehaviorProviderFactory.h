#pragma once
// Makes the provider for each screen on which heroes are picked, with its filter.

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "worldmap/MarchMethodType.h"

class HeroBehaviorGuardDataProvider;
class HeroBehaviorRtsDataProvider;
class BaseTileModel;

namespace HeroBehaviorProviderFactory {

MarchTargetInfo Convert2MarchTargetInfo(Ptr<BaseTileModel> tile, EnumMarchMethodType method);

Ref<HeroBehaviorMarchDataProvider> CreateMarch(Ptr<BaseTileModel> tile, EnumMarchMethodType method);
Ref<HeroBehaviorMarchDataProvider> CreateHeroEditFormationDataProvider(bool isPvp);
Ref<HeroBehaviorMarchDataProvider> CreateHeroWorldArenaDataProvider(bool isPvp = true);
Ref<HeroBehaviorMarchDataProvider> CreateHeroBehaviorSinglePvpDataProvider();
// AREA_None, which nobody passes, gives one without a filter.
Ref<HeroBehaviorGuardDataProvider> CreateGuardDataProvider(EnumHeroGuradArea area);
Ref<HeroBehaviorRtsDataProvider> CreateRtsDataProvider(EnumBehaviorType type);
Ref<HeroBehaviorRtsDataProvider> CreateRtsHelpDataProvider();

}  // namespace HeroBehaviorProviderFactory
