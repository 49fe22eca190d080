#include "tools/pack/TableReferences.h"

#include <cstring>
#include <functional>
#include <map>

#include "config/CompiledTables.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

// What a column holds, written as its cells are: "GoodsConfig;n|" is item;count|item;count, "text" one localization
// key.
//
//   a table's name    an id of the table
//   text              a localization key
//   HeroName_{0}      makes a localization key
//   n                 a number
//   any               anything
//
// In a list of numbers the words follow each other: "GoodsConfig;n" is [item, count, item, count]. 0 and empty cells
// name nothing. For a table with a line of its own, the line for all ("*") doesn't count.
struct Reference {
    const char* table;
    const char* column;
    const char* form;
    bool once = false;  // no two entries of a list have the same first word
};
constexpr Reference references[] = {
    {"*", "Name", "text"},
    {"*", "Desc", "text"},
    {"*", "Des", "text"},
    {"*", "Desc2", "text"},
    {"*", "Description", "text"},
    {"*", "Content", "text"},
    {"*", "Title", "text"},

    {"Language_InfoConfig", "Name", "any"},
    {"Language_InfoConfig", "Code", "text"},
    {"LanguageConfig", "Lang_Id", "text"},
    {"MaterialConfig", "Name", "any"},
    {"Holiday_Scene_SkinConfig", "Name", "any"},
    {"Holiday_Scene_SkinConfig", "Iconname", "text"},
    {"Holiday_Activity_SkinConfig", "Title", "any"},
    {"Holiday_Activity_SkinConfig", "Des", "any"},

    // the city
    {"BuildingConfig", "Destip", "text"},
    {"BuildingConfig", "Building", "BuildingConfig;n"},
    {"BuildingConfig", "Item", "GoodsConfig;n"},
    {"BuildingConfig", "Level_Control", "n;n"},
    {"BuildingConfig", "Open_Arms", "n;ArmsConfig"},
    {"BuildingConfig", "Produce_Item", "Building_ProducerConfig;"},
    {"Building_Level_EffectConfig", "Id", "BuildingConfig"},
    {"Building_Level_EffectConfig", "Effect", "Game_EffectConfig"},
    {"Building_ProducerConfig", "Item_Id", "GoodsConfig"},
    {"PositionConfig", "Building", "BuildingConfig"},
    {"Position_UnlockConfig", "Position", "PositionConfig"},
    {"Need_Buy_TilesConfig", "Position", "n;"},

    // items
    {"GoodsConfig", "Target_Id", "GoodsConfig"},
    {"GoodsConfig", "mSales", "n;n|"},
    {"GoodsConfig", "Status", "StatusConfig"},
    {"Sell_ItemConfig", "Id", "GoodsConfig"},
    {"Sell_ItemConfig", "Target_Id", "GoodsConfig"},
    {"Approach_Of_Achieving_GotoConfig", "Building", "BuildingConfig"},
    {"StatusConfig", "Goodid", "GoodsConfig"},
    {"StatusConfig", "Effectid", "Game_EffectConfig"},

    // presentation
    {"Game_EffectConfig", "Name_With_Value", "text"},
    {"Game_EffectConfig", "Short", "text"},
    {"Cloud_TipsConfig", "Tips", "text"},
    {"VipConfig", "Effect", "Game_EffectConfig;n|"},
    {"VipnewConfig", "Effect", "Game_EffectConfig;n|"},
    {"VipconfigConfig", "Name", "any"},
    {"VipconfigConfig", "Text", "text"},
    {"WeekcardConfig", "Titlename", "text"},
    {"WeekcardConfig", "Subtitlename", "text"},
    {"Activity_PanelConfig", "Desc_Info", "text"},
    {"Activity_PanelConfig", "Show_Desc", "text"},
    {"Activity_PanelConfig", "Story", "text"},

    // the player
    {"LorddetailsConfig", "Detail", "text"},
    {"IndividuationConfig", "Chat_Title", "text"},
    {"IndividuationConfig", "Owned_Effect", "Game_EffectConfig;n|"},
    {"IndividuationConfig", "Statusid", "StatusConfig"},
    {"IndividuationConfig", "Used_Id", "GoodsConfig;n|"},
    {"IndividuationConfig", "Colorful_Skin", "IndividuationConfig;n"},
    {"IndividuationConfig", "Items", "GoodsConfig*n,"},
    {"IndividuationConfig", "Items_Get", "n|"},
    {"IndividuationConfig", "Unlock", "IndividuationConfig"},

    // quests
    {"QuestConfig", "Target", "text"},
    {"QuestConfig", "Bid", "BuildingConfig|"},
    {"Quest_Chapter_NewmonsterConfig", "Introduction", "text;"},
    {"Quest_Chapter_NewmonsterConfig", "Quest", "QuestConfig;"},
    {"Quest_Chapter_Newbie2Config", "Introduction", "text;"},
    {"Quest_Chapter_Newbie2Config", "Quest", "QuestConfig;"},

    // the kingdom and alliances
    {"King_Blessing_EffectConfig", "Id", "Game_EffectConfig"},
    {"Kingdom_Thron_BuffConfig", "Officer", "OfficeConfig|"},
    {"OfficeConfig", "Tips", "text;"},
    {"OfficeConfig", "Param", "n;"},
    {"OfficeConfig", "Para1", "Game_EffectConfig;"},
    {"OfficeConfig", "Para2", "n;"},
    {"Rank_NewConfig", "L", "n|n"},
    {"Rank_NewConfig", "R4", "n|n"},
    {"Rank_NewConfig", "R3", "n|n"},
    {"Rank_NewConfig", "R2", "n|n"},
    {"Rank_NewConfig", "R1", "n|n"},

    // research
    {"Science_Root_EffectConfig", "Effect_Id", "Game_EffectConfig"},
    {"Science_Root_Effect_NewConfig", "Effect_Id", "Game_EffectConfig"},

    // troops
    {"ArmsConfig", "Damage", "Armyrestraint;n|"},
    {"ArmsConfig", "Counter", "Armyrestraint|"},
    {"ArmsConfig", "Extend_Id", "ArmsConfig"},
    {"ArmsConfig", "Special_Train_Skill", "Special_Train_SkillConfig"},
    {"ArmsConfig", "Arm_Skill", "Special_Train_SkillConfig|"},
    {"SoldierpromotionConfig", "Id", "ArmsConfig"},
    {"Special_Train_ArmsConfig", "Id", "ArmsConfig"},
    {"Special_Train_ArmsConfig", "Goods", "GoodsConfig;n|"},
    {"Special_Train_ArmsConfig", "Special_Arm_Id", "ArmsConfig"},
    {"Special_Train_SkillConfig", "Goods", "GoodsConfig"},
    {"UnitConfig", "Base_Effect", "Game_EffectConfig"},
    {"Unit_DevelopConfig", "Return_Item", "GoodsConfig;n|"},
    {"Unit_UpgradeConfig", "Return_Item", "GoodsConfig;n"},
    {"SuitConfig", "Group_Effect", "Game_EffectConfig"},
    {"Random_PoolConfig", "Effect", "Game_EffectConfig"},
    {"New_Solider_ManualConfig", "Lang", "text"},

    // heroes
    {"HeroConfig", "Id", "HeroName_{0}"},
    {"HeroConfig", "Talent_Id", "Hero_TalentConfig"},
    {"Hero_BaseConfig", "Id", "HeroConfig"},
    {"Hero_Base_5_StarConfig", "Id", "HeroConfig"},
    {"Hero_LinkConfig", "Heroes", "HeroConfig"},
    {"*", "Hero", "HeroConfig"},
    {"Hero_TypeConfig", "Evolve_Material", "any:n"},
    {"Hero_TypeConfig", "Item", "GoodsConfig;n"},
    {"Hero_SkillConfig", "Skill_Id", "Skill_BaseConfig"},
    {"Hero_SkillConfig", "Rts_Skill_Id", "RtsskillstestConfig"},
    {"Hero_TalentConfig", "Effect", "Game_EffectConfig"},
    {"Skill_BaseConfig", "Skill_Class", "skillname_{0}"},
    {"RtsskillstestConfig", "Skill_Class", "skillname_{0}"},
    {"AwakeskillConfig", "Skill_Id", "Skill_BaseConfig"},
    {"AwakeskillConfig", "Show_Effect", "n;n|"},
    {"AwakeskillConfig", "Upgrade", "n;n;n|"},
    {"AwakeskillConfig", "Level_Item", "GoodsConfig;n|"},
    {"AwakeskillConfig", "Skill_Book", "GoodsConfig"},
    {"AwakeskillConfig", "Skill_Book_Piece", "GoodsConfig"},
    {"AwakeskillConfig", "Power", "n;"},
    {"Specialized_SkillsConfig", "Id", "specialized_skill_name_{0}"},
    {"Specialized_SkillsConfig", "Effect_Id", "Game_EffectConfig"},
    {"BehaviortagsConfig", "Classify", "SkillclassifyConfig"},

    // planes
    {"*", "Plane_Id", "Air_Force_PlaneConfig"},
    {"Bigbook_SkillConfig", "Plane_Id", "any"},  // a category of the book stands in a plane's place
    {"Air_Force_PlaneConfig", "Active_Skills", "Air_Force_ScienceConfig"},
    {"Air_Force_PlaneConfig", "Defensive_Skills", "Air_Force_ScienceConfig"},
    {"Plane_UpstarConfig", "Need_Item", "GoodsConfig:n|#"},
    {"Plane_UpstarConfig", "Effect", "Game_EffectConfig"},
    {"Pilot_GroupConfig", "Group", "PilotConfig,"},
    {"Tetris_BoardConfig", "Grids", "n,n;"},
    {"Tetris_ComponentConfig", "Grids", "n,n;"},
    {"Tetris_MaterialConfig", "Type_Componet", "Tetris_ComponentConfig"},
    {"Tetris_MaterialConfig", "Effect", "Game_EffectConfig;n|", true},
    {"Air_Force_Equip_2Config", "Effect", "Game_EffectConfig;n|", true},
    {"Air_Force_Equip_2Config", "Identification_Pool", "Airforce_Equip_Identification_PoolConfig"},
    {"Air_Force_Equip_PosConfig", "Condition", "BuildingConfig;n"},
    {"Air_Force_Equip_SerieConfig", "Num", "n|", true},
    {"Air_Force_Equip_SerieConfig", "Effect", "Game_EffectConfig;n,|", true},
    {"Air_Force_Equip_SerieConfig", "Special_Effect", "Game_EffectConfig;n"},
    {"Air_Force_Equip_StrengthenConfig", "Consume_Item", "GoodsConfig"},
    {"Air_Force_Equip_Strengthen_NewConfig", "Consume_Item", "GoodsConfig"},
    {"Airforce_Equip_Identification_BaseConfig", "Effect_Id", "Game_EffectConfig"},
    {"Airforce_Equip_Identification_PoolConfig", "Effect_Pool", "Airforce_Equip_Identification_BaseConfig"},
    {"Air_Force_CoreConfig", "Effect", "Game_EffectConfig:n|"},
    {"Air_Core_ActiveConfig", "Need_Item", "GoodsConfig:n|"},

    // the lord
    {"Agent_ConfigConfig", "Show_Skills", "Agent_SkillConfig"},
    {"Agent_ConfigConfig", "Skills", "Agent_SkillConfig"},
    {"Agent_ConfigConfig", "Default_Special_Skill", "Agent_Special_SkillConfig"},
    {"Agent_ConfigConfig", "Special_Skills", "Agent_Special_SkillConfig"},
    {"Agent_SkillConfig", "Unlock_Item", "GoodsConfig;n"},
    {"Agent_Special_SkillConfig", "Skills", "Agent_SkillConfig"},
    {"Agent_SlotConfig", "Types", "n|"},
    {"Agent_GemConfig", "Effect", "Game_EffectConfig;n"},
    {"Agent_GemConfig", "Show_Link", "Agent_Gem_LinkConfig|"},
    {"Agent_Gem_LinkConfig", "Effect", "Game_EffectConfig;n|"},
    {"Agent_Qualification_EffectConfig", "Effectid", "Game_EffectConfig"},
    {"Lord_TalentConfig", "Medal", "Lord_Talent_MedalConfig"},
    {"Lord_Talent_MedalConfig", "Small", "Lord_Talent_SmallConfig"},
    {"Lord_Talent_MedalConfig", "Big", "Lord_Talent_BigConfig"},
    {"Lord_Talent_BigConfig", "Effect", "Game_EffectConfig;n"},
    {"Lord_Talent_SmallConfig", "Next", "Lord_Talent_SmallConfig"},
    {"Lord_Talent_SmallConfig", "Effect", "Game_EffectConfig;n"},
    {"Lord_Talent_SmallConfig", "Condition", "Lord_Talent_SmallConfig|"},

    // monsters
    {"Largemoster_MapmailConfig", "Reward", "GoodsConfig;"},
    {"Christmas_MonsterConfig", "Reward", "GoodsConfig"},
    {"Alliance_Big_Boss_PlaceConfig", "Arrowholder", "Alliance_Big_BossConfig"},
    {"Alliance_Big_Boss_PlaceConfig", "Mainboss", "Alliance_Big_BossConfig"},
    {"Alliance_Big_BossConfig", "Bossid", "Alliance_Big_Boss_PlaceConfig"},
    {"Alliance_Big_BossConfig", "Monsterid", "Alliance_Big_Boss_MonsterConfig"},
    {"Alliance_Big_Boss_MonsterConfig", "Reward", "GoodsConfig,"},
    {"Alliance_Big_Boss_MonsterConfig", "Buffid", "Alliance_Big_Boss_BuffConfig,"},

    // battles and mini-games
    {"Rts_Maze_MapConfig", "Map_Info", "n,|"},
    {"Rts_Maze_BuildConfig", "Map_Id", "Rts_Maze_MapConfig"},
    {"Rts_Plot_SpecifyConfig", "Rts_Plot_Id", "Rts_Plot_IdConfig,"},
    {"Rts_Plot_Specify_ChapterConfig", "Rts_Plot_Id", "Rts_Plot_IdConfig,"},
    {"Rts_Plug_Plot_SpecifyConfig", "Rts_Plot_Id", "Rts_Plot_IdConfig,"},
    {"Td_Gun_BuildingConfig", "Building", "BuildingConfig"},
    {"Td_Gun_BuildingConfig", "Gun", "T_TowerbeanConfig|"},
    {"Td_Gun_BuildingConfig", "Unlockchippos", "n|"},
    {"T_TowerbeanConfig", "Building", "BuildingConfig"},
    {"T_TowerbeanConfig", "Buff", "n;Game_EffectConfig;n|"},
    {"T_TowerbeanConfig", "Unlock", "T_TowerbeanConfig;n|"},
    {"T_TowerbeanConfig", "Card_Item", "GoodsConfig"},
    {"Td_Building_Ability_Up_StarConfig", "Ability_Id", "T_TowerbeanConfig"},
    {"Td_Building_Ability_Up_StarConfig", "Need_Item", "GoodsConfig;n|"},
    {"T_TowermasterbeanConfig", "Effectid", "Game_EffectConfig"},
};

