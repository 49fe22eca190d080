/*
 * Answers what a screen for seating heroes asks: who can be picked, in what order, who suits, and
 * what the seated ones add. The screen supplies the seated heroes and a behaviour filter, and the
 * filter decides which skills and directions count. For marches, each hero's countable skills
 * become calculation inputs, the strongest of each type is kept, and from these come the shown
 * lines and the march size. Offices go by recommended kinds instead of a filter.
 */
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "engine/math/Round.h"
#include "engine/reactive/CollectionViews.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/skills/HeroSkill.h"

namespace {

// std::invoke lets the rule be a member function such as &HeroCardInfo::IsIdle as well as a
// lambda.
template <class Rule>
HeroCards OwnHeroesWho(Rule rule) {
    return AsFiltered(OwnHeroes().GetAllHero(),
                      [&](const Ref<HeroCardInfo>& hero) { return std::invoke(rule, *hero); });
}

HeroCards WithIdleTrialHeroes(HeroCards heroes) {
    std::ranges::copy(OwnHeroes().GetCanUsedLimitHeroCardInfos(/*filterIdle=*/true), std::back_inserter(heroes));
    return heroes;
}

template <class Rule>
std::vector<std::string> UuidsOfThose(const HeroCards& heroes, Rule rule) {
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (rule(hero)) uuids.push_back(hero->UUID);
    return uuids;
}

// Skill can be null, so it is tested before anything is read through it.
bool HasCountedDirection(const HeroCardInfo& hero, const UserBehaviorFilter& filter) {
    return hero.Skill && hero.Skill->IsActiviedSpecSkillDirection() &&
           filter.ContainsSpecializedSkill(hero.Skill->CurrentSpecSkillDirection);
}

// None unless the filter counts the hero's direction.
Ptr<SpecializedSkillDirection> CountedDirectionOf(const HeroCardInfo& hero, const UserBehaviorFilter& filter) {
    if (!HasCountedDirection(hero, filter)) return nullptr;
    return HeroSources::Heroes().SpecSkillEffectProvider.GetSkillDirection(hero.Skill->CurrentSpecSkillDirection);
}

HeroOneSkillValue LineOf(const SpecializedSkillDirection& direction) {
    return HeroOneSkillValue::Line(HeroEffectValue::EnumType::Skill, Lang::GetString("specialskill_no_desc"),
                                   direction.Name(), 0);
}

// Two heroes with the same direction give one line, placed where the first of them stands in the
// troop.
void AddDirectionsOnce(const HeroCards& heroes, const UserBehaviorFilter& filter, SkillValues& lines) {
    std::set<int32_t> listed;
    for (const Ref<HeroCardInfo>& hero : heroes) {
        const Ptr<SpecializedSkillDirection> direction = CountedDirectionOf(*hero, filter);
        if (direction && listed.insert(direction->Id).second) lines.push_back(LineOf(*direction));
    }
}

// One input for each skill of the hero that is usable and counted by the filter. A hero without
// skills gives an empty list.
SkillParams MarchSkillsOf(const HeroCardInfo& hero, const UserBehaviorFilter& filter) {
    SkillParams params;
    if (!hero.Skill) return params;
    for (const Ref<NormalSkill>& skill : hero.Skill->GetNormalSkill()) {
        if (!skill->CanUsing() || !filter.ContainsSkill(skill->Type)) continue;
        SkillCalculateNeedParam& param = params.emplace_back(*skill, hero);
        param.ArmbandValue = hero.Skill->GetArmbandExtraEffectValue(*skill);
        // The privilege's value is in percent and is made a fraction here, so 5 becomes 0.05,
        // because it is later added to 1 together with the armband's.
        param.FactorSkillExtraValue = Christmas2020PrivilegeSpec::CalculateSkillExtraValue(hero.Id) / 100;
    }
    return params;
}

SkillAddType TypeOf(const SkillCalculateNeedParam& param) { return param.Skill->Type; }

// Keeps one input for each skill type. The bare skill values are compared, without armband or
// privilege. A stronger one takes the place of the weaker, and of two equal ones the first stays.
void AddIfBest(SkillParams& best, const SkillCalculateNeedParam& param) {
    const auto sameType = std::ranges::find(best, TypeOf(param), &TypeOf);
    if (sameType == best.end())
        best.push_back(param);
    else if (param.Skill->SkillValue().fValue > sameType->Skill->SkillValue().fValue)
        *sameType = param;
}

// The highest value among the heroes counts, not their sum: 10 and 15 percent give 0.15. If nobody
// has a usable skill of the class, the result is 0.
float BestShownFraction(const HeroCards& heroes, SkillClassType skillClass) {
    float bestPercent = 0;
    for (const Ref<HeroCardInfo>& hero : heroes) {
        const Ptr<NormalSkill> skill = hero->Skill ? hero->Skill->GetNormalSkill(skillClass) : nullptr;
        if (!skill || !skill->CanUsing()) continue;
        const float percent = HeroSkillCalculateSpec::GetSkillCalculateValue(SkillCalculateNeedParam(*skill));
        bestPercent = std::max(bestPercent, percent);
    }
    return bestPercent / 100;
}

// Skills of leadership are battle skills, and are shown raised like them. The march's limit takes them as they are
// (GetAllHeroLeadShip).
void FixDisplayLeadShip_SkillExtraValue(const HeroCards& heroes, SkillParams& inputs, SkillImprovement improvement) {
    // `improvement` is this function's own copy, so the caller's stays as it was. The inputs are
    // the caller's and are changed for good.
    improvement.A += BestShownFraction(heroes, SkillClassType::ASkillImproveOnAttack);
    improvement.S += BestShownFraction(heroes, SkillClassType::SSkillImproveOnAttack);
    // Below 0 only with live tables: ours have nothing that lowers skills.
    for (SkillCalculateNeedParam& input : inputs)
        input.RankEffect *= 1 + std::max(improvement.ImprovementOf(input), 0.f);
}

}  // namespace

