/*
 * Plays the seven-day event on the dev server, from the login to the end of its tasks. The first
 * test goes through the page itself: it taps, claims, logs in again, and moves the event's times
 * to reach the day on which the box can be taken. The second claims on the server's side alone and
 * looks at the notify flag after a new login. Both raise a deed and then wait for the flag, since
 * the client learns of it later.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

class SevenDayTrainTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57081}; }

    static SevenDayTrain::SevenDayTrainActivity& Event() {
        return *GetActivity<SevenDayTrain::SevenDayTrainActivity>();
    }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return Event().Model != nullptr; });
        Run(0.5);
    }
};

TEST_F(SevenDayTrainTest, ClaimedTasksBringCratesOnTheLastDay) {
    const auto crates = [] { return Owned(211290); };
    const int64_t before = crates();
    OpenPage();
    // The text stops after the hour, so the minutes that pass before the page is open don't
    // matter.
    EXPECT_TRUE(Sees("Tasks end in 2d 23:"));
    Look("seven-days");
    Tap("m_btnDay1", "Day 4");
    EXPECT_TRUE(Sees("Day 4 has not begun yet."));
    Tap("m_btnBox");
    EXPECT_TRUE(SeesNode("m_nodeExchange"));
    EXPECT_TRUE(Sees("0/31"));
    Look("seven-days-box");
    PressBack();

    Player().Raise("deed", {{"kind", "campaign"}, {"count", 2}});
    WaitUntil([] { return Event().BoolNotify().Value(); });
    WaitUntil([] { return Event().Model->HasReward(); });  // the open page shows it
    Relogin();
    OpenPage();
    Tap("m_btnDay1", "Day 2");
    EXPECT_TRUE(SeesNode("ToggleButton/RedPoint"));
    Press("Battles");
    Tap("mBtnGet", "campaign");
    Run(3);
    EXPECT_TRUE(Sees("x1"));
    Look("seven-days-claimed");
    // No monsters deed was raised, so a tap on that task must not bring up a reward window.
    Tap("mBtnGet", "monsters");
    EXPECT_FALSE(SeesNode("reward_tab"));

    // Moving both times back ages the event without changing its length. The page showed 2d 23h
    // and some minutes left, so three days less puts the end of the tasks in the past.
    constexpr int64_t threeDays = 3 * 86'400'000;
    DevValue& element = RunningActivity(Player(), 57081);
    for (const char* time : {"startTime", "endTime"}) element[time] = element[time].Long() - threeDays;
    Relogin();
    WaitUntil([] { return !Event().BoolNotify().Value(); });
    OpenPage();
    EXPECT_TRUE(Sees("This has expired."));
    Look("seven-days-last");
    Tap("m_btnBox");
    Run(3);
    EXPECT_EQ(crates(), before + 1);
    EXPECT_TRUE(Sees("Claimed"));
    Tap("m_btnBox");
    EXPECT_FALSE(SeesNode("m_nodeExchange"));  // it doesn't open a second time
    Player().Raise("activity.over", {{"id", 57081}});
    EXPECT_FALSE(std::as_const(Player().Kept)["mails"].Find("contents", "event_left_mail")) << "what has expired";
}

TEST_F(SevenDayTrainTest, CompleteTasksOfLaterDaysLightNoDot) {
    Player().Raise("deed", {{"kind", "campaign"}, {"count", 3}});
    WaitUntil([] { return Event().BoolNotify().Value(); });
    for (int32_t upToToday : {14, 24, 34}) DevTasks::Claim(Player(), 57081, upToToday);
    Relogin();
    // The flag was seen true before the claims, so false here can't come from a flag that was
    // never raised.
    EXPECT_FALSE(Event().BoolNotify().Value());
}

}  // namespace
