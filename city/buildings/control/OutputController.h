// What the resource buildings produce.
#pragma once

#include "city/buildings/BuildingModel.h"
#include "engine/core/Unbuilt.h"

class ItemInfo;
using ResBuilding = BuildingModel;

class OutputController {
public:
    void BoostOutputWithItem(const Ref<ResBuilding>& building, const Ref<ItemInfo>& item) { Unbuilt(); }
};
