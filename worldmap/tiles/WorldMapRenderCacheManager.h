#pragma once
// Which models show what stands on the map.

#include "engine/core/Unbuilt.h"
#include "scene/properties/CategorizedCacheProperty.h"

enum class EnumSmallThroneInfoType {
    CommandoAttack = 0,
    VehicleAttack,
    CopterAttack,
    CrossDefend,
    AllianceCrossDefend
};

struct WorldMapRenderCacheManager {
    using AssetInfo = std::optional<AssetBundleCacheContext>;

    static AssetInfo GetBigThroneBodyRenderAssetInfo() { return Unbuilt(); }
    static AssetInfo GetAllianceAreaBodyRenderAssetInfo(int32_t level) { return Unbuilt(); }
    static AssetInfo GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType type) { return Unbuilt(); }
};
