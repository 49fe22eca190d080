#pragma once
// What is checked before troops go out. Each check tells the player why not, or asks him.

#include "engine/core/Unbuilt.h"
#include "scene/properties/processes/ListCheckerProperty.h"
#include "worldmap/core/WorldMapSystem.h"

class MarchContext;

class WorldMapMarchChecker {
public:
    static const WorldMapMarchChecker sPvpPreScoutConditionChecker, sPvpPreMarchConditionChecker,
        sMarchingConditionChecker_NoAgeisCheck, sPvpPreMassMarchConditionChecker, sPreGatherResourceConditionChecker;

    void Check(WorldMapSystem& system, const Ref<BaseTileModel>& targetTile, MarchContext* marchContext,
               Callback<> confirm, Callback<> cancel) const {
        Unbuilt();
    }
    static EnumCheckState CheckMarchQueue(const Ref<BaseTileModel>& targetTile) { return Unbuilt(); }
};

inline const WorldMapMarchChecker WorldMapMarchChecker::sPvpPreScoutConditionChecker,
    WorldMapMarchChecker::sPvpPreMarchConditionChecker, WorldMapMarchChecker::sMarchingConditionChecker_NoAgeisCheck,
    WorldMapMarchChecker::sPvpPreMassMarchConditionChecker, WorldMapMarchChecker::sPreGatherResourceConditionChecker;
