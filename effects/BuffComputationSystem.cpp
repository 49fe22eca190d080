/*
 * Computes what an attribute is worth after the effects that feed it. The entry points set
 * mContext through ParamScope; Compute then either runs the attribute's own formula or merges the
 * entries of its list into a Coefficient and applies that to the original value. A formula reaches
 * single effects by P, the merge directly, and both pass through CalculateSingle. That asks the
 * game effects and the registered system providers, or else the provider of the entry's category,
 * and adjusts the scale of percentages. While the static IsShowBuffResource is set, the values
 * also collect their sources.
 */
#include "effects/BuffComputationSystem.h"

#include <cmath>

#include "effects/AttributeWatchers.h"
#include "effects/CustomizedFormulas.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "heroes/core/growth/HeroAwakeSkillEffectProvider.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"

bool BuffComputationSystem::IsShowBuffResource = false;

// Keeps a calculation's parameter while it runs; one that a formula starts meanwhile has its own.
class BuffComputationSystem::ParamScope {
public:
    // Installs the new parameter and keeps the old one in a single step. A null parameter replaces
    // the outer one as well, so a nested calculation doesn't inherit it.
    ParamScope(BuffComputationSystem& system, const AbsBuffParam* param)
        : mSystem(system), mOuter(std::exchange(system.mContext, param)) {}
    // Runs also when a formula throws, so the next calculation doesn't find a stale pointer.
    ~ParamScope() { mSystem.mContext = mOuter; }

private:
    BuffComputationSystem& mSystem;
    const AbsBuffParam* mOuter;
};

namespace {

// Tests a range of numbers: an effect declared between these two in GameEffect is also multiplied
// by the pairs of skins.
bool IsSkinStrengthening(GameEffect effect) {
    return effect >= GameEffect::SKIN_STRENGTHEN_ATTACK && effect <= GameEffect::SKIN_STRENGTHEN_ALL_RESTRAIN;
}

// Providers of these categories return percentages as fractions: 0.25 for 25%. All others return 25.
bool GivesFractions(EffectCategory category) {
    return category == EffectCategory::kOfficeEffect || category == EffectCategory::kGarrisonEffect ||
           category == EffectCategory::kBuildLevelEffect;
}

EffectSource SourceOf(const EffectContainer& container, const EffectValue& value, int32_t containerIndex) {
    // Brings sources to the scale of 25 for 25%, whichever provider they come from: an office's
    // 0.25 becomes 25, while amounts that are no percentages stay as they are.
    const bool isFraction = value.IsPercent() && GivesFractions(container.category);
    EffectSource source;
    source.Category = container.category;
    source.OfficeEffect = container.officeEffect;
    source.GardArea = container.garrisonArea;
    source.SkillAddType = container.heroSkillEffect;
    source.BuildLevelEffect = container.buildLevelEffect;
    source.FunBuildEffect = container.funBuildEffect;
    source.HeroMarchEffect = container.heroMarchEffect;
    source.DoubleValue = value.DoubleValue * (isFraction ? 100 : 1);
    if (container.category == EffectCategory::kHeroMarchEffect) source.LongValue = value.LongValue;
    source.CalculType = container.calculationType;
    source.ContainerIndex = containerIndex;
    return source;
}

EffectSource SourceOf(GameEffect effect, const EffectValue& value, CalculationType calculation,
                      int32_t containerIndex) {
    EffectSource source;
    source.Category = EffectCategory::kGameEffect;
    source.GameEffect = effect;
    source.DoubleValue = value.DoubleValue;
    source.LongValue = value.LongValue;
    source.CalculType = calculation;
    source.ContainerIndex = containerIndex;
    return source;
}

int32_t PairsOfSkins(const BuffComputationSystem& system) {
    Ptr<PlayerSystem> player = system.Manager().Player();
    // Whole pairs: five skins give 2, one gives 0. Without a player the result is 0 too, which
    // cancels the skin effects.
    return player != nullptr ? player->OwnPersonalDecoProvider.GetSkinCount(/*includeDefault=*/false) / 2 : 0;
}

}  // namespace

// ---- the general formula ----

void Coefficient::Merge(const EffectValue& value) {
    // Amounts of one calculation add up before they are applied, so Multiply 0.25 and 0.5 give a
    // factor of 1.75, not 1.875.
    switch (value.Type) {
        case CalculationType::Add: addValue += value.GetSumValue_Long(); break;
        case CalculationType::Subtract: subtractValue += value.GetSumValue_Long(); break;
        case CalculationType::Multiply: multiplyValue += value.GetSumValue_Double(); break;
        case CalculationType::Devided: devidedValue += value.GetSumValue_Double(); break;
        case CalculationType::InsideAdd: insideValue += value.GetSumValue_Long(); break;
        case CalculationType::MultiplySub: multiplySubValue += value.GetSumValue_Double(); break;
        // None and Customize end here: such entries have no part in the general formula.
        default: break;
    }
}

