#pragma once
// The data from the rest of the game that formations and their screen need. Don't include it in headers.

#include "airforce/core/AirforceSystem.h"
#include "city/operations/PanelSources.h"
#include "progression/tutorial/GuideSystem.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace Formations {

inline TroopController& Troop() { return Systems().Troops()->Troop(); }
inline AirplaneControl& Planes() { return Systems().Airforce()->AirplaneCtl(); }
inline WorldMapMarchController& Marches() { return Systems().WorldMap()->MarchController(); }

inline bool HidesHeroes() { return Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch; }
inline bool HidesPlanes() { return Tuning().Switch.ItemSwitch.TowerDefence_HideAirforceSwitch; }

inline bool IsTaughtGathering() {
    const Ptr<GuideSystem> guide = Systems().Guide();
    return guide && guide->IsInGuideProcess(Section_Index_Enum::Section_Worldmap_Resource_Gather);
}

// The load that one unit takes; never 0.
inline int32_t WeightOf(EnumWorldResourceType resource) {
    return std::max(Tuning().ResourcesWeight.GetResourceWeightByType(resource), 1);
}

}  // namespace Formations