// ---- all ----

bool AbsHeroBehaviorDataProvider::Counts(const BaseSkill& skill) const {
    return UserBehaviorFilter && skill.CanUsing() && UserBehaviorFilter->ContainsSkill(skill.Type);
}

// Looks only among those who can be picked, so a suitable hero who is busy or seated is not named.
std::vector<std::string> AbsHeroBehaviorDataProvider::GetRecommendHeroList() {
    if (!UserBehaviorFilter) return {};
    return UuidsOfThose(GetUsableHeroList(),
                        [&](Ptr<HeroCardInfo> hero) { return UserBehaviorFilter->IsFilterByBehavior(hero); });
}

bool AbsHeroBehaviorDataProvider::HasSameSkillHero(Ptr<HeroCardInfo> seated, const HeroCardInfo& chosen) {
    // The one who would leave is left out of the active skills, so replacing a hero by another
    // with the same skill is not reported as a clash.
    const std::set<SkillAddType> active = GetActiviedBaseSkill(seated);
    return chosen.Skill && std::ranges::any_of(chosen.Skill->GetBaseSkill(), [&](const Ref<BaseSkill>& skill) {
               return Counts(*skill) && active.contains(skill->Type);
           });
}

// "No hero is free. Tap to recruit one."
std::string AbsHeroBehaviorDataProvider::GetNoHeroTips() const { return Lang::GetString("common_hero_change_tips_1"); }
void AbsHeroBehaviorDataProvider::GoToGetHeroes() { HeroSources::Heroes().ShowHeroRecruitView(); }

HeroCards AbsHeroBehaviorDataProvider::FilterSelectedHeroList(Ptr<HeroCardInfo> hero) const {
    return AsFiltered(GetSelectedHeroList(), [&](const Ref<HeroCardInfo>& each) { return hero != each; });
}

