#pragma once
// Where rule values meet their effects. A caller names an attribute and gives the value before effects:
//
//     int64_t cost = Systems().BuffComputation()->GetAttributeValue(AttributeType::BuildReduceCostWood, price);
//
// The engine asks the providers for each effect that feeds the attribute, merges the amounts and applies the general
// formula, or the attribute's own one.

#include <array>
#include <vector>

#include "app/KelBaseSystem.h"
#include "effects/AttributeEffectMapper.h"
#include "effects/BuffParams.h"
#include "effects/EffectProviders.h"
#include "engine/core/SafeAction.h"

class GameEffectGeneralProvider;

// The six running terms of the general formula.
struct Coefficient {
    int64_t addValue = 0, subtractValue = 0;
    double multiplyValue = 0, devidedValue = 0, multiplySubValue = 0;
    int64_t insideValue = 0;

    void Merge(const EffectValue& value);
    // ceil((value + inside) * (1 + multiply) * max(1 - multiplySub, 0) / (1 + devided)) + add - subtract, each step in
    // single precision.
    double Apply(double value) const;
};

// What the formulas ask of features. Each feature sets its own while it is loaded; an unset one answers 0.
struct EffectNeighbours {
    Function<int32_t> BaseLevel;                   // of the main building
    Function<int32_t, int32_t> NumberOfBuildings;  // of a type
    Function<int32_t> OwnedSkins;                  // permanent base skins, without the default one
    Function<float> CrossArenaMarchSpeed;          // the extra rate while in a cross-server arena
    Function<double, const WorldMarchViewTime_BuffParam&, float>
        MarchTime;  // over the whole road, with an added effect
    Function<EffectValue, EnumHeroGuradArea, SkillClassType> AwakeGuardEffect;
    Function<EffectValue, HeroMarchEffect, const AbsBuffParam*> AwakeMarchEffect;
};

class BuffComputationSystem : public KelBaseSystem {
public:
    explicit BuffComputationSystem(KelSystemManager& manager);
    ~BuffComputationSystem() override;

    // ---- values after effects ----
    double GetAttributeValue(AttributeType type, double original, const AbsBuffParam* param = nullptr);
    float GetAttributeValue(AttributeType type, float original, const AbsBuffParam* param = nullptr);
    int64_t GetAttributeValue(AttributeType type, int64_t original, const AbsBuffParam* param = nullptr);
    int32_t GetAttributeValue(AttributeType type, int32_t original, const AbsBuffParam* param = nullptr);
    EffectValue SumAllEffect(AttributeType type, const AbsBuffParam* param = nullptr);
    std::string SumAllEffectAsJson(AttributeType type);
    EffectValue SumAllGameEffect(GameEffect effect, const AbsBuffParam* param = nullptr);

    // ---- for formulas, inside a request ----
    double GetValueByIndex(AttributeType type, size_t index);
    const AbsBuffParam* BuffParamContext() const { return context; }

    // ---- providers ----
    GameEffectGeneralProvider& General() { return *general; }
    Ref<IOfficerEffectProviderInterface> OfficerProvider;
    Ref<IHeroEffectProviderInterface> HeroProvider;
    Ref<IBuildLevelEffectProviderInterface> BuildLevelProvider;
    Ref<IFunBuildEffectProviderInterface> FunBuildProvider;
    Ref<IHeroMarchEffectProviderInterface> HeroMarchProvider;
    Ptr<ISystemEffectProviderInterface> GetSystemEffectProvider(SystemEffectType slot) const;
    void RegisterSystemEffectProvider(SystemEffectType slot, Ref<ISystemEffectProviderInterface> provider);
    void UnRegisterSystemEffectProvider(SystemEffectType slot);
    EffectNeighbours Neighbours;

    const AttributeEffectMapper& Mapper() const { return mapper; }

    // Calls back when an attribute's value has changed: it is asked once a second. Only the few attributes that views
    // follow are watched; any other is none.
    Disposable ObserveAttribute(AttributeType type, Callback<> changed);

    void OnAddPushCommandHandler() override;
    void UpadteCriticalData(const SFSObject* data) override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;
    void OnAboutToDismissNonPermanentSystems() override;

private:
    class Frame;
    struct Watched {
        AttributeType type;
        int32_t value = 0;
        SafeAction<> changed;
    };

    EffectValue CalculateSingle(const EffectContainer& container, bool forFormula, int32_t index);
    EffectValue ProviderValue(const EffectContainer& container);
    EffectValue ValueFromProvider(GameEffect effect, CalculationType calculation, int32_t index);
    double Compute(AttributeType type, double original);
    void CheckWatched();

    AttributeEffectMapper mapper;
    Ref<GameEffectGeneralProvider> general;
    std::array<Ref<ISystemEffectProviderInterface>, static_cast<size_t>(SystemEffectType::Length)> slots;
    const AbsBuffParam* context = nullptr;  // of the request in progress
    std::vector<Watched> watched;
    Disposable ticking;
};
