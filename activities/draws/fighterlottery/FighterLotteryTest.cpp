/*
 * Plays two draws on one machine, the first watched to its end and the second left while the light
 * runs, and then checks the counter and the offer of more tokens after a new login.
 */
#include "devserver/PlayTest.h"

namespace {

class FighterLotteryTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57244}; }
    int64_t Tokens() { return Player().Count(EnumRewardType::R_GOODS, 211346); }
};

TEST_F(FighterLotteryTest, TheLightRunsAndTheBigRewardComesAfterEnoughDraws) {
    OpenEvent();
    Look("arcade");
    Tap("mBtn2", "Supplies for every day");
    Press("OK");
    // Two seconds fall within the light's run of 4.325, so the tokens are seen to be paid before
    // the result appears.
    Run(2);
    Look("arcade-light");
    EXPECT_EQ(Tokens(), 11);
    Run(3);
    Look("arcade-won");
    const int64_t before = Player().Count(EnumRewardType::R_GOODS, 200204);
    Tap("mBtnLottery");
    Press("OK");
    PressBack();  // he leaves while the light runs
    // Longer than the whole run, so the prizes must be told although the page is closed.
    Run(5);
    EXPECT_TRUE(Sees("You received"));
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200204), before + 5);
    Relogin();
    OpenEvent();
    // After the new login this count comes from the server's panel, not from CountDraws.
    EXPECT_TRUE(Sees("0/20"));
    Tap("mBtn2", "Supplies for every day");
    EXPECT_TRUE(Sees("You need more of: Arcade Token"));
    Press("Get Arcade Token");
    Run(1);
    EXPECT_TRUE(Sees("Arcade Tokens"));
}

}  // namespace
