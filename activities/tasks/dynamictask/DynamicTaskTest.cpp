/*
 * Plays the event with one task at a time: payment on completion, the change to the next task, and
 * the end of a phase and of the whole event. Times on the test server are in milliseconds, while
 * the client's info holds seconds, so values are converted where the two meet.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/dynamictask/DynamicTaskActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

class DynamicTaskTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57042}; }
};

TEST_F(DynamicTaskTest, ATaskIsPaidWhenItIsDoneAndTheNextOneFollows) {
    // Done before the page is opened, so the 40 it shows must come from the server's count.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 40}});
    OpenEvent();
    WaitUntil([] { return Sees("Train 100 troops"); });
    Run(1);
    EXPECT_TRUE(Sees("40"));
    Look("dynamic-task");
    Tap("mBtnCheckRewards");
    Run(1);
    Look("dynamic-task-rewards");
    CloseWindows();

    Player().Raise("troops.trained", {{"id", 107000}, {"num", 60}});
    WaitUntil([] { return Sees("Task complete"); });
    Run(1);
    EXPECT_TRUE(Sees("60"));  // early in the first phase it is worth three times as much
    // The newest mail must hold the tripled amount too, since the window only displays rewards and
    // the mail delivers them.
    EXPECT_EQ(Player().Kept["mails"].At(Player().Kept["mails"].Size() - 1)["ra"].At(0)["value"], 60);
    Look("dynamic-task-complete");
    Tap("mBtnJump");
    WaitUntil([] { return Sees("Command Centre to level"); });
    Look("dynamic-task-headquarters");

    Relogin();
    OpenEvent();
    WaitUntil([] { return Sees("Command Centre to level"); });
    Skip(24 * 3600.0);  // the phase is over
    WaitUntil([] { return Sees("Defeat 5 monsters"); });

    // The event now ends in an hour, less than a phase lasts, so the phase has to be cut to the
    // event's closing time.
    RunningActivity(Player(), 57042)["endTime"] = Player().Now() + 3'600'000;
    Relogin();
    DynamicTask::DynamicTaskActDataCom& info = GetActivity<DynamicTask::DynamicTaskActivity>()->Info;
    WaitUntil([&] { return info.Aet > 0; });
    EXPECT_EQ(info.DTEndTime, info.Aet) << "the last task ends with the event";
    // EndTime passes now while Aet is still ahead. The later of the two decides, so the event
    // remains visible.
    info.EndTime = Player().Now() / 1000;
    Run(2);
    EXPECT_TRUE(GetActivity<DynamicTask::DynamicTaskActivity>()->CanShow()) << "its page counts to the later end";
}

TEST_F(DynamicTaskTest, ATaskWhoseDayHasPassedIsntPaidAlsoIfHeHasntLooked) {
    Skip(24 * 3600.0);
    Run(1);
    // The phase ended unseen, so these 100 troops must not complete its task.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    Run(2);
    EXPECT_FALSE(Sees("Task complete"));
}

TEST_F(DynamicTaskTest, NobodyAsksForATaskAfterTheEventsEnd) {
    const auto asked = std::make_shared<int>(0);
    const int64_t end = Player().Now() + 5000;
    Server->Handle("get.dynamic.task.info", [=](DevPlayer&, const SFSObject&) -> DevValue {
        ++*asked;
        // Phase and event end at the same moment, five seconds from now, which leaves no next task
        // to ask for. The one request counted below is that of the opening page.
        return {{"task_id", "1"}, {"mn", 100}, {"n", 0}, {"st", end - 86'400'000}, {"et", end}, {"aet", end}};
    });
    OpenEvent();
    Run(19);
    EXPECT_EQ(*asked, 1);
}

}  // namespace