std::set<SkillAddType> AbsHeroBehaviorDataProvider::GetAllActiviedBaseSkill(Ptr<HeroCardInfo> seated,
                                                                            bool includeRTS) const {
    std::set<SkillAddType> types;
    for (const Ref<HeroCardInfo>& hero : GetSelectedHeroList()) {
        // A seat may hold null. The leaving hero is found by his uuid, so a different object for
        // the same hero is left out as well.
        if (!hero || !hero->Skill || (seated && seated->UUID == hero->UUID)) continue;
        for (const Ref<NormalSkill>& skill : hero->Skill->GetNormalSkill())
            if (Counts(*skill)) types.insert(skill->Type);
        const Ptr<RTSSkill> ofBattles = includeRTS ? hero->Skill->GetFirstRTSSkill() : nullptr;
        if (ofBattles && Counts(*ofBattles)) types.insert(ofBattles->Type);
    }
    return types;
}

std::set<EnumSpecializedSkillDirectiion> AbsHeroBehaviorDataProvider::GetAllActiviedSpecSkill() const {
    std::set<EnumSpecializedSkillDirectiion> directions;
    for (const Ref<HeroCardInfo>& hero : GetSelectedHeroList())
        if (hero && UserBehaviorFilter && HasCountedDirection(*hero, *UserBehaviorFilter))
            directions.insert(hero->Skill->CurrentSpecSkillDirection);
    return directions;
}

// The result is negative when hero1 goes first. Without a filter all pairs are equal.
int32_t AbsHeroBehaviorDataProvider::SortHero(const Ref<HeroCardInfo>& hero1, const Ref<HeroCardInfo>& hero2) const {
    if (!UserBehaviorFilter) return 0;
    const bool areOfAKind = hero1->Id == hero2->Id;  // then only strength decides
    // The tuples are compared from left to right: a suitable hero of rank 1 comes before an
    // unsuitable one of rank 9, and level matters only between equal ranks. For two of a kind the
    // first field is true on both sides, so a difference in suitability, such as their direction,
    // cannot outweigh rank.
    return HeroSortHelper::HigherFirst(hero1, hero2, [&](HeroCardInfo& hero) {
        return std::tuple(areOfAKind || UserBehaviorFilter->IsFilterByBehavior(&hero), hero.RankLevel(), hero.Level(),
                          hero.Config.GetSortQ(), hero.Id, hero.Star());
    });
}

int32_t AbsHeroBehaviorDataProvider::AddActiviedSpecSkillWithHero(const HeroCardInfo& hero,
                                                                  const ::UserBehaviorFilter& filter,
                                                                  SkillValues& lines) {
    const Ptr<SpecializedSkillDirection> direction = CountedDirectionOf(hero, filter);
    if (!direction) return 0;
    lines.push_back(LineOf(*direction));
    return direction->Id;
}

// Taking out those seated keeps one hero from being offered for a second seat.
HeroCards AbsHeroBehaviorDataProvider::WithoutSelected(HeroCards heroes) const {
    for (const Ref<HeroCardInfo>& selected : GetSelectedHeroList()) std::erase(heroes, selected);
    return heroes;
}

HeroCards AbsHeroBehaviorDataProvider::Offered(HeroCards heroes) const {
    heroes = WithoutSelected(std::move(heroes));
    SortBy(heroes, [this](const auto& a, const auto& b) { return SortHero(a, b); });
    return heroes;
}

// ---- marches ----

HeroCards HeroBehaviorMarchDataProvider::GetUsableHeroList() {
    // The trial heroes are added before Offered runs, so the seated among them are dropped too and
    // the rest are sorted in with his own.
    return Offered(WithIdleTrialHeroes(OwnHeroesWho(&HeroCardInfo::IsIdle)));
}
// For saved formations and some events' teams, which take no heroes on trial.
HeroCards HeroEditFormationDataProvider::GetUsableHeroList() { return Offered(OwnHeroesWho(&HeroCardInfo::IsIdle)); }

// These fight on a battlefield of their own, so those who guard or march can join, too.
HeroCards HeroBehaviorSinglePVPDataProvider::GetUsableHeroList() {
    return Offered(WithIdleTrialHeroes(OwnHeroesWho(
        [](const HeroCardInfo& hero) { return !hero.IsCaptured() && hero.Status != EnumHeroStatus::Back; })));
}

