// The decoration window's list scrolls through 200 skins, each with a live camera; beside it the same list with flat
// icons. A frame is played and drawn.

#include <benchmark/benchmark.h>

#include <chrono>

#include "app/KelGame.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "player/decorations/views/IndividuationCells.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace {

constexpr int32_t skinWithModel = 3001, flatIcon = 8100;

struct SkinList : UIActionBarBaseView {
    SkinList() { SetAsset("playersystem/prefab/individuation/individuationview.assetbundle"); }
    void OnBind(Binder& node) override { node("mTableView", table); }

    // With 200 copies of that decoration, a quarter of a cell a frame.
    double MicrosOfAFrame(int32_t id) {
        constexpr int frames = 400;
        RefList<PersonalDecoInfo> infos(200);
        for (Ref<PersonalDecoInfo>& info : infos) info = Make<PersonalDecoInfo>(IndividuationConfig::GetDataById(id));
        ShowRows<IndividuationCell>(table, infos);
        const auto start = std::chrono::steady_clock::now();
        for (int i = 0; i < frames; ++i) {
            table->setContentOffset({static_cast<float>(i) * 42, 0});
            Engine::RunFrame();
            benchmark::DoNotOptimize(Frame::Capture()->Pixel(0, 0));
        }
        return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / frames;
    }

    Ref<TableView> table;
};

bool ComeHome() {
    KelGame::Start()->EnterGame();
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (std::chrono::steady_clock::now() < end) {
        Engine::RunFrame();
        Ptr<SceneSystem> scenes = Systems().Scene();
        if (scenes && scenes->SceneContext().CurrentSceneType() == SceneType::Home &&
            !scenes->SceneContext().LayerManager.InSwitching())
            return true;
    }
    return false;
}

void ScrollingSkins(benchmark::State& state) {
    Screen::SetSize(720, 1280);
    Engine::Start();
    {
        const Ref<DevServer> server = Make<DevServer>();
        server->ServeThisProgram();
        server->WithholdContent();
        if (!ComeHome()) state.SkipWithError("the city wasn't reached");
        const auto list = UIManager::CreateActionBarView<SkinList>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
        double skins = 1e9, icons = 1e9;
        for (auto _ : state) {
            icons = std::min(icons, list->MicrosOfAFrame(flatIcon));
            skins = std::min(skins, list->MicrosOfAFrame(skinWithModel));
        }
        state.counters["skins_us"] = skins;
        state.counters["icons_us"] = icons;
        state.counters["times_the_cost"] = skins / icons;
    }
    Engine::Stop();
}
BENCHMARK(ScrollingSkins)->Iterations(3)->Unit(benchmark::kMillisecond);

}  // namespace
