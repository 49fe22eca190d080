#pragma once
// The checks before troops are sent. If one fails, it tells the player why, or asks him. The window that started a
// check may be gone when he answers, so tie `confirm` to a system.

#include "scene/properties/processes/ListCheckerProperty.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/MarchContext.h"

class MarchCheckerContext;

class WorldMapMarchChecker : ListCheckerProperty<MarchCheckerContext> {
public:
    using ListCheckerProperty::ListCheckerProperty;

    // ---- at a tile's buttons; NoAgeis: for marches that don't end the player's own shield ----
    static const WorldMapMarchChecker sPreGatherResourceConditionChecker, sPvpPreMarchConditionChecker,
        sMarchingConditionChecker_NoAgeisCheck, sPvpPreScoutConditionChecker, sPvpPreMassMarchConditionChecker;
    // ---- when the troops, or the scout, are sent ----
    static const WorldMapMarchChecker sMarchingConditionChecker, sPvpPreScoutConditionChecker_2;

    // Only sMarchingConditionChecker needs the march. `cancel`: a check refuses, or he spares a beginner.
    EnumCheckState Check(WorldMapSystem& system, const Ref<BaseTileModel>& targetTile, Ptr<MarchContext> marchContext,
                         Callback<> confirm, Callback<> cancel) const;
    static EnumCheckState CheckMarchQueue(const Ref<BaseTileModel>& targetTile);
};
