/*
 * Supplies the candidates, the recommended heroes and the effect lines for picking heroes in a
 * real-time battle. For own heroes the list is gathered, stripped of those who can't fight, passed
 * through WithoutSelected and then sorted. The provider for lent heroes takes its heroes from
 * RTSStrikeBack instead and inherits the effect lines. Both recommend by the same test,
 * IsWantedForStrikeBack, which is also the first sort key. Buffs of the current battle only go
 * into the numbers shown; the hero's own attributes stay as they are.
 */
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

// Outside the strike-back view no hero is wanted. The recommended list is then empty, and the
// first key of SortRTS is equal for all heroes.
bool IsWantedForStrikeBack(const HeroCardInfo& hero) {
    return RTSStrikeBack::EnterView() && RTSStrikeBack::IsUpHero(hero.Id);
}

std::vector<std::string> UuidsOfWanted(const HeroCards& heroes) {
    std::vector<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (IsWantedForStrikeBack(*hero)) uuids.push_back(hero->UUID);
    return uuids;
}

using BattleBuffs = std::map<SkillAddType, float>;  // fractions

// The buff is a fraction on top of the value: 200 with a buff of 0.15 becomes 200 * 1.15 = 230.
// Without an entry for the type the value comes back unchanged.
float Buffed(float value, const BattleBuffs& buffs, SkillAddType type) {
    const auto buff = buffs.find(type);
    return buff == buffs.end() ? value : value * (1 + buff->second);
}

HeroOneSkillValue LineWithIcon(HeroEffectValue::EnumType type, std::string name, std::string text, float value,
                               std::string icon) {
    HeroOneSkillValue line = HeroOneSkillValue::Line(type, std::move(name), std::move(text), value);
    line.Icon = std::move(icon);
    return line;
}

HeroOneSkillValue TroopLine(int32_t count, ArmyType type) {
    return LineWithIcon(HeroEffectValue::EnumType::RTS_ArmyType, Lang::GetString("arms_label"), std::to_string(count),
                        static_cast<float>(count), ArmySpec::GetTroopIcon(type, /*isOff=*/true));
}

HeroOneSkillValue AttributeLine(const char* nameKey, float value, const char* icon) {
    return LineWithIcon(HeroEffectValue::EnumType::RTS_Attribute, Lang::GetString(nameKey), NumberText(value), value,
                        icon);
}

// Text and value are both cut to a whole number, so that they agree: 1234.8 is shown as 1234 and
// carries 1234. AttributeLine, in contrast, keeps the decimals.
HeroOneSkillValue WholeAttributeLine(const char* nameKey, float value, const char* icon) {
    return LineWithIcon(HeroEffectValue::EnumType::RTS_Attribute, Lang::GetString(nameKey),
                        std::to_string(Truncate64(value)), std::floor(value), icon);
}

// The buff is looked up by the skill's own type. For a whole-number skill only the text is rounded
// down: 10 with a buff of 0.25 reads 12, while the line still carries 12.5. Other skills are
// written as a percentage.
HeroOneSkillValue BattleSkillLine(const RTSSkill& skill, const BattleBuffs& buffs) {
    const HeroOneSkillValue plain = skill.SkillValue();
    const float value = Buffed(plain.fValue, buffs, skill.Type);
    return LineWithIcon(
        HeroEffectValue::EnumType::Skill, HeroSkillSpec::GetSkillName(skill.Type),
        plain.IsInt ? std::to_string(Truncate32(std::floor(value))) : HeroOneSkillValue::PercentText(value), value,
        skill.Icon());
}

}  // namespace

HeroCards HeroBehaviorRtsDataProvider::GetUsableHeroList() {
    const HeroListMgr& list = OwnHeroes();
    HeroCards heroes = list.GetAllHero();
    std::ranges::copy(list.GetCanUsedLimitHeroCardInfos(/*filterIdle=*/false), std::back_inserter(heroes));
    const bool isMaze = CurrentBattle::GameType() == EnumRTSGameType::RTS_Maze_Battle;
    // This must run before the sort, because SortRTS reads hero->Skill without checking it. Deaths
    // are only looked up in a maze battle; elsewhere they don't keep a hero out.
    std::erase_if(heroes, [&](const Ref<HeroCardInfo>& hero) {
        return !hero->Skill || hero->IsCaptured() || (isMaze && Maze::MazeMapRTSController::IsHeroDeath(hero->UUID));
    });
    heroes = WithoutSelected(std::move(heroes));
    SortBy(heroes, SortRTS);
    return heroes;
}

// The keys are compared from left to right, and a later one matters only when all earlier ones are
// equal. So a wanted hero with three stars comes before an unwanted one with five. Id comes last
// to settle ties between different heroes. Both heroes must have a Skill.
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

// Gives five fixed lines (troops, attack, life, speed, range) and then one for each real-time
// skill that passes Counts. Attack and life include the battle's buffs; speed and range are shown
// without them. No hero, or one without skills, gives an empty list.
SkillValues HeroBehaviorRtsDataProvider::GetActivedEffectList(Ptr<HeroCardInfo> hero) {
    if (!hero || !hero->Skill) return {};
    const BattleBuffs buffs = CurrentBattle::BuffValuesOf(*hero);
    const HeroRTSAttr& attributes = hero->RtsAttr();
    const float damage = Buffed(attributes.DamagePerSecond.Value(), buffs, SkillAddType::Type_RTS_Attack_Add);
    const float life = Buffed(attributes.Blood.Value(), buffs, SkillAddType::Type_RTS_Hp_Add);
    SkillValues lines{
        TroopLine(hero->Skill->GetHeroRTSTroopLeadership(), attributes.ArmType),
        WholeAttributeLine("heroStar_attack", damage, HeroIconSpec::GetHeroDamagePerSecondIcon()),
        WholeAttributeLine("heroStar_blood", life, HeroIconSpec::GetHeroBloodIcon()),
        AttributeLine("heroStar_speed", attributes.Speed.Value(), HeroIconSpec::GetHeroMoveSpeedIcon()),
        AttributeLine("heroStar_range", attributes.AttackRange.Value(), HeroIconSpec::GetHeroAtkRanageIcon())};
    for (const Ref<RTSSkill>& skill : hero->Skill->GetRTSSkill())
        if (Counts(*skill)) lines.push_back(BattleSkillLine(*skill, buffs));
    return lines;
}

// ---- heroes that are lent ----

HeroCards HeroBehaviorRtsHelpDataProvider::GetUsableHeroList() {
    // SortRTS isn't applied to lent heroes, and neither are the checks for captured or dead heroes
    // that the base class makes.
    return WithoutSelected(RTSStrikeBack::GetAllHeroHelp());
}

std::vector<std::string> HeroBehaviorRtsHelpDataProvider::GetRecommendHeroList() {
    return UuidsOfWanted(RTSStrikeBack::GetAllHeroHelp());
}

// Outside the strike-back view the list counts as empty without being asked for.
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
