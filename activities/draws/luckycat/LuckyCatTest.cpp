/*
 * Plays the cat event on a test server: three feeds without a month card, then a relogin with the
 * card and two more.
 */
#include "devserver/PlayTest.h"

namespace {

class LuckyCatTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57084}; }
    // Returns the net change in gold, so a feed that costs 200 and gives back 180 yields -20.
    int64_t Feed() {
        const int64_t before = Player().Gold();
        Tap("mBtnFeed");
        Run(1);
        EXPECT_TRUE(Sees(Format("Your gold: {0:N0}", Player().Gold())));
        PressBack();
        return Player().Gold() - before;
    }
};

TEST_F(LuckyCatTest, ItTakesGoldAFewTimesAndAMonthCardBringsMore) {
    Player().Give({{EnumRewardType::R_GOLD, 100'000}});
    Relogin();
    OpenEvent();
    Look("lucky-cat");
    for (int fed = 0; fed < 3; ++fed) EXPECT_GE(Feed(), -20);  // of 200, at least nine tenths come back
    EXPECT_TRUE(Sees("Times so far: 3"));
    EXPECT_FALSE(SeesNode("mBtnFeed"));
    Look("lucky-cat-fed");

    Player()["monthLyCards"].Get("itemId", "9006")["buyTime"] = Player().Now();
    Relogin();
    OpenEvent();
    Feed();
    Feed();
    Tap("mBtnMaxFeed");
    EXPECT_TRUE(Sees("Come back next time"));
    // Three feeds before the card and two after it.
    EXPECT_EQ(AllSent("plutus.cat.feed").size(), 5u);
}

}  // namespace
