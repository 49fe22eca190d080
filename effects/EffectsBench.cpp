// Rule values, as views ask for them in a frame: each effect that feeds one takes under 1 µs and allocates nothing.

#include <benchmark/benchmark.h>

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/Engine.h"

namespace {
thread_local int64_t allocations = 0;
}

// Counts for the whole program, which costs the other benchmarks nothing worth measuring.
extern "C" void* __libc_malloc(size_t size);
extern "C" void* malloc(size_t size) {
    ++allocations;
    return __libc_malloc(size);
}
extern "C" void* __libc_memalign(size_t alignment, size_t size);
extern "C" void* aligned_alloc(size_t alignment, size_t size) {
    ++allocations;
    return __libc_memalign(alignment, size);
}

namespace {

struct Provider : Counted, ISystemEffectProviderInterface {
    std::string Name() const override { return "bench"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam*) override {
        return EffectValue(static_cast<int32_t>(effect) % 7);
    }
};

// Every attribute of the general formula, with a provider in each slot.
void ComputeRuleValues(benchmark::State& state) {
    Engine::Start();
    {
        Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        Ref<BuffComputationSystem> system = Make<BuffComputationSystem>(*manager);
        for (int slot = 0; slot < static_cast<int>(SystemEffectType::Length); ++slot)
            system->RegisterSystemEffectProvider(static_cast<SystemEffectType>(slot), Make<Provider>());
        std::vector<AttributeType> attributes;
        double effects = 0;
        for (AttributeType type : EnumValues<AttributeType>()) {
            const auto* containers = system->Mapper().GetEffectContainerByAttrType(type);
            if (!containers || system->Mapper().TryGetCustomizedFormula(type)) continue;
            attributes.push_back(type);
            for (const EffectContainer& each : *containers) {
                if (each.category != EffectCategory::kGameEffect)
                    continue;  // nobody provides it here: it costs nothing
                ++effects;
                system->GetGameEffectGeneralProvider().AddEffectValue(static_cast<GameEffect>(each.effect), 5,
                                                                      GESourceType::None);
            }
        }
        const int64_t before = allocations;
        for (auto _ : state)
            for (AttributeType type : attributes) benchmark::DoNotOptimize(system->GetAttributeValue(type, 1000.0));
        state.counters["allocations"] = static_cast<double>(allocations - before);
        state.counters["seconds_per_effect"] =
            benchmark::Counter(effects, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
    }
    Engine::Stop();
}
BENCHMARK(ComputeRuleValues)->Unit(benchmark::kMicrosecond);

}  // namespace