// What skills add to a fight is only shown, here and for a group: fights are the server's, and ours leaves them out.
SkillValues HeroBehaviorMarchDataProvider::GetActivedEffectList(Ptr<HeroCardInfo> hero) {
    namespace Spec = HeroSkillCalculateSpec;
    SkillValues lines;
    if (!hero || !UserBehaviorFilter) return lines;
    const SkillImprovement improvement = HeroSkillExtraValueSpec::ImprovementOnMarches();
    for (const SkillCalculateNeedParam& param : MarchSkillsOf(*hero, *UserBehaviorFilter)) {
        const SkillAddType type = param.Skill->Type;
        // The steps must keep this order: growth by the skill's type, then by the hero, then the
        // bonuses, and the limit last, so that no bonus lifts the value above it. Values are in
        // percent here, hence 100 for hundredPercent.
        float value = Spec::ImproveBySkill(type, Spec::GetSkillCalculateValue(param), /*hundredPercent=*/100);
        value = Spec::ImproveByHero(hero->Id, value);
        // The bonuses are added up before they multiply: 0.05, 0.1 and 0.05 turn 10 into 12, not
        // into the 12.13 that multiplying them one by one would give.
        value *= 1 + param.ArmbandValue + improvement.ImprovementOf(param) + param.FactorSkillExtraValue;
        lines.push_back(HeroOneSkillValue::CreateDisplayValue(type, Spec::CapBySkill(type, value)));
    }
    AddActiviedSpecSkillWithHero(*hero, *UserBehaviorFilter, lines);
    return lines;
}

SkillParams HeroBehaviorMarchDataProvider::GeneralSkillCalculateNeedParams(const HeroCards& heroes,
                                                                           const ::UserBehaviorFilter& filter) {
    SkillParams best;
    for (const Ref<HeroCardInfo>& hero : heroes)
        for (const SkillCalculateNeedParam& param : MarchSkillsOf(*hero, filter)) AddIfBest(best, param);
    // The filter's order replaces the order of heroes and seats, so the lines keep their places
    // when heroes change seats.
    SortByKey(best, [&](const SkillCalculateNeedParam& param) { return filter.GetSkillSort(TypeOf(param)); });
    return best;
}

SkillValues HeroBehaviorMarchDataProvider::GetAllActivedEffectList(const HeroCards& heroes,
                                                                   const ::UserBehaviorFilter& filter,
                                                                   bool includeSpecSkill, bool includeLeadership) {
    // An empty troop has no lines at all, not even a march size of 0.
    if (heroes.empty()) return {};
    SkillParams inputs = GeneralSkillCalculateNeedParams(heroes, filter);
    const SkillImprovement improvement = HeroSkillExtraValueSpec::ImprovementOnMarches();
    SkillValues lines =
        HeroSkillCalculateSpec::CalculateSkillAdd(filter, static_cast<int32_t>(heroes.size()), inputs, improvement);
    if (includeSpecSkill) AddDirectionsOnce(heroes, filter, lines);
    if (!includeLeadership) return lines;
    // This has to follow CalculateSkillAdd, which is given the improvement itself. Raising
    // RankEffect earlier would put the improvement into those lines a second time.
    FixDisplayLeadShip_SkillExtraValue(heroes, inputs, improvement);
    const int32_t leadership = CalculateLeadShip(heroes, inputs);
    // "March size"
    lines.insert(lines.begin(), HeroOneSkillValue::Line(HeroEffectValue::EnumType::LeaderShip, Lang::GetString(113804),
                                                        std::to_string(leadership), static_cast<float>(leadership)));
    return lines;
}

