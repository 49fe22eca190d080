#pragma once
// Enumerations for columns of config tables. A cell may have a value without a name.

#include "engine/core/Enum.h"

// Posts that heroes hold.
NAMED_ENUM(EnumOfficer, IDLE = 0, CREATE = 1, TREASURER = 2, HOUSE = 3, ARMY_CHIEF = 4, DIPLOMATS = 5, SGM = 6,
           SECRESTARY = 7, SERGEANT = 8, MAJOR_1 = 90, MAJOR_2 = 91, MAJOR_3 = 92, MAJOR_4 = 93, CHIEF_STAFF = 94,
           DEFENSE_MINISTER = 95, JOINT_STAFF_DIRECTOR = 96, CHRISTMAS_OFFICER = 97)

// How a skill's value is computed and shown.
NAMED_ENUM(SkillAddRuler, SkillAddRuler_Base_Value = 1, SkillAddRuler_Base_Percent = 2, SkillAddRuler_As_Condition = 3,
           SkillAddRuler_Time_Second_To_Minute = 4, SkillAddRuler_No_Value = 5, SKillAddRuler_Divide = 6,
           SkillAddRuler_Max = 7)

// Kinds of troops that a weapon serves.
NAMED_ENUM(EnumTroopsWeaponType, Tank = 1, Solider = 3, Aircraft = 5, Artillery = 8)

// Directions in which a hero specialises. No present table has Virtual_5StarUnlock, whose name is a text and no key.
NAMED_ENUM(EnumSpecializedSkillDirectiion, Virtual_5StarUnlock = -1, None = 0, Vehicle_Weakening = 1,
           Commando_Weakening = 2, Copter_Weakening = 3, Artillery_Weakening = 4, Logistics_Master = 5,
           Technology_Master = 6, Military_Master = 7, Defense_Master = 8)

NAMED_ENUM(EnumSkillDirectiionGroup, MilitaryDirection = 0, BuildDirection = 1)

NAMED_ENUM(SkillEffectType, None = 0, Battle = 1, Economic = 2, Fortification = 3, March = 4, Military = 5,
           Technology = 6)

// The lord's professions.
NAMED_ENUM(EnumPlayerAgentType, None = 0, A_Night_Killer = 1, B_Intelligence_Expert = 2, C_Electronic_Geek = 3)

// Kinds of personal decorations.
NAMED_ENUM(EnumPersonalCategory, None = -1, ChatBubble = 0, ChatHead = 1, HQSkin = 2, Nameplate = 3, HQBadge = 4,
           March = 5, PlayerInfoHead = 6, Train = 7, Home = 8)

NAMED_ENUM(EnumLordTalentType, LordTalent_Command = 1, LordTalent_Expedition = 2)

NAMED_ENUM(EnumLordDetailsShowType, Display_Percent = 0, Normal = 1, BattleReport = 2)

NAMED_ENUM(EnumLordDetailsBuffType, None = 0, Decrease = 1, Add = 2)

NAMED_ENUM(EnumLordDetailsAreaType, None = 0, Power = 1, BattleStatus = 2, Fight = 3, Resources = 4, Development = 5,
           Defense = 6, Max = 7)

// Where heroes stand guard. AREA_MARCH is no guard post: it stands for the heroes of a march.
NAMED_ENUM(EnumHeroGuradArea, AREA_None = 0, AREA_ECONOMICS = 9901, AREA_TECHNOLOGY = 9902, AREA_ATTACK = 9904,
           AREA_DEFENSE = 9905, AREA_MARCH = 9999)

// Kinds of heroes and hero cards.
NAMED_ENUM(EnumHeroAttrType, Level = 0, Affairs = 1, Attack = 2, Defense = 3, Tech = 4, Diplomacy = 5, Luck = 6,
           ExpCard = 7, Unknown = 8, RankExp = 9, SpecializedSkills = 10, RTSTroop = 11)

// What heroes can be sent to do.
NAMED_ENUM(EnumBehaviorTagType, Guard_Economics = 0, Guard_Attack = 1, Guard_Defense = 2, Guard_Trade = 3,
           Guard_Technology = 4, Collect_Gold = 5, Collect_Food = 6, Collect_Wood = 7, Collect_Iron = 8,
           Collect_Stone = 9, Monster = 10, PVP = 11, Explore = 12, LargeMonster = 13,
           Hero_Coming_Monster_Element_Water = 14, Attack_Declare = 15, Reinforcement = 16, Rebellion_Crusade = 17,
           Attack_Debuff = 18, World_Boss = 19, CrossEnemy = 20, PVE_AlienDefend = 21, PVE_NPCComing = 22,
           PVE_Christmas = 23, AllSkill = 25)

