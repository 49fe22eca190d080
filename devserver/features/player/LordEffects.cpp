/*
 * Sums what a lord gets towards an effect from the sources that his client counts by itself, and
 * what raises an attribute in percent. EffectOfLord adds up small functions that read his data and
 * the config tables anew on each call, so no sum is kept that could go stale, and a source that
 * doesn't apply gives 0. It is itself a part of EffectOn, which it calls back for the strength of
 * profession skills. BonusesOn starts from an attribute instead: its row in the mapper names the
 * effects, buildings and guards to ask, and PercentOn sums the answers.
 */
#include "devserver/features/player/LordEffects.h"

#include "config/combat/HeroSkillTables.h"
#include "config/combat/MiniGameTables.h"
#include "config/general/AllianceTables.h"
#include "config/general/BuildingTables.h"
#include "config/general/LordTables.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "devserver/features/progression/VipHandlers.h"
#include "effects/AttributeEffectMapper.h"
#include "engine/text/Parse.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "heroes/core/skills/Skills.h"

namespace {
namespace LordEffects {

// Several records of the same effect add up. The caller names the two fields because the lists
// differ: skills use "buff_id" and "buff_val", gems use "e" and "v".
double SumOf(const DevValue& records, GameEffect effect, const char* id, const char* value) {
    double sum = 0;
    for (const DevValue& record : records)
        if (record[id] == effect) sum += record[value].Double();
    return sum;
}

// The list is one pair: the effect's number, then its value. A shorter list gives 0, and whatever
// follows the second number is ignored.
double ValueOf(const std::vector<int32_t>& effectAndValue, GameEffect effect) {
    return effectAndValue.size() >= 2 && GameEffect{effectAndValue[0]} == effect ? effectAndValue[1] : 0;
}

double OfWeather(const DevValue& lord, int64_t now, GameEffect effect) {
    // The first running weather with this effect decides, so two that overlap don't add up. It
    // counts from `st` on and is over at `et` itself.
    for (const DevValue& weather : lord["weather"]["e"])
        if (weather["buff_id"] == effect && weather["st"].Long() <= now && now < weather["et"].Long())
            return weather["buff_val"].Double();
    return 0;
}

double OfOffice(const DevValue& lord, GameEffect effect) {
    const auto office = OfficeConfig::GetDataById(NumberOrZero(lord["user"]["officer"].Text()));
    if (!office) return 0;
    // The lists pair up by position: "60;61" with "5;8" gives 5 to effect 60 and 8 to effect 61.
    // Entries without a partner are ignored.
    const std::vector<int32_t> effects = ParseNumbers(office->Para1, ';'), values = ParseNumbers(office->Para2, ';');
    double sum = 0;
    for (size_t i = 0; i < std::min(effects.size(), values.size()); ++i)
        if (GameEffect{effects[i]} == effect) sum += values[i];
    return sum;
}

double OfTalents(const DevValue& lord, GameEffect effect) {
    double sum = 0;
    // A small talent has a row per level, found by adding the level to its id: 110110 at level 3
    // reads row 110113. Lower levels' rows aren't added to it. At level 0 the talent gives
    // nothing.
    for (const DevValue& talent : lord["talent"]["ta"])
        if (const int32_t level = talent["lv"].Int(); level > 0)
            if (const auto row = Lord_Talent_SmallConfig::GetDataById(talent["item_id"].Int() + level))
                sum += ValueOf(row->Effect, effect);
    // Big talents have no level; their id is the row's.
    for (const DevValue& talent : lord["talent"]["bta"])
        if (const auto row = Lord_Talent_BigConfig::GetDataById(talent["item_id"].Int()))
            sum += ValueOf(row->Effect, effect);
    return sum;
}

// An effect, mostly of gems, strengthens the skills of each profession, but neither the special one nor itself.
double StrengthOfSkills(DevPlayer& player, int32_t profession, GameEffect skillEffect) {
    using enum GameEffect;
    constexpr GameEffect strengthening[] = {STRENGTHEN_DARK_ASSASSIN_SKILL_EFFECT, STRENGTHEN_INTEL_EXPERT_SKILL_EFFECT,
                                            STRENGTHEN_GEEK_SKILL_EFFECT};
    // Professions count from 1, in the order of the array above. Others, also none at all (0),
    // leave the skills as they are.
    if (profession < 1 || profession > std::ssize(strengthening)) return 1;
    const GameEffect effect = strengthening[profession - 1];
    // This check also ends a recursion: EffectOn comes back here through EffectOfLord and
    // OfProfession. If a skill itself gives the strengthening effect, the inner call gets 1 and
    // stops. Otherwise 10 percent makes a factor of 1.1, and a skill's 4 becomes 4.4.
    return effect == skillEffect ? 1 : 1 + EffectOn(player, effect) / 100;
}

double OfProfession(DevPlayer& player, GameEffect effect) {
    const DevValue& lord = std::as_const(player.Data);
    const DevValue& profession = lord["profession"];
    if (profession["up"].Int() == 0) return 0;
    double skills = 0;
    for (const DevValue& skill : profession["pa"]) skills += SumOf(skill["ea"], effect, "buff_id", "buff_val");
    // Asking for the strength runs through all sources of EffectOn, so it is left out when there
    // is nothing to strengthen. What is added below isn't strengthened.
    if (skills != 0) skills *= StrengthOfSkills(player, profession["up"].Int(), effect);
    return skills + SumOf(profession["ea"], effect, "buff_id", "buff_val") +
           SumOf(lord["pr_gem"]["ea"], effect, "e", "v") + SumOf(lord["pr_qa"]["ea"], effect, "e", "v");
}

// Each base grants what enough of its towers have the stars for.
double OfTowers(const DevValue& lord, GameEffect effect) {
    double sum = 0;
    for (const T_TowermasterbeanConfigLine& bonus : T_TowermasterbeanConfig::DataList()) {
        if (GameEffect{bonus.Effectid} != effect) continue;
        // Bases are judged one by one: towers of two bases never make up the count together. A
        // base that meets several rows of an effect gets the sum of them, and two bases that meet
        // the same row get it twice.
        for (const DevValue& base : lord["building_ability"])
            if (std::ranges::count_if(base["abilities"], [&](const DevValue& tower) {
                    return tower["star"].Int() >= bonus.Starcount;
                }) >= bonus.Towercount)
                sum += bonus.Para;
    }
    return sum;
}

// On another alliance's ground his city burns faster. All other effects are those of his own alliance's ground.
double OfGround(DevPlayer& player, GameEffect effect) {
    using enum GameEffect;
    const DevValue& lord = std::as_const(player.Data);
    const char* ground = effect == CITY_DEF_SPD ? "territory_negative_effect" : "territory_positive_effect";
    // The flag alone tells whether the effect applies; the rows are the same for both kinds of
    // ground.
    if (!lord[ground].Bool()) return 0;
    double sum = 0;
    for (const Territory_EffectConfigLine& row : Territory_EffectConfig::DataList())
        if (std::ranges::count(ParseNumbers(row.K1, ';'), static_cast<int32_t>(effect)) > 0)
            sum += NumberOrZero<double>(row.K2);
    return sum;
}

// Most of his alliance's research counts only on its ground.
double OfAlliance(DevPlayer& player, GameEffect effect) {
    using enum GameEffect;
    constexpr GameEffect onGround[] = {COLLECT_SPEED, ALLIANCE_SCIENCE_RES_OUTPUT, ALLIANCE_SCIENCE_STRUGGLINGLY};
    // Three effects need his alliance's ground, ATK_PERCENT counts everywhere, and for the rest
    // the alliance isn't even looked up. Without an alliance the result is 0.
    const bool counts = std::ranges::count(onGround, effect) > 0
                            ? std::as_const(player.Data)["territory_positive_effect"].Bool()
                            : effect == ATK_PERCENT;
    const DevValue* alliance = counts ? DevAlliances::Of(player) : nullptr;
    return alliance ? DevAlliances::ResearchedEffect(player.Server, *alliance, effect) : 0;
}

// Of several buildings of a kind the highest one counts. Stored ones don't, and 0 means that none
// stands.
int32_t LevelOfStanding(const DevValue& lord, int32_t itemId) {
    int32_t level = 0;
    for (const DevValue& building : lord["building"])
        if (building["itemId"].Int() == itemId && !IsStored(building)) level = std::max(level, building["level"].Int());
    return level;
}

// The entries are tenths of a percent.
double OfBuildings(const DevValue& lord, BuildLevelEffect effect) {
    int32_t sum = 0;
    for (const Building_Level_EffectConfigLine& row : Building_Level_EffectConfig::DataList()) {
        const int32_t level = LevelOfStanding(lord, row.Id);
        // The three lists run in parallel, and the steps reached add up: with values 5 and 10 from
        // levels 1 and 5, a building of level 6 gives 15, thus 1.5 percent. The sum stays whole
        // until the one division at the end.
        for (size_t i = 0; i < std::min({row.Effect.size(), row.Level.size(), row.Effect_Value.size()}); ++i)
            if (BuildLevelEffect{row.Effect[i]} == effect && row.Level[i] <= level) sum += row.Effect_Value[i];
    }
    return sum / 10.0;
}

// In an awake skill's slot of a hero; 0: nothing, or it does something else.
float StrengthOfAwakeSkill(const DevValue& hero, const DevValue& slot, SkillAddType type) {
    const int32_t learnt = slot["a_s_l"].Int();
    if (learnt == 0) return 0;
    const auto skill = Make<AwakeSkill>(hero["specId"].Int(), HeroSkillSpec::GetAwakeSkillId(learnt),
                                        HeroSkillSpec::GetAwakeSkillLv(learnt));
    return skill->IsSkillWork(type) ? skill->RankEffect : 0;
}

// The best awake skill of the heroes who guard the area. Their other skills, specialisation, talents and offices have
// no effect: the client leaves them out, too, as long as TowerDefence_HideHeroSwitch is on, which no server changes.
double OfGuards(const DevValue& lord, EnumHeroGuradArea area, SkillAddType type) {
    float best = 0;
    // Skills are compared across heroes and slots, and the strongest counts alone. Strengths are
    // fractions: 0.05 becomes 5 percent. An area that nobody guards gives 0.
    for (const DevValue& hero : lord["herolist"]) {
        if (EnumHeroGuradArea{hero["stationId"].Int()} != area) continue;
        for (const DevValue& slot : hero["awake_skills_info"])
            best = std::max(best, StrengthOfAwakeSkill(hero, slot, type));
    }
    return best * 100;
}

}  // namespace LordEffects
}  // namespace

