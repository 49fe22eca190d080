#pragma once
// How each kind of building differs from the others beyond its data: here, which model shows it.

#include "config/types/BuildingType.h"
#include "scene/home/HomeRenderer.h"

class BuildingEntity;

namespace BuildingSpecs {

// While the model of a level downloads, the one before it stands there, if it is here, or else the first.
BuildingRenderParam GetRenderParam(const BuildingEntity& entity);
// For when that one can't be shown: the first level's, or else a plain shape with the building's name.
BuildingRenderParam GetFirstRenderParam(EnumBuildingType type);

}  // namespace BuildingSpecs
