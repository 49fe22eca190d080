/*
 * Has the server refuse the claim from the window, then claims on the page and logs in again to
 * see that the window stays away.
 */
#include "devserver/PlayTest.h"

namespace {

class BackFlowLoginTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57205}; }
};

TEST_F(BackFlowLoginTest, TheGiftOpensAfterTheLoginAndARefusedClaimLosesNothing) {
    WaitUntil([] { return SeesNode("backflowlogindialog"); });
    Look("back-gift");
    Server->Answer("back.flow.login.reward", {.errorCode = "E100020"});
    Tap("mRwdBtn");
    // The window closes even though the claim was refused.
    WaitUntil([] { return !SeesNode("backflowlogindialog"); });
    CloseWindows();

    OpenEvent();
    Look("back-gift-page");
    const int64_t gold = Player().Gold();
    Tap("mRwdBtn");
    WaitUntil([&] { return Player().Gold() > gold; });
    Run(1);
    CloseWindows();

    Relogin();
    // Gives the window time to appear, since its absence can't be waited for.
    Run(5);
    EXPECT_FALSE(SeesNode("backflowlogindialog"));
    OpenEvent();
    EXPECT_TRUE(Sees("Claimed"));
}

}  // namespace
