#include "effects/BuffComputationSystem.h"

#include <algorithm>
#include <cmath>

#include "effects/CustomizedFormulas.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/time/Timer.h"

// A request's context holds while it runs; one that a formula starts meanwhile has its own.
class BuffComputationSystem::Frame {
public:
    Frame(BuffComputationSystem& system, const AbsBuffParam* param)
        : system(system), outer(std::exchange(system.context, param)) {}
    ~Frame() { system.context = outer; }

private:
    BuffComputationSystem& system;
    const AbsBuffParam* outer;
};

namespace {

constexpr AttributeType watchedAttributes[] = {
    AttributeType::BuildReduceCostWood,        AttributeType::BuildReduceCostFood,
    AttributeType::BuildReduceCostIron,        AttributeType::BuildReduceCostStone,
    AttributeType::DRAWING_EXPEND_REDUCE,      AttributeType::SHOVEL_EXPEND_REDUCE,
    AttributeType::REFORM_SHOVEL_EXPEND_REDUCE};
constexpr int32_t watchedOriginal = 1000;

bool IsSkinStrengthening(GameEffect effect) {
    return effect >= GameEffect::SKIN_STRENGTHEN_ATTACK && effect <= GameEffect::SKIN_STRENGTHEN_ALL_RESTRAIN;
}

// Providers of these answer fractions already; of all others percentages.
bool AnswersFractions(EffectCategory category) {
    return category == EffectCategory::kOfficeEffect || category == EffectCategory::kGarrisonEffect ||
           category == EffectCategory::kBuildLevelEffect;
}

}  // namespace

// ---- the general formula ----

void Coefficient::Merge(const EffectValue& value) {
    switch (value.Type) {
        case CalculationType::Add: addValue += value.GetSumValue_Long(); break;
        case CalculationType::Subtract: subtractValue += value.GetSumValue_Long(); break;
        case CalculationType::Multiply: multiplyValue += value.GetSumValue_Double(); break;
        case CalculationType::Devided: devidedValue += value.GetSumValue_Double(); break;
        case CalculationType::InsideAdd: insideValue += value.GetSumValue_Long(); break;
        case CalculationType::MultiplySub: multiplySubValue += value.GetSumValue_Double(); break;
        default: break;
    }
}

double Coefficient::Apply(double value) const {
    float keep = 1 - static_cast<float>(multiplySubValue);
    if (!(keep > 0)) keep = 0;
    float t = (static_cast<float>(value) + static_cast<float>(insideValue)) * (static_cast<float>(multiplyValue) + 1);
    t = t * keep;
    t = DivideSafely(t, static_cast<float>(devidedValue) + 1);
    return (std::ceil(t) + static_cast<float>(addValue)) - static_cast<float>(subtractValue);
}

// ---- life ----

BuffComputationSystem::BuffComputationSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    general = Make<GameEffectGeneralProvider>(*this);
    for (AttributeType type : watchedAttributes) watched.push_back({type, 0, {}});
}

BuffComputationSystem::~BuffComputationSystem() = default;

void BuffComputationSystem::OnAddPushCommandHandler() { general->AddPushHandlers(Disposables()); }
void BuffComputationSystem::UpadteCriticalData(const SFSObject* data) { OnInitialize(data); }

bool BuffComputationSystem::OnInitialize(const SFSObject* data) {
    if (data) general->InitBuff(*data);
    return true;
}

void BuffComputationSystem::OnAllSystemsInitialized() {
    ticking = Timer::Every(1, {this, &BuffComputationSystem::CheckWatched});
}

void BuffComputationSystem::OnAboutToDismissNonPermanentSystems() { ticking.Dispose(); }

// ---- requests ----

double BuffComputationSystem::Compute(AttributeType type, double original) {
    if (const CustomizedFormula* formula = mapper.TryGetCustomizedFormula(type))
        return formula->compute({*this, type, static_cast<float>(original)});
    Coefficient coefficient;
    if (const auto* containers = mapper.GetEffectContainerByAttrType(type))
        for (size_t i = 0; i < containers->size(); ++i)
            coefficient.Merge(CalculateSingle((*containers)[i], false, static_cast<int32_t>(i)));
    return coefficient.Apply(original);
}

