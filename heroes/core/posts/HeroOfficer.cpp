/*
 * Turns the heroes seated in an office and the office's level into effect values. Config rows
 * become lists of effects when the objects are made, but values are worked out from the current
 * seats on each call, so nothing has to be updated when a hero comes or goes. Single effects come
 * out as a number, 0 while inactive; lists for display carry a flag for activity instead. Both
 * ways use the same formula and end with the guards' bonus.
 */
#include "heroes/core/posts/HeroOfficer.h"

#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillEffectProvider.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"

namespace {

// This effect is shown as a whole number, and guards don't raise it.
bool CountsInUnits(OfficeEffect effect) { return effect == OfficeEffect::WORLD_MARCH_COUNT; }

// Of entries for the same effect, the last counts.
template <class Row>
OfficerEffects OfficeEffectsIn(const Row& row) {
    // The shortest column decides, so no index runs past an end: lengths 3, 3, 2, 3, 3 give two
    // effects.
    const size_t count = std::min(
        {row.Effect.size(), row.Star.size(), row.Base_Value.size(), row.Growth_Value.size(), row.Level_Growth.size()});
    OfficerEffects effects;
    for (size_t i = 0; i < count; ++i) {
        const OfficerEffectConfig effect{row.Effect[i], row.Star[i], row.Base_Value[i], row.Growth_Value[i],
                                         row.Level_Growth[i]};
        // A repeat overwrites the earlier entry in its place: ids 5, 7, 5 leave 5, with the values
        // of the third entry, and then 7.
        const auto same = std::ranges::find(effects, effect.EffectId, &OfficerEffectConfig::EffectId);
        if (same == effects.end())
            effects.push_back(effect);
        else
            *same = effect;
    }
    return effects;
}

// Points into `effects`, so the result holds only while that list is alive and unchanged.
const OfficerEffectConfig* FindOfficeEffect(const OfficerEffects& effects, OfficeEffect effect) {
    const auto found = std::ranges::find(effects, effect, &OfficerEffectConfig::EffectId);
    return found == effects.end() ? nullptr : &*found;
}

bool StandsFor(const HeroCardInfo& hero, int32_t specId) {
    return hero.Id == specId || HeroDynamicConfig::IsRelatedHeroes(hero.Id, specId);
}

// Goes over the seated heroes, not the group, so a hero who matches two ids still adds his stars
// once.
int32_t StarsInGroup(const std::vector<int32_t>& group, const HeroCards& seated) {
    int32_t stars = 0;
    for (const Ref<HeroCardInfo>& hero : seated)
        if (std::ranges::any_of(group, [&](int32_t specId) { return StandsFor(*hero, specId); })) stars += hero->Star();
    return stars;
}

// A seated card in any form comes before an owned one, even if the owned one is exactly `specId`.
// Within each search the wanted form is tried first, then its relatives in ascending order.
Ref<HeroCardInfo> BestCardFor(int32_t specId, const HeroCards& seated) {
    std::vector<int32_t> forms{specId};
    std::ranges::copy(HeroDynamicConfig::GetRelativeHeroSet(specId), std::back_inserter(forms));
    for (int32_t form : forms) {
        const auto hero = std::ranges::find(seated, form, [](const Ref<HeroCardInfo>& each) { return each->Id; });
        if (hero != seated.end()) return *hero;
    }
    for (int32_t form : forms)
        if (const Ptr<HeroCardInfo> ownHero = OwnHeroes().TryGetHeroBySpecId(form)) return ownHero;
    return Make<HeroCardInfo>(specId, EnumHeroDataSource::VirtualOfficer);
}

// The skills of the attack area's guards that raise an office. Only live tables have them.
std::vector<SkillAddType> GuardSkillsFor(EnumOfficer office) {
    using enum SkillAddType;
    // WithGuards adds up the types returned here, so SGM and SECRESTARY gain from two skills at
    // once. An empty list means a bonus of 0.
    switch (office) {
        case EnumOfficer::CREATE:
        case EnumOfficer::TREASURER:
        case EnumOfficer::HOUSE: return {Type_WorkerImproveOnMilitary};
        case EnumOfficer::ARMY_CHIEF:
        case EnumOfficer::DIPLOMATS: return {Type_ChiefImproveOnMilitary};
        case EnumOfficer::SGM:
        case EnumOfficer::SECRESTARY: return {Type_FighterImproveOnMilitary, Type_SeniorCommanderOnMilitary};
        case EnumOfficer::SERGEANT: return {Type_SeniorCommanderOnMilitary};
        default: return {};
    }
}

}  // namespace

