// All tables that come from files; the packer refuses others. ConfigLoader knows a table by its index in this list, so
// new ones go to the end; only tests ask it so far.

#include "config/combat/ArmsTables.h"
#include "config/combat/BattleTables.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/HeroTables.h"
#include "config/combat/MiniGameTables.h"
#include "config/combat/MonsterTables.h"
#include "config/combat/PlaneTables.h"
#include "config/general/AllianceTables.h"
#include "config/general/BuildingTables.h"
#include "config/general/EventTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/KingdomTables.h"
#include "config/general/LanguageTables.h"
#include "config/general/LordTables.h"
#include "config/general/PlayerTables.h"
#include "config/general/PresentationTables.h"
#include "config/general/QuestTables.h"
#include "config/general/ResearchTables.h"
#include "config/general/VipTables.h"

// Makes one array element from one table name: for GoodsConfig it gives GoodsConfig::Info() and a
// comma. The unnamed first parameter takes the empty argument that stands after TABLES_ONE in the
// call of FOR_EACH, and isn't used. The comma after the last element does no harm, because an
// initializer list may end with one. Info() has to be usable in a constant expression, as the
// array below is constexpr.
#define TABLES_ONE(_, Table) Table::Info(),

namespace {

// The position in this list is the index: BuildingConfig is 0, GoodsConfig 1, ArmsConfig 2. Taking
// a name out or swapping two shifts indexes just as an insertion does; without GoodsConfig,
// ArmsConfig would become 1. The order is therefore neither that of the headers nor alphabetical,
// and sorting it would renumber the tables. A name without its header above fails to compile, but
// a table that is declared and not listed here compiles without a word and is simply absent from
// Tables(). Tables whose rows are written in code, such as those of ArmsViewTables.cpp, don't
// belong here.
constexpr TableInfo tables[] = {FOR_EACH(
    TABLES_ONE, , BuildingConfig, GoodsConfig, ArmsConfig, Special_Train_ArmsConfig, Special_Train_SkillConfig,
    StatusConfig, World_Buff_ScheduleConfig, Hero_Office_LevelConfig, ScienceConfig, Air_Force_PlaneConfig,
    Plane_UpgradeConfig, UpgradeConfig, Plane_UpstarConfig, PilotConfig, Pilot_GroupConfig, Tetris_BoardConfig,
    Tetris_ComponentConfig, Tetris_MaterialConfig, Bigbook_SkillConfig, Air_Force_ScienceConfig, QuestConfig,
    PlotConfig, RoleConfig, PositionConfig, VipConfig, VipnewConfig, VipconfigConfig, Hero_OfficeConfig, KitsunaConfig,
    Kitsuna_1Config, Kitsuna_2Config, Rank_NewConfig, Quest_Chapter_Newbie2Config, Quest_Chapter_NewmonsterConfig,
    AlliancescienceConfig, MonsterConfig, Position_UnlockConfig, ScoreConfig, LanguageConfig, Language_InfoConfig,
    OfficeConfig, LorddetailsConfig, Activity_PanelConfig, AchievementConfig, New_Daily_QuestConfig,
    Alliance_TaskConfig, Alliance_Task_ForallConfig, Territory_EffectConfig, TerritoryConfig, Help_LinkConfig,
    ServerposConfig, Hero_StarConfig, Hero_Rank_LevelConfig, Hero_LevelConfig, Hero_Base_5_StarConfig,
    Hero_Base_5_Star_CnConfig, Hero_Base_CnConfig, Hero_BaseConfig, HeroConfig, Hero_TalentConfig, Hero_TypeConfig,
    Need_Buy_TilesConfig, Hero_SkillConfig, Skill_BaseConfig, BehaviortagsConfig, SkillclassifyConfig, BossConfig,
    Largemoster_MapmailConfig, World_BossConfig, Christmas_ThiefConfig, Building_Level_EffectConfig,
    Soldier_StrengthConfig, SoldierpromotionConfig, Field_Monster_FancyConfig, Easter_MonsterConfig,
    Christmas_MonsterConfig, New_ResourceConfig, RtsskillstestConfig, RtsbuildingConfig, Ranking_ListConfig,
    Rts_Climb_Unlock_V2Config, Rts_Plot_SpecifyConfig, Rts_Plot_Specify_ChapterConfig, Rts_Plot_IdConfig,
    Rts_Plug_Plot_SpecifyConfig, New_Solider_ManualConfig, Air_Force_Equip_2Config,
    Airforce_Equip_Identification_BaseConfig, Airforce_Equip_Identification_PoolConfig,
    Air_Force_Equip_StrengthenConfig, Air_Force_Equip_Strengthen_NewConfig, Air_Force_Equip_PosConfig,
    Air_Force_Equip_SerieConfig, Kingdom_Thron_BuffConfig, Dynamic_TaskConfig, Alliance_Big_Boss_PlaceConfig,
    Alliance_Big_BossConfig, Alliance_Big_Boss_MonsterConfig, Alliance_Big_Boss_BuffConfig, Alliance_ScienceConfig,
    Alliance_Science_TypeConfig, Gve_Mainlv_NeedConfig, Npc_ComingConfig, Npc_Coming_DifficultyConfig,
    Science_RootConfig, Science_Root_NewConfig, Science_Root_EffectConfig, Science_Root_Effect_NewConfig,
    Game_EffectConfig, Halloweenconsume_CandyConfig, IndividuationConfig, Ladder_BuffConfig, Small_ThroneConfig,
    StickerConfig, RecipeConfig, Specialized_SkillsConfig, Specialized_Skills_QualityConfig,
    Specialized_Skills_DirectionConfig, Approach_Of_AchievingConfig, Approach_Of_Achieving_GotoConfig,
    Building_ProducerConfig, Agent_ConfigConfig, Agent_SkillConfig, Agent_Special_SkillConfig, Crazy_RobotConfig,
    Sevenday_Train_TaskConfig, Alliance_Treasure_BoxConfig, Lord_TalentConfig, Lord_Talent_MedalConfig,
    Lord_Talent_BigConfig, Lord_Talent_SmallConfig, King_Blessing_EffectConfig, Military_Defend_InfoConfig,
    Hero_LinkConfig, Sell_ItemConfig, UnitConfig, SuitConfig, Unit_DevelopConfig, Unit_UpgradeConfig, Random_PoolConfig,
    WeekcardConfig, Icon_CnConfig, Lightdark_MissionConfig, Lightdark_ItemConfig, ArmbandConfig, MaterialConfig,
    Filter_SkillConfig, Holiday_Activity_SkinConfig, Holiday_Scene_SkinConfig, Chapter_Section_StepConfig,
    Chapter_Section_GroupConfig, Language_Replace_Pq4switchConfig, Cloud_TipsConfig, Virtual_Blueprint_MaterialConfig,
    Virtual_Blueprint_BoxConfig, Agent_GemConfig, Agent_SlotConfig, Agent_Gem_LinkConfig, Agent_QualificationConfig,
    Agent_Qualification_EffectConfig, Toy_Adventure_MapConfig, Toy_Adventure_ArmyConfig, Toy_Adventure_BuffConfig,
    Halloweencollection01Config, Halloweencollection02Config, Halloweencollection03Config, AwakeskillConfig,
    Air_Force_CoreConfig, Air_Core_ActiveConfig, Air_Force_Equip_Strengthen_BreakthroughConfig, Rts_Maze_MapConfig,
    Rts_Maze_BuildConfig, Rts_Maze_BuffConfig, Td_Gun_BuildingConfig, T_TowerbeanConfig,
    Td_Building_Ability_Up_StarConfig, T_TowermasterbeanConfig, Upgrade_LevelConfig, Chip_DisplayConfig,
    RoleimageConfig)};

}  // namespace

// The only way to the array from outside, as it has internal linkage. The span refers to static
// storage, so callers may keep it, and pointers to its elements, for as long as the program runs;
// a TableText holds such a pointer. The array is a compile-time constant, so the call also works
// while other static objects are still being set up. Elements come in index order: Tables()[2]
// describes ArmsConfig.
std::span<const TableInfo> ConfigDb::Tables() { return tables; }
