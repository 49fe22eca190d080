/*
 * Plays the hunt from the event's page to the attack button. It checks the type sent in the
 * request, then finds the nearest beast from the world's own tiles and compares it with the place
 * on the screen.
 */
#include "engine/text/Format.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class KillNianTest : public FestivalTest {
protected:
    KillNianTest() : FestivalTest(59169) { mJoins = false; }
};

TEST_F(KillNianTest, ItsPageLeadsToTheNearestBeast) {
    for (DevValue& tile : Player().Kingdom()["tiles"]) tile.Remove("mchp");  // as older versions kept them
    Relogin();
    OpenEvent();
    Look("nian-page");
    Press("Hunt it");
    Arrive(SceneType::BigMap);
    EXPECT_EQ(Sent("monster.find").GetInt("ft"), 7);
    Run(2);
    Look("nian-found");
    // Starts farther away than the tiles searched, so the first beast replaces it; a later one
    // equally near doesn't.
    RapidVector2Int nearest{9'999, 9'999};
    for (const DevValue& tile : DevWorld(Player()).TilesAround(home, 40)) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(tile["i"].Long());
        const bool isBeast = tile["t1"].Text() == "900071";
        if (isBeast && (place - home).sqrMagnitude() < (nearest - home).sqrMagnitude()) nearest = place;
    }
    EXPECT_TRUE(Sees(Format("X:{0} Y:{1}", nearest.x, nearest.y)));
    TapTile(nearest);
    EXPECT_TRUE(Sees("Attack"));
    Look("nian-attack");
    CloseWindows();
    Leave();  // with the hand that points at it
}

}  // namespace
