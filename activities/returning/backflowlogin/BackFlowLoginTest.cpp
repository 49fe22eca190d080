#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class BackFlowLoginTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57205}; }
    static void OpenPage() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeBackFlowLogin);
        Run(1);
    }
};

TEST_F(BackFlowLoginTest, TheGiftOpensAfterTheLoginAndARefusedClaimLosesNothing) {
    WaitUntil([] { return SeesNode("backflowlogindialog"); });
    Look("back-gift");
    Server->Answer("back.flow.login.reward", {.errorCode = "E100020"});
    Tap("mRwdBtn");
    WaitUntil([] { return !SeesNode("backflowlogindialog"); });
    CloseWindows();

    OpenPage();
    Look("back-gift-page");
    const int64_t gold = Player().Gold();
    Tap("mRwdBtn");
    WaitUntil([&] { return Player().Gold() > gold; });
    Run(1);
    CloseWindows();

    Relogin();
    Run(5);
    EXPECT_FALSE(SeesNode("backflowlogindialog"));
    OpenPage();
    EXPECT_TRUE(Sees("Claimed"));
}

}  // namespace
