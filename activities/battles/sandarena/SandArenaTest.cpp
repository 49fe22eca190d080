/*
 * Plays the event against a development server and checks what the player sees and how his coins
 * change. Unless a test moves the times, the season is over and the store sells. Tests whose new
 * times must reach the game change the server's record and log in again; others change the game's
 * own copy or only the server's side.
 */
#include "activities/battles/sandarena/SandArenaActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

class SandArenaTest : public PlayTest {
protected:
    // Done before the login, so that the first data the game receives already contains the event
    // and the coins.
    void BeforeLogin() override {
        Server->Activities = {57043};
        Player().Give({{EnumRewardType::R_SandCoin, 100}});
    }
    static SandArena::SandArenaActivity& Event() { return *GetActivity<SandArena::SandArenaActivity>(); }
    static int64_t Coins() { return Resources().GetCurResourceByType(EnumWorldResourceType::SandCoin); }
};

TEST_F(SandArenaTest, CoinsBuyThingsWhenTheSeasonIsOver) {
    const int64_t coins = Coins(), speedUps = Bag().GetItemCount(200201);
    Run(3);
    // No window is open yet, so these values come from the reply to the login's request.
    EXPECT_EQ(Event().Provider.GetMinPrice(), 10);
    EXPECT_GT(Event().Provider.SelfRank->Rank, 0);  // the window with all stores never asks for the ranking
    OpenEvent();
    Look("sandarena-players");
    Press("Alliance Ranking");
    Look("sandarena-alliances");
    Press("Exchange");
    Run(1);
    Look("sandarena-exchange");
    ScrollTo("For everybody");
    Tap("mBtnBuy", "10");
    Look("sandarena-buy");
    Tap("ControlNode");
    Run(1);
    EXPECT_EQ(Coins(), coins - 10);
    EXPECT_EQ(Bag().GetItemCount(200201), speedUps + 1);

    // The next season begins while he looks at the list.
    Event().Info.EndTime = TimeHelper::GetWorldTimestampInSec() + 100;
    // Only the game's copy of the end has moved, and the list isn't filled again. The refusal must
    // therefore come from the condition asked at the tap.
    Run(2);
    Tap("mBtnBuy", "10");
    EXPECT_TRUE(Sees("Coins can be exchanged when the season is over."));
}

TEST_F(SandArenaTest, ItIsListedUntilTheStoreCloses) {
    // The record counts in milliseconds, so the store closes in 60 seconds, while the season's end
    // stays in the past.
    Player()["activity"].Get("id", "57043")["endTime"] = Player().Now() + 60'000;
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("The season is over."));
    Skip(60);
    Run(2);
    EXPECT_TRUE(Sees("This event has ended."));
    EXPECT_FALSE(Event().CanShow());
}

TEST_F(SandArenaTest, VictoriesOfTheSeasonBringPointsAndCoinsUpToADaysLimit) {
    const auto win = [this] { Player().Raise("march.fought", {{"won", true}, {"enemy", "2"}}); };
    const int64_t coins = Coins();
    win();
    Run(1);
    EXPECT_EQ(Coins(), coins);  // the season is over

    DevValue& season = Player()["activity"].Get("id", "57043");
    // The season now lasts as long as the event, so the server counts victories again.
    season["et"] = season["endTime"];
    win();
    WaitUntil([=] { return Coins() == coins + 22; });  // 20, and 9.75% for an arena of level 8
    // Starts at 1 because one victory is booked already: eleven more make twelve. At 22 coins each
    // they would bring 264, but the day's limit stops them at 200. Points have no such limit here:
    // 180 + 12 * 20 = 420.
    for (int fight = 1; fight < 12; ++fight) win();
    WaitUntil([=] { return Coins() == coins + 200; });
    OpenEvent();
    EXPECT_TRUE(Sees("420"));  // 180 and 12 victories
}

TEST_F(SandArenaTest, ItsPageAndStoreOpenBeforeTheSeason) {
    const int64_t coins = Coins();
    const int64_t start = Player().Now() + 3'600'000;
    // Event and season both begin in an hour, and the season lasts another. Until then IsSeason is
    // false, so the purchase below goes through as it does after a season.
    Player()["activity"].Get("id", "57043").Merge({{"startTime", start}, {"rt", start}, {"et", start + 3'600'000}});
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Starts in"));
    Press("Exchange");
    Run(1);
    ScrollTo("For everybody");
    Tap("mBtnBuy", "10");
    Tap("ControlNode");
    Run(1);
    EXPECT_EQ(Coins(), coins - 10);
}

TEST_F(SandArenaTest, WithoutTheRankingOfAlliancesHeSeesTheRest) {
    // Only the end of the players' request reveals the page, so this refusal mustn't keep it
    // hidden.
    Server->Answer("sand.arena.alliance.ranking.new", {.errorCode = "E100002"});
    OpenEvent();
    PressBack();
    EXPECT_TRUE(SeesNode("FirstTab"));
    CloseWindows();

    // The page appears before this answer, so the tab is filled twice: first with what is known,
    // then by the late reply.
    Server->Answer("sand.arena.alliance.ranking.new", {.delay = 3});
    OpenEvent();
    Press("Alliance Ranking");
    WaitUntil([] { return bool(Sees("You aren't in an alliance.")); });  // no longer "Nobody yet"
}

TEST_F(SandArenaTest, ARefusedRankingCanBeAskedForAgain) {
    Server->Answer("sand.arena.player.ranking.new", {.errorCode = "E100002"});
    OpenEvent();
    PressBack();
    EXPECT_FALSE(SeesNode("FirstTab"));
    // The refusal prepared above holds for one request, so this one gets the ranking.
    Press("Try again");
    EXPECT_TRUE(SeesNode("FirstTab"));
}

}  // namespace
