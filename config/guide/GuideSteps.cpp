#include "config/guide/GuideSteps.h"

#include "config/guide/GuideSectionTables.h"

namespace {

// Of Section_Flag, which is never played.
const Guide_Step_Line guideStep[] = {
    {.Guide_Step_Guide_Type_Mask = Guide_Type_Enum::Lag},
};

const Guide_Type_Line guideType[] = {
    {1, Guide_Type_Enum::View}, {2, Guide_Type_Enum::Entity}, {3, Guide_Type_Enum::Layer},
    {4, Guide_Type_Enum::Plot}, {5, Guide_Type_Enum::Lag},    {6, Guide_Type_Enum::Custom_Event},
};

}  // namespace

ROWS(Guide_Step, guideStep)
ROWS(Guide_Type, guideType)

namespace {

struct SectionSteps {
    Guide_Step_Parent::Steps (*sorted)();
    Ptr<const Guide_Step_Line> (*byId)(int32_t id);
    Guide_Step_Parent::Steps (*byStep)(int32_t stepId);
};

template <class Table>
constexpr SectionSteps StepsOf() {
    return {[] { return Guide_Step_Parent::Steps(Table::SortedLines()); },
            [](int32_t id) { return Table::GetLineData(id); },
            [](int32_t stepId) { return Table::template AllBy<&Guide_Step_Line::Step_Id>(stepId); }};
}

// clang-format off
#define STEPS(Section, Table) {Section_Index_Enum::Section, StepsOf<Table>()},
constexpr std::pair<Section_Index_Enum, SectionSteps> sections[] = {
    STEPS(Section_Flag, Guide_Step)
    STEPS(Section_Beginner_Firstguide, Guide_Beginner_Firstguide)
    STEPS(Section_Beginner_Battle, Guide_Beginner_Battle)
    STEPS(Section_Beginner_Reward, Guide_Beginner_Reward)
    STEPS(Section_Beginner_Show, Guide_Beginner_Show)
    STEPS(Section_Beginner_Upgradebase, Guide_Beginner_Upgradebase)
    STEPS(Section_Strikeback_Guide, Guide_Strikeback)
    STEPS(Section_Build_A_Army_Tent, Section_Build_A_Army_Tent)
    STEPS(Section_Science_Research, Guide_Science_Research)
    STEPS(Section_Hero_Upgrade_Level, Guide_Hero_Upgrade_Level)
    STEPS(Section_Hero_Upgrade_Star, Guide_Hero_Upgrade_Star)
    STEPS(Section_Hero_Compose, Guide_Hero_Compose)
    STEPS(Section_First_Recharge, Guide_First_Recharge)
    STEPS(Section_Beginner_Alliancefirstjoin, Guide_Beginner_Alliancefirstjoin)
    STEPS(Guide_League_Rank, Guide_League_Rank)
    STEPS(Section_First_Recharge_2, Guide_First_Recharge_2)
    STEPS(Section_First_Recharge_3, Guide_First_Recharge_3)
    STEPS(Section_Daily_Task, Section_Daily_Task)
    STEPS(Section_Bind_Account, Guide_Bind_Account)
    STEPS(Section_Beginner_Alliancetask, Guide_Beginner_Alliancetask)
    STEPS(Section_Chapter_Task, Section_Chapter_Task)
    STEPS(Section_Lord_Talent_Big, Guide_Lord_Talent_Big)
    STEPS(Section_Hero_Upgrade_Rank, Guide_Hero_Upgrade_Rank)
    STEPS(Section_Hero_Recruit, Guide_Hero_Recruit)
    STEPS(Section_Hero_Guard, Guide_Hero_Guard)
    STEPS(Section_Lord_Talent_Small, Guide_Lord_Talent_Small)
    STEPS(Section_Worldmap_Resource_Gather, Section_Worldmap_Resource_Gather)
    STEPS(Section_Worldmap_Monster_1, Section_Worldmap_Monster_1)
    STEPS(Section_Worldmap_Monster_2, Section_Worldmap_Monster_2)
    STEPS(Section_Maincity_2_3, Guide_Mancity_Upgrade_2_3)
    STEPS(Section_Maincity_3_4, Guide_Mancity_Upgrade_3_4)
    STEPS(Section_Download, Guide_Download)
    STEPS(Section_Bigbook_View, Guide_Bigbook_View)
    STEPS(Section_Strikeback_Buy_Guide, Guide_Strikeback_Buy)
    STEPS(Section_Rts_Brick, Guide_Rts_Brick)
    STEPS(Section_Personalboss, Guide_Rts_Personalboss)
    STEPS(Section_Newyear, Guide_Rts_Newyear)
    STEPS(Section_Rts_Boss, Guide_Rts_Boss)
    STEPS(Section_Rts_Plug_Reward, Guide_Rts_Plug_Reward)
    STEPS(Section_Worldmap_Weather, Section_Worldmap_Weather)
    STEPS(Section_Newer_Plug, Section_Newer_Plug)
    STEPS(Section_Newer_Plug_2, Section_Newer_Plug_2)
    STEPS(Section_Newer_Plug_3, Section_Newer_Plug_3)
    STEPS(Section_Newer_Plug_4, Section_Newer_Plug_4)
    STEPS(Section_Newer_Plug_Hero_Level, Section_Newer_Plug_Hero_Level)
    STEPS(Section_Newer_Plug_End, Section_Newer_Plug_End)
    STEPS(Section_Newer_Maincity_1, Section_Newer_Maincity_1)
    STEPS(Section_Newer_Maincity_2, Section_Newer_Maincity_2)
    STEPS(Section_Newer_Maincity_3, Section_Newer_Maincity_3)
    STEPS(Section_Newer_Maincity_4, Section_Newer_Maincity_4)
    STEPS(Section_Newer_Maincity_5, Section_Newer_Maincity_5)
    STEPS(Section_Newer_Maincity_6, Section_Newer_Maincity_6)
    STEPS(Section_Newer_Maincity_7, Section_Newer_Maincity_7)
    STEPS(Section_Newer_Maincity_Rtsbattle, Section_Newer_Maincity_Rtsbattle)
    STEPS(Section_Newer_Maincity_Rtsbattle_Reward, Section_Newer_Maincity_Rtsbattle_Reward)
    STEPS(Section_Hero_First_6Star, Section_Hero_First_6Star)
    STEPS(Section_Td_Newer_Maincity, Section_Td_Newer_Maincity)
    STEPS(Section_Td_Newer_Assembly, Section_Td_Newer_Assembly)
    STEPS(Section_Td_Newer_Tower_Jiqiang, Section_Td_Newer_Tower_Jiqiang)
    STEPS(Section_Td_Newer_Automation, Section_Td_Newer_Automation)
    STEPS(Section_Td_Newer_Task, Section_Td_Newer_Task)
    STEPS(Section_Td_Newer_Tower_Jiqiang_2, Section_Td_Newer_Tower_Jiqiang_2)
    STEPS(Section_Td_Newer_Shop, Section_Td_Newer_Shop)
};
// clang-format on

const SectionSteps& Find(Section_Index_Enum type) {
    static constexpr SectionSteps none = {[] { return Guide_Step_Parent::Steps(); },
                                          [](int32_t) { return Ptr<const Guide_Step_Line>(); },
                                          [](int32_t) { return Guide_Step_Parent::Steps(); }};
    for (const auto& [section, steps] : sections)
        if (section == type) return steps;
    return none;
}

}  // namespace

Guide_Step_Parent::Steps Guide_Step_Parent::GetDataContainer(Section_Index_Enum type) { return Find(type).sorted(); }

int32_t Guide_Step_Parent::GetDataCount(Section_Index_Enum type) {
    return static_cast<int32_t>(GetDataContainer(type).size());
}

Ptr<const Guide_Step_Line> Guide_Step_Parent::GetLineData(Section_Index_Enum type, int32_t key) {
    return Find(type).byId(key);
}

Guide_Step_Parent::Steps Guide_Step_Parent::Get_Step_IdIndexLineData(Section_Index_Enum type, int32_t key) {
    return Find(type).byStep(key);
}
