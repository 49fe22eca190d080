#pragma once
// For benchmarks: the game as it is played, in the home city, on frames of 25 ms.

#include <chrono>
#include <stdexcept>
#include <thread>

#include "app/KelGame.h"
#include "app/StartProgress.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/test/OwnDataFolder.h"
#include "engine/time/Clock.h"

class GameAtHome {
public:
    GameAtHome() {
        Clock::UseSteps(true);
        Engine::Start();
        server = Make<DevServer>();
        server->ServeThisProgram();
        Ptr<KelGame> game = KelGame::Start();
        server->ServeContent();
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
        using WallClock = std::chrono::steady_clock;
        const auto end = WallClock::now() + std::chrono::minutes(1);
        while (!StartProgress::HasReached(stage)) {
            if (WallClock::now() > end)
                throw std::runtime_error(stage + " was not reached: " + StartProgress::Problem());
            Engine::RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }

private:
    Ref<DevServer> server;
};
