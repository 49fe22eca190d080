#pragma once
// The outline of a square on the map: how far a super weapon reaches, or a fortress will.

#include "worldmap/tiles/AreaRangeRender.h"

struct WeaponRangeRenderProperty {
    int32_t Range = 0;  // the square's side; 0: nothing is shown
    bool IsSelf = false;

    bool operator==(const WeaponRangeRenderProperty&) const = default;
};

class WeaponRangeEffectApplier {
public:
    void Update(WorldMapSystem& system, RapidVector2Int location, const WeaponRangeRenderProperty& property);
    void ClearEffect();

private:
    RefList<AreaRangeRender> mEdges;
    WeaponRangeRenderProperty mProperty;
    RapidVector2Int mLocation;
};