// Each hero's own leadership is raised by the bonus for his quality, as a fraction, and the
// results are summed.
int32_t HeroBehaviorMarchDataProvider::CalculateLeadShip(const HeroCards& heroes, const SkillParams& inputs) {
    const auto bonusOf = [&](SkillAddType type) {
        return HeroSkillCalculateSpec::GetSkillsActivatedEffectValue(inputs, type);
    };
    // GetSortQ() is the index, so it must be from 0 to 3. Quality 0 has no skill that raises it. A
    // new quality needs its entry here.
    const float bySortQ[] = {0, bonusOf(SkillAddType::Type_BLeadershipOnAttack),
                             bonusOf(SkillAddType::Type_ALeadershipOnAttack),
                             bonusOf(SkillAddType::Type_SLeadershipOnAttack)};
    int32_t sum = 0;
    // Each hero is cut to a whole number before adding: two with 105 and a bonus of 0.1 make 115
    // each and 230 together, not 231.
    for (const Ref<HeroCardInfo>& hero : heroes)
        sum += Truncate32((1 + bySortQ[hero->Config.GetSortQ()]) * static_cast<float>(hero->LeaderShip));
    return sum;
}

// Without a filter no skill counts, and the sum is the heroes' bare leadership.
int32_t HeroBehaviorMarchDataProvider::GetAllHeroLeadShip(const HeroCards& heroes) const {
    return CalculateLeadShip(
        heroes, UserBehaviorFilter ? GeneralSkillCalculateNeedParams(heroes, *UserBehaviorFilter) : SkillParams());
}

SkillValues TotalSkillValueDisplayProvider::GetDisplaySkillValueList(const MarchTargetInfo& target,
                                                                     const HeroCards& heroes, bool includeSpecSkill,
                                                                     bool includeLeadership) {
    const auto filter = HeroBehaviorFilterFactory::CreateBehaviorMarch(target);
    return HeroBehaviorMarchDataProvider::GetAllActivedEffectList(heroes, *filter, includeSpecSkill, includeLeadership);
}

SkillValues TotalSkillValueDisplayProvider::GetEditFormationDisplaySkillValueList(const HeroCards& heroes,
                                                                                  bool includeSpecSkill,
                                                                                  bool includeLeadership) {
    // A saved formation has no target to choose tags by, so the filter for all skills is used.
    const auto filter = HeroBehaviorFilterFactory::CreateBehaviorCommon(EnumBehaviorType::BehaviorType_AllSkill);
    return HeroBehaviorMarchDataProvider::GetAllActivedEffectList(heroes, *filter, includeSpecSkill, includeLeadership);
}

// ---- offices ----

std::set<int32_t> HeroBehaviorOfficerDataProvider::RecommendedKinds() const {
    // If there is no such office the set is empty: nobody is recommended, and the list is sorted
    // by the general order alone.
    const Ptr<HeroOfficer> office = HeroSources::Heroes().OfficerEffectProvider.GetOfficer(CurrentOfficer);
    return office ? office->HeroCombinationConfig.GetRecommendHeroSpecIdSet() : std::set<int32_t>();
}

HeroCards HeroBehaviorOfficerDataProvider::GetUsableHeroList() {
    const std::set<int32_t> kinds = RecommendedKinds();
    // Heroes who march or guard are offered too, since only an office or captivity rules one out.
    HeroCards heroes = OwnHeroesWho([](const HeroCardInfo& hero) { return !hero.IsOfficer() && !hero.IsCaptured(); });
    SortBy(heroes, [&](const Ref<HeroCardInfo>& a, const Ref<HeroCardInfo>& b) {
        // The difference of the two truths is -1 if only `a` is recommended, which puts him first,
        // and 1 if only `b` is. If it is 0, the general order decides.
        const int32_t recommendedFirst = kinds.contains(b->Id) - kinds.contains(a->Id);
        return recommendedFirst ? recommendedFirst : HeroSortHelper::SortByHero_Star_Level(a, b);
    });
    return heroes;
}

std::vector<std::string> HeroBehaviorOfficerDataProvider::GetRecommendHeroList() {
    const std::set<int32_t> kinds = RecommendedKinds();
    // Searches all his heroes, so a recommended one who already has an office or is captured is
    // named as well.
    return UuidsOfThose(OwnHeroes().GetAllHero(), [&](Ptr<HeroCardInfo> hero) { return kinds.contains(hero->Id); });
}