// The sum is made in whole numbers and divided as a float, so the fraction survives. Base 500,
// growth 10 at average level 30 and level growth 100 at office level 4 make 500 + 300 + 400 =
// 1200, or 0.12.
float OfficerEffectConfig::GetConfigEffectValue(int32_t avgLevel, int32_t level) const {
    return static_cast<float>(BaseValue + avgLevel * GrowthValue + level * LevelGrowth) / 10000;
}

HeroOfficeEffectValue::HeroOfficeEffectValue(const OfficerEffectConfig& effect, float value, bool isActive)
    : EffectId(effect.EffectId), IsActived(isActive), ActivedStar(effect.Star) {
    // These fields are inherited, so the initializer list can't set them.
    Type = EnumType::Officer;
    Name = HeroOfficerSpec::GetOfficeEffectName(EffectId);
    Icon = HeroOfficerSpec::GetOfficeEffectIcon(EffectId);
    fValue = value;
    // A fraction becomes a percentage, 0.125 being shown as 12.5%, while an effect that counts in
    // units loses its decimals.
    FormatValue = CountsInUnits(EffectId) ? std::to_string(Truncate32(value)) : Format("{0:N1}%", value * 100);
}

// ---- combinations ----

OfficerHeroCombination::OfficerHeroCombination(const KitsunaConfigLine& row) : Effects(OfficeEffectsIn(row)) {
    for (const IntArray& group : row.Hero) Groups.push_back(group.mValueList);
}

bool OfficerHeroCombination::IsActivedCombinationEffect(const HeroCards& seated) const {
    const auto isSeated = [&](int32_t specId) {
        return std::ranges::any_of(seated, [&](const Ref<HeroCardInfo>& hero) { return StandsFor(*hero, specId); });
    };
    // Without the first test, an empty group in the table would match an empty office. Equal sizes
    // shut out extra heroes: a group of 3 isn't active while a fourth hero sits beside them.
    return !seated.empty() && std::ranges::any_of(Groups, [&](const std::vector<int32_t>& group) {
        return group.size() == seated.size() && std::ranges::all_of(group, isSeated);
    });
}

// Doesn't ask whether a group is complete; the effect methods below test that themselves. Groups
// aren't added together: totals of 7 and 11 stars give 11.
int32_t OfficerHeroCombination::GetMaxTotalStarInCombination(const HeroCards& seated) const {
    int32_t best = 0;
    for (const std::vector<int32_t>& group : Groups) best = std::max(best, StarsInGroup(group, seated));
    return best;
}

std::set<int32_t> OfficerHeroCombination::GetRecommendHeroSpecIdSet() const {
    std::set<int32_t> kinds;
    for (const std::vector<int32_t>& group : Groups)
        for (int32_t specId : group) kinds.merge(HeroDynamicConfig::GetRelativeHeroSet(specId));
    return kinds;
}

std::vector<HeroCards> OfficerHeroCombination::GetRecommendCombinationConfigList(const HeroCards& seated) const {
    std::vector<HeroCards> groups;
    for (const std::vector<int32_t>& group : Groups) {
        HeroCards& cards = groups.emplace_back();
        for (int32_t specId : group) cards.push_back(BestCardFor(specId, seated));
    }
    return groups;
}

// ---- an office ----

HeroOfficer::HeroOfficer(const Hero_OfficeConfigLine& config)
    : Config(&config), mBaseEffects(OfficeEffectsIn(config)) {}

