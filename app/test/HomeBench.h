#pragma once
// For benchmarks in the whole game: starts it with the included game server, and measures once the player is at home.

#include <benchmark/benchmark.h>

#include "app/KelGame.h"
#include "app/KelSystemManager.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "scene/core/SceneContext.h"

inline void MeasureAtHome(benchmark::State& state, void (*prepare)(DevPlayer&), void (*measure)(benchmark::State&),
                          const char* kind = "settled") {
    Clock::UseSteps(true);
    Screen::SetSize(720, 1280);
    Engine::Start();
    {
        const Ref<DevServer> server = Make<DevServer>(kind);
        server->ServeThisProgram();
        server->WithholdContent();
        KelGame::Start();
        prepare(server->Player());
        KelGame::Instance()->EnterGame();
        for (int i = 0; i < 2000; ++i) Engine::RunFrame();
        if (Scenes().CurrentSceneType() == SceneType::Home)
            measure(state);
        else
            state.SkipWithError("the player didn't come home");
    }
    Engine::Stop();
    Clock::UseSteps(false);
}
