#include "worldmap/seasonal/FestivalTest.h"

namespace {

class KillNianTest : public FestivalTest {
protected:
    KillNianTest() : FestivalTest(59169, EnumActivityEventType::kEventTypeKillNian) { joins = false; }
};

TEST_F(KillNianTest, ItsPageLeadsToTheNearestBeast) {
    OpenPage();
    Look("nian-page");
    Press("Hunt it");
    Arrive(SceneType::BigMap);
    EXPECT_EQ(Sent("monster.find").GetInt("ft"), 7);
    Run(2);
    Look("nian-found");
    const auto tiles = DevWorld(Player()).TilesAround(home, 40);
    const auto isBeast = [](const DevValue& tile) { return tile["t1"].Text() == "900071"; };
    const auto beast = std::find_if(tiles.begin(), tiles.end(), isBeast);
    ASSERT_NE(beast, tiles.end());
    TapTile(WorldMapSpec::LocationIdToLogicPosition((*beast)["i"].Long()));
    EXPECT_TRUE(Sees("Beast of the Old Year"));
}

}  // namespace
