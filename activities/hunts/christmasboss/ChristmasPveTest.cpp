/*
 * Plays the Christmas boss event through the real pages against the dev server. The tests raise
 * hunts, edit the server's state directly where playing would take too long, and then check texts
 * on the screen, coins owned and the red dot. State changed behind the client's back becomes
 * visible only after a new request, so pages are reopened or the player logs in again before such
 * checks.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/christmasboss/ChristmasPveActivity.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/seasonal/ChristmasBossTile.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

// Shared by the tests below: 57110 is the id under which they find the event in the player's data,
// and 217101 is the coin.
class ChristmasPveTest : public FestivalTest {
protected:
    ChristmasPveTest() : FestivalTest(57110) {}

    static int32_t Coins() { return Owned(217101); }
    // Raises one deed with a count instead of many single ones, then runs for a moment so that its
    // effects can arrive.
    void Hunt(int32_t monsters) {
        Player().Raise("deed", {{"kind", "monster"}, {"count", monsters}});
        Run(1);
    }
};

TEST_F(ChristmasPveTest, HuntsBringHimAndEachHasThreeAttacks) {
    OpenEvent();
    Hunt(2);
    PressBack();
    // Reopened to get the new count: 2 hunts are 40%, so 5 are needed, and the 3 hunts below
    // complete them.
    OpenEvent();
    EXPECT_TRUE(Sees("40%"));
    Look("christmas-boss-awaited");
    Hunt(3);
    WaitUntil([] { return bool(Sees("has appeared")); });
    Look("christmas-boss-here");
    Press("Fight");
    Arrive(SceneType::BigMap);
    const RapidVector2Int boss = Nearest(EnumTileType::ChristmasBoss);
    TapTile(boss);
    Look("popup-christmas-boss");
    Press("Attack (3/3)");
    Run(1);
    Tap("RightButton");
    Run(1);
    // Skips ahead so that the march can fight and come home; the coins are checked only once no
    // march is left.
    Skip(600);
    WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; });
    EXPECT_EQ(Coins(), 20);

    // With no attacks left the pop-up offers to sell one, and a quarter of the health must read as
    // 25.0%.
    ActivityState(Player(), 57110)["attacks"] = 0;
    Change(boss, {{"mchp", At<ChristmasPveTileModel>(boss)->TotalHp / 4}});
    TapTile(boss);
    Look("popup-christmas-boss-spent");
    EXPECT_TRUE(Sees("25.0%"));
    Press("100");
    EXPECT_TRUE(Sees("100 gold"));
    Press("OK");
    Run(1);
    // Nothing was left before, so exactly one attack was bought.
    EXPECT_EQ(ActivityState(Player(), 57110)["attacks"].Int(), 1);
    Look("christmas-boss-march");
    const DevMarchOrder attack{.Point = DevWorld::PointOf(boss),
                               .Method = EnumMarchMethodType::MethodChristmasBoss,
                               .Soldiers = {{107000, 50}}};
    // Sent straight to the server, past the page, to test the server's own check: the first order
    // is accepted and the second must throw.
    DevMarches::Send(Player(), attack);
    EXPECT_THROW(DevMarches::Send(Player(), attack), DevError) << "the last one is still on its way";
}

TEST_F(ChristmasPveTest, EachRunNeedsHuntsOfItsOwn) {
    OpenEvent();
    Hunt(2);
    // A new start time makes it another run of the event, so the next hunt counts as 1 and not as
    // 3.
    Player()["activity"].Get("id", 57110)["startTime"] = Player().Now() - 1000;
    Hunt(1);
    EXPECT_EQ(Player().Kingdom()["christmasBoss"]["hunts"].Int(), 1);
}

TEST_F(ChristmasPveTest, AFinishedSecretLightsItsDotOnceHeLogsInOrLooksAtThem) {
    const auto hasDot = [] { return GetActivity<ChristmasPve::ChristmasPveActivity>()->BoolNotify().Value(); };
    Run(3);
    Hunt(3);
    Run(3);
    // The push of a finished achievement changes nothing in the client, so the dot must wait for
    // the request made by the tab or by the login.
    EXPECT_FALSE(hasDot());
    OpenEvent();
    Press("Secrets");
    WaitUntil(hasDot);
    Relogin();
    WaitUntil(hasDot);
}

TEST_F(ChristmasPveTest, CoinsAndSecretsBringGifts) {
    Player().Give({DevReward::Goods(217101, 12)});
    Hunt(3);
    Relogin();
    // Longer than the 2 seconds that the activity waits after login before it asks for gifts and
    // achievements.
    Run(3);
    EXPECT_TRUE(GetActivity<ChristmasPve::ChristmasPveActivity>()->BoolNotify().Value());
    OpenEvent();
    Press("Exchange");
    Run(0.5);
    Look("christmas-boss-exchange");
    Tap("mBtnBuy", "10 left");
    Run(1);
    Look("christmas-boss-exchange-count");
    Press("5");
    Run(2);
    // 12 coins less 5 for one exchange. Claiming the secret later brings 10 more, hence 17.
    EXPECT_EQ(Coins(), 7);
    EXPECT_TRUE(Sees("9 left"));

    Press("Secrets");
    Run(0.5);
    EXPECT_TRUE(Sees("1.Hunt 3 monsters") && Sees("2.A secret"));
    Look("christmas-boss-secrets");
    Press("Claim");
    Run(2);
    EXPECT_TRUE(Sees("1/4"));
    EXPECT_EQ(Coins(), 17);
    Tap("mSprBox");
    Look("christmas-boss-final");
    PressBack();

    // The claim was marked locally before; after a new login, "1/4" and "Claimed" can come only
    // from what the server has kept.
    Relogin();
    OpenEvent();
    Press("Ranking");
    Run(1);
    Look("christmas-boss-alliances");
    Press("Players");
    Look("christmas-boss-players");
    PressBack();
    Press("Secrets");
    Run(0.5);
    EXPECT_TRUE(Sees("1/4") && Sees("Claimed"));
}

}  // namespace
