/*
 * Hands requests for a loading test on to the layer of the inspection scene and reads its
 * measurements back in pages.
 */
#include "scene/inspection/InspectionSystem.h"

#include "engine/core/Sort.h"
#include "scene/core/SceneSystem.h"
#include "scene/inspection/SelfInspectionLayer.h"

namespace {
Ptr<SelfInspectionLayer> InspectionLayer() { return LayerFinderProperty<SelfInspectionLayer>::TryFindLayer(); }
}  // namespace

void InspectionSystem::LoadDefaultBuildings(EnumTestLoadBuilding type) { InspectionLayer()->TestLoadBuildings(type); }

std::vector<BuildingLoadInfo> InspectionSystem::GetBuildingLoadSpeedInfoList(int32_t page, int32_t count) const {
    // Sorts a copy, so the layer keeps its own list in the order of loading.
    std::vector<BuildingLoadInfo> all = InspectionLayer()->LoadInfoList;
    SortBy(all, [](const auto& a, const auto& b) { return a.LoadTime > b.LoadTime; });
    const auto size = static_cast<int64_t>(all.size());
    // Both ends stop at the size: of 40 entries, page 2 of 15 gives those from 30 to 39, and page
    // 9 gives none.
    const int64_t from = std::min(int64_t{page} * count, size), to = std::min(from + count, size);
    return {all.begin() + from, all.begin() + to};
}