double Coefficient::Apply(double value) const {
    // The steps keep to single precision, and the rounding up below depends on it: 100 with
    // Multiply 0.1 gives exactly 110 as float, whereas in double it is slightly more and would
    // round up to 111.
    float remainingShare = 1 - static_cast<float>(multiplySubValue);
    // Reductions above 100% leave nothing rather than a negative value. Written as a negation, the
    // test also turns NaN into 0.
    if (!(remainingShare > 0)) remainingShare = 0;
    // Worked through: 1000 with InsideAdd 200, Multiply 0.5, MultiplySub 0.25, Devided 0.5, Add 10
    // and Subtract 3 gives 1200, 1800, 1350, 900 and at last 907.
    float result =
        (static_cast<float>(value) + static_cast<float>(insideValue)) * (static_cast<float>(multiplyValue) + 1);
    result = result * remainingShare;
    // Devided 0.25 divides by 1.25 and so takes off 20%, whereas MultiplySub 0.25 takes off the
    // full quarter.
    result = DivideSafely(result, static_cast<float>(devidedValue) + 1);
    // Add and Subtract follow the rounding, so they count in full and aren't scaled by the
    // factors.
    return (std::ceil(result) + static_cast<float>(addValue)) - static_cast<float>(subtractValue);
}

// ---- life ----

BuffComputationSystem::BuffComputationSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    IsShowBuffResource = false;  // a calculation that failed before this login may have left it set, as it is static
    mGameEffects = Make<GameEffectGeneralProvider>(*this);
    mWatchers = AddController<BuffAttributeTypeObservableController>(this);
}

void BuffComputationSystem::OnLoaded() {
    RegisterSystemEffectProvider(SystemEffectType::KingdomManagerBuffEffect, mGameEffects->GetKingdomManagerBuffInfo())
        .AddTo(Disposables());
}

void BuffComputationSystem::OnAddPushCommandHandler() {
    SFSClientAgent& sfs = Manager().Net()->SFS();
    sfs.AddPushCommandHandler("status.push", {mGameEffects, &GameEffectGeneralProvider::OnRecieveStatusPush})
        .AddTo(Disposables());
    // Tells how often he can still use the statuses that count their uses. Live servers may send it, ours doesn't.
    sfs.AddPushCommandHandler("push.change.status",
                              {this,
                               [this](const SFSObject& data) {
                                   Ptr<BuffSystem> statuses = Manager().Buff();
                                   if (statuses != nullptr && data.ContainsKey("state_effect_times"))
                                       statuses->DataController().InitEffectTimeToolStatus(data);
                               }})
        .AddTo(Disposables());
}

bool BuffComputationSystem::OnInitialize(const SFSObject* data) {
    if (data) mGameEffects->InitBuff(*data);
    return true;
}

// A tick computes attributes, which asks other systems such as the player's, so ticking starts
// once these are initialized and stops when they are about to be dismissed.
void BuffComputationSystem::OnAllSystemsInitialized() { mWatchers->StartTickAfterAllSystemInitialized(); }
void BuffComputationSystem::OnAboutToDismissNonPermanentSystems() { mWatchers->StopTick(); }

// ---- calculations ----

double BuffComputationSystem::Compute(AttributeType type, double originalValue) {
    // An own formula replaces the merge below altogether, and it receives the original value as
    // float.
    if (const CustomizedFormula* formula = mMapper.TryGetCustomizedFormula(type))
        return formula->compute({*this, type, static_cast<float>(originalValue)});
    Coefficient coefficient;
    if (const auto* containers = mMapper.GetEffectContainerByAttrType(type))
        for (size_t i = 0; i < containers->size(); ++i)
            coefficient.Merge(CalculateSingle((*containers)[i], /*isForCustomize=*/false, static_cast<int32_t>(i)));
    // Runs even when nothing was merged, so the value is rounded up all the same: 2.5 gives 3.
    return coefficient.Apply(originalValue);
}

double BuffComputationSystem::GetAttributeValue(AttributeType type, double originalValue,
                                                const AbsBuffParam* buffParam) {
    ParamScope scope(*this, buffParam);
    return Compute(type, originalValue);
}

float BuffComputationSystem::GetAttributeValue(AttributeType type, float originalValue, const AbsBuffParam* buffParam) {
    return static_cast<float>(GetAttributeValue(type, static_cast<double>(originalValue), buffParam));
}

int64_t BuffComputationSystem::GetAttributeValue(AttributeType type, int64_t originalValue,
                                                 const AbsBuffParam* buffParam) {
    return Truncate64(GetAttributeValue(type, static_cast<double>(originalValue), buffParam));
}

