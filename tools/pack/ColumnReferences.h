/*
 * Says, as constant data, what the columns of the config tables hold: ids of other tables,
 * localization keys or numbers. Each row joins a table and a column with a form, and the form
 * gives both the meaning of the words in a cell and the signs that part them. So a cell can be
 * taken apart and its pieces looked up without code for that one column, and a new reference needs
 * a new row and nothing more. All of it is constexpr and made of string literals, so there is
 * nothing to set up or to free.
 */
#pragma once
// To what the columns of config tables refer. A form says what a column holds, written as its cells are:
// "GoodsConfig;n|" is item;count|item;count, "text" one localization key.
//
//   a table's name    an id of the table
//   text              a localization key
//   HeroName_{0}      makes a localization key
//   n                 a number
//   any               anything
//
// In a list of numbers the words follow each other: "GoodsConfig;n" is [item, count, item, count]. 0 and empty cells
// name nothing. For a table with a line of its own, the line for all ("*") doesn't count.
struct ColumnReference {
    // Spelled as the forms spell it, or "*" for a column of this name in whichever table has it.
    // The table's own line wins: "Name" is a localization key by the first line, but
    // MaterialConfig has a line with "any", so its names are not taken for keys. "Plane_Id" works
    // the same way: it names a plane by its "*" line, except in Bigbook_SkillConfig. A line for
    // all need not stand at the top; those for "Hero" and "Plane_Id" stand with their topics.
    const char* table;
    // Means something only together with the table. "Effect" is a bare effect id in
    // Hero_TalentConfig, but a list of effects with numbers in VipConfig; "Building" is a building
    // with a number in BuildingConfig and a building alone in PositionConfig. So a line for all
    // suits only a name that means the same in the tables without a line of their own. Even "Id"
    // can refer to something: in Sell_ItemConfig it must be an id of GoodsConfig, so each of its
    // rows belongs to an item.
    const char* column;
    // A sign between two words parts the words of an entry, and a sign at the end parts the
    // entries. With "GoodsConfig;n|" the cell 200;5|201;3 has two entries, where 200 and 201 are
    // items and 5 and 3 are numbers; "GoodsConfig;n" has no sign at the end and is one such pair.
    // Other signs work alike: "GoodsConfig*n," reads 200*5,201*3. In a form with {0} the cell's
    // value takes that place, so 7 under "skillname_{0}" asks for the key skillname_7.
    const char* form;
    // Only the first words are compared. Under "Game_EffectConfig;n|" the cell 100;5|101;5 keeps
    // the rule, though the numbers are equal, and 100;5|100;7 breaks it, as effect 100 comes
    // twice. Under "n|" the number itself is the first word, so 1|2|3 is fine and 2|2 is not. The
    // flag says something only for a form with a sign at its end, as other cells have a single
    // entry. Rows that give three values leave it false.
    bool once = false;  // no two entries of a list have the same first word
};
// Being inline, it is one array however many files include it, and its size follows from the rows.
// The rows are grouped by topic and not sorted, so a search can't stop early or halve the list.
// Keep one row for each pair of table and column, as a second would give the same cells two
// meanings. Tables may refer to themselves, as ArmsConfig does in "Extend_Id", or to each other,
// as Alliance_Big_BossConfig and Alliance_Big_Boss_PlaceConfig do, so ids can be checked only once
// all tables are read.
inline constexpr ColumnReference columnReferences[] = {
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
