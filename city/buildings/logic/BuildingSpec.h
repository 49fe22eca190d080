#pragma once
// How each kind of building differs from the others beyond its data: its menu, what is shown over it, the lines that
// describe it, and the model that shows it.

#include "city/buildings/effects/BuffLineModel.h"
#include "city/buildings/hud/BSDetector.h"
#include "city/buildings/hud/BuildingMenuEntry.h"
#include "config/types/BuildingType.h"
#include "scene/home/HomeRenderer.h"

class BuildingEntity;

struct BuildingSpec {
    struct Entry {
        using Rule = bool (*)(BuildingLogic& logic);
        Entry(MenuEntryKind kind, Rule isOffered = nullptr) : Kind(kind), IsOffered(isOffered) {}
        MenuEntryKind Kind;
        Rule IsOffered;  // besides the entry's own rule
    };

    std::vector<EnumBuildingType> Types;
    std::vector<Entry> Entries;           // after those that every building on a seat has
    std::vector<DetectorKind> Detectors;  // after those that all have
    std::vector<BuffLineKind> Lines;
    void (*EntryWithoutMenu)() = nullptr;  // what a tap does while the menu is empty

    RefList<BuildingMenuEntry> GetMenuEntries(BuildingLogic& logic) const;
    RefList<BSDetector> GetDetectorChecker(BuildingLogic& logic) const;
    std::vector<BuffLineModel> GetBuffLineModels(const BuildingModel& model) const;
};

namespace BuildingSpecs {

const BuildingSpec& GetSpec(EnumBuildingType type);  // an empty one for a kind that has nothing of its own

// While the model of a level downloads, the one before it stands there, if it is here, or else the first.
BuildingRenderParam GetRenderParam(const BuildingEntity& entity);
// For when that one can't be shown: the first level's, or else a plain shape with the building's name.
BuildingRenderParam GetFirstRenderParam(EnumBuildingType type);

}  // namespace BuildingSpecs
