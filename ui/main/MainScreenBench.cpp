// Compares a frame of the city with main screen, bubbles and a running upgrade to one of the city alone. Each run takes
// two seconds of frames, to include what buildings do once a second.

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/main/HudBuildingItems.h"

namespace {

constexpr int framesOfATurn = 80;

void PlayATurn() {
    for (int i = 0; i < framesOfATurn; ++i) Engine::RunFrame();
}

// Every building gets a bubble and a bar, which is more than a game ever shows.
void FillTheHud() {
    BuildingSystem& city = *Systems().Building();
    const Ref<BuildingModel> farm = city.DataProvider().getMaxLvBuildByType(EnumBuildingType::FOOD);
    city.BuildController().TryUpgrade(farm->UUID, BuildCommandType::NORMAL, 0);
    for (int turn = 0; turn < 5; ++turn) PlayATurn();
    HudView& hud = *LayerFinderProperty<UIViewLayer>::TryFindLayer()->HudView();
    city.LogicCtrl().Home()->EntityMgr().Foreach([&](BuildingLogic& logic) {
        if (!logic.BModel() || !logic.BuildingRenderer()) return;
        if (Ptr<HudBuildingBubble> bubble = logic.Huds.TryGetBubble()) bubble->SetIcon("shangBing");
        hud.CreateHud<HudBuildingProgressBar>(logic.BuildingRenderer()->Root)->StartWithQueue(farm->QueueUUid);
    });
}

void ClearTheScreen() {
    UIViewLayer& layer = *LayerFinderProperty<UIViewLayer>::TryFindLayer();
    layer.MainUI()->Close();
    layer.HudView()->Close();
    Systems().Building()->LogicCtrl().Home()->EntityMgr().Foreach(
        [](BuildingLogic& logic) { logic.HudStateChecker().ClearCheckers(); });
}

void AFrameOfTheFullCity(benchmark::State& state) {
    GameAtHome game;
    BestTime full, bare;
    const auto turn = PlayATurn;
    FillTheHud();
    for (auto _ : state) full.Measure(turn);
    ClearTheScreen();
    for (int64_t i = 0; i < state.iterations(); ++i) bare.Measure(turn);
    state.counters["full_us"] = full.Nanoseconds() / framesOfATurn / 1000;
    state.counters["bare_us"] = bare.Nanoseconds() / framesOfATurn / 1000;
    state.counters["times_the_bare"] = full.Nanoseconds() / bare.Nanoseconds();  // at most 10
}
BENCHMARK(AFrameOfTheFullCity)->Iterations(40);

}  // namespace
