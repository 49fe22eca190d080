#pragma once
// An office. The stars of its heroes activate its effects; their levels and the office's own level raise them. Certain
// combinations of heroes add more effects.

#include <set>

#include "config/combat/HeroSkillTables.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/SkillValues.h"

struct OfficerEffectConfig {
    OfficeEffect EffectId{};
    int32_t Star = 0;                                         // total of stars needed for the effect
    int32_t BaseValue = 0, GrowthValue = 0, LevelGrowth = 0;  // ten-thousandths

    float GetConfigEffectValue(int32_t avgLevel, int32_t level) const;
};
using OfficerEffects = std::vector<OfficerEffectConfig>;

// An effect as it is shown.
struct HeroOfficeEffectValue : HeroEffectValue {
    HeroOfficeEffectValue(const OfficerEffectConfig& effect, float value, bool isActive);

    OfficeEffect EffectId;
    bool IsActived;
    int32_t ActivedStar;
};
using OfficeEffectValues = std::vector<HeroOfficeEffectValue>;

// Groups of heroes: any complete one gives the effects. Forms of one hero count as the same hero.
struct OfficerHeroCombination {
    OfficerHeroCombination() = default;
    explicit OfficerHeroCombination(const KitsunaConfigLine& row);

    std::vector<std::vector<int32_t>> Groups;
    OfficerEffects Effects;

    bool IsActivedCombinationEffect(const HeroCards& seated) const;  // they are a whole group, and nobody else
    int32_t GetMaxTotalStarInCombination(const HeroCards& seated) const;
    std::set<int32_t> GetRecommendHeroSpecIdSet() const;
    // For each place of each group: the hero seated there, else one whom the player has, else a placeholder card.
    std::vector<HeroCards> GetRecommendCombinationConfigList(const HeroCards& seated) const;
};

class HeroOfficer : public Counted {
public:
    explicit HeroOfficer(const Hero_OfficeConfigLine& config);

    const Hero_OfficeConfigLine* const Config;
    OfficerHeroCombination HeroCombinationConfig;
    int32_t Level = 0;
    Subject<bool> SubjectRefresh;  // its heroes changed; always true

    std::string Name() const;
    std::string Icon() const;
    bool IsUnLocked() const;

    // ---- levels ----
    void AddLevelConfig(const Hero_Office_LevelConfigLine& row) { mLevelCost[row.Level] = row.Level_Up_Need_Grory; }
    int32_t MaxLevel() const { return static_cast<int32_t>(mLevelCost.size()); }
    bool IsMaxLevel() const { return Level >= MaxLevel(); }
    int32_t GetNextLevelCost() const;  // glory, after effects

    // ---- seats. They change through HeroCardInfo::SetOfficer ----
    const HeroCards& GenHeroOfficeList() const { return mHeroes; }  // who sits there
    void AddHero2Officer(Ptr<HeroCardInfo> hero);
    void RemoveHeroFromOfficer(const std::string& heroUuid);
    int32_t MaxStar() const { return Config->Star.empty() ? 0 : Config->Star.back(); }
    int32_t CurrentTotalStar() const;
    int32_t AverageLevel() const;
    int32_t GetTotalStarInCombination() const { return HeroCombinationConfig.GetMaxTotalStarInCombination(mHeroes); }
    bool IsActivedCombinationEffect() const { return HeroCombinationConfig.IsActivedCombinationEffect(mHeroes); }

    // ---- effects, including what guards add. At the highest level all values of the next level are 0 ----
    float GetWorkEffectValue(OfficeEffect effect) const;
    float GetBaseEffectValue(OfficeEffect effect) const;  // its parts, without guards
    float GetCombinationEffectValue(OfficeEffect effect) const;
    OfficeEffectValues GetBaseEffectList() const {
        return EffectsToShow(mBaseEffects, CurrentTotalStar(), /*isNext=*/false);
    }
    OfficeEffectValues GetNextBaseEffectList() const {
        return EffectsToShow(mBaseEffects, CurrentTotalStar(), /*isNext=*/true);
    }
    OfficeEffectValues GetCombinationEffectList() const { return CombinationToShow(/*isNext=*/false); }
    OfficeEffectValues GetNextCombinationEffectList() const { return CombinationToShow(/*isNext=*/true); }
    OfficeEffectValues GetAllActiviedEffectList() const { return ActiveEffects(/*isNext=*/false); }
    OfficeEffectValues GetNextAllActiviedEffectList() const { return ActiveEffects(/*isNext=*/true); }

private:
    float WithGuards(OfficeEffect effect, float value) const;
    OfficeEffectValues EffectsToShow(const OfficerEffects& effects, int32_t stars, bool isNext) const;
    OfficeEffectValues CombinationToShow(bool isNext) const;
    OfficeEffectValues ActiveEffects(bool isNext) const;

    OfficerEffects mBaseEffects;
    std::map<int32_t, int32_t> mLevelCost;
    HeroCards mHeroes;
};

namespace HeroOfficerSpec {
std::string GetOfficerName(EnumOfficer office);
std::string GetOfficerIcon(EnumOfficer office);
std::string GetOfficerStatusIcon(EnumOfficer office);
std::string GetOfficerNameWithLevel(const HeroOfficer& office);
std::string GetOfficerLevel(const HeroOfficer& office);
std::string GetOfficeEffectName(OfficeEffect effect);
const char* GetOfficeEffectIcon(OfficeEffect effect);
}  // namespace HeroOfficerSpec