int32_t BuffComputationSystem::GetAttributeValue(AttributeType type, int32_t originalValue,
                                                 const AbsBuffParam* buffParam) {
    return Truncate32(GetAttributeValue(type, static_cast<double>(originalValue), buffParam));
}

// Adds the entries up regardless of how they merge and of an own formula, so the sum is no
// attribute value.
EffectValue BuffComputationSystem::SumAllEffect(AttributeType type, const AbsBuffParam* buffParam) {
    ParamScope scope(*this, buffParam);
    EffectValue sum;
    if (const auto* containers = mMapper.GetEffectContainerByAttrType(type))
        for (size_t i = 0; i < containers->size(); ++i)
            sum = sum + CalculateSingle((*containers)[i], /*isForCustomize=*/false, static_cast<int32_t>(i));
    return sum;
}

EffectValue BuffComputationSystem::SumAllGameEffect(GameEffect effect, const AbsBuffParam* buffParam) {
    ParamScope scope(*this, buffParam);
    // Bypasses CalculateSingle, so a percentage comes back as 25 and not as 0.25.
    return GameEffectValue(effect, CalculationType::None, 0);
}

EffectValue BuffComputationSystem::CalculateSingle(const EffectContainer& container, const AbsBuffParam* buffParam,
                                                   bool isForCustomize) {
    ParamScope scope(*this, buffParam);
    return CalculateSingle(container, isForCustomize);
}

// Sets no ParamScope, because it serves a formula that is running and must see that one's
// parameter. With isForCustomize a game effect's percentage arrives as 25, while those of offices,
// guards and building levels are fractions. A place outside the list counts as 0.
double BuffComputationSystem::GetValueByIndex(AttributeType attrType, int32_t index) {
    const auto* containers = mMapper.GetEffectContainerByAttrType(attrType);
    if (!containers || index < 0 || index >= static_cast<int32_t>(containers->size())) return 0;
    return CalculateSingle((*containers)[index], /*isForCustomize=*/true, index).GetSumValue_Double();
}

double FormulaInput::P(int32_t index) const { return system.GetValueByIndex(attribute, index); }

// ---- one effect ----

EffectValue BuffComputationSystem::OtherEffectValue(const EffectContainer& container) {
    // A provider that isn't set yields an empty value, so the calculation goes on without its
    // share. For the two kinds of hero effects this leaves out the awakened skills as well.
    switch (container.category) {
        case EffectCategory::kOfficeEffect:
            return OfficerProvider ? OfficerProvider->GetEffectValue(container.officeEffect, mContext) : EffectValue();
        case EffectCategory::kGarrisonEffect:
            if (!HeroProvider) return {};
            // Awakened skills of guards work in all circumstances: they need no parameter.
            return HeroProvider->GetEffectValue(container.garrisonArea, container.heroSkillEffect, mContext) +
                   HeroAwakeSkillEffectProvider::GetGuardEffectValue(container.garrisonArea, container.heroSkillEffect);
        case EffectCategory::kBuildLevelEffect:
            return BuildLevelProvider ? BuildLevelProvider->GetEffectValue(container.buildLevelEffect, mContext)
                                      : EffectValue();
        case EffectCategory::kFunBuildEffect:
            return FunBuildProvider ? FunBuildProvider->GetEffectValue(container.funBuildEffect, mContext)
                                    : EffectValue();
        case EffectCategory::kHeroMarchEffect:
            if (!HeroMarchProvider) return {};
            return HeroMarchProvider->GetEffectValue(container.heroMarchEffect, mContext) +
                   HeroAwakeSkillEffectProvider::GetMarchEffectValue(container.heroMarchEffect, mContext);
        default: return {};
    }
}

EffectValue BuffComputationSystem::CalculateSingle(const EffectContainer& container, bool isForCustomize,
                                                   int32_t containerIndex) {
    const bool isGameEffect = container.category == EffectCategory::kGameEffect;
    // Adding to an empty value copies the provider's list of sources, which then isn't changed below.
    EffectValue value = isGameEffect ? GameEffectValue(container.gameEffect, container.calculationType, containerIndex)
                                     : EffectValue() + OtherEffectValue(container);
    // Merge chooses the sum by this type, so the entry's calculation has to replace whatever the
    // provider left there.
    value.Type = container.calculationType;
    // Game effects have noted their sources in GameEffectValue and would appear twice. This has to
    // precede the conversions below: SourceOf scales the provider's original value, and except for
    // march effects it copies DoubleValue alone, which is 0 once an Add has been made whole.
    if (IsShowBuffResource && !isGameEffect && container.category != EffectCategory::kNull)
        value.AddEffectSource(SourceOf(container, value, containerIndex));
    if (value.Type == CalculationType::Add && value.DoubleValue != 0) {  // a whole number, for formulas and lists, too
        value.LongValue = Truncate64(value.GetSumValue_Double());
        value.DoubleValue = 0;
    }
    // A formula gets the provider's own scale. Otherwise the remaining percentages, which come as
    // 25, are divided so that Merge receives 0.25, like those given as fractions.
    if (isForCustomize || !value.IsPercent() || GivesFractions(container.category)) return value;
    if (const double percentage = value.GetSumValue_Double(); std::abs(percentage) > EffectValue::SLG_MIN_FLT_VALUE) {
        value.DoubleValue = percentage / 100;
        value.LongValue = 0;
    }
    return value;
}

