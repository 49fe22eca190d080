/*
 * Works out a hero's strength in two forms: a single power number from the card's level, stars,
 * rank and skills, and the attributes of the hero's unit in real-time battles. The power needs the
 * constants that HeroPowerConstant::ParseFrom reads. HeroRTSAttr looks up speed and range once,
 * and health and damage again at each change of level.
 */
#include "heroes/core/rules/HeroPowerSpec.h"

#include "battle/units/config/RTSConfigProvider.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"

namespace {

// Adds Power times the rate of the skill's level, then scales the sum by the quality ratio;
// without a quality row the sum counts as 0.
float PowerOfSpecialisation(const HeroSkill& skills) {
    float power = 0;
    for (const Ref<SpecializedSkill>& skill : skills.GetSpecialSkill()) {
        const int32_t level = skill->SkillLv();
        if (level < 1) continue;
        const Specialized_SkillsConfigLine& row = *skill->Config;
        // Level 1 reads entry 0, so a level beyond the list has no rate and the skill adds
        // nothing.
        if (level > std::ssize(row.Power_Rate)) continue;
        power += static_cast<float>(row.Power) * static_cast<float>(row.Power_Rate[level - 1]);
    }
    return skills.SpecSkillQualityConfig ? power * skills.SpecSkillQualityConfig->Quality_Ratio : 0;
}

}  // namespace

void HeroPowerConstant::ParseFrom(const SFSObject& data) {
    // Empty data leaves the constants as they were.
    if (!data) return;
    K1 = data.EnsureGetUtfStringAsInt("k1", 0);
    K2 = data.EnsureGetUtfStringAsFloat("k2", 0);
    K5 = data.EnsureGetUtfStringAsFloat("k5", 0);
    K6 = data.EnsureGetUtfStringAsInt("k6", 0);
}

// In single precision, in this order and with the 0.05, as the server has it.
int32_t HeroPowerSpec::CaluatorHeroPower(const HeroCardInfo& hero) {
    const HeroPowerConstant& k = HeroSources::Heroes().HeroDataHandler.PowerConstant;
    // K2 and K5 are divisors below, so zero has to end here.
    if (!hero.Skill || hero.Config.IsUnknow || !hero.Config.StarConfig || k.K2 == 0 || k.K5 == 0) return 0;

    float skillPower = 0, rankEffects = 0;
    for (const Ref<NormalSkill>& skill : hero.Skill->GetNormalSkill()) {
        if (skill->IsLocked()) continue;
        skillPower += static_cast<float>(skill->Config->Power);
        rankEffects += skill->RankEffect;
    }
    int32_t awakePower = 0;
    for (const auto& [slot, skill] : hero.AwakeSkills)
        if (skill) awakePower += HeroAwakeSkillDataProvider::GetAwakeSkillPowerBySkillId(skill->Id, skill->Level);

    // With K1 = 5 and K2 = 50, a hero of level 10 with 3 stars has (50 + 10) * (3 + 5) / 50 = 9.6.
    const float growth = (k.K2 + static_cast<float>(hero.Level())) * static_cast<float>(hero.Star() + k.K1) / k.K2;
    // The rank effects are summed before they multiply: 10 and 20 with K5 = 100 give 1.3, not 1.1
    // * 1.2.
    const float basePower = (skillPower + static_cast<float>(hero.Config.MainConfig->Power)) * (rankEffects / k.K5 + 1);
    const int32_t rankPower = HeroRankSpec::RankLevel2RankStage(hero.RankLevel(), hero.RankExp()) * k.K6;
    // Truncated once, after the whole sum. Float addition depends on the grouping, so moving the
    // brackets can change the result by one.
    return Truncate32((growth * basePower + 0.05f) +
                      (PowerOfSpecialisation(*hero.Skill) + static_cast<float>(rankPower)) +
                      static_cast<float>(awakePower));
}

HeroRTSAttr::HeroRTSAttr(int32_t rtsUnitId, ArmyType type, int32_t heroLevel) : RTSUnitId(rtsUnitId), ArmType(type) {
    Speed.SetValue(RTSConfigProvider::GetUnitSpeed(std::to_string(rtsUnitId)));
    AttackRange.SetValue(RTSConfigProvider::GetWeaponRange(std::to_string(rtsUnitId)));
    OnHeroLevelChanaged(heroLevel);
}

// Call it whenever the hero's level changes, or health and damage keep the values of the former
// level.
void HeroRTSAttr::OnHeroLevelChanaged(int32_t heroLevel) {
    Blood.SetValue(RTSConfigProvider::GetHpByLevel(std::to_string(RTSUnitId), heroLevel));
    DamagePerSecond.SetValue(RTSConfigProvider::GetUnitDPS(std::to_string(RTSUnitId), heroLevel, /*addition=*/0));
}
