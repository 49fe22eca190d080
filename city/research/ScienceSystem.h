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
    void StartGuideScienceResearch() { Unbuilt(); }
    void ShowScienceMainView(Ptr<class BuildingLogic> logic, int32_t classId) { Unbuilt(); }
};
