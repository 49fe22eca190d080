// Computes rule values as views request them. The target is under 1 µs per effect, without allocations.

#include <benchmark/benchmark.h>

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/Engine.h"
#include "engine/test/Allocations.h"

// Counts for the whole program, which costs the other benchmarks nothing worth measuring.
extern "C" void* __libc_malloc(size_t size);
extern "C" void* malloc(size_t size) {
    // Has to forward to glibc's own entry point: a call of malloc here would recurse forever.
    ++allocationsSoFar;
    return __libc_malloc(size);
}
extern "C" void* __libc_memalign(size_t alignment, size_t size);
// Needs its own counter, since aligned requests don't pass through the malloc above.
extern "C" void* aligned_alloc(size_t alignment, size_t size) {
    ++allocationsSoFar;
    return __libc_memalign(alignment, size);
}

namespace {

// Answers every kind of effect.
struct Provider : Counted,
                  ISystemEffectProviderInterface,
                  IOfficerEffectProviderInterface,
                  IHeroEffectProviderInterface,
                  IBuildLevelEffectProviderInterface,
                  IFunBuildEffectProviderInterface,
                  IHeroMarchEffectProviderInterface {
    std::string Name() const override { return "bench"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam*) override { return Amount(effect); }
    EffectValue GetEffectValue(OfficeEffect effect, const AbsBuffParam*) override { return Amount(effect); }
    EffectValue GetEffectValue(EnumHeroGuradArea, SkillAddType effect, const AbsBuffParam*) override {
        return Amount(effect);
    }
    EffectValue GetEffectValue(BuildLevelEffect effect, const AbsBuffParam*) override { return Amount(effect); }
    EffectValue GetEffectValue(FunBuildEffect effect, const AbsBuffParam*) override { return Amount(effect); }
    EffectValue GetEffectValue(HeroMarchEffect effect, const AbsBuffParam*) override { return Amount(effect); }
    template <class Effect>
    static EffectValue Amount(Effect effect) {
        // Gives 0 to 6 for numbers that aren't negative, so some effects count as not granted: 69
        // gives 6, 56 gives 0. The value has no sources and so needs no list on the heap.
        return EffectValue(static_cast<int32_t>(effect) % 7);
    }
};

// Every attribute that has a formula of its own, or every other one, with a provider in each slot.
void ComputeRuleValues(benchmark::State& state, bool customized) {
    // The block below ends before Engine::Stop, so its Refs are released while the engine still
    // runs.
    Engine::Start();
    {
        Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        // Declared after the manager that it refers to, so this Ref is released first.
        Ref<BuffComputationSystem> system = Make<BuffComputationSystem>(*manager);
        Ref<Provider> provider = Make<Provider>();
        // Fills slots 0 to 24, including those that no feature uses, so that every slot has a
        // provider to ask. Default, at -1, is left out.
        for (int slot = 0; slot < static_cast<int>(SystemEffectType::Length); ++slot)
            system->RegisterSystemEffectProvider(static_cast<SystemEffectType>(slot), Make<Provider>())
                .AddTo(system->Disposables());
        system->OfficerProvider = provider;
        system->HeroProvider = provider;
        system->BuildLevelProvider = provider;
        system->FunBuildProvider = provider;
        system->HeroMarchProvider = provider;
        // `attributes` keeps the address of this object, so it must outlive the last computeAll.
        WorldMarchViewTime_BuffParam march;
        march.Speed = march.SlowDown = 1;
        std::vector<std::pair<AttributeType, const AbsBuffParam*>> attributes;
        double effects = 0;
        for (AttributeType type : EnumValues<AttributeType>()) {
            const auto* containers = system->Mapper().GetEffectContainerByAttrType(type);
            // Skips attributes without containers, then keeps those whose having a formula matches
            // `customized`, so the two benchmarks share no attribute.
            if (!containers || bool(system->Mapper().TryGetCustomizedFormula(type)) != customized) continue;
            const bool isMarch = type == AttributeType::WorldMarchTime || type == AttributeType::HeroMarchViewTime;
            attributes.emplace_back(type, isMarch ? &march : nullptr);
            // Counts the effects of one pass over all chosen attributes, the basis of
            // seconds_per_effect.
            effects += static_cast<double>(containers->size());
            // Fills the general provider before anything is computed, so this work is neither
            // timed nor counted.
            for (const EffectContainer& each : *containers)
                if (each.gameEffect != GameEffect::ADD_SOLDIER_WITH_NO_RES)  // it ends the formula of a cost at once
                    system->GetGameEffectGeneralProvider().AddEffectValue(each.gameEffect, 5, GESourceType::None);
        }
        auto computeAll = [&] {
            // Without DoNotOptimize the compiler could drop results that nobody reads.
            for (auto [type, param] : attributes)
                benchmark::DoNotOptimize(system->GetAttributeValue(type, 1000.0, param));
        };
        computeAll();  // once before: ReportPrice tells the server of the first odd price
        // Read after the first pass, so whatever that pass allocates once isn't counted.
        const int64_t before = allocationsSoFar;
        // The timer starts with this loop, so the setup above isn't in the result, although it's
        // repeated whenever the library calls the function again.
        for (auto _ : state) computeAll();
        // A total over all iterations, not an average: one allocation per pass shows up as the
        // number of iterations.
        state.counters["allocations"] = static_cast<double>(allocationsSoFar - before);
        // The rate is effects times iterations per second, and kInvert turns it into seconds per
        // effect. With 200 effects and 100 µs per pass that is 5e-7, or 0.5 µs, which meets the
        // target.
        state.counters["seconds_per_effect"] =
            benchmark::Counter(effects, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
    }
    Engine::Stop();
}
// The unit applies to the time of a whole pass; the counter stays in seconds.
BENCHMARK_CAPTURE(ComputeRuleValues, general, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ComputeRuleValues, customized, true)->Unit(benchmark::kMicrosecond);

}  // namespace
