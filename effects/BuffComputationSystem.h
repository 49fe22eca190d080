#pragma once
// Where rule values meet their effects. A caller names an attribute and gives the value before effects:
//
//     int64_t cost = Systems().BuffComputation()->GetAttributeValue(AttributeType::BuildReduceCostWood, price);
//
// It asks the providers for each effect that feeds the attribute, merges the amounts and applies the general
// formula, or the attribute's own one.

#include <array>
#include <vector>

#include "app/KelBaseSystem.h"
#include "effects/AttributeEffectMapper.h"
#include "effects/BuffParams.h"
#include "effects/EffectProviders.h"

class BuffAttributeTypeObservableController;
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

class BuffComputationSystem : public KelBaseSystem {
public:
    explicit BuffComputationSystem(KelSystemManager& manager);

    // ---- values after effects. The parameter tells formulas and providers what the value is for ----
    double GetAttributeValue(AttributeType type, double originalValue, const AbsBuffParam* buffParam = nullptr);
    float GetAttributeValue(AttributeType type, float originalValue, const AbsBuffParam* buffParam = nullptr);
    int64_t GetAttributeValue(AttributeType type, int64_t originalValue, const AbsBuffParam* buffParam = nullptr);
    int32_t GetAttributeValue(AttributeType type, int32_t originalValue, const AbsBuffParam* buffParam = nullptr);

    // ---- sums of effects ----
    EffectValue SumAllEffect(AttributeType type, const AbsBuffParam* buffParam = nullptr);
    EffectValue SumAllGameEffect(GameEffect effect, const AbsBuffParam* buffParam = nullptr);
    std::string SumAllEffectAsJson(AttributeType type);  // the sources that add to the sum
    // An attribute's own formula, for readers; empty when it has none. Only tests call it.
    std::string GetCustomizedFormulaString(AttributeType type, const AbsBuffParam* buffParam = nullptr);
    // isForCustomize: for an attribute's own formula, which gets percentages as such, not as fractions.
    EffectValue CalculateSingle(const EffectContainer& container, const AbsBuffParam* buffParam, bool isForCustomize);

    // ---- inside a calculation, with its parameter ----
    // The index is only recorded with the sources.
    EffectValue CalculateSingle(const EffectContainer& container, bool isForCustomize, int32_t containerIndex = 0);
    double GetValueByIndex(AttributeType attrType, int32_t index);  // as its formula reads it
    const AbsBuffParam* BuffParamContext() const { return mContext; }

    // While it is set, each value records its sources. Only for single calculations, as it is slow.
    static bool IsShowBuffResource;

    // ---- providers: each attaches itself while its system is loaded ----
    GameEffectGeneralProvider& GetGameEffectGeneralProvider() const { return *mGameEffects; }
    Ref<IOfficerEffectProviderInterface> OfficerProvider;
    Ref<IHeroEffectProviderInterface> HeroProvider;
    Ref<IBuildLevelEffectProviderInterface> BuildLevelProvider;
    Ref<IFunBuildEffectProviderInterface> FunBuildProvider;
    Ref<IHeroMarchEffectProviderInterface> HeroMarchProvider;
    Ptr<ISystemEffectProviderInterface> GetSystemEffectProvider(SystemEffectType type) const;
    Disposable RegisterSystemEffectProvider(SystemEffectType type, Ref<ISystemEffectProviderInterface> provider);
    void UnRegisterSystemEffectProvider(SystemEffectType type);

    BuffAttributeTypeObservableController& AttributeTypeObservableController() const { return *mWatchers; }
    const AttributeEffectMapper& Mapper() const { return mMapper; }

    void OnAddPushCommandHandler() override;
    void OnLoaded() override;
    void UpadteCriticalData(const SFSObject* data) override { OnInitialize(data); }
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;
    void OnAboutToDismissNonPermanentSystems() override;

private:
    class ParamScope;

    double Compute(AttributeType type, double originalValue);
    EffectValue OtherEffectValue(const EffectContainer& container);
    EffectValue GameEffectValue(GameEffect effect, CalculationType calculation, int32_t containerIndex);

    AttributeEffectMapper mMapper;
    Ref<GameEffectGeneralProvider> mGameEffects;
    Ref<BuffAttributeTypeObservableController> mWatchers;
    std::array<Ref<ISystemEffectProviderInterface>, static_cast<size_t>(SystemEffectType::Length)> mSystemProviders;
    const AbsBuffParam* mContext = nullptr;  // of the calculation in progress
};