EffectValue BuffComputationSystem::GameEffectValue(GameEffect effect, CalculationType calculation,
                                                   int32_t containerIndex) {
    EffectValue own = mGameEffects->GetEffectValue(effect), sum;
    if (IsShowBuffResource) {
        std::vector<EffectSource> sources = mGameEffects->GenerateEffectSourceList(effect, /*containerIndex=*/0);
        // There may be a value but no list of sources; then one source stands for the whole value.
        if (sources.empty() && !own.IsZero()) sources.push_back(SourceOf(effect, own, calculation, containerIndex));
        for (EffectSource& each : sources) sum.AddEffectSource(std::move(each));
    }
    sum = sum + own;
    for (const Ref<ISystemEffectProviderInterface>& provider : mSystemProviders) {
        if (!provider) continue;
        const EffectValue value = provider->GetEffectValue(effect, mContext);
        sum = sum + value;
        // Negative and zero shares count in the sum above but get no source of their own.
        if (IsShowBuffResource && (value.DoubleValue > EffectValue::SLG_MIN_FLT_VALUE || value.LongValue > 0)) {
            EffectSource source = SourceOf(effect, value, calculation, containerIndex);
            source.CustomDesc = provider->Name() + "_" + std::to_string(static_cast<int32_t>(effect));
            sum.AddEffectSource(std::move(source));
        }
    }
    // Comes after the sum, so the providers' shares are multiplied too: 3 with five skins becomes
    // 6. The sources keep the amounts before this step.
    if (IsSkinStrengthening(effect)) {  // the amount counts once for every two skins that he owns
        const int32_t pairs = PairsOfSkins(*this);
        sum.DoubleValue = static_cast<float>(sum.DoubleValue) * static_cast<float>(pairs);
        sum.LongValue *= pairs;
    }
    return sum;
}

// ---- providers ----

Ptr<ISystemEffectProviderInterface> BuffComputationSystem::GetSystemEffectProvider(SystemEffectType type) const {
    const auto index = static_cast<size_t>(type);
    return index < mSystemProviders.size() ? mSystemProviders[index].Raw() : nullptr;
}

Disposable BuffComputationSystem::RegisterSystemEffectProvider(SystemEffectType type,
                                                               Ref<ISystemEffectProviderInterface> provider) {
    // The type is the index of the slot. A second registration replaces the first, and disposing
    // of either one clears whatever is then in the slot; so dispose of the old one before
    // registering anew.
    const auto index = static_cast<size_t>(type);
    if (index < mSystemProviders.size()) mSystemProviders[index] = std::move(provider);
    return Disposable({this, [this, type] { UnRegisterSystemEffectProvider(type); }});
}

void BuffComputationSystem::UnRegisterSystemEffectProvider(SystemEffectType type) {
    const auto index = static_cast<size_t>(type);
    // The slot itself stays, since types serve as indices; GameEffectValue skips empty ones.
    if (index < mSystemProviders.size()) mSystemProviders[index] = nullptr;
}

// ---- debugging ----

std::string BuffComputationSystem::SumAllEffectAsJson(AttributeType type) {
    // CalculateSingle and GameEffectValue note sources just while IsShowBuffResource is set, so it
    // has to be set before this call for a full list.
    std::string text = "{\"" + EnumText(type) + "\":[", separator;
    for (const EffectSource& source : SumAllEffect(type).GetEffectSource()) {
        if (source.DoubleValue <= 0) continue;
        text += separator + Format("{{\"n\":\"{0}\",\"v\":{1}}}", source.GetSourceDesc(), source.DoubleValue);
        separator = ",";
    }
    return text + "]}";
}

std::string BuffComputationSystem::GetCustomizedFormulaString(AttributeType type, const AbsBuffParam* buffParam) {
    const CustomizedFormula* formula = mMapper.TryGetCustomizedFormula(type);
    if (!formula) return "";
    // Needed because describe gets this system and may compute with the effects; its original
    // value is 0. Without describe the fixed text is used, if there is one.
    ParamScope scope(*this, buffParam);
    if (formula->describe) return formula->describe({*this, type, 0});
    return formula->text ? formula->text : "";
}
