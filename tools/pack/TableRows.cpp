/*
 * Compares the rows of one config table with the fixed lists below and adds a problem for each
 * cell that doesn't fit. The entry point can be given any table: each of its three checks looks
 * for the table's name and does nothing if it isn't listed, so a renamed table silently goes
 * unchecked. The rows are only read and the checks share no state, so their order changes just the
 * order of the problems.
 */
#include "tools/pack/TableRows.h"

#include <algorithm>

#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

// ---- lists ----

// Lists in several columns that describe the same entries, one property in each.
struct Parallel {
    const char* table;
    std::vector<const char*> columns;
    char separator = ';';  // of texts
};
// One table can stand here more than once, as OfficeConfig does: its Tips go with Param and its
// Para1 with Para2, but the two pairs may differ in length.
const Parallel parallels[] = {
    {"Building_Level_EffectConfig", {"Level", "Effect", "Effect_Value"}},
    {"Hero_OfficeConfig", {"Effect", "Star", "Base_Value", "Growth_Value", "Power", "Level_Growth"}},
    {"KitsunaConfig", {"Effect", "Star", "Base_Value", "Growth_Value", "Power", "Level_Growth"}},
    {"Kitsuna_1Config", {"Effect", "Star", "Base_Value", "Growth_Value", "Power", "Level_Growth"}},
    {"Kitsuna_2Config", {"Effect", "Star", "Base_Value", "Growth_Value", "Power", "Level_Growth"}},
    {"OfficeConfig", {"Tips", "Param"}},
    {"OfficeConfig", {"Para1", "Para2"}},
    {"Plane_UpstarConfig", {"Effect", "Value"}},
    {"Air_Force_Equip_SerieConfig", {"Num", "Effect"}, '|'},
    {"Special_Train_ArmsConfig", {"Goods", "Special_Arm_Id"}, '|'},
};

// A cell that is a JSON list is counted by its items and ignores the separator; anything else is
// counted as text, so with ';' the cell 10;20;30 has 3 entries.
size_t CountOf(const JsonValue& cell, char separator) {
    return cell.GetKind() == JsonValue::Kind::List ? cell.Items().size() : Split(cell.ToText(), separator).size();
}

void CheckLengths(const TableText::Row& row, const Parallel& lists, std::vector<ContentProblem>& problems) {
    // The first column is the measure, so if it is the wrong one, the others are reported. With 3
    // levels, 3 effects and 2 values, only Effect_Value is.
    const char* first = lists.columns[0];
    const size_t length = CountOf(row.cells[first], lists.separator);
    for (const char* column : lists.columns)
        if (CountOf(row.cells[column], lists.separator) != length)
            row.Complain(column, Format("is not as long as {0}", first), problems);
}

void CheckParallels(const TableText& table, std::vector<ContentProblem>& problems) {
    for (const Parallel& each : parallels) {
        if (std::string_view(each.table) != table.table->name) continue;
        for (const TableText::Row& row : table.rows) CheckLengths(row, each, problems);
    }
}

// ---- ids ----

// Tables that are read by row number: the ids count up from the first one.
struct Numbered {
    const char* table;
    int64_t first;
};
constexpr Numbered numbered[] = {
    {"Unit_UpgradeConfig", 1}, {"Unit_DevelopConfig", 1},    {"Toy_Adventure_ArmyConfig", 1},
    {"VipConfig", 7000},       {"VipnewConfig", 7000},       {"Hero_LevelConfig", 1},
    {"Hero_StarConfig", 1},    {"Hero_Rank_LevelConfig", 1}, {"Gve_Mainlv_NeedConfig", 1},
};

void CheckNumbers(const TableText& table, std::vector<ContentProblem>& problems) {
    for (const Numbered& each : numbered) {
        if (std::string_view(each.table) != table.table->name) continue;
        int64_t id = each.first;
        for (const TableText::Row& row : table.rows) {
            if (row.cells["Id"].ToLong() != id)
                row.Complain("Id", Format("{0} is wanted here: rows are found by their place", id), problems);
            // Goes up even after a wrong row, as the place decides: for the ids 1, 2, 4, 5 the
            // third row should have 3 and the fourth 4, so both are reported.
            ++id;
        }
    }
}

// An event's panel has the id 57000 + its type. Where the client uses that id for something else (calendar entries that
// aren't events, the super lord's panel), it is 59000 + the type. Two panels have ids of their own.
int64_t PanelIdOf(int64_t type) {
    constexpr int64_t superLord = 1, monthSignIn = 1003;
    constexpr int64_t taken[] = {101, 141, 168, 169, 170, 171, 172, 174, 175, 178, 187};
    if (type == superLord) return 57101;
    if (type == monthSignIn) return 1003;
    // Type 100 gives 57100, but 101 must give 59101, because 57000 + 101 is the id that the super
    // lord's type 1 already has.
    return (std::ranges::count(taken, type) ? 59000 : 57000) + type;
}

void CheckPanelIds(const TableText& table, std::vector<ContentProblem>& problems) {
    if (std::string_view(table.table->name) != "Activity_PanelConfig") return;
    for (const TableText::Row& row : table.rows)
        if (const int64_t id = PanelIdOf(row.cells["Type"].ToLong()); row.cells["Id"].ToLong() != id)
            row.Complain("Id", Format("the panel of this type is {0}", id), problems);
}

}  // namespace

void CheckRows(const TableText& table, std::vector<ContentProblem>& problems) {
    CheckParallels(table, problems);
    CheckNumbers(table, problems);
    CheckPanelIds(table, problems);
}
