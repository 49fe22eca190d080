/*
 * Feeds small hand-written tables to the config lookups for plane equipment, equipment series,
 * planes and their upgrades, and checks what these make of odd cells, repeated rows and missing
 * keys. A test calls UseTables first; the static lookups then answer from those rows, so a second
 * UseTables changes what they return. Effect maps are compared as text, which also pins the order
 * of their entries. The test of the strengthening cap runs on ServerTest instead, because the cap
 * also depends on a switch of the player.
 */
#include "config/combat/PlaneTables.h"

#include <gtest/gtest.h>

#include "app/SystemRegistration.h"
#include "config/test/TestTables.h"
#include "devserver/ServerTest.h"
#include "engine/text/Format.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace {

class PlaneTablesTest : public testing::Test {
protected:
    // The tables are shared state behind static calls, so they are emptied here to keep one test's
    // rows from reaching the next.
    void TearDown() override { ConfigDb::Reset({}); }
};

// Writes the entries in the map's own order, so a comparison fails if the order changes, too. A
// space follows each entry, also the last one, and the expected texts need it.
template <class Map>
std::string Text(const Map& effects) {
    std::string text;
    for (const auto& [effect, value] : effects) text += Format("{0}={1} ", static_cast<int32_t>(effect), value);
    return text;
}

TEST_F(PlaneTablesTest, EquipmentKnowsItsEffectsAndSeries) {
    UseTables({{"Air_Force_Equip_2Config", R"([
        {"Id": 1, "Effect": "1003;0.5|1001;3|1001;0.5;7|x;1|1002", "Serie": "wolf"},
        {"Id": 2, "Serie": "fox", "Strengthen_Maxlv": 60},
        {"Id": 3, "Serie": "wolf", "Strengthen_Maxlv": 40},
        {"Id": 4},
    ])"}});
    using Equip = Air_Force_Equip_2Config;
    // An entry counts if it is exactly a numeric effect and a value. "1001;0.5;7" has a part too
    // many, "x;1" has no number and "1002" has no value, so 1001 keeps its 3.
    EXPECT_EQ(Text(Equip::GetDataById(1)->EffectDict), "1003=0.5 1001=3 ");
    EXPECT_EQ(Text(Equip::GetDataById(4)->EffectDict), "");
    EXPECT_FALSE(Equip::GetDataById(1)->UseNewStrengthenInfo());
    // The highest value of the whole table: 60 from row 2, though the later row 3 has 40.
    EXPECT_EQ(Equip::GetEquipMaxStrengthenLevel(), 60);
    const auto wolves = Equip::GetLineListBySerie("wolf");
    // Stops the test if a row is missing, as wolves[1] would then read past the end.
    ASSERT_EQ(wolves.size(), 2u);
    EXPECT_EQ(wolves[1]->Id, 3);
    EXPECT_TRUE(Equip::GetLineListBySerie("").empty());

    UseTables({});
    // The maximum has to follow the tables: a value kept from before would still be 60. Without
    // rows it is -1.
    EXPECT_EQ(Equip::GetEquipMaxStrengthenLevel(), -1);
}

using PlaneTablesInGameTest = ServerTest;

TEST_F(PlaneTablesInGameTest, RefiningLiftsTheCapOfAllEquipment) {
    // The slot and `player` refer to the same system, so the switch set through `player` below is
    // seen by the rows' methods.
    Ref<PlayerSystem> player = SystemSlot<PlayerSystem>::Of(Systems()) = Make<PlayerSystem>(Systems());
    UseTables({{"Air_Force_Equip_2Config", R"([{"Id": 1}, {"Id": 2, "Strengthen_Maxlv": 40},
                                               {"Id": 3, "Strengthen_Maxlv": 60}])"},
               {"Air_Force_Equip_Strengthen_BreakthroughConfig", R"([{"Id": 1, "Max_Level": 90}])"}});
    auto plain = Air_Force_Equip_2Config::GetDataById(1), own = Air_Force_Equip_2Config::GetDataById(2);
    // Row 1 has no maximum of its own and takes the highest of the table, 60; row 2 keeps its 40.
    EXPECT_EQ(plain->GetMaxStrengthenLevel(), 60);
    EXPECT_EQ(own->GetMaxStrengthenLevel(), 40);
    player->DataConfig.Switch.ClientSwitches.EquipRefineSwitch = true;
    // The same row now answers 90, the Max_Level of the breakthrough table, so the cap is worked
    // out at the call and not when the row is loaded.
    EXPECT_EQ(own->GetMaxStrengthenLevel(), 90);
}

TEST_F(PlaneTablesTest, MostEffectsArePercentages) {
    for (int32_t effect : {1856, 2042, 2043, 2044, 2045}) EXPECT_FALSE(IsGameEffectPercent(GameEffect(effect)));
    // 1855, 2041 and 2046 are the direct neighbours of the exceptions and catch a range that is
    // off by one.
    for (int32_t effect : {0, 1855, 2041, 2046, 99999}) EXPECT_TRUE(IsGameEffectPercent(GameEffect(effect)));
}

