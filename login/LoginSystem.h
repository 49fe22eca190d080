#pragma once
// Brings the player into the game.

#include "app/KelSystemManager.h"
#include "login/GameServerInfo.h"

struct SessionData {
    Ref<GameServerInfo> ServerInfo = Make<GameServerInfo>();  // the selected server
};

class LoginSystem : public KelBaseSystem {
public:
    explicit LoginSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    SessionData Session;
    static std::string& LoginReason();  // sent with the next login; outlives relogins
};
