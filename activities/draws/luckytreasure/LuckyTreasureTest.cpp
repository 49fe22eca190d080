/*
 * Plays the treasure event from a ten-fold draw to a claimed achievement, then logs in again to
 * check that the claim and the spent maps were kept.
 */
#include "devserver/PlayTest.h"

namespace {

class LuckyTreasureTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57203}; }
    int64_t Held(int32_t item) { return Player().Count(EnumRewardType::R_GOODS, item); }
};

TEST_F(LuckyTreasureTest, SearchesReachAchievementsWhoseRewardHeChooses) {
    OpenEvent();
    Look("treasure");
    EXPECT_TRUE(Sees("9/11"));
    Tap("mBtnTen");
    Press("OK");
    Run(1);
    Look("treasure-found");
    PressBack();
    // Eleven maps less the nine that this draw costs.
    EXPECT_EQ(Held(211345), 2);
    Press("Achievements");
    Look("treasure-achievements");
    Press("Claim", "Search 10 times");
    // Claiming without a choice brings up a confirmation, whose OK opens the choice alert.
    Press("OK");
    Look("treasure-choice");
    const int64_t before = Held(200331);
    Tap("itempresenter", "10.0K");
    Tap("mBtnConfirm");
    Run(1);
    EXPECT_EQ(Sent("luck.treasure.select").GetInt("t_id"), 4);
    Press("Claim", "Search 10 times");
    Run(1);
    EXPECT_EQ(Held(200331), before + 20);
    PressBack();
    Relogin();
    OpenEvent();
    Tap("mBtnTen");
    // Two maps are left, fewer than nine.
    EXPECT_TRUE(Sees("You need more treasure maps."));
    PressBack();
    Press("Achievements");
    EXPECT_TRUE(Sees("Claimed"));
    Press("Go", "Search 30 times");
    EXPECT_TRUE(SeesNode("mBtnOnce"));
}

}  // namespace
