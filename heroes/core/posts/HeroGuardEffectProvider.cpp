/*
 * Keeps the UUIDs of the heroes on guard in each area and works out what their skills give there.
 * GetEffectValue is the way in for the buff system: GetGuardSkillCalculatorParams lists the
 * guards' usable normal skills, each with the factor that raises it, and HeroSkillCalculateSpec
 * makes one value of the list. GetSkillCalculateNeedParam uses the same list to pick a single
 * skill for the page. Nothing is sent to the server from here; the lists change only through the
 * add, remove and clear methods.
 */
#include "heroes/core/posts/HeroGuardEffectProvider.h"

#include <cmath>

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "city/items/ItemSystem.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/skills/HeroSkill.h"
#include "player/PlayerSystem.h"

void HeroGuardEffectProvider::OnLoaded() { Systems().BuffComputation()->HeroProvider = this; }

void HeroGuardEffectProvider::OnUnloaded() {
    // The buff system may be gone already, hence the test. If it is still there, it must forget
    // this object, or it would go on asking one that no longer exists.
    if (const Ptr<BuffComputationSystem> effects = Systems().BuffComputation()) effects->HeroProvider = nullptr;
}

// ---- who stands where ----

std::vector<std::string> HeroGuardEffectProvider::GetGuardHeroList(EnumHeroGuradArea area) const {
    const auto found = mGuards.find(area);
    return found == mGuards.end() ? std::vector<std::string>() : found->second;
}

HeroCards HeroGuardEffectProvider::GetGuardHeroes(EnumHeroGuradArea area) const {
    HeroCards heroes;
    // UUIDs without a known hero and heroes without Skill are left out, so callers may use
    // hero->Skill untested. The result can thus be shorter than GetGuardHeroList.
    for (const std::string& uuid : GetGuardHeroList(area))
        if (const Ptr<HeroCardInfo> hero = mParentSystem.HeroListManager.GetHeroByUUID(uuid); hero && hero->Skill)
            heroes.push_back(hero);
    return heroes;
}

void HeroGuardEffectProvider::AddHero2Guard(EnumHeroGuradArea area, const std::string& heroUuid) {
    std::vector<std::string>& guards = mGuards[area];
    // A hero listed twice would have his skills counted twice.
    if (!std::ranges::count(guards, heroUuid)) guards.push_back(heroUuid);
}

void HeroGuardEffectProvider::RemoveHeroFromGuard(EnumHeroGuradArea area, const std::string& heroUuid) {
    std::erase(mGuards[area], heroUuid);
}

// ---- what they give ----

float HeroGuardEffectProvider::GetExtraOf(const HeroCardInfo& hero, const HeroSkillExtraValueSpec::AreaExtra& extra) {
    // The sources are percentages that add up, and the result is a fraction: for an S hero 10 from
    // research, 5 from the festival and 15 from suits give 0.3. Heroes that are neither S nor A
    // get the suits' part alone.
    float byTech = 0;
    if (hero.Config.IsHeroS())
        byTech = extra.S_SkillImproveByTech + Christmas2020PrivilegeSpec::CalculateSkillExtraValue(hero.Id);
    else if (hero.Config.IsHeroA())
        byTech = extra.A_SkillImproveByTech;
    return (byTech + extra.ByPlaneSuits) / 100;
}

float HeroGuardEffectProvider::Raised(SkillAddType type, float value, float factor) {
    // With a factor of 1.5, a value of 10 becomes 15, but a collecting time of 10 becomes 6.67 and
    // is rounded up to 7. The factor must not be 0.
    return type == SkillAddType::Type_CollectReward ? std::ceil(value / factor) : value * factor;
}

SkillParams HeroGuardEffectProvider::GetGuardSkillCalculatorParams(EnumHeroGuradArea area) const {
    const HeroSkillExtraValueSpec::AreaExtra extra = HeroSkillExtraValueSpec::CalculateSkillExtraValue(area);
    SkillParams params;
    for (const Ref<HeroCardInfo>& hero : GetGuardHeroes(area))
        for (const Ref<NormalSkill>& skill : hero->Skill->GetNormalSkill()) {
            // Skills that can't be used now are dropped, so the list may be empty although guards
            // are there.
            if (!skill->CanUsing()) continue;
            SkillCalculateNeedParam& param = params.emplace_back(*skill);
            param.RankLevel = hero->RankLevel();
            param.ArmbandValue = hero->Skill->GetArmbandExtraEffectValue(*skill);
            // The bonuses are added to each other and not multiplied: 0.3 from GetExtraOf and 0.2
            // from the armband make 1.5. The factor is stored beside the raised effect because
            // GetSkillCalculateNeedParam divides it out again.
            param.FactorSkillExtraValue = 1 + GetExtraOf(*hero, extra) + param.ArmbandValue;
            param.RankEffect = Raised(skill->Type, skill->RankEffect, param.FactorSkillExtraValue);
        }
    return params;
}

EffectValue HeroGuardEffectProvider::GetEffectValue(EnumHeroGuradArea area, SkillAddType type,
                                                    const AbsBuffParam* param) {
    // An area without guards is answered before the cache, so the effect ends at once when the
    // last guard leaves.
    if (HeroSources::Switches().TowerDefence_HideHeroSwitch || mGuards[area].empty()) return {};
    const auto* guardParam = dynamic_cast<const HeroGarrisonSkillEffect_BuffParam*>(param);
    const bool isDisplay = guardParam && guardParam->IsCalculateDisplay;
    const auto calculate = [&] {
        const float value =
            HeroSkillCalculateSpec::GetSkillsActivatedEffectValue(GetGuardSkillCalculatorParams(area), type, isDisplay);
        return EffectValue(HeroSkillCalculateSpec::ImproveBySkill(type, value));
    };
    // Values for display are neither stored nor taken from the cache: its key doesn't tell the two
    // kinds apart, and one would be handed out as the other.
    return isDisplay ? calculate() : mCache.Get({area, type}, calculate);
}

std::optional<SkillCalculateNeedParam> HeroGuardEffectProvider::GetSkillCalculateNeedParam(EnumHeroGuradArea area,
                                                                                           SkillAddType type) const {
    std::optional<SkillCalculateNeedParam> chosen;
    float best = 0;
    for (const SkillCalculateNeedParam& param : GetGuardSkillCalculatorParams(area)) {
        if (param.Skill->Type != type) continue;
        const float effect = HeroSkillCalculateSpec::GetSingleSkillActivatedEffectValue(param, type);
        // As best starts at 0, a skill without a positive effect is never chosen, and of equally
        // strong ones the first stays. A best effect of 15 with a factor of 1.5 passes 10 on to
        // ImproveBySkill below.
        if (effect <= best) continue;
        best = effect;
        chosen = param;
    }
    if (!chosen) return chosen;
    // The page adds the factor's part itself, so it is taken out here. That would be wrong for Type_CollectReward,
    // whose effect is divided by the factor, but no table here has it.
    chosen->RankEffect = HeroSkillCalculateSpec::ImproveBySkill(type, best / chosen->FactorSkillExtraValue);
    return chosen;
}