// Lists in several columns that describe the same entries, one property in each.
struct Parallel {
    const char* table;
    std::vector<const char*> columns;
    char separator = ';';  // of texts
};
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

struct Form {
    std::vector<std::string> words;
    char inside = 0;      // between the words of an entry
    std::string between;  // between entries, and between lists of them
    bool once = false;
};

Form ParseForm(std::string_view text) {
    const auto isWord = [](char c) { return isalnum(static_cast<unsigned char>(c)) || strchr("_{}", c); };
    Form form;
    for (size_t i = 0; i < text.size();) {
        const size_t start = i;
        while (i < text.size() && isWord(text[i])) ++i;
        form.words.emplace_back(text.substr(start, i - start));
        if (i + 1 >= text.size() || !isWord(text[i + 1])) {
            form.between = text.substr(i);
            break;
        }
        form.inside = text[i];
        ++i;
    }
    return form;
}

class Checker {
public:
    Checker(const std::vector<TableText>& tables, const std::set<std::string>& texts,
            std::vector<ContentProblem>& problems)
        : texts(texts), problems(problems) {
        for (const TableText& table : tables)
            for (const TableText::Row& row : table.rows)
                ids[table.table->name].insert(Value(table.table->columns[0], row.cells[table.table->columns[0].name]));
    }

