/*
 * Plays the event against the development server: a deed lights the dot, a task is claimed, and a
 * new login shows that the progress was kept. OpenPage waits for the tasks, since they come with a
 * reply.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/returning/flowback/ActivityFlowback.h"
#include "devserver/PlayTest.h"

namespace {

class FlowbackTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57185}; }
    // Looked up on each call, so that no reference is held across Relogin.
    static Flowback::ActivityFlowback& Event() { return *GetActivity<Flowback::ActivityFlowback>(); }
    static void OpenPage() {
        Tap("Reflux/flowbackenter");
        WaitUntil([] { return !Event().Tasks.empty(); });
        Run(1);
    }
};

TEST_F(FlowbackTest, WhoHasComeBackIsPaidForWhatHeDoes) {
    Run(1);
    Player().Raise("deed", {{"kind", "monster"}, {"count", 3}});
    WaitUntil([] { return Event().BoolNotify().Value(); });
    OpenPage();
    Look("flowback");
    Press("Battles");
    Run(1);
    Look("flowback-battles");
    Press("Claim");
    Run(3);
    EXPECT_EQ(AllSent("veteran.come.back.task.get").size(), 1u);
    CloseWindows();
    // If the dot is still lit, there is more to claim, and that stands first.
    EXPECT_FALSE(Event().BoolNotify().Value() && !Event().Tasks.front()->CanReceive());

    Relogin();
    Run(1);
    OpenPage();
    Press("Battles");
    Run(1);
    // The three monsters were counted before the new login, so this progress has come back from
    // the server.
    EXPECT_TRUE(Sees("3/3"));

    const auto task = Make<ActivityGentleSecretRwdModel>();
    task->Name = "flowback_building";
    task->Type = 64;
    task->Para2 = "1";
    // The two spaces stand around a name that comes out empty.
    EXPECT_EQ(task->AdapterTips(), "Upgrade your  to level {0}") << "a building that this client doesn't know";
}

}  // namespace
