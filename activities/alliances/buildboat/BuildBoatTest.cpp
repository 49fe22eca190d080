/*
 * Plays the event from login to its end against the development server, by pressing what a player
 * sees and reading the texts that follow. The fixture sets up the event and the alliance before
 * login, and each test then opens the page for itself. Run gives replies, animations and allies
 * their time, so the steps depend on their order and on these seconds.
 */
#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "foundation/utils/time/TimeHelper.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"

namespace {

class BuildBoatTest : public PlayTest {
protected:
    // The login reads both, so a test that wants other values has to set them and start again.
    void BeforeLogin() override {
        Server->Activities = {57189};
        if (mIsMember) JoinAlliance();
    }
    static int32_t Rivets() { return Owned(213290); }

    bool mIsMember = true;
};

TEST_F(BuildBoatTest, ATaskFillsTheBarAndItsRivetsOpenCards) {
    OpenEvent();
    EXPECT_TRUE(Sees("Train 200 soldiers"));
    EXPECT_TRUE(Sees("380/500"));
    Look("shipyard-task");
    Press("Ask for help");
    Press("OK", "helps complete");
    Run(1);
    Press("OK", "You have asked your alliance");
    EXPECT_TRUE(Sees("Train 200 soldiers")) << "he stays on the page";
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    EXPECT_TRUE(Sees("Help me with my part"));
    // Long enough for three allies to help, which completes the task without a single soldier
    // trained.
    Run(40);
    OpenEvent();
    EXPECT_TRUE(Sees("Your allies have helped (3/3)"));
    Press("Help");
    Run(1);
    Look("shipyard-help");
    Press("Help", "needs help");
    Run(1);
    EXPECT_TRUE(Sees("Helped"));

    Press("Task");
    // The task can be claimed now, so the wish for another one has to end in a message.
    Tap("mBtnRefresh");
    Press("OK", "Claim its reward first");
    Press("Claim");
    Run(3);
    PressBack();
    // The task's reward is two rivets, which pay for exactly two cards below. Its score of 20
    // moves the bar from 380 to 400.
    EXPECT_EQ(Rivets(), 2);
    EXPECT_TRUE(Sees("400/500"));
    EXPECT_TRUE(Sees("Defeat 3 monsters"));

    Press("Prizes");
    Run(1);
    Look("shipyard-prizes");
    Press("Choose");
    Tap("mTouch", "2/2");
    Look("shipyard-choice");
    Press("OK");
    Press("Shuffle the cards");
    // The choice alone is kept on the client; the shuffle carries its id to the server.
    EXPECT_EQ(Sent("build.boat.lottery.refresh").GetInt("id"), 101);
    Press("Task");
    EXPECT_FALSE(Sees("Defeat 3 monsters")) << "not while the cards are shuffled";
    Run(4);
    // Each card costs one rivet, so 2 become 1 and then 0.
    for (int32_t left : {1, 0}) {
        Tap("mMask");
        Run(1);
        EXPECT_EQ(Rivets(), left);
    }
    Look("shipyard-cards");
    // Without rivets the tap opens no card but a question, and its OK leads him back to the task.
    Tap("mMask");
    Press("OK", "enough");
    EXPECT_TRUE(Sees("Defeat 3 monsters"));
    Relogin();
    OpenEvent();
    Press("Prizes");
    Run(1);
    BuildBoat::BuildBoatLotteryModel& board = GetActivity<BuildBoat::ActivityBuildBoat>()->Provider.Lottery;
    // After the new login the board comes from the server alone, so this proves that it kept both
    // cards.
    EXPECT_EQ(board.GotRwd.size(), 2u);
    EXPECT_EQ(Rivets(), 0);
    EXPECT_FALSE(board.HasItems());
    // The tables don't know this id, so HasItems() says yes although he owns none.
    board.LotteryConsumeId = 99;
    EXPECT_TRUE(board.HasItems()) << "of an unknown item only the server can tell";
}

TEST_F(BuildBoatTest, TheGreatPrizeComesOutAndThenTheCardsAreNew) {
    // Five rivets for the five cards below; the login that follows lets the client start with
    // them.
    Player().Give({DevReward::Goods(213290, 5)});
    Relogin();
    OpenEvent();
    Press("Prizes");
    Run(1);
    Press("Choose");
    Tap("mTouch", "2/2");
    Press("OK");
    Press("Shuffle the cards");
    Run(4);
    const int64_t gold = Player().Gold();
    for (int32_t card = 0; card < 5; ++card) {
        Tap("mMask");
        Run(1);
    }
    // Compares the sum after all five cards, so it doesn't matter which of them held the great
    // prize.
    EXPECT_EQ(Player().Gold(), gold + 1000);
    // Who has won all of them can win them again.
    ActivityState(Player(), 57189)["board"]["high"] = DevValue{{"101", 2}, {"102", 1}, {"103", 3}};
    Press("New cards");
    Press("OK");
    Run(1);
    EXPECT_TRUE(Sees("Choose your great prize first."));
    Press("Choose");
    EXPECT_TRUE(Sees("2/2"));
}

TEST_F(BuildBoatTest, OnceTheBoatIsLaunchedItsPageSaysSo) {
    OpenEvent();
    const int64_t launch = GetActivity<BuildBoat::ActivityBuildBoat>()->Provider.RwdTime;
    // Stops two seconds before the launch, so that the open page itself has to notice it.
    Skip(static_cast<double>(launch - TimeHelper::GetWorldTimestampInSec() - 2));
    WaitUntil([] { return Sees("The boat is launched"); });
    EXPECT_FALSE(Sees("Launch in"));
}

TEST_F(BuildBoatTest, ATaskThatHisAlliesHelpedWithIsPaidByMailIfHeHasNotClaimedIt) {
    OpenEvent();
    Press("Ask for help");
    Press("OK", "helps complete");
    Run(40);
    Relogin();
    // The red dot shows that a reward waits, though he has claimed nothing.
    EXPECT_TRUE(GetActivity<BuildBoat::ActivityBuildBoat>()->Info.Bulb.Value());
    Player().Raise("activity.over", {{"id", 57189}});
    const DevRewards left = FromRecords(Player().Kept["mails"].Get("title", ActivityName(57189))["ra"]);
    ASSERT_FALSE(left.empty());
    EXPECT_EQ(left[0].Count, 2);  // rivets
}

TEST_F(BuildBoatTest, WithoutAnAllianceHeIsLedToOne) {
    // Has to precede StartAgain(), because BeforeLogin() reads it.
    mIsMember = false;
    StartAgain();
    Begin();
    OpenEvent();
    Look("shipyard-nobody");
    Press("Prizes");
    EXPECT_TRUE(Sees("Join an alliance first."));
    PressBack();
    EXPECT_TRUE(AllSent("build.boat.lottery.panel").empty());
    Press("Find an alliance");
    Run(2);
    EXPECT_FALSE(Sees("An alliance builds this boat together."));

    CloseWindows();
    OpenEvent();
    // The page stays open while he joins, and must show the task without being opened again.
    JoinAlliance();
    Run(1);
    UIManager::AlertViewManager().CloseAllView();  // his welcome
    Run(1);
    EXPECT_TRUE(Sees("Train 200 soldiers"));
    Press("Prizes");
    Run(1);
    EXPECT_TRUE(Sees("Choose your great prize first."));
}

}  // namespace
