// Measures the refresh of the whole campaign map after an action of the player, with every area open. The peer copies
// each model on the map once.

#include <benchmark/benchmark.h>

#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/campaign/map/RTSZoneNodeEntity.h"
#include "battle/flow/map/ZoneData.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "scene/core/SceneSystem.h"

namespace {

void CampaignRefresh(benchmark::State& state) {
    GameAtHome game;
    for (int32_t area = 1; area <= 50; ++area) game.Server().Player().Kept["campaign"]["open"].Add(area);
    Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    while (!zone->InitMapView) Engine::RunFrame();
    for (int32_t frame = 0; frame < 200; ++frame) Engine::RunFrame();  // until all has come to rest
    RefList<Node> models;
    zone->EntityMgr().Foreach([&](BindingPropertyEntity& each) {
        Ptr<RTSZoneNodeEntity> place = Cast<RTSZoneNodeEntity>(Ptr<BindingPropertyEntity>(&each));
        if (Ptr<Node> model = place ? place->Place()->Find(place->Name) : nullptr) models.push_back(model);
    });
    state.counters["models"] = static_cast<double>(models.size());
    Beside(
        state, [&] { zone->Map->RefreshNodes(ALL); },
        [&] {
            for (const Ref<Node>& model : models) Destroy(model->Clone());
        });
}
BENCHMARK(CampaignRefresh);

}  // namespace
