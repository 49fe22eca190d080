/*
 * Plays one visit to the hammer event: an ordinary strike, one refused for lack of a hammer, one
 * for the big reward, then the points and the ranking.
 */
#include "devserver/PlayTest.h"

namespace {

class LuckyBeatenTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57215}; }
    // The hammers' items are numbered in a row: kind 1 is item 213750.
    int64_t Hammers(int32_t kind) { return Player().Count(EnumRewardType::R_GOODS, 213749 + kind); }
};

TEST_F(LuckyBeatenTest, StrikesBringPrizesAndPoints) {
    OpenEvent();
    Look("hammers");
    Tap("rwd_node");
    Tap("BeatenBtn", "Some luck");
    EXPECT_EQ(Hammers(1), 4);
    Look("hammers-strike");
    Run(2);
    Tap("BeatenBtn", "More luck");
    EXPECT_TRUE(Sees("You need more of: Iron Hammer"));
    PressBack();
    Player().Kingdom()["luckyBeaten"]["hammers"].Get("id", "3")["luck"] = 1000;
    Tap("BeatenBtn", "Most luck");
    Run(1);
    Look("hammers-big");
    PressBack();
    Relogin();
    OpenEvent();
    Press("Points");
    Run(1);
    EXPECT_TRUE(Sees("110"));
    EXPECT_TRUE(SeesNode("activityscorerewarditem/mReached"));
    Look("hammers-points");
    Press("Ranking");
    Run(1);
    Look("hammers-ranks");
}

}  // namespace
