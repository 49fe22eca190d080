#pragma once
// Fills the player's city from what the server tells.

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"

class BuildingSystem;

class BuildingDataParser : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ParsePushInit(const SFSObject& data);  // whether it tells buildings at all
    void AddPushCommandHandler();
    Ref<BuildingModel> ParseNewBuilding(const SFSObject& data);  // none when it names no kind
    void ParseBuilding(BuildingModel& model,
                       const SFSObject& data);  // with its production, and its kind's highest level
    void ParseNextLevel(BuildingModel& model, const SFSObject& data);  // a higher wall holds more at once

private:
    void InitBuildingData(const SFSArray& buildings);
    void InitUnlockPositionData(const std::string& openedPos);
    void InitBuyPositionData(const std::string& openedBuyPos);
    void InitBuildingUnlockData(const SFSObject& levels);
    void HandleResBuildingsPush(const SFSObject& data);
    void HandleBuildingBuffPush(const SFSObject& data);
};
