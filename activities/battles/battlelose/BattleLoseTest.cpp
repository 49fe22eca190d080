/*
 * Checks the page for lost battles with replies that come late, in a different order, or as
 * errors. The tests steer the dev server's answers first and open the page afterwards, then read
 * what the player would see. Tasks and ranking come from separate requests, so each can fail
 * alone.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class BattleLoseTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57181}; }
    void OpenPage() {
        OpenEvent();
        // This button belongs to a task, so the wait ends only when the tasks have come, whatever
        // the ranking does.
        WaitUntil([] { return SeesNode("mBtnGet"); });
    }
};

TEST_F(BattleLoseTest, ThePageIsShownWhenTheLastOfItsRepliesIsThere) {
    // The ranking is answered first and the tasks later, so after Run(1) the page still has to
    // wait.
    Server->Answer("battle.loss.rank.list", {.delay = 1});
    Server->Answer("daily.welfare.info", {.delay = 3});
    OpenEvent();
    Run(1);
    EXPECT_FALSE(Sees("Lost a battle?")) << "the ranking alone says nothing";
    WaitUntil([] { return SeesNode("mBtnGet"); });
    EXPECT_TRUE(Sees("Lost a battle?"));
}

TEST_F(BattleLoseTest, WhoLosesTroopsIsPaidForItAndRanked) {
    // 1,200 is enough for the task of 1,000, so it can be claimed at once, and the ranking shows
    // the same number as 1.2K.
    Player().Raise("troops.lost", {{"num", 1200}});
    Relogin();
    EXPECT_TRUE(HasDot());
    OpenPage();
    Look("battle-lose");
    const int64_t gold = Player().Gold();
    Tap("mBtnGet", "Lose 1,000 troops");
    WaitUntil([&] { return Player().Gold() > gold; });
    Run(3);
    EXPECT_EQ(Sent("daily.welfare.reward").GetInt("type"), 181);
    EXPECT_FALSE(HasDot());

    Press("Losses");
    Run(1);
    EXPECT_TRUE(Sees("1.2K"));
    Look("battle-lose-ranks");
}

TEST_F(BattleLoseTest, WhatComesIsShownWhateverElseIsRefusedAndStaysAtItsEnd) {
    Server->Answer("battle.loss.rank.list", {.errorCode = "E100002"});
    OpenEvent();
    Press("OK");
    EXPECT_TRUE(Sees("Lose 1,000 troops"));
    CloseWindows();

    // Now the tasks themselves are refused, and the page must offer to ask again.
    Server->Answer("daily.welfare.info", {.errorCode = "E100002"});
    OpenEvent();
    Press("OK");
    EXPECT_FALSE(Sees("Lose 1,000 troops"));
    Press("Try again");
    WaitUntil([] { return Sees("Lose 1,000 troops"); });

    // EndTime is in seconds and the server's clock in milliseconds, hence the division. The end
    // lies 2 seconds ahead, and Run(4) passes it while the page is open.
    GetActivityInfoByType(EnumActivityEventType::kEventTypeBattleLose)->EndTime = Player().Now() / 1000 + 2;
    Run(4);
    EXPECT_TRUE(Sees("This event has ended."));
}

}  // namespace
