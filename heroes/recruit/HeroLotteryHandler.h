#pragma once
// The draws by which heroes are recruited.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class HeroSystem;

class HeroLotteryHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    bool FlagHeroLotteryUpdate = false;  // the server has other pools now
    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
};