std::string HeroOfficer::Name() const { return HeroOfficerSpec::GetOfficerName(Config->Type); }
std::string HeroOfficer::Icon() const { return HeroOfficerSpec::GetOfficerIcon(Config->Type); }
bool HeroOfficer::IsUnLocked() const { return Me().Level.Value() >= Config->Unlock_Level; }

// The row of a level holds the price of reaching it, so an office at level 3 reads row 4. MaxLevel
// counts rows, which relies on levels that run from 1 without gaps.
int32_t HeroOfficer::GetNextLevelCost() const {
    if (IsMaxLevel()) return 0;
    const auto next = mLevelCost.find(Level + 1);
    return HeroSources::Effected(AttributeType::COMMAND_LEVEL_REDUCE, next == mLevelCost.end() ? 0 : next->second);
}

// Null or a UUID already seated changes nothing and sends no notice. Otherwise the list changes
// first, so that subscribers read the new seats.
void HeroOfficer::AddHero2Officer(Ptr<HeroCardInfo> hero) {
    if (!hero || std::ranges::any_of(mHeroes, [&](const Ref<HeroCardInfo>& each) { return each->UUID == hero->UUID; }))
        return;
    mHeroes.push_back(hero);
    SubjectRefresh.OnNext(true);
}

void HeroOfficer::RemoveHeroFromOfficer(const std::string& heroUuid) {
    std::erase_if(mHeroes, [&](const Ref<HeroCardInfo>& hero) { return hero->UUID == heroUuid; });
    SubjectRefresh.OnNext(true);
}

int32_t HeroOfficer::CurrentTotalStar() const {
    int32_t stars = 0;
    for (const Ref<HeroCardInfo>& hero : mHeroes) stars += hero->Star();
    return stars;
}

// Whole division drops the remainder: levels 10, 11 and 13 make 34 / 3 = 11.
int32_t HeroOfficer::AverageLevel() const {
    int32_t levels = 0;
    for (const Ref<HeroCardInfo>& hero : mHeroes) levels += hero->Level();
    return mHeroes.empty() ? 0 : levels / static_cast<int32_t>(mHeroes.size());
}

float HeroOfficer::WithGuards(OfficeEffect effect, float value) const {
    if (value == 0 || CountsInUnits(effect)) return value;
    constexpr EnumHeroGuradArea area = EnumHeroGuradArea::AREA_ATTACK;
    float bonus = 0;
    for (SkillAddType type : GuardSkillsFor(Config->Type))
        bonus += HeroSources::Heroes().GuardEffectProvider.GetEffectValue(area, type, nullptr).FloatValue() +
                 HeroAwakeSkillEffectProvider::GetGuardEffectValue(area, type).FloatValue();
    return value * (1 + bonus);
}

float HeroOfficer::GetWorkEffectValue(OfficeEffect effect) const {
    return WithGuards(effect, GetBaseEffectValue(effect) + GetCombinationEffectValue(effect));
}

// Stars open the effect but don't enter its value: if 12 are needed, 11 give 0, while 12 and 20
// give the same.
float HeroOfficer::GetBaseEffectValue(OfficeEffect effect) const {
    const auto* base = FindOfficeEffect(mBaseEffects, effect);
    if (!base || CurrentTotalStar() < base->Star) return 0;
    // The highest level matters only if the server knows more levels than the table: ours doesn't.
    return base->GetConfigEffectValue(AverageLevel(), std::min(Level, MaxLevel()));
}

float HeroOfficer::GetCombinationEffectValue(OfficeEffect effect) const {
    const auto* combined = FindOfficeEffect(HeroCombinationConfig.Effects, effect);
    // The stars compared here are those of the best group, which can be fewer than the office's
    // total.
    if (!combined || !IsActivedCombinationEffect() || GetTotalStarInCombination() < combined->Star) return 0;
    return combined->GetConfigEffectValue(AverageLevel(), Level);  // these have no highest level
}

