/*
 * Plays the event through its windows, from a score of 40 out of 100 to the claimed final reward,
 * and then checks the start of a new round. The fixture raises the first login before it sets the
 * score, and the tests change progress on the server, so the page has to be opened again to fetch
 * it.
 */
#include "activities/framework/ActivitySystem.h"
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
};

TEST_F(KelPrinterTest, TasksFillThePrinter) {
    OpenEvent();
    Look("printer");
    EXPECT_TRUE(Sees("40/100"));
    Player().Raise("troops.trained", {{"num", 120}});
    Player().Raise("building.done");
    Player().Raise("building.done");
    Run(1);
    CloseWindows();
    OpenEvent();
    Press("Tasks");
    Look("printer-tasks");
    // 120 trained troops show as 100/100, and two finished buildings as 2/2. Both claims together
    // raise the score from 40 to 110.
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
    OpenEvent();
    // The score stays above the total after the claim, so after the new login only the server's
    // flag can keep the reward from being claimable.
    EXPECT_TRUE(Sees("110/100"));
    EXPECT_FALSE(GetActivity<KelPrinter::ActivityKelPrinter>()->CanClaimFinalReward());
}

// The first opening stores 40 as the last score. The second reply brings 0, and OnData must lower
// the stored score with it, or LastProgress would still give 0.4.
TEST_F(KelPrinterTest, ItsNextRoundBeginsWithAnEmptyBar) {
    OpenEvent();
    CloseWindows();
    ActivityState(Player(), 57245)["score"] = 0;
    OpenEvent();
    EXPECT_EQ(GetActivity<KelPrinter::ActivityKelPrinter>()->LastProgress(), 0);
}

}  // namespace
