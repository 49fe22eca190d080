#pragma once
// The fixture of tests that play the game against a server: the game's root runs, and every line and web request ends at a
// game server in the same process.
//
//   LogIn();
//   Server->Answer("mail.del", {.errorCode = "E1"});

#include "app/KelGame.h"
#include "app/SystemRegistration.h"
#include "devserver/DevServer.h"
#include "engine/test/EngineTest.h"
#include "login/LoginCommand.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

class ServerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        Server = Make<DevServer>();
        Server->ServeThisProgram();
        KelGame::Start();
    }
    void TearDown() override {
        Server = nullptr;
        EngineTest::TearDown();
    }

    static SFSClientAgent& SFS() { return Systems().Net()->SFS(); }
    // Straight to the game server, without the server list.
    static void LogIn(const std::string& gameUid = "100001") {
        GameServerInfo& info = *Systems().Login()->Session.ServerInfo;
        info.Zone = "ZQV1";
        info.Ip = "127.0.0.1";
        info.Port = 9933;
        Make<LoginCommand>(gameUid)->Send();
        Frames(3);
        EXPECT_TRUE(SFS().IsConnected());
    }

    static bool IsHome() {
        const SceneObjectContext& scenes = Systems().Scene()->SceneContext();
        return scenes.CurrentSceneType() == SceneType::Home && !scenes.LayerManager.InSwitching();
    }
    // The whole way, after KelGame::EnterGame.
    static void ComeHome() {
        for (int frame = 0; frame < 2000 && !IsHome(); ++frame) Frame();
        ASSERT_TRUE(IsHome());
    }

    // A system that the program doesn't register.
    template <class System>
    static Ref<System> Install() {
        const SystemRegistration row = RegisterSystem<System>(100);
        const Ref<KelBaseSystem> system = row.make(Systems());
        row.assign(Systems(), system);
        return Cast<System>(system);
    }

    Ref<DevServer> Server;
};
