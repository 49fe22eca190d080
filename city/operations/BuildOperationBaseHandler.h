#pragma once
// A handler gathers what one kind of building panel shows, and opens it. It is a field of BuildOperationSystem.

#include "engine/core/Ref.h"

class BuildOperationSystem;
class BuildingLogic;
class BuildingModel;
class BuildingSystem;

class BuildOperationBaseHandler {
public:
    explicit BuildOperationBaseHandler(BuildOperationSystem& system) : OptSystem(system) {}
    virtual ~BuildOperationBaseHandler() = default;

    BuildOperationSystem& OptSystem;  // lambdas that outlive a call are tied to it

    virtual void OnInitHandler() {}
    virtual void OnUpdate(float delta) {}
    virtual void OnClose() {}

protected:
    static BuildingSystem& BuildingSys();
};
