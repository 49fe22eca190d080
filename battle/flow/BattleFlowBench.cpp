// A second of a running fight, without its picture: so many soldiers against sixty defenders, none of whom falls. The peer is
// one plain loop that moves as many points and finds for each the nearest foe.

#include <benchmark/benchmark.h>

#include "battle/flow/BattleMapArrangement.h"
#include "battle/flow/CurrentBattle.h"
#include "battle/flow/GroundInputEvent.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSUnitClusterConfig.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "devserver/GameAtHome.h"
#include "engine/data/JsonValue.h"
#include "engine/test/Beside.h"
#include "heroes/core/HeroSystem.h"

namespace {

constexpr int32_t defenders = 60;

std::string SixtyTowers() {
    constexpr int32_t perRow = 10;
    JsonValue units;
    const auto add = [&units](int32_t id, int32_t type, int32_t x, int32_t z) {
        units.Add(JsonValue().Set("ID", id).Set("CID", type).Set("X", z).Set("Y", x).Set("P1", 1));
    };
    for (int32_t i = 0; i < defenders; ++i) add(i + 1, 1201, 4 + i / perRow * 5, 4 + i % perRow * 4);
    add(defenders + 1, 305, 45, 18);
    return units.Text();
}

struct GameInBattle : GameAtHome {
    explicit GameInBattle(int32_t soldiers) {
        Server().Handle("rts.climb.attack",
                        [](DevPlayer&, const SFSObject&) { return DevValue{{"data", SixtyTowers()}}; });
        const Ref<RTSBattleLayer> layer = RTSBattleLayer::Find();
        BattleMapArrangement& battle = *layer->BattleMapArrangement;
        battle.PreparationData->PveRoomIndex = 1;
        battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, 101, 1, EnumRTSGameType::RTS_CLIMBTOWER, {[&battle] {
                                    battle.SetAttackers(Systems().Hero()->HeroListManager.GetStrongestHeroes(1));
                                    battle.PrepareMap();
                                }});
        PlayUntil("battle");
        const Ref<RTSVirtualHeroEntity> hero = layer->VirtualHeroSubsets->TryGetEntity([](auto&) { return true; });
        hero->OnDeployForceImmediately({45, 0, 18}, 0, {});
        while (hero->Troops.empty()) Engine::RunFrame();
        const Ref<RTSActiveEntity> first = hero->Troops.front();
        constexpr int32_t perRow = 20;
        constexpr float forever = 1e6f;
        for (int32_t i = static_cast<int32_t>(hero->Troops.size()); i < soldiers; ++i)
            battle.CreateSpawnEntity(
                *first, "207000", forever,
                {44 - static_cast<float>(i / perRow) * 0.5f, 0, 2 + static_cast<float>(i % perRow) * 2});
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Attacker, 1);
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Defender, 1);
        for (int32_t frame = 0; frame < 600; ++frame) Engine::RunFrame();  // until they have come to blows
    }
};

void MoveAll(std::vector<Vector3>& points, const std::vector<Vector3>& foes) {
    for (Vector3& point : points) {
        const Vector3* nearest = &foes.front();
        for (const Vector3& foe : foes)
            if ((foe - point).SquaredLength() < (*nearest - point).SquaredLength()) nearest = &foe;
        point += (*nearest - point) * 0.01f;
    }
}

// Units think on some frames only, so a whole second is measured.
void AFightsSecond(benchmark::State& state) {
    constexpr int32_t frames = 40;
    const auto soldiers = static_cast<size_t>(state.range(0));
    GameInBattle game(static_cast<int32_t>(soldiers));
    std::vector<Vector3> points(soldiers), foes(defenders);
    for (size_t i = 0; i < foes.size(); ++i)
        foes[i] = Vector3(static_cast<float>(i % 10) * 4, 0, static_cast<float>(i));
    Beside(
        state,
        [] {
            for (int32_t frame = 0; frame < frames; ++frame) Engine::RunFrame();
        },
        [&] {
            for (int32_t frame = 0; frame < frames; ++frame) MoveAll(points, foes);
            benchmark::DoNotOptimize(points.data());
        });
    state.counters["ms_a_frame"] = state.counters["ours_ns"] / frames / 1e6;
    state.counters["units"] = static_cast<double>(RTSBattleLayer::Find()->ActiveSubsets->Container.Count());
}
BENCHMARK(AFightsSecond)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Iterations(20);

}  // namespace
