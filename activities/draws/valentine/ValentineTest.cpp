/*
 * Plays the wheel from its buttons to the requests that reach the development server. The cases
 * cover a draw with the tasks that bring more, leaving the page during the turn, and draws that
 * bring no prize of the wheel. Their waits depend on the length of the page's turn and glow, so a
 * change there can need a change here.
 */
#include "activities/draws/valentine/ActivityValentineDay2020.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class ValentineTest : public PlayTest {
protected:
    // Set before the login, so that the login's data can already bring the event.
    void BeforeLogin() override { Server->Activities = {59172}; }
    static Valentine::ActivityValentineDay2020& Event() { return *GetActivity<Valentine::ActivityValentineDay2020>(); }
    static int64_t Won() { return std::ranges::count_if(Event().Model.RwdList, &Valentine::ValentineDayRwdModel::Got); }
};

TEST_F(ValentineTest, TasksBringDrawsAndEachPrizeIsWonOnce) {
    OpenEvent();
    EXPECT_TRUE(Sees("x1"));
    Look("wheel");
    Tap("mBtnLottery");
    // Shorter than the 5.1 seconds of the glow, so the press on the other tab comes while the show
    // still plays.
    Run(1);
    Press("Tasks");  // the wheel still turns
    EXPECT_TRUE(SeesNode("mBtnLottery"));
    Look("wheel-prize");
    // Even the farthest first turn, 337.5 degrees in 0.375 seconds, is over with its glow after
    // 5.475 seconds; 7 have passed by then.
    Run(6);
    Look("wheel-won");
    EXPECT_EQ(Won(), 1);
    Tap("mBtnLottery");
    // The second tap ends at the page's toast, so there is still just one request.
    EXPECT_EQ(AllSent("valentine.day.2020.lottery").size(), 1u);
    EXPECT_TRUE(Sees("Finish tasks"));

    Player().Raise("deed", {{"kind", "gathered"}, {"count", 20000}});
    Relogin();
    EXPECT_TRUE(Event().BoolNotify().Value());
    OpenEvent();
    EXPECT_EQ(Won(), 1);
    Press("Tasks");
    Look("wheel-tasks");
    Tap("mBtnGet", "Gather 20.0K");
    Run(1);
    EXPECT_EQ(Sent("valentine.day.2020.task.receive").GetUtfString("id"), "2");
    EXPECT_EQ(Event().Model.LeftTime, 2);
}

TEST_F(ValentineTest, WhoLeavesWhileItTurnsHearsAtOnceWhatHeHasWon) {
    OpenEvent();
    Tap("mBtnLottery");
    EXPECT_FALSE(Sees("You received"));
    PressBack();
    EXPECT_TRUE(Sees("You received"));
    Press("Tap to continue");
    // Longer than the rest of the show, to prove that the prize isn't told a second time.
    Run(6);
    EXPECT_FALSE(Sees("You received"));
}

TEST_F(ValentineTest, ALostRefusedOrUnknownPrizeLeavesTheWheelFree) {
    OpenEvent();
    Server->Answer("valentine.day.2020.lottery", {.times = 0});
    Tap("mBtnLottery");
    Run(20);
    Server->Answer("valentine.day.2020.lottery", {.errorCode = "valentine_day2020_not_enough"});
    Tap("mBtnLottery");
    Run(0.5);
    EXPECT_TRUE(Sees("You have no tries left."));
    // No slot has this id, so the pointer doesn't turn and the tabs can be changed right away.
    Server->Handle("valentine.day.2020.lottery", [](DevPlayer&, const SFSObject&) { return DevValue{{"id", 99}}; });
    Tap("mBtnLottery");
    Run(0.5);
    EXPECT_EQ(Won(), 0);
    Press("Tasks");
    EXPECT_FALSE(SeesNode("mBtnLottery"));
}

}  // namespace
