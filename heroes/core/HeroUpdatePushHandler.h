#pragma once
// The server's pushes about heroes.

#include "app/KelBaseSystem.h"

class HeroSystem;

class HeroUpdatePushHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddPushCommandHandler();

private:
    void OnPoolsChanged(const SFSObject& param);
    void OnHeroInfo(const SFSObject& param);
    void OnCapture(const SFSObject& param);
    void OnPlunderedCards(const SFSObject& data);
};