    void Check(const TableText& table) {
        for (const Column& column : table.table->columns) {
            const Reference* reference = Find(table.table->name, column.name);
            if (column.cell != Cell::Information && !reference) continue;
            Form form = ParseForm(reference ? reference->form : "text");
            form.once = reference && reference->once;
            for (const TableText::Row& row : table.rows) CheckRow(row, column, form);
        }
    }

private:
    void CheckRow(const TableText::Row& row, const Column& column, const Form& form) {
        const JsonValue& cell = row.cells[column.name];
        complain = [&](const std::string& what) { row.Complain(column.name, what, problems); };
        if (column.cell == Cell::Information)
            CheckInformation(cell);
        else if (!cell.IsNull())
            CheckCell(column, cell, form);
    }

    static const Reference* Find(std::string_view table, std::string_view column) {
        const Reference* found = nullptr;
        for (const Reference& each : references)
            if (column == each.column && (table == each.table || (!found && std::string_view(each.table) == "*")))
                found = &each;
        return found;
    }

    // As texts write it; an enumeration's value by its name.
    static std::string Value(const Column& column, const JsonValue& value) {
        if (value.GetKind() == JsonValue::Kind::Text) return value.ToText();
        return column.names ? EnumTextOf(column.names(), value.ToLong()) : value.Text();
    }

