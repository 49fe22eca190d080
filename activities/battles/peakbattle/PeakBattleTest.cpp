/*
 * Plays the peak battle through its page against the development server. The first test is one
 * long story whose steps build on each other: team, fight, box, free skip, paid skip, reports. The
 * second moves the event's start and the day to see what the page shows before, during and after.
 */
#include "activities/battles/peakbattle/PeakBattleActivity.h"
#include "devserver/PlayTest.h"
#include "ui/core/UIManager.h"

namespace {

class PeakBattleTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57140}; }
    static int64_t SpeedUps() { return Owned(200201); }
};

TEST_F(PeakBattleTest, ATeamIsSetAndChallengesUntilABoxCanBeOpened) {
    OpenEvent();
    EXPECT_TRUE(Sees("1#Greta"));
    Look("peakbattle-page");
    Press("Challenge");
    EXPECT_TRUE(Sees("You haven't set up a team yet"));
    Press("OK");
    Run(1);
    Look("peakbattle-team");
    Press("Save");
    Run(1);

    Press("Challenge");
    Run(0.5);
    EXPECT_TRUE(Sees("The fight begins in"));
    Look("peakbattle-encounter");
    Run(3);
    EXPECT_TRUE(Sees("Victory"));
    Look("peakbattle-result");
    Run(3);
    EXPECT_TRUE(Sees("1/1"));
    Look("peakbattle-fought");
    // The first box needs a single challenge, so one fight fills it. Tapping it claims it, which
    // must add exactly three items.
    const int64_t speedUps = SpeedUps();
    Tap("mBox", "1/1");
    EXPECT_EQ(SpeedUps(), speedUps + 3);

    Press("Challenge");
    EXPECT_TRUE(Sees("End the wait for the next challenge?"));
    Press("Free");
    EXPECT_EQ(Sent("new.ladder.clear.att.cd").GetInt("t"), 2);
    // The free skip is spent here, so the challenge after this fight has to quote a price.
    Press("Challenge");
    Run(6);
    Press("Challenge");
    EXPECT_TRUE(Sees("Pay 50 Gold"));

    Relogin();
    OpenEvent();
    // Two challenges are done and the next box needs three. After the new login this count can
    // only come from the server.
    EXPECT_TRUE(Sees("2/3"));
    // The slow reply leaves time to see that input is blocked while the list is awaited.
    Server->Answer("new.ladder.report.list", {.delay = 2});
    Tap("mBtnRecord");
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible()) << "the mailbox would open wherever he had gone";
    Run(3);
    EXPECT_TRUE(Sees("Attack won"));
    Look("peakbattle-reports");
    Tap("eventCatcher");
    Run(1);
    EXPECT_TRUE(Sees("Farid"));
    Look("peakbattle-report");
}

TEST_F(PeakBattleTest, ItsPageOpensBeforeItsStartAndItsBoxesAreThoseOfADay) {
    // The start is moved to 30 seconds from now, in milliseconds.
    Player()["activity"].Get("id", 57140)["startTime"] = Player().Now() + 30'000;
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("1#Greta"));
    Look("peakbattle-announced");
    EXPECT_FALSE(Sees("Challenge"));
    Run(30);
    EXPECT_TRUE(Sees("Challenge"));

    // Written straight into the server's record of today, so no fight is needed. The next day must
    // begin again at 0.
    Player().Kept["activities"]["57140"]["today"]["att"] = 1;
    CloseWindows();
    OpenEvent();
    EXPECT_TRUE(Sees("1/1"));
    BeginNextDay();
    EXPECT_TRUE(Sees("0/1"));
}

}  // namespace
