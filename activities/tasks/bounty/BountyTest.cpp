/*
 * Plays the bounties' page against the development server, from claims and refreshes to the box
 * and the ranking. The fixture gives the player three claims towards the box, a finished monster
 * task and an unfinished one for training troops. The tests change deeds and event state on the
 * server through Player(), act by tapping, and then compare the screen, the requests sent and the
 * activity's own state.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/bounty/BountyTaskActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

class BountyTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Player().Raise("login");  // the first one, so that he has begun
        ActivityState(Player(), 57116)
            .Merge({{"co", 3}, {"deeds", {{"monster", 5}, {"train", 120}, {"gathered", 35'000}}}});
    }
    static Bounty::BountyTaskActivity& Event() { return *GetActivity<Bounty::BountyTaskActivity>(); }
    static int64_t SpeedUps() { return Owned(200201); }
    static void OpenPage() {
        OpenEvent(EnumActivityEventType::kEventTypeBountyTask);
        // Model is null until the first reply, so the page has its tasks once this holds.
        WaitUntil([] { return Event().Model != nullptr; });
        Run(0.5);
    }
};

TEST_F(BountyTest, AClaimBringsRewardsABonusAndTheNextTask) {
    const int64_t speedUps = SpeedUps();
    EXPECT_TRUE(Event().BoolNotify().Value());
    OpenPage();
    EXPECT_TRUE(Sees("Defeat 5/5 monsters"));
    EXPECT_TRUE(Sees("5d 23:"));
    Look("bounty-tasks");
    Tap("mBtnTip");
    EXPECT_TRUE(Sees("a new one takes its place"));
    PressBack();

    Tap("mBtnGet", "monsters");
    EXPECT_EQ(Sent("consume.act.task.reward.get").GetUtfString("id"), "1");
    EXPECT_EQ(SpeedUps(), speedUps + 3);
    EXPECT_TRUE(Sees("Claimed 4/5"));
    // Nothing is left to claim: no other task is finished, and the box stands at 4 of 5.
    EXPECT_FALSE(Event().BoolNotify().Value());
    EXPECT_TRUE(SeesNode("mSprBuffTips"));
    Run(4);
    ScrollTo("power from buildings");
    Tap("mBtnBuff");
    EXPECT_TRUE(Sees("Marches are 20% faster for 30 minutes."));
    EXPECT_TRUE(Sees("00:29:"));
    Look("bounty-bonuses");

    // 120 are trained already, so 379 more make 499 of 500, and the next one completes the task.
    Player().Raise("troops.trained", {{"num", 379}});
    Run(0.5);
    EXPECT_FALSE(Event().BoolNotify().Value());
    Player().Raise("troops.trained", {{"num", 1}});
    WaitUntil([] { return Event().BoolNotify().Value(); });
    Relogin();
    OpenPage();
    EXPECT_TRUE(Sees("Claimed 4/5"));
    EXPECT_EQ(SpeedUps(), speedUps + 3);
}

TEST_F(BountyTest, AnOpenPageShowsThatATaskIsComplete) {
    OpenPage();
    EXPECT_TRUE(Sees("120/500"));
    const size_t asked = AllSent("consume.act.info.get").size();
    Player().Raise("troops.trained", {{"num", 380}});
    Player().Push("push.consume.task.complete", DevValue::Object());  // of another task, at the same time
    Run(3);
    EXPECT_TRUE(Sees("500/500"));
    // Two pushes arrive almost together, yet the open page may ask for its data just once more.
    EXPECT_EQ(AllSent("consume.act.info.get").size(), asked + 1);
}

TEST_F(BountyTest, ARefusedRowIsFreeAgainAndALateReplyIsBooked) {
    const int64_t speedUps = SpeedUps();
    OpenPage();
    Server->Answer("consume.act.task.reward.get", {.errorCode = "bounty_not_finished"});
    Tap("mBtnGet", "monsters");
    EXPECT_TRUE(Sees("not finished yet"));
    PressBack();

    Server->Answer("consume.act.task.reward.get", {.delay = 3});
    Tap("mBtnGet", "monsters");
    // The refused claim and this one: the row took a second press after the refusal.
    EXPECT_EQ(AllSent("consume.act.task.reward.get").size(), 2u);
    CloseWindows();
    // Outlasts the 3 seconds of delay, so the reply arrives when the page is already closed.
    Run(4);
    EXPECT_EQ(SpeedUps(), speedUps + 3);
    EXPECT_FALSE(Event().BoolNotify().Value());
}

TEST_F(BountyTest, TheFirstRefreshIsFreeAndTheBoxOpensWhenTheBarIsFull) {
    const int64_t gold = Gold();
    OpenPage();
    Tap("mSprBox");
    EXPECT_TRUE(Sees("X100"));
    Look("bounty-box");
    PressBack();

    const auto kinds = [] {
        std::set<int32_t> types;
        for (const Ref<Bounty::BountyTaskTaskModel>& task : Event().Model->Tasks) types.insert(task->Type);
        return types;
    };
    // The first refresh costs nothing and the second 50, so gold - price is right in both rounds.
    for (int32_t price : {0, 50}) {
        const std::set<int32_t> former = kinds();
        Press("Refresh");
        Press("OK");
        EXPECT_EQ(Sent("consume.act.task.refresh").GetInt("ug"), price);
        EXPECT_EQ(Gold(), gold - price);
        EXPECT_EQ(kinds().size(), 4u);
        for (int32_t type : kinds()) EXPECT_FALSE(former.contains(type)) << type;
    }
    EXPECT_FALSE(SeesNode("mTabBtns/ToggleButton/RedPoint"));

    // A full box with two opened before it, so this is the last one allowed.
    ActivityState(Player(), 57116).Merge({{"co", 5}, {"tc", 2}});
    CloseWindows();
    OpenPage();
    EXPECT_TRUE(SeesNode("mTabBtns/ToggleButton/RedPoint"));
    Tap("mSprBox");
    // 50 went on the second refresh, and the box brings 100.
    EXPECT_EQ(Gold(), gold - 50 + 100);
    EXPECT_TRUE(Sees("You have opened all boxes."));
    EXPECT_FALSE(Event().BoolNotify().Value());

    ActivityState(Player(), 57116)["co"] = 5;
    CloseWindows();
    OpenPage();
    EXPECT_FALSE(Event().BoolNotify().Value()) << "his claims go on counting, but no box is left";
}

TEST_F(BountyTest, BracketsOfTheRankingFoldOpen) {
    ActivityState(Player(), 57116)["points"] = 1;
    // The fifth bracket now reaches up to INT32_MAX, so even a very low place falls within it, and
    // its label has to show the greatest int32 value.
    Player().Kingdom()["bounty"]["rankReward"].At(4)["max"] = INT32_MAX;
    OpenPage();
    Press("Ranking");
    const Ref<PlayerRankRewardModel> own = Event().Ranking->Own;
    ASSERT_GE(own->Rank, 4);
    // Rank 10 still belongs to Brackets[3], and rank 11 to Brackets[4]; the assertion above rules
    // out the first three places.
    EXPECT_EQ(own->Rewards, Event().Ranking->Brackets[own->Rank <= 10 ? 3 : 4]->Rewards);
    EXPECT_FALSE(SeesNode("m_rankLbl"));
    Tap("Range/NotOpenImage", "2147483647");
    EXPECT_TRUE(Sees("Nobody yet"));
    Tap("Range/OpenImage");
    Tap("Range/NotOpenImage", "10");
    EXPECT_TRUE(SeesNode("m_userName"));
    Look("bounty-ranking");

    Press("Tasks");
    Press("Ranking");
    // Ranking survives the change of tabs, since no claim has cleared it, so it isn't asked for
    // again.
    EXPECT_EQ(AllSent("consume.act.self.rank").size(), 1u);
}

}  // namespace
