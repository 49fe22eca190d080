#pragma once
// The tutorial: its sections, what starts them, and the parameters of their steps. The rows are part of the program.

#include "config/ConfigTable.h"
#include "config/types/GuideTarget.h"

// Each section with its table of steps (GuideSectionTables.h). A new one also needs the table's ROWS in a .cpp, and a
// line in CompiledTables.h.
// clang-format off
#define GUIDE_SECTIONS(SECTION) \
    SECTION(Section_Beginner_Firstguide, Guide_Beginner_Firstguide) \
    SECTION(Section_Beginner_Battle, Guide_Beginner_Battle) \
    SECTION(Section_Beginner_Reward, Guide_Beginner_Reward) \
    SECTION(Section_Beginner_Show, Guide_Beginner_Show) \
    SECTION(Section_Beginner_Upgradebase, Guide_Beginner_Upgradebase) \
    SECTION(Section_Strikeback_Guide, Guide_Strikeback) \
    SECTION(Section_Build_A_Army_Tent, Section_Build_A_Army_Tent) \
    SECTION(Section_Science_Research, Guide_Science_Research) \
    SECTION(Section_Hero_Upgrade_Level, Guide_Hero_Upgrade_Level) \
    SECTION(Section_Hero_Upgrade_Star, Guide_Hero_Upgrade_Star) \
    SECTION(Section_Hero_Compose, Guide_Hero_Compose) \
    SECTION(Section_First_Recharge, Guide_First_Recharge) \
    SECTION(Section_Beginner_Alliancefirstjoin, Guide_Beginner_Alliancefirstjoin) \
    SECTION(Guide_League_Rank, Guide_League_Rank) \
    SECTION(Section_First_Recharge_2, Guide_First_Recharge_2) \
    SECTION(Section_First_Recharge_3, Guide_First_Recharge_3) \
    SECTION(Section_Daily_Task, Section_Daily_Task) \
    SECTION(Section_Bind_Account, Guide_Bind_Account) \
    SECTION(Section_Beginner_Alliancetask, Guide_Beginner_Alliancetask) \
    SECTION(Section_Chapter_Task, Section_Chapter_Task) \
    SECTION(Section_Lord_Talent_Big, Guide_Lord_Talent_Big) \
    SECTION(Section_Hero_Upgrade_Rank, Guide_Hero_Upgrade_Rank) \
    SECTION(Section_Hero_Recruit, Guide_Hero_Recruit) \
    SECTION(Section_Hero_Guard, Guide_Hero_Guard) \
    SECTION(Section_Lord_Talent_Small, Guide_Lord_Talent_Small) \
    SECTION(Section_Worldmap_Resource_Gather, Section_Worldmap_Resource_Gather) \
    SECTION(Section_Worldmap_Monster_1, Section_Worldmap_Monster_1) \
    SECTION(Section_Worldmap_Monster_2, Section_Worldmap_Monster_2) \
    SECTION(Section_Maincity_2_3, Guide_Mancity_Upgrade_2_3) \
    SECTION(Section_Maincity_3_4, Guide_Mancity_Upgrade_3_4) \
    SECTION(Section_Download, Guide_Download) \
    SECTION(Section_Bigbook_View, Guide_Bigbook_View) \
    SECTION(Section_Strikeback_Buy_Guide, Guide_Strikeback_Buy) \
    SECTION(Section_Rts_Brick, Guide_Rts_Brick) \
    SECTION(Section_Personalboss, Guide_Rts_Personalboss) \
    SECTION(Section_Newyear, Guide_Rts_Newyear) \
    SECTION(Section_Rts_Boss, Guide_Rts_Boss) \
    SECTION(Section_Rts_Plug_Reward, Guide_Rts_Plug_Reward) \
    SECTION(Section_Worldmap_Weather, Section_Worldmap_Weather) \
    SECTION(Section_Newer_Plug, Section_Newer_Plug) \
    SECTION(Section_Newer_Plug_2, Section_Newer_Plug_2) \
    SECTION(Section_Newer_Plug_3, Section_Newer_Plug_3) \
    SECTION(Section_Newer_Plug_4, Section_Newer_Plug_4) \
    SECTION(Section_Newer_Plug_Hero_Level, Section_Newer_Plug_Hero_Level) \
    SECTION(Section_Newer_Plug_End, Section_Newer_Plug_End) \
    SECTION(Section_Newer_Maincity_1, Section_Newer_Maincity_1) \
    SECTION(Section_Newer_Maincity_2, Section_Newer_Maincity_2) \
    SECTION(Section_Newer_Maincity_3, Section_Newer_Maincity_3) \
    SECTION(Section_Newer_Maincity_4, Section_Newer_Maincity_4) \
    SECTION(Section_Newer_Maincity_5, Section_Newer_Maincity_5) \
    SECTION(Section_Newer_Maincity_6, Section_Newer_Maincity_6) \
    SECTION(Section_Newer_Maincity_7, Section_Newer_Maincity_7) \
    SECTION(Section_Newer_Maincity_Rtsbattle, Section_Newer_Maincity_Rtsbattle) \
    SECTION(Section_Newer_Maincity_Rtsbattle_Reward, Section_Newer_Maincity_Rtsbattle_Reward) \
    SECTION(Section_Hero_First_6Star, Section_Hero_First_6Star) \
    SECTION(Section_Td_Newer_Maincity, Section_Td_Newer_Maincity) \
    SECTION(Section_Td_Newer_Assembly, Section_Td_Newer_Assembly) \
    SECTION(Section_Td_Newer_Tower_Jiqiang, Section_Td_Newer_Tower_Jiqiang) \
    SECTION(Section_Td_Newer_Automation, Section_Td_Newer_Automation) \
    SECTION(Section_Td_Newer_Task, Section_Td_Newer_Task) \
    SECTION(Section_Td_Newer_Tower_Jiqiang_2, Section_Td_Newer_Tower_Jiqiang_2) \
    SECTION(Section_Td_Newer_Shop, Section_Td_Newer_Shop)
