#pragma once
// The fixture of tests of the line and the login: the game's root runs, and nobody is logged in yet.
//
//   LogIn();
//   Server->Answer("mail.delete", {.errorCode = "E1"});

#include "app/KelGame.h"
#include "app/SystemRegistration.h"
#include "devserver/GameTest.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

class ServerTest : public GameTest {
protected:
    static SFSClientAgent& SFS() { return Systems().Net()->SFS(); }
    // Straight to the game server, without the server list. It is found at any address.
    static void LogIn(const std::string& gameUid = "100001") {
        GameServerInfo& info = *Systems().Login()->Session.ServerInfo;
        info.Zone = "ZQV1";
        info.Ip = "127.0.0.1";
        info.Port = 9933;
        Make<LoginCommand>(gameUid)->Send();
        Frames(3);
        EXPECT_TRUE(SFS().IsConnected());
    }

    // A system that the program doesn't register.
    template <class System>
    static Ref<System> Install() {
        const SystemRegistration row = RegisterSystem<System>(100);
        const Ref<KelBaseSystem> system = row.make(Systems());
        row.assign(Systems(), system);
        return Cast<System>(system);
    }
};
