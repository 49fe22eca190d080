#pragma once
// Quests, chapters and achievements.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"

// A main quest. Para1 and Para2 (the server sends them), Hideafterchapter, Rewardshow and Profile aren't used.
struct QuestConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Target;
    int16_t Type = 0;  // 1: the main screen may recommend it
    EnumQuestType2 Type2 = EnumQuestType2();
    std::string_view Para1;
    int32_t Para2 = 0;
    int32_t Order = 0;     // the lowest one above 0 is recommended first
    int32_t Category = 0;  // tab of the quest list
    int32_t Order2 = 0;    // position in the list; below 1: not listed
    int32_t Hideafterchapter = 0;
    int32_t Hideafterchapter2 = 0;  // 1: hidden while a chapter task is active
    std::string_view Icon1;
    std::string_view Icon2;
    int32_t Gotype = 0;    // kind of jump to the place where it is done
    int32_t Go = 0;        // where to, by kind of jump
    std::string_view Bid;  // buildings to build, one of them is chosen at random: a|b
    std::string_view Rewardshow;
    int32_t Profile = 0;
};
COLUMNS(QuestConfig, QuestConfigLine, Id, Name, Target, Type, Type2, Para1, Para2, Order, Category, Order2,
        Hideafterchapter, Hideafterchapter2, Icon1, Icon2, Gotype, Go, Bid, Rewardshow, Profile)
struct QuestConfig : ConfigTable<QuestConfigColumns> {};

// A daily quest.
struct New_Daily_QuestConfigLine {
    int32_t Id = 0;
    int32_t Accept1 = 0;  // main-city level that unlocks its details
    std::string_view Name;
    std::string_view Desc;
    int32_t Gotype = 0;  // kind of jump; a few differ from those of main quests: QuestGoSpec::GetDailyQuestJumper
    int32_t Go = 0;
    std::string_view Icon;
    int32_t Perm_Num = 0;  // position in the list; live tables may have 0: such a quest can count down (RefreshTime)
    int32_t Type2 = 0;     // what he does in the building to which it leads: EnumQuestType2
};
COLUMNS(New_Daily_QuestConfig, New_Daily_QuestConfigLine, Id, Accept1, Name, Desc, Gotype, Go, Icon, Perm_Num, Type2)
struct New_Daily_QuestConfig : ConfigTable<New_Daily_QuestConfigColumns> {};

// A chapter of the story.
struct Quest_Chapter_NewmonsterConfigLine {
    int32_t Id = 0;
    std::string_view Introduction;  // localization keys: a;b
    std::string_view Name;
    std::string_view Desc;
    std::string_view Bg_Pic;  // with ".jpg"
    std::string_view Quest;   // a;b
    std::string_view Npc_Pic;
    int32_t Guide_Id = 0;             // tutorial step after the opening scene
    int32_t Guide_Id_Choosenext = 0;  // tutorial step after the reward
    int32_t Unlock_Lv = 0;            // main-city level, unless the server sends another
};
COLUMNS(Quest_Chapter_NewmonsterConfig, Quest_Chapter_NewmonsterConfigLine, Id, Introduction, Name, Desc, Bg_Pic, Quest,
        Npc_Pic, Guide_Id, Guide_Id_Choosenext, Unlock_Lv)
struct Quest_Chapter_NewmonsterConfig : ConfigTable<Quest_Chapter_NewmonsterConfigColumns> {};

// Another version of the chapters. Nothing uses it, but it keeps its place among the numbered tables (TableList.cpp).
struct Quest_Chapter_Newbie2ConfigLine {
    int32_t Id = 0;
    std::string_view Introduction;
    std::string_view Name;
    std::string_view Desc;
    std::string_view Bg_Pic;
    std::string_view Quest;
    std::string_view Npc_Pic;
    int32_t Unlock_Lv = 0;
};
COLUMNS(Quest_Chapter_Newbie2Config, Quest_Chapter_Newbie2ConfigLine, Id, Introduction, Name, Desc, Bg_Pic, Quest,
        Npc_Pic, Unlock_Lv)
struct Quest_Chapter_Newbie2Config : ConfigTable<Quest_Chapter_Newbie2ConfigColumns> {};

// A step of an achievement. Reward, Medal, Gp_Id and the icons aren't used.
struct AchievementConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;    // localization key of the achievement's name
    int32_t Series = 0;  // id of the achievement, which shows one step at a time; 0: never shown
    int32_t Level = 0;   // number of the step, from 1
    int32_t Show = 0;    // main-city level from which it is shown; also the order of the steps
    int32_t Dialog = 0;  // localization key, with a placeholder for Para1
    int32_t Para1 = 0;   // the goal
    int32_t Reward = 0;
    int32_t Medal = 0;
    std::string_view Gp_Id;
    std::string_view Icon_Main;
    std::string_view Icon_Sub;
};
COLUMNS(AchievementConfig, AchievementConfigLine, Id, Type, Series, Level, Show, Dialog, Para1, Reward, Medal, Gp_Id,
        Icon_Main, Icon_Sub)
struct AchievementConfig : ConfigTable<AchievementConfigColumns> {};

// Lessons that a task's "Go" starts: the hand points at one thing after the other. Name and Selectid aren't used.
struct Chapter_Section_GroupConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Type = 0;  // Groupid of its steps
    int32_t Selectid = 0;
};
COLUMNS(Chapter_Section_GroupConfig, Chapter_Section_GroupConfigLine, Id, Name, Type, Selectid)
struct Chapter_Section_GroupConfig : ConfigTable<Chapter_Section_GroupConfigColumns> {};

struct Chapter_Section_StepConfigLine {
    int32_t Id = 0;
    int32_t Next = 0;          // id of the next step; 0: none
    std::string_view Area;     // what the hand points at: a list's tab, or the path of a node
    std::string_view Section;  // the view to which the step belongs
    int32_t Groupid = 0;
};
COLUMNS(Chapter_Section_StepConfig, Chapter_Section_StepConfigLine, Id, Next, Area, Section, Groupid)
struct Chapter_Section_StepConfig : ConfigTable<Chapter_Section_StepConfigColumns> {};