// clang-format on

// Section_Flag only stands before the first one, and is never played.
#define SECTION_NAME(Section, Table) Section,
enum class Section_Index_Enum : int32_t { None, Section_Flag, GUIDE_SECTIONS(SECTION_NAME) };
ENUM_NAMES(Section_Index_Enum, None, Section_Flag, GUIDE_SECTIONS(SECTION_NAME))

// Default: a section starts at once. Custom: it decides by itself, and waits while it can't start.
NAMED_ENUM(Section_Start_Condition_Enum, None, Never, Custom, Default)

struct Guide_Section_Line {
    int32_t Id = 0;
    int32_t Next_Section = 0;    // starts after this one
    int32_t Rollback_Id = 0;     // resumed if the player left during this one; 0: the step decides, 99999: none
    bool Is_Constraint = false;  // unused
    bool Is_Td = false;          // of the tower-defence game
    Section_Index_Enum Guide_Section_Section_Index_Mask = Section_Index_Enum();
    Section_Start_Condition_Enum Guide_Section_Section_Start_Condition_Mask = Section_Start_Condition_Enum();
};
COLUMNS(Guide_Section, Guide_Section_Line, Id, Next_Section, Rollback_Id, Is_Constraint, Is_Td,
        Guide_Section_Section_Index_Mask, Guide_Section_Section_Start_Condition_Mask)
struct Guide_Section : CompiledTable<Guide_SectionColumns> {};

// The conditions that sections start on. Nothing uses these rows.
struct Guide_Section_Condition_Line {
    int32_t Id = 0;
    Section_Start_Condition_Enum Guide_Section_Condition_Section_Start_Condition_Mask = Section_Start_Condition_Enum();
};
COLUMNS(Guide_Section_Condition, Guide_Section_Condition_Line, Id, Guide_Section_Condition_Section_Start_Condition_Mask)
struct Guide_Section_Condition : CompiledTable<Guide_Section_ConditionColumns> {};

// ---- what starts a section; 0 for none ----

// The main building's upgrade to a level.
struct Base_Levelup_Line {
    int32_t Level_Id = 0;
    int32_t Section_Id = 0;
};
COLUMNS(Base_Levelup, Base_Levelup_Line, Level_Id, Section_Id)
struct Base_Levelup : CompiledTable<Base_LevelupColumns> {};

