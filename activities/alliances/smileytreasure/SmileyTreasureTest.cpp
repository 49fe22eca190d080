/*
 * Plays the event through its pages, pressing buttons by their text and letting time run so that
 * replies and timers can do their work. The first test goes from calling the Smiley to the fight,
 * its reports, tasks and ranks; the second follows the coins and the number of treasures through
 * bids and purchases.
 */
#include "activities/alliances/smileytreasure/SmileyTreasureActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

using namespace SmileyTreasure;

constexpr int32_t smileyId = 57250, coin = 210623;

class SmileyTreasureTest : public FestivalTest {
protected:
    SmileyTreasureTest() : FestivalTest(smileyId) {}
    static SmileyTreasureActivity& Event() { return *GetActivity<SmileyTreasureActivity>(); }
    static int64_t Coins() { return Owned(coin); }
};

TEST_F(SmileyTreasureTest, HisAllianceCallsTheSmileyAndHeStrikesIt) {
    OpenEvent();
    Look("smiley-ready");
    Press("Call the Smiley");
    Press("OK");
    Run(1);
    EXPECT_EQ(Event().Model.Status, EnumSmileyStatus::StartBattle);
    // Replies need time: without a pause after a press, the next step would still find the old
    // page.
    Run(3);
    Press("Attack");
    EXPECT_TRUE(Sees("Set up your team first."));
    Press("Your team");
    Run(1);
    Press("Save");
    PressBack();
    EXPECT_FALSE(Event().Model.FormationInfo->IsFormationNotEmpty()) << "he hasn't sent it in";
    Press("Save");
    Press("OK");
    Run(1);
    Press("Attack");
    Run(1);
    EXPECT_TRUE(Sees("The next attack in"));
    Run(3);
    Look("smiley-fight");
    // The rest has not run out after these seconds, so the page refuses the attack itself.
    Press("Attack");
    EXPECT_TRUE(Sees("Your team rests"));
    Tap("btnReport");
    Run(1);
    Look("smiley-reports");
    PressBack();

    Press("Tasks");
    Run(1);
    Look("smiley-tasks");
    const int64_t coins = Coins();
    Press("Claim");
    Run(1);
    EXPECT_EQ(Coins(), coins + 200);
    Press("Ranking");
    Run(1);
    EXPECT_TRUE(Sees("Greta"));
    Look("smiley-ranks");
}

TEST_F(SmileyTreasureTest, HeIsOutbidAndBuysTheTreasure) {
    // Enough for both the bid of 66 and the purchase for 200 below.
    Player().Give({DevReward::Goods(coin, 1000)});
    Player().PushItem(coin);
    OpenEvent();
    Press("Auctions");
    Run(1);
    EXPECT_TRUE(Sees("The auction hasn't begun yet."));
    // 7,200,000 ms is two hours from now. The page learns of the new end only through the command
    // below; once the status is the auction's, ShowPhase asks for the treasures.
    Player()["activity"].Get("id", smileyId)["endTime"] = Player().Now() + 7'200'000;  // its last day
    Event().SendMainViewCommand();  // as the page does when a phase is over
    Run(2);
    Look("smiley-auction");
    const int64_t coins = Coins();
    Press("Bid");
    Press("OK");
    Run(1);
    EXPECT_EQ(Coins(), coins - 66);  // the first price, 60, and a tenth
    EXPECT_TRUE(Sees("Yours so far"));
    Look("smiley-bid");
    Run(16);  // after 15 seconds a neighbour bids
    EXPECT_TRUE(Sees("You were outbid"));
    // The 66 coins come back in full, so the purchase below can be measured against the same
    // starting amount.
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(Event().Model.AllianceAuctionDatas.size(), 3u);
    Press("Buy");
    Press("OK");
    Run(1);
    EXPECT_EQ(Coins(), coins - 200);
    EXPECT_EQ(Event().Model.AllianceAuctionDatas.size(), 2u);

    Press("Bid");
    Press("OK");
    Run(5);  // older notices are gone
    Press("Buy");
    Press("OK");
    Run(1);
    ASSERT_EQ(Event().Model.AllianceAuctionDatas.size(), 1u);
    // A purchase of his own must not be announced to him as a lost bid.
    EXPECT_FALSE(Sees("You were outbid"));

    const Ref<SmileyAuctionItemModel> last = Event().Model.AllianceAuctionDatas[0];
    last->PlayerUid = Player().GameUid;  // the highest bid is his
    // The purchase fails this time. The removal pushed afterwards is therefore not his doing, and
    // the notice has to appear.
    Server->Answer("smiling.face.direct.buy", {.errorCode = SFSCommand::IgnoreErrorCode});
    Event().SendOnePriceCommand(*last);
    Run(1);
    Player().Push("push.smiling.face.bidding.delete", {{"uuid", last->Uuid}});
    WaitUntil([] { return bool(Sees("You were outbid")); });  // somebody else could buy it
}

}  // namespace
