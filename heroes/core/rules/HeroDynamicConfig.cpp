/*
 * Answers questions about heroes and skills that the config tables don't answer directly. One pass
 * over the tables builds maps for unlock stars, rulers and related heroes, and most functions here
 * then do a single lookup with a default for unknown keys. The needs for a higher star are instead
 * read from their table row on each call.
 */
#include "heroes/core/rules/HeroDynamicConfig.h"

#include <unordered_map>

#include "city/items/ItemSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/BattleTables.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/HeroTables.h"
#include "engine/text/Parse.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "heroes/core/stock/HeroStockCards.h"

namespace {

// The relatives point into the rows of Hero_LinkConfig instead of copying them, so these lookups
// mustn't outlive the table's data.
struct HeroLookups {
    std::unordered_map<int32_t, int32_t> unlockStars;
    std::unordered_map<SkillClassType, SkillAddRuler> rulers;  // a class and its add type have one number
    std::unordered_map<int32_t, const std::vector<int32_t>*> relatives;
};

// The lowest star that has a skill unlocks it.
void AddUnlockStars(std::unordered_map<int32_t, int32_t>& unlockStars, int32_t rowId,
                    const std::vector<int32_t>& skills) {
    // The row's id holds both the hero and the star.
    const int32_t hero = HeroSkillSpec::GetHeroSpecIdBySkillConfigId(rowId);
    const int32_t star = HeroSkillSpec::GetHeroStarBySkillConfigId(rowId);
    for (int32_t skill : skills) {
        // A new key starts with this star; a known one keeps the lower, so rows can come in any
        // order: stars 3, 1, 2 leave 1.
        const auto [known, isNew] = unlockStars.try_emplace(HeroSkillSpec::GetUnlockStarKey(hero, skill), star);
        known->second = std::min(known->second, star);
    }
}

HeroLookups MakeHeroLookups() {
    HeroLookups made;
    for (const Hero_SkillConfigLine& row : Hero_SkillConfig::DataList()) {
        AddUnlockStars(made.unlockStars, row.Id, row.Rts_Skill_Id);
        AddUnlockStars(made.unlockStars, row.Id, row.Skill_Id);
    }
    // try_emplace keeps the first ruler of a class, so Skill_Base wins over Rtsskillstest and
    // swapping the loops could change rulers.
    for (const auto& row : Skill_BaseConfig::DataList()) made.rulers.try_emplace(row.Skill_Class, row.Desc_Ruler);
    for (const auto& row : RtsskillstestConfig::DataList()) made.rulers.try_emplace(row.Skill_Class, row.Desc_Ruler);
    // Each hero of a row leads to the whole row, himself included. If a hero is in two rows, the
    // later one counts.
    for (const Hero_LinkConfigLine& row : Hero_LinkConfig::DataList())
        for (int32_t hero : row.Heroes) made.relatives[hero] = &row.Heroes;
    return made;
}

const HeroLookups& Lookups() { return ConfigDb::Once<&MakeHeroLookups>(); }

template <class Map>
typename Map::mapped_type FoundOr(const Map& map, typename Map::key_type key, typename Map::mapped_type otherwise) {
    const auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}

}  // namespace

namespace HeroDynamicConfig {

// Builds the maps ahead of the first question; the result itself isn't needed.
void StaticLoad() { Lookups(); }

int32_t GetUnlockStarLevel(int32_t heroSpecId, int32_t skillId) {
    return FoundOr(Lookups().unlockStars, HeroSkillSpec::GetUnlockStarKey(heroSpecId, skillId), 0);
}

SkillAddRuler GetSkillAddRuler(SkillAddType type) {
    return FoundOr(Lookups().rulers, static_cast<SkillClassType>(type), SkillAddRuler::SkillAddRuler_No_Value);
}

SkillAddType GetSkillTypeBySkillClass(SkillClassType skillClass) {
    return Lookups().rulers.contains(skillClass) ? static_cast<SkillAddType>(skillClass) : SkillAddType::Type_Null;
}

// A hero without a link row still gets a set with himself in it, so callers needn't handle an
// empty one.
std::set<int32_t> GetRelativeHeroSet(int32_t specId) {
    const std::vector<int32_t>* group = FoundOr(Lookups().relatives, specId, nullptr);
    return group ? std::set(group->begin(), group->end()) : std::set{specId};
}

bool IsRelatedHeroes(int32_t specId, int32_t otherSpecId) {
    const std::vector<int32_t>* group = FoundOr(Lookups().relatives, specId, nullptr);
    return specId == otherSpecId || (group && std::ranges::count(*group, otherSpecId));
}

ItemPresenterInfoList GetConditionCfgForUpgradeStar(EnumHeroAttrType type, int32_t star) {
    ItemPresenterInfoList needs;
    // The row's id joins type and star: type 2 with star 5 is row 205. Without such a row the list
    // stays empty.
    const auto row = Hero_TypeConfig::GetDataById(static_cast<int32_t>(type) * 100 + star);
    if (!row) return needs;
    for (std::string_view entry : row->Evolve_Material) {
        // An entry is a material and its count, as in "7:20"; one without a count is skipped.
        const std::vector<std::string_view> parts = Split(entry, ':');
        if (parts.size() < 2) continue;
        const auto material = Make<HeroMaterialCardInfo>(std::string(parts[0]));
        material->Tag = NumberOrZero(parts[1]);  // stays when effects change the count
        material->Count.SetValue(material->Tag);
        needs.push_back(material);
    }
    // An id left at the end without a count is ignored: five numbers make two pairs.
    for (size_t i = 0; i + 1 < row->Item.size(); i += 2)  // each id is followed by its count
        if (ItemSpec::IsItemGoods(row->Item[i]))
            needs.push_back(RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOODS, row->Item[i + 1],
                                                                std::to_string(row->Item[i])));
    return needs;
}

}  // namespace HeroDynamicConfig
