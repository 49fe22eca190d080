#pragma once
// How each kind of building differs from the others beyond its data: here, which model shows it.

#include "city/buildings/BuildingType.h"
#include "scene/home/HomeRenderer.h"

namespace BuildingSpecs {

// While the model of a level downloads, the one before it stands there, if it is here, or else the first.
BuildingRenderParam GetRenderParam(EnumBuildingType type, int32_t level, const std::string& skin);

}  // namespace BuildingSpecs
