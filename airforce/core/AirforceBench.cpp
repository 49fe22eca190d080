// Measures the sum of one effect over a march's plane and two guards, all fully equipped. It must take at most three
// times as long as a plain loop over their pairs of effect and value, and allocate nothing.

#include "airforce/core/AirforceSystem.h"
#include "app/test/HomeBench.h"
#include "effects/BuffParams.h"
#include "engine/test/Allocations.h"
#include "engine/test/Beside.h"

namespace {

using EffectPairs = std::vector<std::pair<GameEffect, float>>;

// The veteran's three planes get a full series with three rolled effects a piece, ten components and all research.
void FitAllPlanes(DevPlayer& player) {
    const int32_t states[] = {0, 2, 3};  // EnumAirplaneState: docked, and on guard in either zone
    player["airForceEquips"] = player["air_force_tetris"] = DevValue::List();
    for (const int32_t* state = states; DevValue & plane : player["airPlanes"]) {
        plane.Merge({{"s", *state++}, {"star", 5}, {"level", 50}});
        for (int32_t id = 1331; id <= 1336; ++id)
            player["airForceEquips"].Add({{"uuid", player.NewUuid()},
                                          {"id", id},
                                          {"plane", plane["id"]},
                                          {"s_level", 20},
                                          {"idts", DevValue::List({"105", "205", "405"})}});
        for (int32_t id = 10401; id <= 10410; ++id)
            player["air_force_tetris"].Add({{"uuid", player.NewUuid()}, {"id", id}, {"plane", plane["id"]}});
    }
    for (const auto& science : Air_Force_ScienceConfig::DataList())
        player.Kept["airforce"]["levels"][std::to_string(science.Id)] = 5;
}

void AddPairsOf(const AirplaneInfo& plane, EffectPairs& pairs) {
    const auto add = [&](const auto& effects) { pairs.insert(pairs.end(), effects.begin(), effects.end()); };
    for (const auto& component : plane.ListComponentInfo.Value()) add(component->Config->EffectDict);
    for (const auto& piece : plane.GetEquipList()) {
        add(piece->GetBaseEffects());
        for (const auto& [effect, rolled] : piece->GetIdentifyEffects()) pairs.emplace_back(effect, rolled.Value);
    }
    add(plane.GetSciencesEffect());
    add(PlaneEffects::GetEquipSeriesEffect(plane));
    add(PlaneEffects::GetPlaneAttrEffect(plane));
}

void MeasurePlanes(benchmark::State& state) {
    AirplaneControl& planes = Systems().Airforce()->AirplaneCtl();
    EffectPairs pairs;
    for (const auto& plane : planes.GetAirplanes()) AddPairsOf(*plane, pairs);
    MarchTroopLoadParam march;
    march.Plane = planes.GetAirplaneInfo(0);
    GameEffect effect = GameEffect::ATK_PERCENT;
    const auto ours = [&] { benchmark::DoNotOptimize(planes.GetEffectValue(effect, &march).DoubleValue); };
    Beside(state, ours, [&] {
        benchmark::DoNotOptimize(effect);
        float sum = 0;
        for (const auto& [each, value] : pairs)
            if (each == effect) sum += value;
        benchmark::DoNotOptimize(sum);
    });
    const int64_t before = allocationsSoFar;
    ours();
    const int64_t allocated = allocationsSoFar - before;
    state.counters["allocations"] = static_cast<double>(allocated);
    state.counters["pairs"] = static_cast<double>(pairs.size());
}

void OneEffectOfThreePlanes(benchmark::State& state) { MeasureAtHome(state, &FitAllPlanes, &MeasurePlanes, "veteran"); }
BENCHMARK(OneEffectOfThreePlanes)->Iterations(200);

}  // namespace
