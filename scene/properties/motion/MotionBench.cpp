// A frame of many that move, beside a plain loop over the same bytes. An entity takes the same time, however many there
// are.

#include "engine/Engine.h"
#include "engine/object/Stage.h"
#include "engine/test/Beside.h"
#include "scene/properties/GameObjectProperty.h"
#include "scene/properties/motion/MotionProperty.h"

namespace {

constexpr float frame = 0.025f;

// As much memory as a T, of which a point moves steadily.
template <class T>
union Plain {
    // The only part the plain loop touches.
    struct {
        Vector3 place, velocity;
    } point{};
    // Makes an element at least as large as a T, so that the plain loop strides over as much
    // memory.
    char bytes[sizeof(T)];
};

// The entities aren't reset between frames, so callers must choose movements that outlast the
// whole measurement.
template <class T, class Move>
void Frames(benchmark::State& state, std::vector<T>& entities, Move move) {
    std::vector<Plain<T>> plain(entities.size());
    Beside(
        state,
        [&] {
            for (T& each : entities) move(each);
            // Makes the compiler assume that the memory is read, so it can't drop the writes.
            benchmark::ClobberMemory();
        },
        [&] {
            for (Plain<T>& each : plain) each.point.place += each.point.velocity * frame;
            benchmark::ClobberMemory();
        });
    // Must follow Beside, whose counter it reads: 5000 ns for 500 entities are 10 ns each.
    state.counters["ns_an_entity"] = state.counters["ours_ns"] / static_cast<double>(entities.size());
}

void Bullets(benchmark::State& state) {
    std::vector<MoveProperty> bullets;
    // At speed 3 a bullet moves 0.075 a frame towards a target 1e9 away, so the flight is measured
    // and not the arrival.
    for (int64_t i = 0; i < state.range(0); ++i)
        bullets.emplace_back(Vector3(static_cast<float>(i), 0, 0), Vector3(0, 0, 1e9f), 3.0f);
    Vector3 place;
    Frames(state, bullets, [&](MoveProperty& bullet) {
        bullet.OnMove(frame, place);
        benchmark::DoNotOptimize(place);
    });
}
BENCHMARK(Bullets)->Arg(500)->Arg(5000)->Arg(50000);

void Shells(benchmark::State& state) {
    std::vector<ParabolicMotionProperty> shells(static_cast<size_t>(state.range(0)));
    // From this height a shell falls for roughly 38,000 seconds, about 1.5 million frames. Once
    // landed, Calculate would return at once and the time would look too good.
    for (ParabolicMotionProperty& shell : shells) shell.SetTarget({0, 1e6f, 0}, {1e6f, 0, 0}, 0.001f, 1);
    Frames(state, shells, [](ParabolicMotionProperty& shell) { shell.Calculate(frame); });
}
BENCHMARK(Shells)->Arg(500)->Arg(5000)->Arg(50000);

// Each with its object in the scene.
void Units(benchmark::State& state) {
    // The engine has to run before the first object is made. The inner block destroys the units
    // before it stops.
    Engine::Start();
    {
        struct Unit {
            MoveProperty motion;
            Ref<GameObjectProperty> object;
        };
        std::vector<Unit> units;
        for (int64_t i = 0; i < state.range(0); ++i) {
            auto object = Make<GameObjectProperty>("unit");
            object->CreateTarget();
            units.push_back({MoveProperty(Vector3(static_cast<float>(i), 0, 0), Vector3(0, 0, 1e9f), 3.0f), object});
        }
        Vector3 place;
        Frames(state, units, [&](Unit& unit) {
            unit.motion.OnMove(frame, place);
            unit.object->SetPosition(place);
        });
    }
    Engine::Stop();
}
BENCHMARK(Units)->Arg(500)->Arg(5000)->Arg(50000);

}  // namespace