TEST_F(PlaneTablesTest, SeriesAddByPiecesWorn) {
    UseTables({{"Air_Force_Equip_SerieConfig", R"([
        {"Id": 1, "Serie": "wolf"},
        {"Id": 2, "Serie": "wolf", "Num": "4|x|2", "Effect": "105;1,101;2,102;5.5|106;1|103;10", "Special_Effect": "77;15"},
        {"Id": 3, "Serie": "fox", "Num": "2|4", "Effect": "101;1", "Special_Effect": "77;1.5"},
    ])"}});
    auto wolf = Air_Force_Equip_SerieConfig::GetDataBySerie("wolf");
    // Row 2 answers for "wolf", not the earlier row 1. The "x" is dropped from its numbers.
    EXPECT_EQ(wolf->NeedEquipNum, (std::vector<int32_t>{4, 2}));
    // Numbers and effect groups are paired by position before bad numbers are dropped: 4 gets the
    // first group, 2 the third, and 106 goes with the "x".
    ASSERT_EQ(wolf->NumToEffectDict.size(), 2u);
    EXPECT_EQ(Text(wolf->NumToEffectDict.begin()->second), "103=10 ");  // by pieces, and a tier keeps its place
    EXPECT_EQ(Text(wolf->NumToEffectDict.at(4)), "105=1 101=2 ");       // values are whole numbers here
    // Here the effects are sorted by id, unlike in the tier above, and 103 of the two-piece tier
    // isn't included.
    EXPECT_EQ(Text(wolf->GetEffectDictByNum(4)), "101=2 105=1 ");
    EXPECT_EQ(wolf->GetEffectNeedCount(), 3);
    EXPECT_EQ(wolf->GetSpecialEffect(), std::pair(GameEffect(77), 15.0f));

    auto fox = Air_Force_Equip_SerieConfig::GetDataBySerie("fox");
    EXPECT_TRUE(fox->GetEffectDictByNum(4).empty());  // its effects are missing in the cell
    // "77;1.5" gives nothing while "77;15" gives 15.0f: the value is returned as a float but has
    // to be a whole number.
    EXPECT_FALSE(fox->GetSpecialEffect());
    EXPECT_FALSE(Air_Force_Equip_SerieConfig::GetDataBySerie("bear"));
}

TEST_F(PlaneTablesTest, PlanesGrowByLevelAndStar) {
    UseTables({{"Air_Force_PlaneConfig", R"([{"Id": 2, "Active_Skills": [1, 2], "Defensive_Skills": [9]}])"},
               {"Plane_UpgradeConfig", R"([
                   {"Id": 1, "Plane_Id": 2, "Level": 1, "Exp": 10, "Power": 100},
                   {"Id": 2, "Plane_Id": 2, "Level": 2, "Exp": 20, "Power": 150},
                   {"Id": 3, "Plane_Id": 2, "Level": 2, "Exp": 20, "Power": 200},
               ])"},
               {"Plane_UpstarConfig", R"([
                   {"Id": 1, "Plane_Id": 2, "Star": 1, "Effect": [2180, 2179], "Value": [1]},
                   {"Id": 2, "Plane_Id": 3, "Star": 2},
                   {"Id": 3, "Plane_Id": 4, "Max_Lv": 10, "Per_Atk": 1, "Per_Def": 2, "Per_Speed": 3},
                   {"Id": 4, "Plane_Id": 4, "Max_Lv": 20, "Per_Atk": 10},
                   {"Id": 5, "Plane_Id": 4, "Max_Lv": 30, "Per_Atk": 100},
                   {"Id": 6, "Plane_Id": 4, "Max_Lv": 40, "Per_Atk": 1000},
               ])"},
               {"Tetris_BoardConfig", R"([
                   {"Id": 1, "Board_Id": 7, "Star": 1},
                   {"Id": 2, "Board_Id": 7, "Star": 1},
               ])"},
               {"Tetris_MaterialConfig", R"([{"Id": 1, "Effect": "1001;5|1002;2.5|1001;7"}])"}});
    EXPECT_EQ(Air_Force_PlaneConfig::GetDataById(2)->GetAllSkills(), (std::vector<int32_t>{1, 2, 9}));
    // Two rows share plane 2 and level 2; the later one wins, so 200 and not 150.
    EXPECT_EQ(Plane_UpgradeConfig::GetAirplanePowerByLevel(2, 2), 200);
    EXPECT_EQ(Plane_UpgradeConfig::GetAirplaneExpByLevel(2, 1), 10);
    EXPECT_EQ(Plane_UpgradeConfig::GetAirplaneExpByLevel(2, 3), 0);
    EXPECT_EQ(Plane_UpgradeConfig::GetAirplaneExpByLevel(3, 1), 0);
    auto star = Plane_UpstarConfig::GetLineDataByIDAndStar(2, 1);
    EXPECT_EQ(star->TryGetEffectValue(2180), 1);
    // Effects and values are paired by position. 2179 is second in a row with one value, so it
    // gives 0.
    EXPECT_EQ(star->TryGetEffectValue(2179), 0);
    // Star 2 exists for plane 3 only; both keys have to match.
    EXPECT_FALSE(Plane_UpstarConfig::GetLineDataByIDAndStar(2, 2));
    PlaneAttributeInfo gained{.Attack = 5};
    Plane_UpstarConfig::SumPerValues(gained, 4, 25);
    // Each row pays for the levels between the previous Max_Lv and its own: levels 1 to 10 give 1,
    // 11 to 20 give 10, 21 to 25 give 100. With the 5 from before that is 615, and the row up to
    // 40 adds nothing.
    EXPECT_EQ(gained.Attack, 5 + 10 * 1 + 10 * 10 + 5 * 100);
    EXPECT_EQ(gained.Speed, 30);
    // Of two rows with the same board and star the first wins here, unlike with the upgrades
    // above.
    EXPECT_EQ(Tetris_BoardConfig::GetDataByPlane(7, 1)->Id, 1);
    // A repeated effect takes the later value, 7, but stays at its first place.
    EXPECT_EQ(Text(Tetris_MaterialConfig::GetDataById(1)->EffectDict), "1001=7 1002=2.5 ");
}

}  // namespace
