/*
 * Turns table rows and server data into weapons, their effects and what recycling them returns.
 * The constructor takes what the table row fixes; ParseFrom then adds what the server knows and
 * derives the level cap and the base effect from it. RecycleReturn builds on the level row found
 * by that step, so it has no result before a level was parsed. Missing rows mostly give empty or
 * zero results, while an unknown type makes IndexOf throw.
 */
#include "city/troops/weapons/TroopsWeaponModel.h"

#include <cmath>

#include "app/localization/Lang.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"

// Each picture of slots is one string of 3 x 6 characters with eight marks; the n-th mark is part
// n. In "xx...x" the sixth place is therefore part 3. The order of the rows is also that of the
// handbook's tabs and of the weapon pages.
std::span<const TroopsWeaponDefines::TypeLook, 4> TroopsWeaponDefines::Types() {
    using enum EnumTroopsWeaponType;
    // clang-format off
    static constexpr TypeLook types[] = {
        {Tank,      "103660",              "tank",      "xx...x" ".....x" "x.x.xx"},  // "Vehicles"
        {Solider,   "unit_name_117100",    "soldiers",  "x.x..x" ".....x" "x..xxx"},  // "Commandos"
        {Aircraft,  "arms_special_forces", "aircraft",  "xx...x" "x....x" "x...xx"},
        {Artillery, "arms_artillery",      "artillery", "xxx..x" "x....." "x...xx"},
    };
    // clang-format on
    return types;
}

int32_t TroopsWeaponDefines::IndexOf(EnumTroopsWeaponType type) {
    const auto found = std::ranges::find(Types(), type, &TypeLook::Type);
    if (found == Types().end()) throw std::out_of_range("weapon type " + EnumText(type));
    return static_cast<int32_t>(found - Types().begin());
}

// An id without a table row keeps its id and value but has no effect and the default colour green.
// So the colour alone doesn't tell whether an effect is known.
TroopsWeaponEffect::TroopsWeaponEffect(int32_t id, double value) : Id(id), EffectValue(value) {
    const auto row = Random_PoolConfig::GetDataById(id);
    if (!row) return;
    EffectId = static_cast<GameEffect>(row->Effect);
    Color = static_cast<EnumTroopsWeaponColor>(row->Color);
    Max = value >= row->Value_Max;
}

TroopsWeaponSuitEffect::TroopsWeaponSuitEffect(const SuitConfigLine& row) : ConfigLine(row) {
    for (const Unit_DevelopConfigLine& color : Unit_DevelopConfig::DataList())
        EffectValues.push_back(row.Base_Value * static_cast<float>(color.Suit_Effect_Ratio));
}

float TroopsWeaponSuitEffect::ValueOf(EnumTroopsWeaponColor color) const {
    // Colours count from 1 and the values from 0: orange (4) is at index 3. For no colour the
    // unsigned subtraction wraps round to a huge index, which fails the check and gives 0.
    const size_t index = static_cast<size_t>(color) - 1;
    return index < EffectValues.size() ? EffectValues[index] : 0;
}

TroopsWeaponModel::TroopsWeaponModel(Ptr<const UnitConfigLine> row) : ConfigLine(row) {
    if (!row) return;
    Id = row->Id;
    Category = EnumItemPresenterCategory::TroopsWeapon;
    RewardType = EnumRewardType::R_TroopsWeapon;
    Count.SetValue(1);
    WeaponColor = static_cast<EnumTroopsWeaponColor>(row->Color);
    SetIcon(std::string(row->Icon));
}

void TroopsWeaponModel::ParseFrom(const SFSObject& data) {
    data.Take("uuid", Uuid).Take("level", Lv).Take("color", WeaponColor).Take("c_n", CostNum);
    // The derived values are only renewed if their source is in the data. The level must have been
    // taken before, as UpdateBaseEffect reads it.
    if (data.ContainsKey("level")) UpdateBaseEffect();
    if (data.ContainsKey("color")) MaxLv = GetMaxLvByColor(WeaponColor);
    if (data.ContainsKey("status")) Equip = data.EnsureGetInt("status") > 0;
    if (const SFSObject rolled = data.GetSFSObject("attr")) {
        // The server's list replaces the old one as a whole, so an effect that was moved away
        // doesn't linger. Keys that aren't numbers are skipped.
        RandomEffect.Clear();
        for (const SFSValue& each : rolled)
            if (const auto id = ParseNumber<int32_t>(each.Key())) RandomEffect.Set(*id, {*id, each.ToDouble()});
    }
}

// Rows count from 0 and levels from 1: at level 9 the weapon's own row is at index 8 and the next
// level's at 9. Ratio is set even without a ConfigLine, since RecycleReturn needs only Ratio.
void TroopsWeaponModel::UpdateBaseEffect() {
    const auto next = Unit_UpgradeConfig::LineAt(Lv);
    Ratio = Unit_UpgradeConfig::LineAt(Lv - 1);
    if (!ConfigLine) return;
    if (Ratio) ConstEffectValue = ConfigLine->Base_Value * static_cast<float>(Ratio->Unit_Ratio);
    if (next) NextConstEffectValue = ConfigLine->Base_Value * static_cast<float>(next->Unit_Ratio);
}

std::string TroopsWeaponModel::Name() const { return ConfigLine ? Lang::GetString(ConfigLine->Name) : ""; }

// There is no upper limit: orange gives 5, which the enum doesn't name, so callers have to rule
// out orange.
EnumTroopsWeaponColor TroopsWeaponModel::NextColor() const {
    return static_cast<EnumTroopsWeaponColor>(static_cast<int32_t>(WeaponColor) + 1);
}

int32_t TroopsWeaponModel::GetMaxLvByColor(EnumTroopsWeaponColor color) {
    const auto row = Unit_DevelopConfig::GetDataById(static_cast<int32_t>(color));
    return row ? row->Max_Level : 0;
}

// Only the first item of the level's row counts, and the colour adds to it only where it lists the
// same item. A blue weapon with 100 spent and 20 for its colour gives 60 + 20 = 80. With nothing
// spent, the amount listed for the level is used.
std::optional<TroopsWeaponGoods> TroopsWeaponModel::RecycleReturn(std::optional<int32_t> forLevel) const {
    const auto level = ParsePairs(Ratio ? Ratio->Return_Item : "");
    if (level.empty()) return {};
    const auto [itemId, listed] = level.front();
    int32_t forColor = 0;
    if (const auto color = Unit_DevelopConfig::LineAt(static_cast<int32_t>(WeaponColor) - 1))
        for (const auto& [id, count] : ParsePairs(color->Return_Item))
            if (id == itemId) forColor = count;
    const int32_t ofSpent = Truncate32(std::floor(static_cast<float>(CostNum) * RecycleRadio));
    return TroopsWeaponGoods{itemId, forColor + forLevel.value_or(CostNum != 0 ? ofSpent : listed)};
}