    void CheckCell(const Column& column, const JsonValue& cell, const Form& form) {
        if (cell.GetKind() == JsonValue::Kind::List) return CheckList(column, cell, form);
        if (cell.GetKind() == JsonValue::Kind::Text && !column.names) {
            if (!cell.ToText().empty()) CheckText(cell.ToText(), form, form.between.size());
            return;
        }
        if (cell.ToLong() == 0 && !column.names) return;
        // Its ids are numbers, though effects have names.
        const bool isEffect = form.words[0] == "Game_EffectConfig";
        CheckWord(isEffect ? std::to_string(cell.ToLong()) : Value(column, cell), form.words[0]);
    }

    void CheckList(const Column& column, const JsonValue& list, const Form& form) {
        size_t numbers = 0;
        for (const JsonValue& item : list.Items()) {
            if (item.GetKind() != JsonValue::Kind::Integer) {
                CheckCell(column, item, form);
                continue;
            }
            const std::string& word = form.words[numbers % form.words.size()];
            ++numbers;
            if (item.ToLong() != 0 || column.names) CheckWord(Value(column, item), word);
        }
        if (numbers % form.words.size() != 0) complain("the list ends within an entry");
    }

    // At level 0 a text is one entry, at 1 a list of them, and at 2 a list of such lists.
    void CheckText(std::string_view text, const Form& form, size_t level) {
        if (level > 0) {
            for (std::string_view piece : Split(text, form.between[level - 1])) CheckText(piece, form, level - 1);
            if (level == 1 && form.once) CheckBeginnings(text, form);
            return;
        }
        const std::vector<std::string_view> pieces =
            form.inside ? Split(text, form.inside) : std::vector<std::string_view>{text};
        if (pieces.size() != form.words.size()) {
            complain(Format("\"{0}\" has not the {1} parts that are wanted", text, form.words.size()));
            return;
        }
        for (size_t i = 0; i < pieces.size(); ++i) CheckWord(pieces[i], form.words[i]);
    }

