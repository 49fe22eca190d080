/*
 * Serves the page of the guard posts: who may be posted in an area, what one hero or all guards
 * give there, which post is free, and the requests that post or remove a hero.
 * SetCurrentDepartment has to come first, as it makes the data provider that the free post and the
 * list of effects are read from. The guards themselves are kept by GuardEffectProvider, and the
 * factors that raise skills come from there as well. The requests change the player's heroes only
 * after the server's reply.
 */
#include "heroes/core/posts/HeroGuardHandler.h"

#include "config/general/ResearchTables.h"
#include "engine/reactive/CollectionViews.h"
#include "heroes/core/HeroCommands.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The types of their skills that the filter counts, each once.
std::vector<SkillAddType> CountedTypesOf(const HeroCards& guards, const UserBehaviorFilter& filter) {
    // The types stay in the order in which the guards bring them, which is also the order of the
    // page's lines. The guards must have a Skill, as those from GetGuardHeroes do.
    std::vector<SkillAddType> types;
    for (const Ref<HeroCardInfo>& hero : guards)
        for (const Ref<BaseSkill>& skill : hero->Skill->GetBaseSkill())
            if (filter.ContainsSkill(skill->Type) && !std::ranges::count(types, skill->Type))
                types.push_back(skill->Type);
    return types;
}

// Also those that are used up for today.
OrderedMap<SkillAddType, float> BestAwakeSkillsOf(const HeroCards& guards, const UserBehaviorFilter& filter) {
    // Awake skills of one type don't add up: 3 and 5 leave one entry of 5. A slot may hold no
    // skill.
    OrderedMap<SkillAddType, float> best;
    for (const Ref<HeroCardInfo>& hero : guards)
        for (const auto& [slot, skill] : hero->AwakeSkills)
            if (skill && filter.ContainsSkill(skill->Type))
                best[skill->Type] = std::max(best.Get(skill->Type), skill->SkillValue().fValue);
    return best;
}

}  // namespace

// ---- who may be posted ----

bool HeroBehaviorGuardDataProvider::CanGuard(const Ref<HeroCardInfo>& hero) const {
    // Without a filter nobody may be posted, so the list of usable heroes is empty then and
    // HasUsableHero is false. The pointer has to be tested before it is used at the end.
    return UserBehaviorFilter && hero->IsIdle() && !hero->Config.IsUnknow &&
           UserBehaviorFilter->IsFilterByBehavior(hero);
}

HeroCards HeroBehaviorGuardDataProvider::GetUsableHeroList() {
    return Offered(AsFiltered(OwnHeroes().GetAllHero(), [this](const auto& hero) { return CanGuard(hero); }));
}

bool HeroBehaviorGuardDataProvider::HasUsableHero() const {
    // Fetched once for the whole search. Heroes already selected don't count, since the question
    // is whether another one could be added.
    const HeroCards selected = GetSelectedHeroList();
    return std::ranges::any_of(OwnHeroes().GetAllHero(), [&](const Ref<HeroCardInfo>& hero) {
        return CanGuard(hero) && !std::ranges::count(selected, hero);
    });
}

SkillValues HeroBehaviorGuardDataProvider::GetActivedEffectList(Ptr<HeroCardInfo> hero) {
    SkillValues lines;
    if (!hero || !hero->Skill || !UserBehaviorFilter) return lines;
    // One fraction for all skills of this hero, as it depends on his class and the area; the
    // armband's part differs by skill and is added in the loop.
    const float extra = HeroGuardEffectProvider::GetExtraOf(
        *hero, HeroSkillExtraValueSpec::CalculateSkillExtraValue(CurrentDepartment));
    for (const Ref<BaseSkill>& skill : hero->Skill->GetBaseSkill()) {
        if (!Counts(*skill)) continue;
        const HeroOneSkillValue skillValue = skill->SkillValue();
        // Percentages are worked out as fractions and turned back for display: 20 with a factor of
        // 1.5 becomes 0.2, then 0.3, and after ImproveBySkill it is multiplied by 100 again. Whole
        // numbers keep a unit of 1.
        const float unit = skillValue.IsInt ? 1 : 100;
        // Put together as in HeroGuardEffectProvider::GetGuardSkillCalculatorParams. Change both
        // together, or the page promises something other than what the city gets.
        const float factor = 1 + extra + hero->Skill->GetArmbandExtraEffectValue(*skill);
        const float value = HeroGuardEffectProvider::Raised(skill->Type, skillValue.fValue / unit, factor);
        lines.push_back(HeroOneSkillValue::CreateDisplayValue(
            skill->Type, HeroSkillCalculateSpec::ImproveBySkill(skill->Type, value) * unit));
    }
    for (const auto& [slot, skill] : hero->AwakeSkills) {
        if (!skill || !Counts(*skill)) continue;
        // Nothing raises awake skills: this only rounds a reward for collecting up to whole items.
        const float effect = HeroGuardEffectProvider::Raised(skill->Type, skill->RankEffect, /*factor=*/1);
        lines.emplace_back(HeroSkillSpec::GetAwakeSkillValue(skill->Id, effect)).Name = skill->Name();
    }
    // Specialised skills are appended last, by the same helper that
    // GetCurrentGuardEfffectValueList uses for all guards.
    AddActiviedSpecSkillWithHero(*hero, *UserBehaviorFilter, lines);
    return lines;
}

// ---- the posts ----

