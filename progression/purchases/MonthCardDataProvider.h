#pragma once
// The month and week cards that run.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class IAPSystem;
class SFSObject;

class MonthCardDataProvider : public KelSystemController<IAPSystem> {
public:
    using KelSystemController::KelSystemController;

    void Parse(const SFSObject& data) { Unbuilt(); }
    bool IsMonthCardEffect() const { return Unbuilt(); }
};

class WeekCardDataProvider : public KelSystemController<IAPSystem> {
public:
    using KelSystemController::KelSystemController;

    void Parse(const SFSObject& data) { Unbuilt(); }
};