// A click on a task. Nothing reports one yet, and the only row starts none.
struct Click_Task_Line {
    int32_t Task_Id = 0;
    int32_t Section_Id = 0;
};
COLUMNS(Click_Task, Click_Task_Line, Task_Id, Section_Id)
struct Click_Task : CompiledTable<Click_TaskColumns> {};

// A won level of the battle campaign.
struct Rts_Battleover_Line {
    int32_t Maplevel_Id = 0;
    int32_t Section_Id = 0;
};
COLUMNS(Rts_Battleover, Rts_Battleover_Line, Maplevel_Id, Section_Id)
struct Rts_Battleover : CompiledTable<Rts_BattleoverColumns> {};

// Some of them again, for callers in the city. There are none now.
SAME_COLUMNS(Rts_Battleover_Maincity, Rts_Battleover)
struct Rts_Battleover_Maincity : CompiledTable<Rts_Battleover_MaincityColumns> {};

// ---- parameters of steps: the first row of a step's Param_Index holds ----

// A step that waits.
struct Guide_Lag_Param_Line {
    int32_t Id = 0;
    int32_t Param_Index = 0;
    float Lag = 0;  // seconds of real time
};
COLUMNS(Guide_Lag_Param, Guide_Lag_Param_Line, Id, Param_Index, Lag)
struct Guide_Lag_Param : CompiledTable<Guide_Lag_ParamColumns> {
    static auto GetLineGroupData_Param_Index(int32_t key) { return AllBy<&Line::Param_Index>(key); }
};

NAMED_ENUM(View_Result_Type_Enum, None, Uibutton, Longpress, Pointer, Iconnumber, Actionbarbtn)
NAMED_ENUM(Dynamic_Name_Enum, None, Buildaarmytent_Bubble)
// From where the finger comes. Nothing reads it: the finger looks the same for all.
NAMED_ENUM(Finger_Type_Enum, None, Default, Lefttocenter, Righttocenter, Uptocenter, Downtocenter)

// A step that points at a control of a view.
struct Guide_View_Param_Line {
    int32_t Id = 0;
    int32_t Param_Index = 0;
    std::string_view View_Class;  // these two are for people who look for the control
    std::string_view Btn_Variable;
    std::string_view Identify_Param;  // name of the control or of a node above it, if there are several
    bool Auto_Click = false;          // the tutorial presses it
    Idientify_Index_Enum Guide_View_Param_Idientify_Index_Mask = Idientify_Index_Enum();
    View_Result_Type_Enum Guide_View_Param_View_Result_Type_Mask = View_Result_Type_Enum();
    Dynamic_Name_Enum Guide_View_Param_Dynamic_Name_Mask = Dynamic_Name_Enum();
    Finger_Type_Enum Guide_View_Param_Finger_Type_Mask = Finger_Type_Enum();
};
COLUMNS(Guide_View_Param, Guide_View_Param_Line, Id, Param_Index, View_Class, Btn_Variable, Identify_Param, Auto_Click,
        Guide_View_Param_Idientify_Index_Mask, Guide_View_Param_View_Result_Type_Mask,
        Guide_View_Param_Dynamic_Name_Mask, Guide_View_Param_Finger_Type_Mask)
struct Guide_View_Param : CompiledTable<Guide_View_ParamColumns> {
    static auto GetLineGroupData_Param_Index(int32_t key) { return AllBy<&Line::Param_Index>(key); }
};

// The kinds of controls. Nothing uses these rows.
struct Guide_View_Result_Type_Line {
    int32_t Id = 0;
    View_Result_Type_Enum Guide_View_Result_Type_View_Result_Type_Mask = View_Result_Type_Enum();
};
COLUMNS(Guide_View_Result_Type, Guide_View_Result_Type_Line, Id, Guide_View_Result_Type_View_Result_Type_Mask)
struct Guide_View_Result_Type : CompiledTable<Guide_View_Result_TypeColumns> {};