void HeroGuardHandler::SetCurrentDepartment(EnumHeroGuradArea area) {
    BehaviorDataProvider = HeroBehaviorProviderFactory::CreateGuardDataProvider(area);
    BehaviorDataProvider->CurrentDepartment = area;
    // A function and not a list, so that each call finds the present guards, also after a hero was
    // posted or removed. It captures just the area and so doesn't depend on this handler's
    // lifetime.
    BehaviorDataProvider->SelectedHeroList = [area] {
        return HeroSources::Heroes().GuardEffectProvider.GetGuardHeroes(area);
    };
}

int32_t HeroGuardHandler::GetUnlockHeroGuardSlotNum(EnumHeroGuradArea area) {
    using enum EnumHeroGuradArea;
    // Only these four areas have an attribute that can change their number of posts. Any other
    // area keeps BaseSlotNum.
    constexpr std::pair<EnumHeroGuradArea, AttributeType> attributes[] = {
        {AREA_ECONOMICS, AttributeType::HeroGuardSoltEconomics},
        {AREA_TECHNOLOGY, AttributeType::HeroGuardSoltTechnology},
        {AREA_ATTACK, AttributeType::HeroGuardSoltAttack},
        {AREA_DEFENSE, AttributeType::HeroGuardSoltDefense},
    };
    for (const auto& [of, attribute] : attributes)
        if (of == area) return HeroSources::Effected(attribute, BaseSlotNum);
    return BaseSlotNum;
}

Ptr<const ScienceConfigLine> HeroGuardHandler::GetNeedScience2UnlockAreaSlot(EnumHeroGuradArea area) {
    return ScienceConfig::GetDataById(HeroDataHandler::GetUnlockSlotNeedScienceId(area));
}

int32_t HeroGuardHandler::GetIdleGuardSlotId() const {
    const HeroCards guards = BehaviorDataProvider->GetSelectedHeroList();
    // Posts count from 1, and the lowest free one is taken: guards on 1 and 3 give 2, and -1 means
    // that all are filled. Whether the post is unlocked isn't looked at here;
    // GetUnlockHeroGuardSlotNum tells that.
    for (int32_t post = 1; post <= MaxSlotNum; ++post)
        if (std::ranges::none_of(guards, [&](const Ref<HeroCardInfo>& hero) { return hero->StationIndex == post; }))
            return post;
    return -1;
}

SkillValues HeroGuardHandler::GetCurrentGuardEfffectValueList() const {
    const Ref<UserBehaviorFilter> filter = BehaviorDataProvider->UserBehaviorFilter;
    if (!filter) return {};
    const HeroCards guards = BehaviorDataProvider->GetSelectedHeroList();
    SkillValues lines;
    // Normal skills give one line per type, for the strongest. Its effect comes without the
    // factor, which is handed over separately: a raised effect of 15 arrives as 10 and 1.5, before
    // ImproveBySkill.
    for (SkillAddType type : CountedTypesOf(guards, *filter)) {
        const auto best =
            HeroSources::Heroes().GuardEffectProvider.GetSkillCalculateNeedParam(CurrentDepartment(), type);
        // There may be none even though the type was found among the guards: CountedTypesOf also
        // lists skills that can't be used now, while the provider leaves them out.
        if (best && best->RankEffect > 0)
            lines.push_back(HeroOneSkillValue::CreateSkillValue(type, best->RankEffect, best->FactorSkillExtraValue));
    }
    // These get lines of their own, so a type that occurs as a normal and as an awake skill is
    // listed twice.
    for (const auto& [type, value] : BestAwakeSkillsOf(guards, *filter))
        if (value > 0) lines.push_back(HeroOneSkillValue::CreateDisplayValue(type, value));
    for (const Ref<HeroCardInfo>& hero : guards)
        AbsHeroBehaviorDataProvider::AddActiviedSpecSkillWithHero(*hero, *filter, lines);
    return lines;
}

// ---- requests ----

void HeroGuardHandler::DoGarrison2GuardArea(int32_t stationIndex, const std::string& heroUuid,
                                            const std::string& oldHeroUuid, Callback<bool> onResponse) const {
    // Read before sending and captured by value: the player may open another area while the
    // request is under way, and the hero must still be booked into this one.
    const EnumHeroGuradArea area = CurrentDepartment();
    Command("hero.station.replace")
        .PutInt("idx", stationIndex)
        .PutInt("type", 2)                                                // always: live servers may read it
        .PutUtfString("sid", std::to_string(static_cast<int32_t>(area)))  // a text, as a hero's "stationId"
        .PutUtfString("uuid", heroUuid)
        .PutUtfString("oldUuid", oldHeroUuid)
        .Waiting()
        .OnError(ToastErrorThen(onResponse))
        .Send(HeroSources::Booking([=](const SFSObject&) {
            // The old guard leaves before the new one comes, so the two never hold the same post.
            OwnHeroes().RemoveFromGuardArea(oldHeroUuid);
            OwnHeroes().Add2GuardArea(area, stationIndex, heroUuid);
            onResponse(true);
        }));
}

void HeroGuardHandler::DoRemoveFromGuardArea(const std::string& heroUuid, Callback<bool> onResponse) {
    Command("hero.station.remove")
        .PutUtfString("uuid", heroUuid)
        .Waiting()
        .OnError(ToastErrorThen(onResponse))
        .Send(HeroSources::Booking([=](const SFSObject&) {
            // Done only after the reply, so a refused request leaves the guard where he is. The
            // server needs no area, as the hero's UUID is enough to find his post.
            OwnHeroes().RemoveFromGuardArea(heroUuid);
            onResponse(true);
        }));
}