double BuffComputationSystem::GetAttributeValue(AttributeType type, double original, const AbsBuffParam* param) {
    Frame frame(*this, param);
    return Compute(type, original);
}

float BuffComputationSystem::GetAttributeValue(AttributeType type, float original, const AbsBuffParam* param) {
    return static_cast<float>(GetAttributeValue(type, static_cast<double>(original), param));
}

int64_t BuffComputationSystem::GetAttributeValue(AttributeType type, int64_t original, const AbsBuffParam* param) {
    return Truncate64(GetAttributeValue(type, static_cast<double>(original), param));
}

int32_t BuffComputationSystem::GetAttributeValue(AttributeType type, int32_t original, const AbsBuffParam* param) {
    return Truncate32(GetAttributeValue(type, static_cast<double>(original), param));
}

EffectValue BuffComputationSystem::SumAllEffect(AttributeType type, const AbsBuffParam* param) {
    Frame frame(*this, param);
    EffectValue sum;
    if (const auto* containers = mapper.GetEffectContainerByAttrType(type))
        for (size_t i = 0; i < containers->size(); ++i)
            sum = sum + CalculateSingle((*containers)[i], false, static_cast<int32_t>(i));
    return sum;
}

EffectValue BuffComputationSystem::SumAllGameEffect(GameEffect effect, const AbsBuffParam* param) {
    Frame frame(*this, param);
    return ValueFromProvider(effect, CalculationType::None, 0);
}

double BuffComputationSystem::GetValueByIndex(AttributeType type, size_t index) {
    const auto* containers = mapper.GetEffectContainerByAttrType(type);
    if (!containers || index >= containers->size()) return 0;
    return CalculateSingle((*containers)[index], true, static_cast<int32_t>(index)).GetSumValue_Double();
}

// ---- one effect ----

EffectValue BuffComputationSystem::ProviderValue(const EffectContainer& container) {
    int32_t id = container.effect;
    auto area = static_cast<EnumHeroGuradArea>(container.garrisonArea);
    switch (container.category) {
        case EffectCategory::kOfficeEffect:
            return OfficerProvider ? OfficerProvider->GetEffectValue(static_cast<OfficeEffect>(id), context)
                                   : EffectValue();
        case EffectCategory::kGarrisonEffect: {
            if (!HeroProvider) return {};
            auto skill = static_cast<SkillClassType>(id);
            return HeroProvider->GetEffectValue(area, skill, context) + Neighbours.AwakeGuardEffect(area, skill);
        }
        case EffectCategory::kBuildLevelEffect:
            return BuildLevelProvider ? BuildLevelProvider->GetEffectValue(static_cast<BuildLevelEffect>(id), context)
                                      : EffectValue();
        case EffectCategory::kFunBuildEffect:
            return FunBuildProvider ? FunBuildProvider->GetEffectValue(static_cast<FunBuildEffect>(id), context)
                                    : EffectValue();
        case EffectCategory::kHeroMarchEffect: {
            if (!HeroMarchProvider) return {};
            auto effect = static_cast<HeroMarchEffect>(id);
            return HeroMarchProvider->GetEffectValue(effect, context) + Neighbours.AwakeMarchEffect(effect, context);
        }
        default: return {};
    }
}

EffectValue BuffComputationSystem::CalculateSingle(const EffectContainer& container, bool forFormula, int32_t index) {
    CalculationType calculation = container.calculationType;
    bool percent = calculation == CalculationType::Multiply || calculation == CalculationType::Devided;
    EffectValue value;
    if (container.category == EffectCategory::kGameEffect) {
        value = ValueFromProvider(static_cast<GameEffect>(container.effect), calculation, index);
    } else {
        value = EffectValue() + ProviderValue(container);
        if (EffectValue::IsTracking) {
            EffectSource source;
            source.Category = container.category;
            source.Effect = container.effect;
            source.GardArea = container.garrisonArea;
            source.DoubleValue = value.DoubleValue * (AnswersFractions(container.category) && percent ? 100 : 1);
            if (container.category == EffectCategory::kHeroMarchEffect) source.LongValue = value.LongValue;
            source.CalculType = calculation;
            source.ContainerIndex = index;
            value.AddEffectSource(std::move(source));
        }
    }
    value.Type = calculation;
    if (calculation == CalculationType::Add && value.DoubleValue != 0) {  // whole numbers
        value.LongValue = Truncate64(value.GetSumValue_Double());
        value.DoubleValue = 0;
    }
    double sum = value.GetSumValue_Double();
    if (!forFormula && percent && !AnswersFractions(container.category) &&
        std::abs(sum) > EffectValue::SLG_MIN_FLT_VALUE) {
        value.DoubleValue = sum / 100;
        value.LongValue = 0;
    }
    return value;
}

