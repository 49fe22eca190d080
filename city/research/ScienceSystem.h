#pragma once
// What the player has researched.

#include "app/KelBaseSystem.h"
#include "config/types/GameEffect.h"
#include "engine/core/Unbuilt.h"

class ScienceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    int32_t GetScienceLevel(int32_t id) const { return Unbuilt(); }
    std::string GetScienceName(int32_t id) const { return Unbuilt(); }
    float GetBuffValue(GameEffect effect) const { return Unbuilt(); }
    struct Awaited {
        struct Cell {
            bool IsCellUnlocked = false;
        };
        bool CheckCanOpenScienceView() const { return Unbuilt(); }
        std::optional<Cell> GetScienceClassCellDataByScienceID(int32_t id) const { return Unbuilt(), std::nullopt; }
        bool IsPrecisionScienceGroup(int32_t groupId) const { return Unbuilt(); }
        float CalculateScienceClassProgressPercent(int32_t classId) const { return Unbuilt(); }
    };
    Awaited Controller() { return {}; }
    Awaited CommonDataProvider() { return {}; }
    Awaited PrecisionDataProvider() { return {}; }
    void ShowContainsTargetScienceListView(int32_t scienceId) { Unbuilt(); }
    void StartGuideScienceResearch() { Unbuilt(); }
    void ShowScienceMainView(Ptr<class BuildingLogic> logic, int32_t classId) { Unbuilt(); }
};
