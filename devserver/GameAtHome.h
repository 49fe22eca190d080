#pragma once
// For benchmarks: the game as it is played, in the home city, on frames of 25 ms. Every event runs.

#include <chrono>
#include <functional>
#include <stdexcept>
#include <thread>

#include "app/KelGame.h"
#include "app/StartProgress.h"
#include "app/test/AllEvents.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/test/OwnDataFolder.h"
#include "engine/time/Clock.h"
#include "scene/core/SceneContext.h"

class GameAtHome {
public:
    GameAtHome() {
        Clock::UseSteps(true);
        Engine::Start();
        server = Make<DevServer>();
        AllEvents::Run(*server);
        server->ServeThisProgram();
        Ptr<KelGame> game = KelGame::Start();
        server->ServeContent();  // once the game has set its addresses, as this replaces them
        game->EnterGame();
        PlayUntil("home");
    }
    ~GameAtHome() {
        server = nullptr;
        Engine::Stop();
        Clock::UseSteps(false);
    }

    DevServer& Server() { return *server; }

    void PlayUntil(const std::string& stage) {
        PlayUntil([&stage] { return StartProgress::HasReached(stage); }, stage);
    }
    void Arrive(SceneType scene) {  // he is on his way there
        PlayUntil([scene] { return HasArrived(scene); }, "the scene " + EnumText(scene));
    }
    static bool HasArrived(SceneType scene) {
        const SceneObjectContext& scenes = Scenes();
        return scenes.CurrentSceneType() == scene && !scenes.LayerManager.InSwitching();
    }

private:
    static void PlayUntil(const std::function<bool()>& isSo, const std::string& wanted) {
        using WallClock = std::chrono::steady_clock;
        const auto end = WallClock::now() + std::chrono::minutes(1);
        while (!isSo()) {
            if (WallClock::now() > end)
                throw std::runtime_error(wanted + " was not reached: " + StartProgress::Problem());
            Engine::RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }

    Ref<DevServer> server;
};
