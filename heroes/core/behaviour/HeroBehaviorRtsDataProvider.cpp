#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"

#include "activities/battles/maze/MazeMapRTSController.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "battle/combat/BattleBuffContainer.h"
#include "battle/flow/CurrentBattle.h"
#include "battle/modes/RTSStrikeBack.h"
#include "city/troops/ArmyModel.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

bool IsWantedForStrikeBack(const HeroCardInfo& hero) {
    return RTSStrikeBack::EnterView() && RTSStrikeBack::IsUpHero(hero.Id);
}

std::vector<std::string> UuidsOfWanted(const HeroCards& heroes) {
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (IsWantedForStrikeBack(*hero)) uuids.push_back(hero->UUID);
    return uuids;
}

}  // namespace

HeroCards HeroBehaviorRtsDataProvider::GetUsableHeroList() {
    const HeroListMgr& list = OwnHeroes();
    HeroCards heroes = list.GetAllHero();
    std::ranges::copy(list.GetCanUsedLimitHeroCardInfos(/*filterIdle=*/false), std::back_inserter(heroes));
    const bool isMaze = CurrentBattle::GameType() == EnumRTSGameType::RTS_Maze_Battle;
    std::erase_if(heroes, [&](const Ref<HeroCardInfo>& hero) {
        return !hero->Skill || hero->IsCaptured() || (isMaze && Maze::MazeMapRTSController::IsHeroDeath(hero->UUID));
    });
    heroes = WithoutSelected(std::move(heroes));
    SortBy(heroes, SortRTS);
    return heroes;
}

int32_t HeroBehaviorRtsDataProvider::SortRTS(const Ref<HeroCardInfo>& a, const Ref<HeroCardInfo>& b) {
    return HeroSortHelper::HigherFirst(a, b, [](const HeroCardInfo& hero) {
        return std::tuple(IsWantedForStrikeBack(hero), hero.Star(), hero.RankLevel(), hero.Level(),
                          hero.Config.GetSortQ(), HeroSpec::GetSortRTSTroopType(hero.Skill->GetHeroRTSTroopType()),
                          hero.Id);
    });
}

std::vector<std::string> HeroBehaviorRtsDataProvider::GetRecommendHeroList() {
    return UuidsOfWanted(OwnHeroes().GetAllHero());
}

SkillValues HeroBehaviorRtsDataProvider::GetActivedEffectList(Ptr<HeroCardInfo> hero) {
    using enum HeroEffectValue::EnumType;
    SkillValues lines;
    if (!hero || !hero->Skill) return lines;
    const auto add = [&](auto type, const std::string& name, const std::string& text, float value, std::string icon) {
        lines.emplace_back(HeroOneSkillValue::Line(type, name, text, value)).Icon = std::move(icon);
    };
    const auto attribute = [&](const char* key, float value, const char* icon) {
        add(RTS_Attribute, Lang::GetString(key), NumberText(value), value, icon);
    };
    std::map<SkillAddType, float> buffs = CurrentBattle::BuffValuesOf(*hero);
    const auto buffed = [&](SkillAddType type, float value) { return value * (1 + buffs[type]); };
    const auto wholeAttribute = [&](const char* key, float value, const char* icon) {
        add(RTS_Attribute, Lang::GetString(key), std::to_string(Truncate64(value)), std::floor(value), icon);
    };

    const HeroRTSAttr& heroAttributes = hero->RtsAttr();
    const int32_t troops = hero->Skill->GetHeroRTSTroopLeadership();
    add(RTS_ArmyType, Lang::GetString("arms_label"), std::to_string(troops), static_cast<float>(troops),
        ArmySpec::GetTroopIcon(heroAttributes.ArmType, /*isOff=*/true));
    wholeAttribute("heroStar_attack", buffed(SkillAddType::Type_RTS_Attack_Add, heroAttributes.DamagePerSecond.Value()),
                   HeroIconSpec::GetHeroDamagePerSecondIcon());
    wholeAttribute("heroStar_blood", buffed(SkillAddType::Type_RTS_Hp_Add, heroAttributes.Blood.Value()),
                   HeroIconSpec::GetHeroBloodIcon());
    attribute("heroStar_speed", heroAttributes.Speed.Value(), HeroIconSpec::GetHeroMoveSpeedIcon());
    attribute("heroStar_range", heroAttributes.AttackRange.Value(), HeroIconSpec::GetHeroAtkRanageIcon());

    for (const Ref<RTSSkill>& skill : hero->Skill->GetRTSSkill()) {
        if (!Counts(*skill)) continue;
        const HeroOneSkillValue plain = skill->SkillValue();
        const float value = buffed(skill->Type, plain.fValue);
        add(Skill, HeroSkillSpec::GetSkillName(skill->Type),
            plain.IsInt ? std::to_string(Truncate32(std::floor(value))) : HeroOneSkillValue::PercentText(value), value,
            skill->Icon());
    }
    return lines;
}

// ---- heroes that are lent ----

HeroCards HeroBehaviorRtsHelpDataProvider::GetUsableHeroList() {
    return WithoutSelected(RTSStrikeBack::GetAllHeroHelp());
}

std::vector<std::string> HeroBehaviorRtsHelpDataProvider::GetRecommendHeroList() {
    return UuidsOfWanted(RTSStrikeBack::GetAllHeroHelp());
}

bool HeroBehaviorRtsHelpDataProvider::IsAllHeroListEmpty() const {
    return !RTSStrikeBack::EnterView() || RTSStrikeBack::GetAllHeroHelp().empty();
}
std::string HeroBehaviorRtsHelpDataProvider::GetNoHeroTips() const {
    return Lang::GetString("common_hero_change_tips_2");  // "Nobody has lent you a hero. Tap to ask for help."
}

void HeroBehaviorRtsHelpDataProvider::GoToGetHeroes() {
    Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeRTS_StrikeBack);
    RTSStrikeBack::ShowRequestTab();
}
