/*
 * Checks the small rules that rows of troops, heroes, skills and visitors apply to their own
 * cells, and how their tables are searched by number, letter or enum name. The first two tests
 * build rows directly and need no tables; the others load theirs with UseTables before any lookup.
 */
#include <gtest/gtest.h>

#include "config/combat/ArmsTables.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/HeroTables.h"
#include "config/combat/MonsterTables.h"
#include "config/test/TestTables.h"

namespace {

class UnitTablesTest : public testing::Test {
protected:
    // Empties the shared tables, so that a later test doesn't find rows of an earlier one.
    void TearDown() override { ConfigDb::Reset({}); }
};

TEST_F(UnitTablesTest, EventTroopsSortFirstAndKeepTheirOwnIcons) {
    // The row has nothing but its id, so the key has to come from the id alone.
    const auto keyOf = [](int32_t id) { return ArmsConfigLine{.Id = id}.GetSpecialSortKey(); };
    EXPECT_EQ(keyOf(108265), 1);
    EXPECT_EQ(keyOf(108376), 2);
    EXPECT_EQ(keyOf(108175), 3);
    EXPECT_EQ(keyOf(108077), 4);
    // 108156 has no sort key of its own although IsSpec11Army holds for it below: the two checks
    // cover different ids.
    EXPECT_EQ(keyOf(108156), 0);
    EXPECT_TRUE((ArmsConfigLine{.Id = 108156}.IsSpec11Army()));
    EXPECT_TRUE((ArmsConfigLine{.Id = 108275}.IsSpec11Army()));
    EXPECT_FALSE((ArmsConfigLine{.Id = 108365}.IsSpec11Army()));

    // Extend_Id normally names the picture, as for 107000 with 108056. 108076 keeps its own
    // despite an Extend_Id, and -1 falls back to the row's id.
    EXPECT_EQ((ArmsConfigLine{.Id = 108076, .Extend_Id = 108055}.getIcon()), "ico108076");
    EXPECT_EQ((ArmsConfigLine{.Id = 107000, .Extend_Id = 108056}.GetHeadIcon()), "ico108056_small");
    EXPECT_EQ((ArmsConfigLine{.Id = 107000, .Extend_Id = -1}.getIcon()), "ico107000");
}

TEST_F(UnitTablesTest, HeroRowsAnswerWhatTheirCellsMean) {
    // A row that sets no mQ answers "C".
    EXPECT_EQ(Hero_BaseConfigLine().Q(), "C");
    EXPECT_EQ(Hero_BaseConfigLine{.mQ = "S"}.Q(), "S");
    using Direction = EnumSpecializedSkillDirectiion;
    const auto groupOf = [](Direction id) {
        return Specialized_Skills_DirectionConfigLine{.Id = id}.GetDirectiionType();
    };
    EXPECT_EQ(groupOf(Direction::Virtual_5StarUnlock), EnumSkillDirectiionGroup::MilitaryDirection);
    EXPECT_EQ(groupOf(Direction::Artillery_Weakening), EnumSkillDirectiionGroup::MilitaryDirection);
    EXPECT_EQ(groupOf(Direction::Logistics_Master), EnumSkillDirectiionGroup::BuildDirection);
}

TEST_F(UnitTablesTest, QualitiesAreFoundByLetterAndTagsByName) {
    UseTables({{"Specialized_Skills_QualityConfig", R"([{"Id": "S", "Max_Level": 10}, {"Id": "C", "Max_Level": 3}])"},
               {"BehaviortagsConfig", R"([{"Id": "World_Boss", "Classify": [1, 2]}])"},
               {"SkillclassifyConfig", R"([{"Id": 1, "Skill_Class": ["Aid", "RTS_Flag"]}])"},
               {"Kitsuna_1Config", R"([{"Id": 1, "Type": "HOUSE", "Hero": [[101, 102]], "Effect": ["ARMY_HP"]}])"}});
    EXPECT_EQ(Specialized_Skills_QualityConfig::GetDataById("C")->Max_Level, 3);
    // The letter is matched by case: "S" has a row, "s" has none.
    EXPECT_FALSE(Specialized_Skills_QualityConfig::GetDataById("s"));
    EXPECT_EQ(BehaviortagsConfig::GetDataById(EnumBehaviorTagType::World_Boss)->Classify.size(), 2u);
    EXPECT_EQ(EnumText(SkillclassifyConfig::GetDataById(1)->Skill_Class[1]), "RTS_Flag");
    // GetValue counts from 0, so 1 is the second number of the inner list.
    EXPECT_EQ(Kitsuna_1Config::LineAt(0)->Hero[0].GetValue(1), 102);
    // KitsunaConfig is a table apart from Kitsuna_1Config and stays empty when the other is
    // filled.
    EXPECT_EQ(KitsunaConfig::DataCount(), 0);
}

TEST_F(UnitTablesTest, EveryVisitorHasARow) {
    UseTables({{"Npc_ComingConfig", R"([{"Id": 7, "Name": 5, "Type": 2}])"}});
    EXPECT_EQ(Npc_ComingConfig::EnsureGetMonsterConfigById(7)->Type, 2);
    // There is no row 8, so a substitute with this name comes back instead of null.
    EXPECT_EQ(Npc_ComingConfig::EnsureGetMonsterConfigById(8)->Name, 119480);
}

}  // namespace
