#pragma once
// Rules about levels and models of buildings. Above level 30 a building is rebuilt in rounds of 11 levels each.

#include <cstdint>
#include <string>

#include "engine/core/OrderedMap.h"

namespace BuildingConstDefines {
constexpr int32_t ExpandBaseLv = 30, ExpandReconstructionLv = 11;
}  // namespace BuildingConstDefines

namespace BuildingUtils {

int32_t GetExpandReBuildLv(int32_t level);      // rounds that are done
int32_t GetExpandReConstructLv(int32_t level);  // levels into the next one
int32_t GetBuildRenderLevelKey(int32_t level);  // of the main building's model
int32_t GetBuildLevelDisplayNumber(int32_t level);
int32_t GetNormalBuildingDisplayLevel(int32_t buildingId, int32_t level);  // which of its models shows a level
std::string GetPlaneSkin(int32_t planeType);                               // empty for an unknown plane
std::string GetPlaneSkinPrefab(int32_t planeType);                         // the skin's model in the city
// Kinds of buildings and their levels, from "kind;level|kind;level".
OrderedMap<int32_t, int32_t> GetBuildingConditions(std::string_view configString);

}  // namespace BuildingUtils