    void CheckBeginnings(std::string_view list, const Form& form) {
        std::set<std::string_view> beginnings;
        for (std::string_view entry : Split(list, form.between[0])) {
            const std::string_view beginning = entry.substr(0, entry.find(form.inside));
            if (!beginnings.insert(beginning).second) complain(Format("{0} is there twice", beginning));
        }
    }

    void CheckWord(std::string_view value, const std::string& word) {
        if (word == "any") return;
        if (word == "n") {
            if (!ParseNumber<double>(value)) complain(Format("\"{0}\" is no number", value));
        } else if (word == "text" || word.find("{0}") != word.npos) {
            const std::string key = word == "text" ? std::string(value) : Format(word, value);
            if (!texts.contains(key)) complain(Format("there is no text {0}", key));
        } else if (!IdsOf(word).contains(std::string(value))) {
            complain(Format("{0} has no row {1}", word, value));
        }
    }

    void CheckInformation(const JsonValue& cell) {
        const Form text = ParseForm("text");
        for (const JsonValue& title : cell["Title"].Items()) CheckText(title.ToText(), text, 0);
        for (const JsonValue& line : cell["Lines"].Items())
            for (const JsonValue& pair : line.Items())
                if (!pair.Items().empty() && pair.Items()[0].ToLong() > 0) CheckWord(pair.Items()[0].Text(), "text");
    }