// The kinds of fingers. Nothing uses these rows.
struct Guide_Finger_Type_Line {
    int32_t Id = 0;
    Finger_Type_Enum Guide_Finger_Type_Finger_Type_Mask = Finger_Type_Enum();
};
COLUMNS(Guide_Finger_Type, Guide_Finger_Type_Line, Id, Guide_Finger_Type_Finger_Type_Mask)
struct Guide_Finger_Type : CompiledTable<Guide_Finger_TypeColumns> {};

// A step that points at something in the scene.
struct Guide_Entity_Param_Line {
    int32_t Id = 0;
    int32_t Param_Index = 0;
    std::string_view Entity_Name;  // in the city "entity_" and the seat; else of a campaign's place or in a battle
    std::string_view Entity_Type;  // without a name: a free seat for this type of building; "res", "monster" on the map
    float Ui_Offsetx = 0;          // of the finger
    float Ui_Offsety = 0;
};
COLUMNS(Guide_Entity_Param, Guide_Entity_Param_Line, Id, Param_Index, Entity_Name, Entity_Type, Ui_Offsetx, Ui_Offsety)
struct Guide_Entity_Param : CompiledTable<Guide_Entity_ParamColumns> {
    static auto GetLineGroupData_Param_Index(int32_t key) { return AllBy<&Line::Param_Index>(key); }
};

// A step that shows a dialogue of PlotConfig.
struct Guide_Plot_Param_Line {
    int32_t Id = 0;
    int32_t Param_Index = 0;
    int32_t Plot_Id = 0;
};
COLUMNS(Guide_Plot_Param, Guide_Plot_Param_Line, Id, Param_Index, Plot_Id)
struct Guide_Plot_Param : CompiledTable<Guide_Plot_ParamColumns> {
    static auto GetLineGroupData_Param_Index(int32_t key) { return AllBy<&Line::Param_Index>(key); }
};

// Events that have code of their own.
NAMED_ENUM(Guide_Event_Index_Enum, None, Hide_Ui, Newcity_Airplane_Look, Rtsbeginner_First_Soldiers, Revert_Ui,
           Guidechapterview_Show, RTS_Resultback_Result, Customevtview, Focus_Battle_Innewer, Gobackview,
           Buildbuildingview_List_410000, Firstrecharge_Ani, Leaguerank, Air_Drop, Recruit_Box_Animation_End,
           Back_To_Uimain, Shake_Camera, Waitingforlanding, Rts_Plug_Animation_Handle, Rts_Plug_Open_Movie,
           Rts_Boss_Attack, Skip_Switch_Rts_Scence, Plug_Animation_Init, New_Guide_End, Process_Build_Bubble)

// A step with code of its own.
struct Guide_Custom_Event_Line {
    int32_t Id = 0;
    int32_t Param_Index = 0;
    Guide_Event_Index_Enum Guide_Custom_Event_Guide_Event_Index_Mask = Guide_Event_Index_Enum();
};
COLUMNS(Guide_Custom_Event, Guide_Custom_Event_Line, Id, Param_Index, Guide_Custom_Event_Guide_Event_Index_Mask)
struct Guide_Custom_Event : CompiledTable<Guide_Custom_EventColumns> {
    static auto GetLineGroupData_Param_Index(int32_t key) { return AllBy<&Line::Param_Index>(key); }
};

NAMED_ENUM(Guide_Asset_Index_Enum, None, Air_Plane, Battle_Show)

// A model that the tutorial puts into the scene. No step uses Battle_Show.
struct Guide_Assets_Line {
    int32_t Id = 0;
    std::string_view Bundle_Name;
    std::string_view Asset_Name;
    Guide_Asset_Index_Enum Guide_Assets_Guide_Asset_Index_Mask = Guide_Asset_Index_Enum();
};
COLUMNS(Guide_Assets, Guide_Assets_Line, Id, Bundle_Name, Asset_Name, Guide_Assets_Guide_Asset_Index_Mask)
struct Guide_Assets : CompiledTable<Guide_AssetsColumns> {
    static auto GetLineGroupData_Guide_Asset_Index(Guide_Asset_Index_Enum key) {
        return AllBy<&Line::Guide_Assets_Guide_Asset_Index_Mask>(key);
    }
};
