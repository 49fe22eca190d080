/*
 * Declares the controller that subscribes to the server's hero pushes and passes what they carry
 * to the managers of its HeroSystem.
 */
#pragma once
// The server's pushes about heroes.

#include "app/KelBaseSystem.h"

class HeroSystem;

class HeroUpdatePushHandler : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddPushCommandHandler();

private:
    void OnPoolsChanged(const SFSObject& data);
    void OnHeroInfo(const SFSObject& data);
    void OnCapture(const SFSObject& data);
    void OnPlunderedCards(const SFSObject& data);
};
