#include "activities/hunts/monsterresource/MonsterAndResourceActivity.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class MonsterAndResourceTest : public FestivalTest {
protected:
    MonsterAndResourceTest() : FestivalTest(57048, EnumActivityEventType::kEventTypeMonsterAndResource) {
        joins = false;
    }
    // He has beaten giants of a level that this map doesn't have.
    void BeforeLogin() override {
        FestivalTest::BeforeLogin();
        Player()["lord"]["pveLargeLevel"] = 7;
    }
    static int64_t Chests() { return Systems().Item()->BagItemManager().GetItemCount(200610); }
};

TEST_F(MonsterAndResourceTest, ItsPageLeadsToAMonsterWhichDropsItsItem) {
    OpenPage();
    EXPECT_TRUE(Sees("drops a Locked Chest"));
    Look("monsterhunt-page");
    Press("Large monsters");
    EXPECT_TRUE(Sees("need a rally"));
    Press("Search");
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_EQ(Sent("monster.find").GetInt("l"), 8);
    const auto giant = At<LargeMonsterTileModel>(World().TargetLayer->CurrentViewportCenterLogicPos);
    EXPECT_TRUE(giant && DevMarches::GiantLevelOf({{"t1", giant->MonsterId}}) == 5);
    Leave();
    OpenPage();
    Press("Search");
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_EQ(Sent("monster.find").GetInt("t"), static_cast<int32_t>(EnumTileType::FieldMonster));
    Leave();
    const int64_t before = Chests();
    Player().Raise("deed", {{"kind", "monster"}, {"count", 1}});
    Run(0.5);
    EXPECT_EQ(Chests(), before + 1);
}

TEST_F(MonsterAndResourceTest, SomeFieldsHoldOneToo) {
    const auto gather = [this](int64_t point) {
        Player().Raise("deed", {{"kind", "gathered"}, {"count", 10}, {"point", point}});
        Run(0.3);
        return Chests();
    };
    const int64_t before = Chests(), marked = DevWorld::PointOf(field) / 10 * 10 + 3;
    EXPECT_TRUE(Systems().Activity()->IsResouceTileHaveActivity(marked));
    EXPECT_FALSE(Systems().Activity()->IsResouceTileHaveActivity(marked + 1));
    EXPECT_EQ(gather(marked), before + 1);
    EXPECT_EQ(gather(marked + 1), before + 1);
}

}  // namespace
