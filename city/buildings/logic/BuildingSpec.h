#pragma once
// What differs between the kinds of buildings besides their data: the menu, what is shown over them, the lines in their
// details, and the 3D model.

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
    std::vector<Entry> Entries;           // shown after those of every building on a seat
    std::vector<DetectorKind> Detectors;  // in addition to those that all have
    std::vector<BuffLineKind> Lines;
    void (*EntryWithoutMenu)() = nullptr;  // what a tap does if the menu has no entries

    RefList<BuildingMenuEntry> GetMenuEntries(BuildingLogic& logic) const;
    RefList<BSDetector> GetDetectorChecker(BuildingLogic& logic) const;
    std::vector<BuffLineModel> GetBuffLineModels(const BuildingModel& model) const;
};

namespace BuildingSpecs {

const BuildingSpec& GetSpec(EnumBuildingType type);  // empty for a kind without anything of its own

// While the model of a level downloads, it gives the model of the level below, or the first level's if that one is
// missing too. Also hides an event's building while the event doesn't run.
BuildingRenderParam GetRenderParam(const BuildingEntity& entity);
// The fallback: the first level's model, or a plain shape with the building's name.
BuildingRenderParam GetFirstRenderParam(EnumBuildingType type);

}  // namespace BuildingSpecs
