/*
 * Follows the gifts over three logins: the window opens at the first two, and stays away at the
 * third because they have been claimed on the page in between.
 */
#include "devserver/PlayTest.h"

namespace {

class LandingGiftsTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57211}; }
    static bool IsWindowOpen() { return SeesNode("landinggiftstoastview"); }
};

TEST_F(LandingGiftsTest, AWindowOpensAtEachLoginUntilTheyAreClaimed) {
    WaitUntil([] { return IsWindowOpen(); });
    Look("landing-gifts");
    CloseWindows();
    Relogin();
    WaitUntil([] { return IsWindowOpen(); });
    // The error applies to the claim in the window. The gifts stay unclaimed, so the later claim
    // on the page can succeed.
    Server->Answer("landing.gifts.reward", {.errorCode = "E100020"});  // he can claim them later
    Press("Claim");
    Run(1);
    CloseWindows();

    OpenEvent();
    Look("landing-gifts-page");
    const int64_t gold = Player().Gold();
    Press("Claim");
    WaitUntil([&] { return Player().Gold() == gold + 200; });
    PressBack();  // what he has got
    EXPECT_TRUE(Sees("Claimed"));
    CloseWindows();
    Relogin();
    // Leaves time for a window to open, as its absence can't be waited for.
    Run(5);
    EXPECT_FALSE(IsWindowOpen());
}

}  // namespace
