#pragma once
// For developers: how long each building takes to load and to show. The scene of the inspection places them in rows.

#include "app/KelSystemManager.h"
#include "config/types/BuildingType.h"

enum class EnumTestLoadBuilding { None = 0, LoadDefault1Level = 1, LoadAllArtLevel = 2 };

struct BuildingLoadInfo {
    EnumBuildingType BuildingType{};
    int32_t Level = 0;
    int64_t LoadTime = 0;  // ms
};

class InspectionSystem : public KelBaseSystem {
public:
    explicit InspectionSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    void LoadDefaultBuildings(EnumTestLoadBuilding type);
    // The slowest first; pages count from 0.
    std::vector<BuildingLoadInfo> GetBuildingLoadSpeedInfoList(int32_t page, int32_t count) const;
};
