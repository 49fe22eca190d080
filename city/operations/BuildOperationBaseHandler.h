#pragma once
// A handler collects the data for one kind of building panel, and opens it. It is a field of BuildOperationSystem.

#include "engine/core/Ref.h"

class BuildOperationSystem;
class BuildingLogic;
class BuildingModel;
class BuildingSystem;

class BuildOperationBaseHandler {
public:
    explicit BuildOperationBaseHandler(BuildOperationSystem& system) : OptSystem(system) {}
    virtual ~BuildOperationBaseHandler() = default;

    BuildOperationSystem& OptSystem;  // the owner of callbacks that outlive a call

    // BuildOperationSystem calls the first two only for handlers that override them: add yours there. Nobody
    // overrides OnClose yet.
    virtual void OnInitHandler() {}
    virtual void OnUpdate(float delta) {}
    virtual void OnClose() {}

protected:
    static BuildingSystem& BuildingSys();
};