// For the next level only the office's level moves; stars, average level and guards stay as they
// are now. Effects short of stars remain in the list with their value, marked inactive.
OfficeEffectValues HeroOfficer::EffectsToShow(const OfficerEffects& effects, int32_t stars, bool isNext) const {
    OfficeEffectValues values;
    const int32_t level = isNext ? Level + 1 : Level;
    for (const OfficerEffectConfig& effect : effects) {
        const float value = isNext && IsMaxLevel() ? 0 : effect.GetConfigEffectValue(AverageLevel(), level);
        values.emplace_back(effect, WithGuards(effect.EffectId, value), stars >= effect.Star);
    }
    return values;
}

// An incomplete combination passes 0 stars, so its effects are still listed, but those that need
// stars are inactive.
OfficeEffectValues HeroOfficer::CombinationToShow(bool isNext) const {
    return EffectsToShow(HeroCombinationConfig.Effects, IsActivedCombinationEffect() ? GetTotalStarInCombination() : 0,
                         isNext);
}

// Base and combination effects aren't summed, so an effect found in both appears twice, base
// first.
OfficeEffectValues HeroOfficer::ActiveEffects(bool isNext) const {
    OfficeEffectValues values = EffectsToShow(mBaseEffects, CurrentTotalStar(), isNext);
    std::ranges::copy(CombinationToShow(isNext), std::back_inserter(values));
    std::erase_if(values, [](const HeroOfficeEffectValue& value) { return !value.IsActived; });
    return values;
}

// ---- names and pictures ----

namespace HeroOfficerSpec {

// The enum's number is part of the key, so renumbering EnumOfficer would give offices other names.
std::string GetOfficerName(EnumOfficer office) {
    return Lang::GetString(Format("city_officer_name_{0}", static_cast<int32_t>(office)));
}
std::string GetOfficerIcon(EnumOfficer office) {
    return office == EnumOfficer::IDLE ? "0black" : Format("icon_office{0}", static_cast<int32_t>(office));
}
std::string GetOfficerStatusIcon(EnumOfficer office) {
    return office == EnumOfficer::IDLE ? "0black" : Format("office_icon_{0}", static_cast<int32_t>(office));
}
std::string GetOfficerLevel(const HeroOfficer& office) { return Format("Lv.{0}", office.Level); }
std::string GetOfficerNameWithLevel(const HeroOfficer& office) { return GetOfficerLevel(office) + " " + office.Name(); }

std::string GetOfficeEffectName(OfficeEffect effect) {
    return Lang::GetString(Format("city_office_effect_name_{0}", static_cast<int32_t>(effect)));
}

const char* GetOfficeEffectIcon(OfficeEffect effect) {
    // clang-format off
    static constexpr const char* icons[] = {  // four in a line, from 0
        "0black", "ui_food", "ui_wood", "force_icon",
        "force_icon", "icon_time", "icon_time", "icon_time",
        "icon_fighting_power", "icon_Deficon", "force_icon", "icon_TentVolume",
        "icon_MedicalVolume", "icon_aidThings", "icon_aidThingSpeed", "ui_iron",
        "ui_silver", "icon_goldImprove", "icon_trapSpeed", "icon_ConstructionCosts",
        "icon_ResearchCost", "icon_chebingAttribute", "icon_gongbingAttribute", "icon_qibingAttribute",
        "icon_BubingAttribute", "icon_assembledlimit", "icon_trapNumber", "icon_trapAttack",
        "icon_forcesAttack", "icon_forcesDefence", "icon_forcesHP", "icon_Numberlimit",
        "icon_Numberlimit", "icon_Numberlimit", "icon_Numberlimit", "icon_assembledlimit",
        "icon_Numberlimit", "icon_cross_attack", "icon_cross_defence", "icon_cross_hp",
        "icon_aidThingSpeed", "icon_Numberlimit", "icon_Numberlimit", "icon_DefSideReduceHarm",
        "icon_AtkSideExtraHarm", "icon_ReduceEnemyAttack", "icon_ReduceEnemyDefence", "icon_ReduceEnemyHp",
    };
    // clang-format on
    const auto index = static_cast<size_t>(effect);
    // The table covers 0 to 47 and anything beyond gets entry 0. So does a negative number, which
    // the cast to size_t makes huge.
    return icons[index < std::size(icons) ? index : 0];
}

}  // namespace HeroOfficerSpec
