/*
 * Checks the data of the compiled-in tables against known rows, and the ways to reach them: by
 * position, by Id, by group and by section. It also follows references from one table to another,
 * and changes cells by name to see that readers find the new values. The expected numbers are
 * those of the data, so an edit to a table may need one here.
 */
#include "config/CompiledTables.h"

#include <gtest/gtest.h>

#include "config/combat/ArmsViewTables.h"
#include "config/combat/BattleMapTables.h"
#include "config/general/BuildingViewTables.h"
#include "config/guide/GuideSteps.h"

namespace {

// Takes a list of pointers to rows and keeps their order, so the comparisons below check the order
// within a group as well as its members.
template <class Lines>
std::vector<int32_t> Ids(const Lines& lines) {
    std::vector<int32_t> ids;
    for (const auto* line : lines) ids.push_back(line->Id);
    return ids;
}
using List = std::vector<int32_t>;

class CompiledTablesTest : public testing::Test {
protected:
    // Tables are shared by the tests and the last one writes to their rows. gtest calls this even
    // after a failed ASSERT.
    void TearDown() override { ConfigDb::Reset({}); }
};

TEST_F(CompiledTablesTest, TroopsAndBuildingsAreFoundByIdAndGroup) {
    EXPECT_EQ(Armycatagory::DataCount(), 79);
    // LineAt takes a position from 0, GetLineData an Id: the row at 0 has the Id 107000, and this
    // is the second one.
    EXPECT_EQ(Armycatagory::LineAt(1)->Id, 107004);
    EXPECT_EQ(Armycatagory::GetLineData(108377)->Category, "arms_artillery");
    EXPECT_EQ(Armycatagory::GetLineData(107910)->Category, "");
    EXPECT_EQ(Armyrestraint::GetLineData(101)->Category, "160647");

    const auto effects = Strengtheffects::GetLineGroupData_Buildtype(424000);
    EXPECT_EQ(Ids(effects), (List{10, 11, 12, 13, 14, 15, 16, 17, 18}));
    EXPECT_EQ(effects[3]->Effectkey, GameEffect(1726));
    // Positions 5 and 6 are the Ids 15 and 16. Their two flags are opposite, so a mix-up of the
    // two columns would fail here.
    EXPECT_TRUE(effects[5]->Negative && !effects[5]->Effectshowcheck);
    EXPECT_TRUE(effects[6]->Effectshowcheck && !effects[6]->Negative);
    EXPECT_EQ(Ids(Strengthmodelrelationships::GetLineGroupData_Buildid(423000)),
              (List{100100, 100200, 100300, 101300, 102100, 102200, 102300, 102400, 102500, 102600, 104500}));

    EXPECT_EQ(Ids(Buildeffectparaminfo::GetLineGroupData_Buildid(434000)), (List{33, 34}));
    // A building without rows gives an empty group.
    EXPECT_TRUE(Buildeffectparaminfo::GetLineGroupData_Buildid(400000).empty());
    for (const Buildleveldisplay_Line& each : Buildleveldisplay::DataList()) {
        // The two lists of a row must be equally long. The levels must not fall, though equal
        // neighbours would pass.
        EXPECT_EQ(each.Displaylevel.size(), each.Artconfiglevel.size()) << each.Buildid;
        EXPECT_TRUE(std::ranges::is_sorted(each.Displaylevel)) << each.Buildid;
    }
}

TEST_F(CompiledTablesTest, TheTutorialFindsTheParametersOfItsSteps) {
    // Rows of a group need not be neighbours: these two have the Ids 45 and 49.
    EXPECT_EQ(Ids(Guide_Lag_Param::GetLineGroupData_Param_Index(6201130)), (List{45, 49}));
    EXPECT_EQ(Guide_Lag_Param::GetLineData(200)->Param_Index, 25010000);
    EXPECT_EQ(Guide_Plot_Param::GetLineGroupData_Param_Index(4120400)[0]->Plot_Id, 6200080);
    EXPECT_EQ(Guide_Entity_Param::GetLineData(4)->Ui_Offsety, -40);
    EXPECT_EQ(Ids(Guide_Custom_Event::GetLineGroupData_Param_Index(510301184)), List{28});
    EXPECT_EQ(Ids(Guide_Assets::GetLineGroupData_Guide_Asset_Index(Guide_Asset_Index_Enum::Battle_Show)), List{2});

    const auto views = Guide_View_Param::GetLineGroupData_Param_Index(7260400);
    // An ASSERT, because views[0] below must not be read if the group is empty.
    ASSERT_EQ(Ids(views), List{84});
    EXPECT_EQ(views[0]->Guide_View_Param_Idientify_Index_Mask, Idientify_Index_Enum::Uimonsterfinditem_7230300);
    EXPECT_EQ(views[0]->Guide_View_Param_Finger_Type_Mask, Finger_Type_Enum::Lefttocenter);
}

TEST_F(CompiledTablesTest, WhatLeadsToASectionLeadsToOneThatIsThere) {
    const auto check = [](std::string_view from, int32_t section) {
        // 0 stands for no section; any other number needs a row in Guide_Section. The message
        // names the table or column and the number that leads nowhere.
        EXPECT_TRUE(section == 0 || Guide_Section::GetLineData(section)) << from << " " << section;
    };
    for (const auto& each : Guide_Section::DataList()) check("Next_Section", each.Next_Section);
    for (const auto& each : Base_Levelup::DataList()) check("Base_Levelup", each.Section_Id);
    for (const auto& each : Rts_Battleover::DataList()) check("Rts_Battleover", each.Section_Id);
    for (const auto& each : Rts_Battleover_Maincity::DataList()) check("Rts_Battleover_Maincity", each.Section_Id);
    EXPECT_EQ(Rts_Battleover::SortedLines()[1]->Maplevel_Id, 102);
}

TEST_F(CompiledTablesTest, StepsAreFoundBySection) {
    EXPECT_EQ(Guide_Step_Parent::GetDataCount(Section_Index_Enum::Section_Flag), 1);
    EXPECT_EQ(Guide_Step_Parent::GetLineData(Section_Index_Enum::Section_Flag, 0)->Guide_Step_Guide_Type_Mask,
              Guide_Type_Enum::Lag);
    // With a count of 1, index 0 is the only step, and the next index gives null.
    EXPECT_FALSE(Guide_Step_Parent::GetLineData(Section_Index_Enum::Section_Flag, 1));
    EXPECT_EQ(Guide_Step_Parent::Get_Step_IdIndexLineData(Section_Index_Enum::Section_Flag, 0).size(), 1u);
    EXPECT_EQ(Guide_Step_Parent::GetDataCount(Section_Index_Enum::None), 0);
    // A number outside the enumeration counts as a section without steps.
    EXPECT_EQ(Guide_Step_Parent::GetDataCount(static_cast<Section_Index_Enum>(-1)), 0);
}

TEST_F(CompiledTablesTest, TablesHaveNumbersAndNamesAndTheirCellsCanBeChanged) {
    using namespace CSVConfigFactory;
    EXPECT_EQ(GetConfigContainer(CSVConfigIndex::Battlemap)->name, std::string("Battlemap"));
    // Numbers start at 0 and Battlemap is the last table, so 86 below is the first number without
    // one. Adding a table makes that check fail until its number is raised.
    EXPECT_EQ(static_cast<int32_t>(CSVConfigIndex::Battlemap), 85);
    EXPECT_EQ(GetConfigContainer("BATTLEmap"), GetConfigContainer(CSVConfigIndex::Battlemap));
    EXPECT_FALSE(GetConfigContainer("Battlemap_"));
    EXPECT_FALSE(GetConfigContainer(""));
    EXPECT_FALSE(GetConfigContainer(static_cast<CSVConfigIndex>(86)));

    ChangeStringValue(CSVConfigIndex::Armycatagory, "Category", 0, "other");
    ChangeIntValue(CSVConfigIndex::Battlemap, "Battlemap_Game_Level_Type_Mask", 0, 7);
    // ChangeShortValue adds "_Mask" itself, so this reaches the field that ChangeIntValue refuses
    // by its full name.
    ChangeShortValue(CSVConfigIndex::Battlemap, "Battlemap_Game_Level_Type", 0, 0);
    ChangeIntValue(CSVConfigIndex::Battlemap, "Name", 0, 7);  // no integer
    ChangeIntValue(CSVConfigIndex::Battlemap, "Status", 1, 7);
    // There is no line -1, so this must do nothing. The row with Id 1 has to keep its Status of 0.
    ChangeIntValue(CSVConfigIndex::Battlemap, "Status", -1, 7);
    const auto before = GetIntValue(CSVConfigIndex::Buildleveldisplay, "Id");
    // A copy, so its size is still the old one when it is compared after the changes.
    const auto levels = Buildleveldisplay::DataList()[0].Displaylevel;
    ChangeIntArrayValue(CSVConfigIndex::Buildleveldisplay, "Displaylevel", 0, 0, 99);
    // The position equals the size, one past the last element. It must be ignored and not make the
    // list longer.
    ChangeIntArrayValue(CSVConfigIndex::Buildleveldisplay, "Displaylevel", 0, static_cast<int32_t>(levels.size()), 99);
    EXPECT_EQ(static_cast<int32_t>(before.size()), Buildleveldisplay::DataCount());
    EXPECT_EQ(Buildleveldisplay::DataList()[0].Displaylevel[0], 99);
    EXPECT_EQ(Buildleveldisplay::DataList()[0].Displaylevel.size(), levels.size());
    EXPECT_EQ(Armycatagory::GetLineData(107000)->Category, "other");
    EXPECT_EQ(Battlemap::GetLineData(1)->Battlemap_Game_Level_Type_Mask, Game_Level_Type_Enum::None);
    EXPECT_EQ(Battlemap::GetLineData(1)->Name, "TestMap");
    EXPECT_EQ(Battlemap::GetLineData(1)->Status, 0);
}

}  // namespace
