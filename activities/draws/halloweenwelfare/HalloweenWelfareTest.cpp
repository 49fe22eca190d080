/*
 * Plays the Halloween chests against the development server: one chest opened on a board that
 * neighbours open too, the change to the next board, a refused request for the board, and the
 * announcement of a find.
 */
#include "activities/draws/halloweenwelfare/HalloweenWelfareActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class HalloweenWelfareTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57049}; }
    static HalloweenWelfare::HalloweenWelfareActivity& Event() {
        return *GetActivity<HalloweenWelfare::HalloweenWelfareActivity>();
    }
};

TEST_F(HalloweenWelfareTest, HeOpensOneChestOfABoardThatOthersOpenToo) {
    auto speedUps = [] { return Owned(200203); };
    const int64_t before = speedUps();
    OpenEvent();
    EXPECT_TRUE(Sees("Left: 12/12"));
    Look("chests");
    Tap("mRewardBtn");  // the last one
    Run(1);
    EXPECT_EQ(speedUps(), before + 1);
    Look("chest-opened");
    PressBack();
    EXPECT_TRUE(Sees("Left: 11/12"));
    Tap("mRewardBtn");
    // The activity stops the second tap itself, so the server still has a single request.
    EXPECT_EQ(AllSent("activity.halloween.receive").size(), 1u) << "one of each board";

    Run(130);  // a neighbour opens one each minute
    Relogin();
    OpenEvent();
    // His own chest brought the count to 11, and 130 seconds are enough for a neighbour to open at
    // least one more.
    EXPECT_LT(Event().TotalCount - Event().AlreadyCount, 11);
    Press("Opened chests");
    // His chest was the first to be opened and is expected at the end of the list.
    EXPECT_EQ(Event().TakenChests.back()->Uid, Player().GameUid);
    Look("chests-history");
    PressBack();

    // The timestamp is in seconds and the server's clock in milliseconds, hence the division.
    Skip(static_cast<double>(Event().RefreshTimestamp - Server->Now() / 1000));
    WaitUntil([] { return !Event().IsGetReward; });
    // Others may have been there already.
    EXPECT_TRUE(Sees(Format("Left: {0}/12", Event().TotalCount - Event().AlreadyCount)));
}

TEST_F(HalloweenWelfareTest, ARefusedBoardIsAskedForAnewAndAPrizeIsAnnounced) {
    Server->Answer("activity.halloween.info", {.errorCode = "E40047"});
    OpenEvent();
    PressBack();
    // A refused request must also end the busy sign, or the page would seem to load for ever.
    EXPECT_FALSE(SeesNode("BusyIndicator"));
    Press("Try again");
    Player().Push("push.user.halloween.top",
                  {{"name", "Ann"},
                   {"reward", DevValue::List({{{"type", 7}, {"value", {{"id", "200201"}, {"num", 2}}}},
                                              {{"type", 5}, {"value", 10}}})}});
    Run(0.5);
    // The comma after the first reward shows that the second one was joined to it.
    EXPECT_TRUE(Sees("Ann") && Sees("5-Minute Speed-up x2, "));
}

}  // namespace
