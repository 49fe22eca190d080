/*
 * Follows the Christmas boss's tile from a tap to its plate and pop-up, before and after the
 * player's attacks run out.
 */
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/seasonal/ChristmasBossTile.h"

namespace {

class ChristmasBossTest : public MapTest {
protected:
    static constexpr RapidVector2Int boss{569, 667};
};

TEST_F(ChristmasBossTest, ItsPopupShowsDropsAndAttacksLeft) {
    Enter();
    TapTile(boss);
    Look("popup-christmas-boss");
    EXPECT_TRUE(Sees("Attack (3/3)") && Sees("500"));
    Press("Attack (3/3)");
    EXPECT_TRUE(Sees("Attack anyway?"));

    // A quarter of TotalHp reads 25.00 on the plate, and 0 in clt swaps the attack button for the
    // one that shows cg.
    Change(boss, {{"mchp", At<ChristmasPveTileModel>(boss)->TotalHp / 4}, {"detail", {{"clt", 0}, {"cg", 75}}}});
    CloseWindows();
    Look("christmas-boss");
    EXPECT_TRUE(Sees("25.00"));
    TapTile(boss);
    Look("popup-christmas-boss-spent");
    EXPECT_FALSE(Sees("Attack("));
    Press("75");
    EXPECT_TRUE(Sees("75 gold"));
}

}  // namespace
