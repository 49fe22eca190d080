#pragma once
// The chips that are mounted on tower bases.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class TDSystem;

class TDChipCtrl : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseInitData(const SFSObject* data) { Unbuilt(); }
};