EffectValue BuffComputationSystem::ValueFromProvider(GameEffect effect, CalculationType calculation, int32_t index) {
    auto source = [&](const EffectValue& value) {
        EffectSource s;
        s.Category = EffectCategory::kGameEffect;
        s.Effect = static_cast<int32_t>(effect);
        s.DoubleValue = value.DoubleValue;
        s.LongValue = value.LongValue;
        s.CalculType = calculation;
        s.ContainerIndex = index;
        return s;
    };
    EffectValue own = general->GetEffectValue(effect), sum;
    if (EffectValue::IsTracking) {
        std::vector<EffectSource> sources = general->GenerateEffectSourceList(effect);
        if (sources.empty() && !own.IsZero()) sources.push_back(source(own));
        for (EffectSource& each : sources) sum.AddEffectSource(std::move(each));
    }
    sum = sum + own;
    for (const Ref<ISystemEffectProviderInterface>& provider : slots) {
        if (!provider) continue;
        EffectValue value = provider->GetEffectValue(effect, context);
        sum = sum + value;
        if (EffectValue::IsTracking && (value.DoubleValue > EffectValue::SLG_MIN_FLT_VALUE || value.LongValue > 0)) {
            EffectSource s = source(value);
            s.CustomDesc = provider->Name() + "_" + std::to_string(static_cast<int32_t>(effect));
            sum.AddEffectSource(std::move(s));
        }
    }
    if (IsSkinStrengthening(effect)) {  // every second skin strengthens
        int32_t strength = Neighbours.OwnedSkins() / 2;
        sum.DoubleValue = static_cast<float>(sum.DoubleValue) * static_cast<float>(strength);
        sum.LongValue *= strength;
    }
    return sum;
}

// ---- providers ----

Ptr<ISystemEffectProviderInterface> BuffComputationSystem::GetSystemEffectProvider(SystemEffectType slot) const {
    size_t index = static_cast<size_t>(slot);
    return index < slots.size() ? slots[index].Raw() : nullptr;
}

void BuffComputationSystem::RegisterSystemEffectProvider(SystemEffectType slot,
                                                         Ref<ISystemEffectProviderInterface> provider) {
    size_t index = static_cast<size_t>(slot);
    if (index < slots.size()) slots[index] = std::move(provider);
}

void BuffComputationSystem::UnRegisterSystemEffectProvider(SystemEffectType slot) {
    RegisterSystemEffectProvider(slot, nullptr);
}

// ---- watching ----

Disposable BuffComputationSystem::ObserveAttribute(AttributeType type, Callback<> changed) {
    for (size_t i = 0; i < watched.size(); ++i) {
        if (watched[i].type != type) continue;
        watched[i].changed.AddListener(changed);
        return Disposable(Callback<>(this, [this, i, changed] { watched[i].changed.RemoveListener(changed); }));
    }
    return {};
}

void BuffComputationSystem::CheckWatched() {
    for (Watched& each : watched) {
        int32_t value = GetAttributeValue(each.type, watchedOriginal);
        if (value != std::exchange(each.value, value)) each.changed.InvokeGuarded("a changed attribute");
    }
}

// ---- debugging ----

std::string BuffComputationSystem::SumAllEffectAsJson(AttributeType type) {
    std::string text = "{\"" + EnumText(type) + "\":[", separator;
    for (const EffectSource& source : SumAllEffect(type).Sources()) {
        if (source.DoubleValue <= 0) continue;
        text += separator + Format("{{\"n\":\"{0}\",\"v\":{1}}}", source.GetSourceDesc(), source.DoubleValue);
        separator = ",";
    }
    return text + "]}";
}
