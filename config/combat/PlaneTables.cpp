/*
 * Answers questions about planes, their stars, boards and equipment from the rows of the config
 * tables. The OnLoaded methods parse effect texts into dictionaries, and the getters for
 * descriptions, tiers and counts read those, so they give nothing until OnLoaded has run. Lookups
 * by plane, board or series go through AllBy and then pick a row by level or star. Missing rows
 * end as null, 0 or an empty result, depending on the return type.
 */
#include "config/combat/PlaneTables.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingUtils.h"
#include "effects/GameEffectSpec.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"

namespace {

// If an effect has several values, the last one is used.
template <class T>
OrderedMap<GameEffect, float> ToEffects(const std::vector<std::pair<int32_t, T>>& pairs) {
    OrderedMap<GameEffect, float> effects;
    for (const auto& [effect, value] : pairs) effects[static_cast<GameEffect>(effect)] = static_cast<float>(value);
    return effects;
}

}  // namespace

std::string Air_Force_PlaneConfigLine::GetSkinName() const { return BuildingUtils::GetPlaneSkin(Id); }
std::string Air_Force_PlaneConfigLine::GetSkinPrefabName() const { return BuildingUtils::GetPlaneSkinPrefab(Id); }

std::vector<int32_t> Air_Force_PlaneConfigLine::GetAllSkills() const {
    // A copy, so that appending the defensive skills leaves the shared row unchanged.
    std::vector<int32_t> skills = Active_Skills;
    skills.insert(skills.end(), Defensive_Skills.begin(), Defensive_Skills.end());
    return skills;
}

namespace {

// If a level has several rows, the last one is used.
Ptr<const Plane_UpgradeConfigLine> FindLevel(int32_t planeId, int32_t level) {
    Ptr<const Plane_UpgradeConfigLine> found;
    for (const Plane_UpgradeConfigLine* row : Plane_UpgradeConfig::AllBy<&Plane_UpgradeConfigLine::Plane_Id>(planeId))
        if (row->Level == level) found = row;
    return found;
}

}  // namespace

int32_t Plane_UpgradeConfig::GetAirplanePowerByLevel(int32_t planeId, int32_t level) {
    auto row = FindLevel(planeId, level);
    return row ? row->Power : 0;
}

int32_t Plane_UpgradeConfig::GetAirplaneExpByLevel(int32_t planeId, int32_t level) {
    auto row = FindLevel(planeId, level);
    return row ? row->Exp : 0;
}

int32_t Plane_UpstarConfigLine::TryGetEffectValue(int32_t effectId) const {
    // A missing effect gives the index Effect.size(), which the next line turns into 0. Value is
    // checked separately because it may be shorter than Effect.
    const size_t index = std::ranges::find(Effect, effectId) - Effect.begin();
    return index < Effect.size() && index < Value.size() ? Value[index] : 0;
}

void Plane_UpstarConfigLine::SumAttributeByEachLevel(PlaneAttributeInfo& info, int32_t currentLevel) const {
    constexpr int32_t levelsOfAStar = 10;
    // With Max_Lv 20 the star covers the steps from 10 to 20: level 13 gives 3, level 5 is clamped
    // to 0 and level 25 to 10.
    const int32_t levels = std::clamp(currentLevel - (Max_Lv - levelsOfAStar), 0, levelsOfAStar);
    info.Attack += levels * Per_Atk;
    info.Defense += levels * Per_Def;
    info.Speed += levels * Per_Speed;
}

void Plane_UpstarConfig::SumPerValues(PlaneAttributeInfo& info, int32_t planeId, int32_t level) {
    // Each star adds its own share. With Max_Lv 10, 20 and 30, level 23 counts 10 + 10 + 3 levels.
    // The sums are added to what info already holds, and Atk, Def and Speed of the rows aren't
    // included.
    for (const Line* row : GetLineListByPlaneId(planeId)) row->SumAttributeByEachLevel(info, level);
}

Ptr<const Plane_UpstarConfigLine> Plane_UpstarConfig::GetLineDataByIDAndStar(int32_t planeId, int32_t star) {
    for (const Line* row : GetLineListByPlaneId(planeId))
        if (row->Star == star) return row;
    return nullptr;
}

Ptr<const Tetris_BoardConfigLine> Tetris_BoardConfig::GetDataByPlane(int32_t boardId, int32_t star) {
    for (const Line* row : AllBy<&Line::Board_Id>(boardId))
        if (row->Star == star) return row;
    return nullptr;
}