double EffectOfLord(DevPlayer& player, GameEffect effect) {
    using namespace LordEffects;
    const DevValue& lord = std::as_const(player.Data);
    return OfWeather(lord, player.Now(), effect) + OfOffice(lord, effect) + OfTalents(lord, effect) +
           OfProfession(player, effect) + OfTowers(lord, effect) +
           TrainGiftPercent(player, static_cast<int32_t>(effect)) + EffectOfVip(player, effect) +
           OfGround(player, effect) + OfAlliance(player, effect);
}

std::map<GameEffect, double> BonusesOn(DevPlayer& player, AttributeType attribute, const DevValue& plane) {
    static const AttributeEffectMapper attributes;
    const DevValue& lord = std::as_const(player.Data);
    std::map<GameEffect, double> bonuses;
    // The kind of entry decides who is asked. Building effects are entered under their own number,
    // cast to GameEffect, and guards under None_Effect. Since values are added to their key,
    // entries that share one merge there and the sum in PercentOn stays right.
    for (const EffectContainer& each : *attributes.GetEffectContainerByAttrType(attribute)) {
        if (each.category == EffectCategory::kGameEffect)
            bonuses[each.gameEffect] +=
                EffectOn(player, each.gameEffect) + EffectOnItsTroops(player, plane, each.gameEffect);
        else if (each.category == EffectCategory::kBuildLevelEffect)
            bonuses[GameEffect(each.buildLevelEffect)] += LordEffects::OfBuildings(lord, each.buildLevelEffect);
        else if (each.category == EffectCategory::kGarrisonEffect)
            bonuses[GameEffect::None_Effect] += LordEffects::OfGuards(lord, each.garrisonArea, each.heroSkillEffect);
    }
    return bonuses;
}

double PercentOn(DevPlayer& player, AttributeType attribute, const DevValue& plane) {
    double sum = 0;
    for (const auto& [effect, percent] : BonusesOn(player, attribute, plane)) sum += percent;
    return sum;
}
