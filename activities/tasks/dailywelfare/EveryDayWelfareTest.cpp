/*
 * Runs two of the everyday events at once against the test server. One test follows a task from
 * the player's deed through the dot and the claim to the new list; the other lets midnight pass on
 * an open page and counts the requests sent.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/dailywelfare/EveryDayWelfareActivity.h"
#include "devserver/PlayTest.h"

namespace {

using enum EnumActivityEventType;

class EveryDayWelfareTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57087, 57088}; }

    // Dereferences the lookup directly, so the event must be among those started in BeforeLogin.
    static IGameActivity& Event(EnumActivityEventType type) {
        return *Systems().Activity()->DataProvider().TryGetGameActivity(type);
    }
    static void OpenPage(EnumActivityEventType type) {
        OpenEvent(type);
        WaitUntil([] { return SeesNode("mBtnGet"); });
    }
};

TEST_F(EveryDayWelfareTest, WhatHeDoesFinishesATaskThatIsClaimedOnce) {
    const auto speedUps = [] { return Owned(200201); };
    const int64_t before = speedUps();
    EXPECT_FALSE(Event(kEventTypeEveryDayWelfare_1).BoolNotify().Value());
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 60}});
    WaitUntil([] { return Event(kEventTypeEveryDayWelfare_1).BoolNotify().Value(); });
    // The same 60 troops finish nothing in the second event, so its dot must stay off although
    // both were running.
    EXPECT_FALSE(Event(kEventTypeEveryDayWelfare_2).BoolNotify().Value());

    Relogin();
    EXPECT_TRUE(Event(kEventTypeEveryDayWelfare_1).BoolNotify().Value());
    OpenPage(kEventTypeEveryDayWelfare_1);
    EXPECT_TRUE(Sees("50/50"));
    Look("everyday-tasks");
    Tap("mBtnGet", "50 troops");
    Run(3);
    EXPECT_EQ(speedUps(), before + 3);
    // The claim was the only one open, so the dot goes out once the list has been loaded again.
    EXPECT_FALSE(Event(kEventTypeEveryDayWelfare_1).BoolNotify().Value());
    EXPECT_TRUE(Sees("0/3"));
    Tap("mBtnTip");
    EXPECT_TRUE(Sees("before the event ends"));
}

TEST_F(EveryDayWelfareTest, TasksOfADayAreAskedAnewAtMidnight) {
    OpenPage(kEventTypeEveryDayWelfare_2);
    EXPECT_TRUE(Sees("Phase 2/7"));
    Look("everyday-tasks-of-a-day");
    EXPECT_EQ(AllSent("daily.welfare.info").size(), 1u);
    BeginNextDay();
    EXPECT_TRUE(Sees("Phase 3/7"));
    // The number is taken after the new day's answer has arrived; the next 30 seconds must add
    // nothing to it.
    const size_t asked = AllSent("daily.welfare.info").size();
    Run(30);
    EXPECT_EQ(AllSent("daily.welfare.info").size(), asked) << "it asks again only while the answer may be yesterday's";
}

}  // namespace
