// Measures a frame of a running fight without drawing: N soldiers against sixty defenders, none of whom die. It may
// take 2.5 ms with 400 soldiers, and grows with their number. The peer is a plain loop that moves the same number of
// points and finds the nearest enemy for each.

#include <benchmark/benchmark.h>

#include "battle/flow/CurrentBattle.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/GroundInputEvent.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "devserver/GameAtHome.h"
#include "engine/data/JsonValue.h"
#include "engine/test/Beside.h"
#include "heroes/core/HeroListMgr.h"

namespace {

constexpr int32_t defenders = 60, gunTower = 1201, placeForTroops = 305;

// Six rows of ten towers, in the JSON form in which the server sends a map. The division is done
// in integers from left to right: tower 0 stands at x 4, z 4, and tower 59 in row 5, column 9, at
// x 29, z 40. The soldiers land at x 45, so they have to march towards smaller x.
std::string SixtyTowers() {
    constexpr int32_t perRow = 10;
    JsonValue units;
    const auto add = [&units](int32_t id, int32_t type, int32_t x, int32_t z) {
        // The server's X is the map's z, so the two are exchanged here.
        units.Add(JsonValue().Set("ID", id).Set("CID", type).Set("X", z).Set("Y", x).Set("P1", 1));
    };
    for (int32_t i = 0; i < defenders; ++i) add(i + 1, gunTower, 4 + i / perRow * 5, 4 + i % perRow * 4);
    add(defenders + 1, placeForTroops, 45, 18);
    return units.Text();
}

// The condition accepts the first hero found, which is enough because the battle is started with a
// single one.
Ref<RTSVirtualHeroEntity> Attackers() {
    return RTSBattleLayer::Find()->VirtualHeroSubsets->TryGetEntity([](auto&) { return true; });
}

struct GameInBattle : GameAtHome {
    // The map's handler has to be registered before the attack starts, since its reply is what the
    // battle is built from.
    explicit GameInBattle(int32_t soldiers) {
        Server().Handle("rts.climb.attack",
                        [](DevPlayer&, const SFSObject&) { return DevValue{{"data", SixtyTowers()}}; });
        const Ref<RTSBattleLayer> layer = RTSBattleLayer::Find();
        BattleMapArrangement& battle = *layer->BattleMapArrangement;
        battle.PreparationData->PveRoomIndex = 1;
        battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, /*id=*/101, /*pos=*/1, EnumRTSGameType::RTS_CLIMBTOWER,
                                {[&battle] {
                                    battle.SetAttackers(OwnHeroes().GetStrongestHeroes(1));
                                    battle.PrepareMap();
                                }});
        PlayUntil("battle");
        const Ref<RTSVirtualHeroEntity> hero = Attackers();
        // The count is set before the landing, and the loop below runs frames until that many
        // soldiers exist, so their creation isn't part of the measurement.
        hero->TroopCount = soldiers;
        hero->OnDeployForceImmediately({45, 0, 2}, 0, {0, 0, 1});
        while (hero->Troops.size() < static_cast<size_t>(soldiers)) Engine::RunFrame();
        // Set for both sides: if units fell, later frames would have less to do than earlier ones.
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Attacker, 1);
        CurrentBattle::SetLifeShieldEffectRatio(EnumUnitForce::Defender, 1);
    }
};

// Measures twenty seconds: the soldiers arrive, then fight for most of the time.
void AFightsFrame(benchmark::State& state) {
    const auto soldiers = static_cast<size_t>(state.range(0));
    GameInBattle game(static_cast<int32_t>(soldiers));
    std::vector<Vector3> points(soldiers), foes(defenders);
    for (size_t i = 0; i < foes.size(); ++i)
        foes[i] = Vector3(static_cast<float>(i % 10) * 4, 0, static_cast<float>(i));
    // Compares squared lengths, which spares the roots, then moves the point by a hundredth of the
    // way. With 400 soldiers and 60 foes that makes 24,000 comparisons a call.
    const auto approach = [&] {
        for (Vector3& point : points) {
            const Vector3* nearest = &foes.front();
            for (const Vector3& foe : foes)
                if ((foe - point).SquaredLength() < (*nearest - point).SquaredLength()) nearest = &foe;
            point += (*nearest - point) * 0.01f;
        }
        // Nothing else reads the points, so without this the compiler could drop the whole loop.
        benchmark::DoNotOptimize(points.data());
    };
    const auto frontLine = [] {  // how far the foremost half has come
        std::vector<float> places;
        for (const Ref<RTSActiveEntity>& soldier : Attackers()->Troops)
            places.push_back(soldier->GetColliderPosition().x);
        // Sorted from small to large x, the middle entry is a place that at least half have
        // reached: with 50 soldiers it is the 26th. A few stragglers don't change it much.
        std::ranges::sort(places);
        return places[places.size() / 2];
    };
    const float start = frontLine();
    BestTime peers;
    double all = 0, longest = 0;
    for (auto _ : state) {
        // The peer runs between the frames, so both meet the same state of the machine. The
        // benchmark's own time includes it; frame_us doesn't.
        peers.Measure(approach);
        const double before = OwnSeconds();
        Engine::RunFrame();
        const double spent = OwnSeconds() - before;
        all += spent;
        longest = std::max(longest, spent);
    }
    // Soldiers who stand still would make a frame look cheap, so a front line that moved less than
    // 1 counts as an error.
    if (std::abs(frontLine() - start) < 1) return state.SkipWithError("the soldiers don't march");
    state.counters["frame_us"] = all / static_cast<double>(state.iterations()) * 1e6;
    state.counters["longest_us"] = longest * 1e6;
    state.counters["peer_us"] = peers.Nanoseconds() / 1000;
}
// The fixed number of frames makes all sizes cover the same stretch of the fight, 25 ms a frame.
// Otherwise the library would choose the number by speed, and small armies would be measured
// further into it.
BENCHMARK(AFightsFrame)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Iterations(800);

}  // namespace
