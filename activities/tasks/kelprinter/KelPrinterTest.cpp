#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/kelprinter/ActivityKelPrinter.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

class KelPrinterTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57245};
        Player().Raise("login");  // the first one, so that he has begun
        ActivityState(Player(), 57245)["score"] = 40;
    }
    static void OpenPage() {
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventKelPrinter);
        Run(1);
    }
};

TEST_F(KelPrinterTest, TasksFillThePrinter) {
    OpenPage();
    Look("printer");
    EXPECT_TRUE(Sees("40/100"));
    Player().Raise("troops.trained", {{"num", 120}});
    Player().Raise("building.done");
    Player().Raise("building.done");
    Run(1);
    CloseWindows();
    OpenPage();
    Press("Tasks");
    Look("printer-tasks");
    for (const char* task : {"100/100", "2/2"}) {
        Tap("mBtnGet", task);
        Run(2);
    }
    Press("Printer");
    Run(2);
    Look("printer-printing");
    Run(8);
    EXPECT_TRUE(Sees("110/100"));
    Press("Take it out");
    Run(3);
    Look("printer-done");
    Relogin();
    OpenPage();
    EXPECT_TRUE(Sees("110/100"));
    EXPECT_FALSE(GetActivity<KelPrinter::ActivityKelPrinter>()->CanClaimFinalReward());
}

TEST_F(KelPrinterTest, ItsNextRoundBeginsWithAnEmptyBar) {
    OpenPage();
    CloseWindows();
    ActivityState(Player(), 57245)["score"] = 0;
    OpenPage();
    EXPECT_EQ(GetActivity<KelPrinter::ActivityKelPrinter>()->LastProgress(), 0);
}

}  // namespace
