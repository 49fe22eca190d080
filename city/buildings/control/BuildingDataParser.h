#pragma once
// Fills the player's city with the server's data.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingSystem;

class BuildingDataParser : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ParsePushInit(const SFSObject& data);  // false: `data` has no buildings
    void ParseAgain(const SFSObject& data);     // after a later login; what stands in the city follows
    void AddPushCommandHandler();
    Ref<BuildingModel> ParseNewBuilding(const SFSObject& data);  // null if it names no kind
    // Also updates its production, and the highest level of its kind.
    void ParseBuilding(BuildingModel& model, const SFSObject& data);
    void ParseNextLevel(BuildingModel& model, const SFSObject& data);  // a wall gets its additional defence at once

private:
    void InitBuildingData(const SFSArray& buildings);
    void ParseSeatsUnlocksAndManual(const SFSObject& data);
    void RenewBuildings(const SFSArray& buildings);
    void RenewBuilding(const SFSObject& building, int32_t key);
    void AttachJobAndSetBaseLevel(BuildingModel& model);
    void OpenUnlockedSeats(const std::string& openedPos);
    void OpenBoughtSeats(const std::string& openedBuyPos);
    void InitBuildingUnlockData(const SFSObject& levels);
    void HandleResBuildingsPush(const SFSObject& data);
    void HandleBuildingBuffPush(const SFSObject& data);
};
