#pragma once
// The server's pushes about heroes.

#include "app/KelBaseSystem.h"

class HeroSystem;

class HeroUpdatePushHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddPushCommandHandler();

private:
    void OnPush_LotteryHero(const SFSObject& param);
    void OnPush_UpdateHeroInfo(const SFSObject& param);
    void OnPushUpdateHeroCapture(const SFSObject& param);
    void HandleWorldMarchExpCardPush(const SFSObject& data);
};