void Tetris_MaterialConfigLine::OnLoaded() { EffectDict = ToEffects(ParsePairs<float>(Effect)); }

std::string Tetris_MaterialConfigLine::GetEffectDesc() const {
    std::string lines;
    for (const auto& [effect, value] : EffectDict) {
        if (!lines.empty()) lines += '\n';
        // Negative values bring their own minus sign, so only the others get a plus: 5 becomes
        // +5.00%.
        lines += Format("{0}{1}{2:F2}%", GameEffectSpec::EffectName(effect), value < 0 ? "" : "+", value);
    }
    return lines;
}

void Air_Force_Equip_2ConfigLine::OnLoaded() { EffectDict = ToEffects(ParsePairs<float>(Effect)); }

namespace {

int32_t FindMaxStrengthenLevel() {
    // Stays -1 if the table has no rows.
    int32_t level = -1;
    for (const Air_Force_Equip_2ConfigLine& row : Air_Force_Equip_2Config::DataList())
        level = std::max(level, row.Strengthen_Maxlv);
    return level;
}

}  // namespace

int32_t Air_Force_Equip_2Config::GetEquipMaxStrengthenLevel() { return ConfigDb::Once<&FindMaxStrengthenLevel>(); }

int32_t Air_Force_Equip_2ConfigLine::GetMaxStrengthenLevel() const {
    // The switch goes first, so it overrides even a piece's own Strengthen_Maxlv.
    if (Tuning().Switch.ClientSwitches.EquipRefineSwitch)
        return Air_Force_Equip_Strengthen_BreakthroughConfig::GetRefineStrengthenMaxLevel();
    return Strengthen_Maxlv > 0 ? Strengthen_Maxlv : Air_Force_Equip_2Config::GetEquipMaxStrengthenLevel();
}

std::span<const Air_Force_Equip_2ConfigLine* const> Air_Force_Equip_2Config::GetLineListBySerie(
    std::string_view serie) {
    // Pieces without a series have an empty Serie, and would otherwise be returned as if they
    // formed one.
    if (serie.empty()) return {};
    return AllBy<&Line::Serie>(serie);
}

int32_t Air_Force_Equip_Strengthen_BreakthroughConfig::GetRefineStrengthenMaxLevel() {
    constexpr int32_t lowestCap = 80;  // whatever the table says
    int32_t cap = lowestCap;
    for (const Line& row : DataList()) cap = std::max(cap, row.Max_Level);
    return cap;
}

void Air_Force_Equip_SerieConfigLine::OnLoaded() {
    const std::vector<std::string_view> nums = Split(Num, '|'), groups = Split(Effect, '|');
    // Tiers and effect groups are matched by position. A number that can't be parsed is skipped
    // together with its group, so later tiers keep theirs.
    for (size_t i = 0; i < nums.size(); ++i) {
        const auto num = ParseNumber<int32_t>(nums[i]);
        if (!num) continue;
        // Must come before the assignment below, which inserts the key. A repeated number is thus
        // listed once, while its effects are replaced by the later group.
        if (!NumToEffectDict.contains(*num)) NeedEquipNum.push_back(*num);
        // Tiers without a group get no effects: 2|4|6 with two groups leaves 6 empty. Pairs are
        // split at commas here because | already separates the tiers.
        NumToEffectDict[*num] = ToEffects(ParsePairs(i < groups.size() ? groups[i] : "", ','));
    }
}

int32_t Air_Force_Equip_SerieConfigLine::GetEffectNeedCount() const {
    size_t count = 0;
    // An effect that occurs in two tiers counts twice.
    for (const auto& [num, effects] : NumToEffectDict) count += effects.Count();
    return static_cast<int32_t>(count);
}

std::map<GameEffect, float> Air_Force_Equip_SerieConfigLine::GetEffectDictByNum(int32_t num) const {
    // There is no fallback to a lower tier: with tiers 2 and 4, asking for 5 gives nothing.
    const auto tier = NumToEffectDict.find(num);
    if (tier == NumToEffectDict.end()) return {};
    return {tier->second.begin(), tier->second.end()};
}

std::optional<std::pair<GameEffect, float>> Air_Force_Equip_SerieConfigLine::GetSpecialEffect() const {
    const auto pairs = ParsePairs(Special_Effect);
    if (pairs.empty()) return {};
    // Further pairs are ignored.
    return std::pair(static_cast<GameEffect>(pairs[0].first), static_cast<float>(pairs[0].second));
}