    const std::set<std::string>& IdsOf(const std::string& table) {
        std::set<std::string>& found = ids[table];
        const TableInfo* compiled = found.empty() ? CSVConfigFactory::GetConfigContainer(table) : nullptr;
        for (int32_t i = 0; compiled && i < compiled->dataCount(); ++i)
            found.insert(std::to_string(*static_cast<const int32_t*>(compiled->lineAt(i))));  // the id comes first
        return found;
    }

    const std::set<std::string>& texts;
    std::vector<ContentProblem>& problems;
    std::map<std::string, std::set<std::string>> ids;
    std::function<void(const std::string&)> complain;
};

size_t CountOf(const JsonValue& cell, char separator) {
    return cell.GetKind() == JsonValue::Kind::List ? cell.Items().size() : Split(cell.ToText(), separator).size();
}

void CheckLengths(const TableText::Row& row, const Parallel& lists, std::vector<ContentProblem>& problems) {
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

void CheckNumbers(const TableText& table, std::vector<ContentProblem>& problems) {
    for (const Numbered& each : numbered) {
        if (std::string_view(each.table) != table.table->name) continue;
        int64_t id = each.first;
        for (const TableText::Row& row : table.rows) {
            if (row.cells["Id"].ToLong() != id)
                row.Complain("Id", Format("{0} is wanted here: rows are found by their place", id), problems);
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
    return (std::ranges::count(taken, type) ? 59000 : 57000) + type;
}

void CheckPanelIds(const TableText& table, std::vector<ContentProblem>& problems) {
    if (std::string_view(table.table->name) != "Activity_PanelConfig") return;
    for (const TableText::Row& row : table.rows)
        if (const int64_t id = PanelIdOf(row.cells["Type"].ToLong()); row.cells["Id"].ToLong() != id)
            row.Complain("Id", Format("the panel of this type is {0}", id), problems);
}

}  // namespace

void CheckReferences(const std::vector<TableText>& tables, const std::set<std::string>& texts,
                     std::vector<ContentProblem>& problems) {
    Checker checker(tables, texts, problems);
    for (const TableText& table : tables) {
        checker.Check(table);
        CheckParallels(table, problems);
        CheckNumbers(table, problems);
        CheckPanelIds(table, problems);
    }
}
