#pragma once
// What the player has in stock of everything that is counted: wood, iron, gold, coins.

#include "app/KelBaseSystem.h"
#include "config/types/ResourceType.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class ResourceInfoModel {
public:
    // Of one kind, and always the same: whoever observes it stays attached.
    ReactiveProperty<int64_t>& GetResPropertyByType(EnumWorldResourceType type) { return AllResourceDict[type]; }

private:
    OrderedMap<EnumWorldResourceType, ReactiveProperty<int64_t>> AllResourceDict;
};

struct ResourceDataHandler {
    void UpdateResourceBySfs(const SFSObject& resources) { Unbuilt(); }
};

class ResourceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;
    ResourceInfoModel Model;
    ResourceDataHandler& DataHandler() { return dataHandler; }

private:
    ResourceDataHandler dataHandler;
};
