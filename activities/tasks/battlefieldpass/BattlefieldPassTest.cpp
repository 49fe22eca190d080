/*
 * Plays the pass event against the development server: tasks and their bubble, claiming, buying
 * levels and the pass, and the red dot. The tests change the player on the server through
 * Player(), act on the screen with Press and Tap, and wait for the client's model or texts before
 * they go on, since replies arrive later. The long tests are chains in which later numbers build
 * on earlier steps, so a changed amount shifts what follows.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "city/items/ItemSystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

using BattlefieldPass::BattlefieldPassActivity;

class BattlefieldPassTest : public PlayTest {
protected:
    // Set before the login, so that the event is there when the client first asks.
    void BeforeLogin() override { Server->Activities = {57136}; }

    static BattlefieldPassActivity& Event() { return *GetActivity<BattlefieldPassActivity>(); }
    // Needs the model to have arrived, which OpenPass waits for.
    static const BattlefieldPass::BattlefieldPassInfoModel& Pass() { return *Event().BattlefieldPassInfoModel; }
    void OpenPass() {
        OpenEvent();
        // The word "needed" belongs to the preview of the next reward, so OpenPass fits only while
        // he is below the top level.
        WaitUntil([] { return Event().BattlefieldPassInfoModel && Sees("Standard rewards") && Sees("needed"); });
        Run(1);
    }
};

TEST_F(BattlefieldPassTest, TasksRaiseItAndTheBubbleTellsOfThem) {
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    WaitUntil([] { return Sees("Train 100 troops"); });
    Look("pass-bubble");
    Tap("mToggle");
    // Longer than the 2.5 seconds that the bubble stays up. Further progress must then not bring
    // it back, as the toggle has hidden it.
    Run(3);
    EXPECT_FALSE(Sees("Train 100 troops"));
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 1}});
    Run(1);
    EXPECT_FALSE(Sees("Train 100 troops"));

    OpenPass();
    Press("Tasks");
    WaitUntil([] { return Sees("First Steps"); });
    Look("pass-tasks");
    Press("First Steps");
    Look("pass-group");
    Press("Claim", "Train 100 troops");
    Run(1);
    Look("pass-score");
    // The score alone is not enough: both nodes must be gone as well before the next press.
    WaitUntil([] { return Pass().Progress.Score == 40 && !SeesNode("blingImage") && !SeesNode("mProgressSlider"); });
    // Three items are given and two are left at the end, so finishing the task takes one.
    Player().Give({DevReward::Goods(213361, 3)});
    Press("Go", "Defeat 2 monsters");
    Press("OK");
    WaitUntil([] { return Sees("2/2"); });
    EXPECT_EQ(Player().Item(213361)["count"].Int(), 2);
}

TEST_F(BattlefieldPassTest, EachLevelHasARewardAndOneMoreForWhoHasThePass) {
    OpenPass();
    Look("pass-rewards");
    Press("Claim all");
    WaitUntil([] { return Pass().CurOrdinaryRewardLv == 1; });
    CloseWindows();
    EXPECT_FALSE(Event().BoolNotify().Value());

    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    Player().Give({DevReward::Goods(213360, 4), {EnumRewardType::R_PrerechargePoints, 20000}});
    Relogin();
    EXPECT_TRUE(Event().BoolNotify().Value()) << "a task's score waits";
    Systems().Item()->ShowItemView(0, 213360);
    Press("Use");
    Slide(1);
    Tap("m_infoNode/m_useBtn");
    WaitUntil([] { return Event().BattlefieldPassInfoModel && Pass().Progress.Level == 7; });
    Run(1);
    Look("pass-level-up");
    TapAt(Part(0.5f, 0.9f));
    Run(1);
    EXPECT_FALSE(SeesNode("battlefieldpasslevelupdialogview"));

    OpenPass();
    ScrollTo("To Lv.10");
    // From level 7 this buys three levels.
    Press("To Lv.10");
    Press("Upgrade");
    WaitUntil([] { return Pass().Progress.Level == 10; });
    Tap("mBtnBigPrize");
    Look("pass-prizes");
    Tap("mBtnBuyPass");
    Look("pass-buy");
    Press("$19.99");
    Press("Use vouchers");
    // The pass brings ten levels with it, from 10 to 20.
    WaitUntil([] { return Pass().AdcancedRewardEnable() && Pass().Progress.Level == 20; });
    Run(5);
    CloseWindows();
    OpenPass();
    Press("Claim all");
    WaitUntil([] { return Pass().CurAdvancedRewardLv == 20; });
    // After a new login the claimed level has to come from the server.
    Relogin();
    OpenPass();
    EXPECT_EQ(Pass().CurAdvancedRewardLv, 20);
    EXPECT_FALSE(Pass().CanGetReward());

    Event().SendBattlefieldPassBuyLevelCommand(10);
    // Level 30 is reached here, so the preview moves on to 40, the last level; ten levels more and
    // it disappears.
    WaitUntil([] { return Sees("Lv.40 needed"); });
    Event().SendBattlefieldPassBuyLevelCommand(10);
    WaitUntil([] { return Pass().IsAtTop(); });
    EXPECT_FALSE(Sees("Lv.40 needed"));

    // No more items are offered for tasks, whose score counts no more.
    CloseWindows();
    // OpenPass would wait in vain here, as the preview with "needed" is empty at the top.
    OpenEvent();
    WaitUntil([] { return Sees("Standard rewards"); });
    Press("Tasks");
    WaitUntil([] { return Sees("First Steps"); });
    Press("First Steps");
    Press("Go", "Defeat 2 monsters");
    EXPECT_FALSE(Sees("Finish this task at once"));
}

TEST_F(BattlefieldPassTest, HeHidesTheBubbleForADay) {
    constexpr double day = 86'400;
    Event().SetCanShowBubble(false);
    Relogin();
    EXPECT_FALSE(Event().CanShowBubble());
    // The choice outlasts a new login but not a whole day.
    Skip(day);
    EXPECT_TRUE(Event().CanShowBubble());
}

TEST_F(BattlefieldPassTest, ATaskThatEndsWhileHePaysDoesNotHideThatHeHasThePass) {
    OpenPass();
    Event().SetCanShowBubble(false);
    Event().SetFlagBuyingPass();
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    Run(1);
    EXPECT_TRUE(Event().Tasks.mShowTaskRedPoint);
    // Changes the state on the server directly. The push that follows carries an empty object, so
    // p_f is not in the message itself.
    ActivityState(Player(), 57136)["p_f"] = 1;
    Player().Push("battlefield.pass.task.bulb", DevValue::Object());
    // The wait is the check: it ends once the client knows that he has the pass.
    WaitUntil([] { return Pass().AdcancedRewardEnable(); });
}

TEST_F(BattlefieldPassTest, AFinishedTaskHasItsRedDotAlsoWhileTheBubbleIsHidden) {
    Event().SetCanShowBubble(false);
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    Run(1);
    OpenPass();
    EXPECT_TRUE(Event().Tasks.mShowTaskRedPoint);
}

}  // namespace
