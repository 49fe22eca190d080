/*
 * Answers questions about the VIP tables: which level some points reach, what a level grants, and
 * how a privilege's value is written. VipConfigPack picks the old or the new table at each call,
 * and VipSpec's lookups go through it. Privileges are found by name: a key is respelled as a
 * column name, and the value is read from the row at that column's offset.
 */
#include "progression/vip/VipSpec.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

// ---- the table in use ----

bool VipConfigPack::IsNew() {
    // May be asked before the systems exist; until the player's data is there, the old table
    // applies.
    const Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    return player && player->DataConfig.Switch.ItemSwitch.VipNewSwitch;
}

const std::vector<VipConfigPackLine>& VipConfigPack::DataList() {
    // Rows and ids belong to the table in use at that moment, so don't keep them across a change
    // of the switch.
    return IsNew() ? VipnewConfig::DataList() : VipConfig::DataList();
}

Ptr<const VipConfigPackLine> VipConfigPack::GetDataById(int32_t id) {
    return IsNew() ? VipnewConfig::GetDataById(id) : VipConfig::GetDataById(id);
}

// ---- levels ----

int32_t VipSpec::GetVipLevel(int64_t vipPoints, const std::vector<VipConfigPackLine>& levels) {
    // Needs rows in ascending order of points. The index of the first row beyond the points equals
    // the number of levels reached: with thresholds 0, 100 and 300, 150 points stop at index 2,
    // which is level 2. Exactly 300 finds no such row and gives the last level, 3. An empty table
    // gives 1.
    const auto above = std::ranges::find_if(levels, [=](const auto& level) { return level.Point > vipPoints; });
    return above == levels.end() ? std::max<int32_t>(1, levels.size()) : above - levels.begin();
}

int32_t VipSpec::GetVipNextLevel(int32_t level) {
    // The last level is its own next one.
    return std::min<int32_t>(level + 1, VipConfigPack::DataList().size());
}

int64_t VipSpec::GetVipLevelPoints(int32_t level) {
    const auto& levels = VipConfigPack::DataList();
    // Level 1 and levels outside the table yield 1 instead of a row's points.
    return level > 1 && level <= std::ssize(levels) ? levels[level - 1].Point : 1;
}

// ---- what they grant ----

OrderedMap<std::string, VipActiveInfo> VipSpec::GetVipActiveInfoDict(int32_t levelIndex) {
    // The index starts at 0 for level 1. Each entry points into the privilege table instead of
    // copying its line.
    OrderedMap<std::string, VipActiveInfo> granted;
    if (levelIndex < 0) return granted;
    for (const VipconfigConfigLine& privilege : VipconfigConfig::DataList()) {
        if (privilege.Name == "lightningStrike") continue;  // never granted (VipDataProvider)
        const int32_t value = GetVipItemValue(VipConfigPack::FirstId + levelIndex, privilege.Name);
        if (value > 0) granted.Set(std::string(privilege.Name), {&privilege, value});
    }
    return granted;
}

int32_t VipSpec::GetVipItemValue(int32_t id, std::string_view key) {
    const Ptr<const VipConfigPackLine> row = VipConfigPack::GetDataById(id);
    // Has to be the same table as the row's, since the offset below comes from its columns.
    const TableInfo table = VipConfigPack::IsNew() ? VipnewConfig::Info() : VipConfig::Info();
    const Column* column = FindColumn(table.columns, GetFirstUpper(key));
    // The check of the cell's type guards the raw read below: a column of text or of another width
    // would be misread as an int32. Unknown keys and missing rows count as 0, which means not
    // granted.
    if (!row || !column || column->cell != Cell::Int32) return 0;
    return *reinterpret_cast<const int32_t*>(reinterpret_cast<const char*>(row.Raw()) + column->offset);
}

namespace {

// A word in capitals stays as it is.
void Capitalize(std::span<char> word) {
    const auto isLower = [](char c) { return c >= 'a' && c <= 'z'; };
    const auto isUpper = [](char c) { return c >= 'A' && c <= 'Z'; };
    constexpr char toLower = 'a' - 'A';
    // Also returns for an empty word, so front() below is never called on one. A word of digits,
    // like the "5" in "Supervip_5", ends here too.
    if (std::ranges::none_of(word, isLower)) return;
    for (char& c : word)
        if (isUpper(c)) c += toLower;
    if (isLower(word.front())) word.front() -= toLower;
}

}  // namespace

// Each run of letters and digits is a word of its own. "tech_speedup" becomes "Tech_Speedup", and
// "lightningStrike" becomes "Lightningstrike", as capitals inside a mixed word are lowered.
std::string VipSpec::GetFirstUpper(std::string_view key) {
    const auto isPartOfWord = [](char c) { return IsLetter(c) || IsDigit(c); };
    std::string name(key);
    auto word = name.begin();
    while (word != name.end()) {
        const auto end = std::find_if_not(word, name.end(), isPartOfWord);
        Capitalize({word, end});
        word = std::find_if(end, name.end(), isPartOfWord);
    }
    return name;
}

namespace {

enum class PrivilegeForm { Percent, Amount, Minutes, Granted, Price };

// Compares the key as the table spells it, before GetFirstUpper. One that isn't listed here is
// shown as a percentage, so a new privilege of another kind must be added.
PrivilegeForm FormOf(std::string_view key) {
    const auto isOneOf = [key](std::initializer_list<std::string_view> keys) { return std::ranges::count(keys, key); };
    if (isOneOf({"troop", "herobag", "vipmv", "add_duel_count", "goods_compose_gold_reduce", "hammer_reduce",
                 "ladder_life", "ladder_reward", "dianfengzhizhan_pointe", "Supervip_5", "Supervip_7", "Supervip_8",
                 "Supervip_9", "dianfengzhizhan_price"}))
        return PrivilegeForm::Amount;
    if (isOneOf({"speedup", "tech_speedup"})) return PrivilegeForm::Minutes;
    if (isOneOf({"gift", "lightningStrike", "lightningStrike1", "lightningStrike2", "lightningStrike3", "quickFire",
                 "quickCompose", "free_cross_server_kill", "unnotice_cross_server", "Supervip_4", "quickrank",
                 "building_queue", "science_queue"}))
        return PrivilegeForm::Granted;
    return key == "store_discount" ? PrivilegeForm::Price : PrivilegeForm::Percent;
}

}  // namespace

std::string VipSpec::GetVipItemValueStr(std::string_view key, int32_t value) {
    const std::string number = std::to_string(value);
    switch (FormOf(key)) {
        case PrivilegeForm::Amount: return "+" + number;
        case PrivilegeForm::Minutes: return number + Lang::GetString(Lang::Minutes);
        case PrivilegeForm::Granted: return Lang::GetString(value != 0 ? "artsmonster_open" : "w10039");  // "Yes", "No"
        // A stored 80 is shown as "-20%".
        case PrivilegeForm::Price: return "-" + std::to_string(100 - value) + "%";  // stored is what he still pays
        case PrivilegeForm::Percent: break;
    }
    return "+" + number + "%";
}
