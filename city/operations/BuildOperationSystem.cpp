/*
 * Answers what panels ask about the base level and the stock, and passes the system's life cycle
 * on to the handlers. Initialisation and updates go to BattleFlagHandler alone, while unloading
 * reaches all ten handlers through a list, to which a new handler has to be added by hand.
 */
#include "city/operations/BuildOperationSystem.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/resources/ResourceSystem.h"

namespace {

int64_t StockOf(EnumWorldResourceType type) {
    Ptr<ResourceSystem> resources = Systems().Resource();
    return resources ? resources->Model.GetCurResourceByType(type) : 0;
}

}  // namespace

// Needs a building system to exist: unlike GetMainBaseLevel it has no fallback, so don't call it
// during a relogin.
BuildingSystem& BuildOperationBaseHandler::BuildingSys() { return *Systems().Building(); }

// This and the two below also answer while a relogin replaces the systems: with 1, and with 0.
int32_t BuildOperationSystem::GetMainBaseLevel() const {
    Ptr<BuildingSystem> buildings = Manager().Building();
    return buildings ? buildings->BaseLevel() : 1;
}

int64_t BuildOperationSystem::GetWoodNum() const { return StockOf(EnumWorldResourceType::Wood); }
int64_t BuildOperationSystem::GetFoodNum() const { return StockOf(EnumWorldResourceType::Food); }

bool BuildOperationSystem::OnInitialize(const SFSObject*) {
    BattleFlagHandler.OnInitHandler();
    return true;
}

void BuildOperationSystem::OnUpdate(float delta) { BattleFlagHandler.OnUpdate(delta); }

void BuildOperationSystem::OnUnloaded() {
    // Without initialisation OnInitHandler hasn't run either, so there is nothing for the handlers
    // to close.
    if (!IsInitialized()) return;
    for (BuildOperationBaseHandler* handler : std::initializer_list<BuildOperationBaseHandler*>{
             &DetailHandler, &UpgradeHandler, &BuildingHandler, &SeatUnlockHandler, &CityDefenseHandler,
             &BuildingHospitalHandler, &RefugeHandler, &BattleFlagHandler, &StorageHandler, &WatchtowerHandler})
        handler->OnClose();
}