// What the heroes in an office improve.
NAMED_ENUM(OfficeEffect, IDLE = 0, FOOD_OUTPUT = 1, WOOD_OUTPUT = 2, TROOP_WEIGHT = 3, COLLECT_SPEED = 4,
           BUILDING_SPD = 5, SCIENCE_RESEARCH = 6, TRAIN_SPEED = 7, ARMY_ATK = 8, ARMY_DEF = 9, ARMY_HP = 10,
           CONSCRIPTION_ADD = 11, HOSPITAL_ADD = 12, TRADE_WIGHT_MAX = 13, ALLIANCE_TRADE_SPEED = 14, IRON_OUTPUT = 15,
           STONE_OUTPUT = 16, COLLECT_GOLD_SPEED = 17, TRAP_BUILD_SPEED = 18, BUILDING_REDUCE_COST = 19,
           RESEARCH_REDUCE_COST = 20, CAT_MASTER = 21, ARCHER_MASTER = 22, CAVALRY_MASTER = 23, INFANTRY_MASTER = 24,
           ALLIANCE_TEAM_MAX = 25, TRAP_CAPACITY = 26, TRAP_POWER = 27, DEF_SOLDIER_ATTACK = 28,
           DEF_SOLDIER_DEFEND = 29, DEF_SOLDIER_HP = 30, LEAD_PERCENT = 31, WORLD_MARCH_COUNT = 32, MARCH_SPEED = 33,
           MARCH_NUM = 34, ALLIANCE_MARCH_NUM = 35, ARMY_DIRECTLY_DEAD_BY_MASS = 36, CROSS_ATK = 37, CROSS_DEF = 38,
           CROSS_HP = 39, CROSS_MARCH_SPD = 40, ALL_SOLDIER_RESTRAIN = 41, ALL_SOLDIER_DEBUFF = 42,
           DEF_SIDE_REDUCE_HARM = 43, ATK_SIDE_EXTRA_HARM = 44, REDUCE_ENEMY_ATTACK = 45, REDUCE_ENEMY_DEFENCE = 46,
           REDUCE_ENEMY_HP = 47, OFFICE_REDUCE_CD_PLANE_2 = 76, OFFICE_REDUCE_CD_PLANE_4 = 77,
           OFFICE_REDUCE_CD_PLANE_7 = 78, OFFICE_REDUCE_CD_PLANE_5 = 82, OFFICE_REDUCE_CD_PLANE_6 = 83,
           OFFICE_REDUCE_CD_PLANE_8 = 84, OFFICE_ADD_EFFECT_PLANE_2 = 85, OFFICE_ADD_EFFECT_PLANE_4 = 86,
           OFFICE_ADD_EFFECT_PLANE_7 = 87, OFFICE_ADD_EFFECT_PLANE_5 = 91, OFFICE_ADD_EFFECT_PLANE_6 = 92,
           OFFICE_ADD_EFFECT_PLANE_8 = 93)

// What a quest asks for.
NAMED_ENUM(EnumQuestType2, None = -1, BUILD = 0, STUDY = 1, TRAIN = 2, UPGRADE = 3, COLLECT = 4, SpeedUp = 5,
           BUILD2 = 8, STUDY_COUNT = 14, LOCK_BUILDING_BLOCK = 15, BUILD_TRAP = 22, KILL_MONSTER_1 = 25,
           KILL_MONSTER_2 = 26, KILL_MONSTER_3 = 28, HERO_RECRUIT = 42, HERO_GARRISION = 46, HERO_COMMAND = 47,
           SCORE_ACTIVITY = 50, HELL_SCORE_ACTIVITY = 51, RTS_LEVEL = 56, CURE = 57, CARGOS_TRANSFOR = 62,
           GOODS_PRODUCT = 63, COMPLETE_TOYS_REQUEST = 64, JOIN_ALLIANCE = 65, USE_ITEM = 66, ALLIANCE_TASK_FINISH = 67,
           RTS_WAR = 68, RTS_WAR_FLOOR = 69, ALLIANCE_HONOR_GET = 70, KILL_LARGE_MONSTER = 71, ALLIANCE_TRADE = 72,
           RTS_NORMAL_LEVEL = 73, ANY_HERO_RANK_UP = 74, ANY_HERO_LEVEL_UP = 75, ANY_HERO_STAR_UP = 76,
           ANY_HERO_RANK_TO = 77, ANY_HERO_STAR_TO = 78, SOME_HERO_RANK_UP = 79, SOME_HERO_LEVEL_UP = 80,
           SOME_HERO_STAR_UP = 81, SOME_HERO_RANK_TO = 82, SOME_HERO_LEVEL_TO = 83, SOME_HERO_STAR_TO = 84,
           COMPOSITE_SOME_HERO = 85, COMPOSITE_HERO = 86, ACTIVE_SOME_PLANE = 87, PLANE_LEVEL_UP = 88,
           SOME_PLANE_LEVEL_UP = 89, PLANE_EQUIP_ON = 90, ACTIVE_SOME_ROBOT = 91, ROBOT_UP = 92, SOME_ROBOT_UP = 93,
           BATTLE_PEAK = 94, RTS_SHOP_EXCHANGE = 95, CHRIST_AND_TOY_SHOP_EXCHANGE = 96, BLACK_STORE_EXCHANGE = 97,
           NEW_YEAR_GO = 98, DAILY_TEST = 99, RTS_ROBOT_BOSS = 100, TAKE_PART_IN_57138 = 101, ARMS_SHOP_EXCHANGE = 102,
           RTS_X_CHAPTER_X_WIN = 103, RTS_X = 104, SOME_HERO_RTS_X = 105, RTS_PLUG = 106, TD_CHALLENGE_TIMES = 107,
           TD_USE_SKILL = 108, TD_KILL_SOLIDER = 109, TD_CONSUME_DIAMOND = 110, TD_MERGE_TURRET_TIMES = 111,
           TD_PASSS_LEVEL = 112, TD_TURRET_UP_STAR = 125, TD_BATTLE_USE_AUTO_TIMES = 126, TD_HAVE_STAR_TURRET = 127,
           TD_BUY_TURRET_TIMES = 128, TD_HAVE_LEVEL_TURRET = 129, TD_OPEN_BOX_TIMES = 130, TD_PASS_TIMES = 131,
           Troops_Reinforce = 200, Alliance_Help = 201, INFO_CENTER = 10001)
