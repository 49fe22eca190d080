/*
 * Checks the edges of the target window, then plays the game through its page against a test
 * server. The played tests cover hits and a miss, the locked ranking tab, the result alert, a game
 * left halfway and a start that is answered late.
 */
#include "activities/games/shootballon/ActivityShootBallonGamePanel.h"
#include "devserver/PlayTest.h"

namespace {

class ShootBallonTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57188}; }

    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("mStartBtn"); });
    }
    // Waits for the mark of the wanted side, mBeat1 inside or mBeat2 outside, and shoots at once,
    // as the marker moves on.
    static void ShootWhen(bool isInside) {
        WaitUntil([=] { return bool(SeesNode(isInside ? "mBeat1" : "mBeat2")); });
        Tap("mAttackBtn");
    }
};

TEST(ShootBallon, TheWindowHasItsEdges) {
    using ShootBallon::SightField;
    // The window lies around 0.5 with half its width on either side: 0.5 - 0.25 = 0.25 and 0.5 +
    // 0.25 = 0.75, both included.
    EXPECT_TRUE(SightField(0.5).Has(0.25) && SightField(0.5).Has(0.75));
    EXPECT_FALSE(SightField(0.5).Has(0.2499) || SightField(0.5).Has(0.7501));
    // A width of 0 still leaves the single point 0.5, and a width of 2 covers both ends of the
    // bar.
    EXPECT_TRUE(SightField(0).Has(0.5) && SightField(2).Has(0) && SightField(2).Has(1));
}

TEST_F(ShootBallonTest, HitsAreGradedAndALeftGameIsPaidLater) {
    OpenPage();
    Look("ballons");
    Tap("mStartBtn");
    for (int shot = 0; shot < 4; ++shot) ShootWhen(true);
    EXPECT_TRUE(Sees("Balloons:") && !Sees("Missed!"));
    WaitUntil([] { return SeesNode("mBeat1"); });
    ShootWhen(false);  // as the marker leaves the window
    EXPECT_TRUE(Sees("Missed!"));
    Look("ballons-game");
    Press("Ranking");
    EXPECT_TRUE(SeesNode("mAttackBtn"));
    PressBack();
    EXPECT_TRUE(Sees("The clock is still running."));
    WaitUntil([] { return SeesNode("activityshootballongameoverview"); }, 40);
    EXPECT_FALSE(Sees("The clock is still running."));
    Look("ballons-over");
    // Just past the 1.5 seconds for which the result ignores a background tap.
    Run(1.6);
    PressBack();
    EXPECT_FALSE(SeesNode("mStartBtn")) << "a late shot would spend the next free game";
    WaitUntil([] { return SeesNode("mStartBtn"); });
    CloseWindows();

    OpenPage();
    Tap("mStartBtn");
    ShootWhen(true);
    CloseWindows();
    // Closing the page in mid-game still sends the score, with settle false; the result is then
    // shown when the page is next opened.
    EXPECT_FALSE(Sent("shot.balloon.settle").GetBool("settle"));
    OpenPage();
    WaitUntil([] { return SeesNode("activityshootballongameoverview"); });
    Run(2);
    CloseWindows();
    Relogin();
    OpenPage();
    WaitUntil([] { return Sees("Free games left: 1"); });
}

TEST_F(ShootBallonTest, AGameThatBeganBehindTheRankingWaitsForHim) {
    OpenPage();
    // The answer takes 20 seconds: 17 pass on the game tab and 5 on the ranking, so it arrives
    // while the game is hidden. The next tap on the start button must begin that game and not
    // request a second one.
    Server->Answer("shot.balloon.start", {.delay = 20});
    Tap("mStartBtn");
    Run(17);
    Press("Ranking");
    Run(5);
    Press("Game");
    Tap("mStartBtn");
    EXPECT_TRUE(SeesNode("mAttackBtn"));
    EXPECT_EQ(AllSent("shot.balloon.start").size(), 1u);
}

}  // namespace
