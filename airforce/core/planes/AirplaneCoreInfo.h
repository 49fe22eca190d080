#pragma once
// One of a plane's five cores: activated once, then raised with experience.

#include <array>

#include "config/combat/PlaneTables.h"

class SFSObject;

struct AirplaneCoreInfo {
    static constexpr int32_t BuffNum = 3;

    bool IsActive = false;
    int32_t CoreId = 0, CoreLv = 0, Exp = 0, MaxLv = 0;
    std::array<GameEffect, BuffNum> GameEffects{};
    std::array<float, BuffNum> GameValues{};         // 0 until it is active
    Ptr<const Air_Force_CoreConfigLine> ConfigLine;  // row of its level, or of the first level

    void SetData(int32_t coreId, int32_t coreLv);
    void ParseFrom(const SFSObject& data);

    bool IsMax() const { return CoreLv >= MaxLv; }
    int32_t GetNeedExpFromLv(int32_t coreLv) const;     // to the next level
    int64_t GetUpgradeExpFromLv(int32_t coreLv) const;  // still missing to reach it
    struct Rise {
        int32_t Levels = 0;
        int64_t MinNeedExp = 0, MaxNeedExp = 0;  // for those levels, and for one more
    };
    Rise GetUpgradeLevelWithAddExp(int64_t addExp) const;  // how far so much more would raise it
    int32_t GetLvFromAddExp(int64_t addExp) const { return GetUpgradeLevelWithAddExp(addExp).Levels; }
};
