/*
 * Plays one task event from the player's side and checks the arithmetic of its bar. The page test
 * raises game events on the test server, then claims what they finish, with a new login in between
 * so that the box has to come back from the server's data. The bar test needs no server data: it
 * fills a model by hand and reads Fill().
 */
#include "activities/tasks/cultivatedrag/ActivityCultivateDrag.h"
#include "devserver/PlayTest.h"

namespace {

using namespace CultivateDrag;

class CultivateDragTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57212}; }
    void OpenPage() {
        OpenEvent();
        WaitUntil([] { return SeesNode("mBtnGet"); });
        Run(1);
    }
};

TEST_F(CultivateDragTest, TasksAndThenTheirBoxAreClaimed) {
    // 600 troops finish both the task for 100 and the one for 500, so two claims wait behind one
    // dot.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 600}});
    WaitUntil([this] { return HasDot(); });
    OpenPage();
    Look("growth-tasks");
    const int64_t gold = Player().Gold();
    for (const char* task : {"Train 100 troops", "Train 500 troops"}) {
        Tap("mBtnGet", task);
        WaitUntil([] { return Sees("You received"); });
        PressBack();
    }
    EXPECT_GT(Player().Gold(), gold);
    EXPECT_TRUE(HasDot());  // the box

    Relogin();
    OpenPage();
    Tap("mBox", "2");
    Run(1);
    Look("growth-box");
    Press("Claim");
    WaitUntil([this] { return !HasDot(); });
    PressBack();

    Press("Robots");
    Run(1);
    EXPECT_TRUE(Sees("Raise "));
    Look("growth-robots");
    Tap("BigRwdImg");
    Run(1);
    EXPECT_FALSE(Sees("Claim"));
}

TEST_F(CultivateDragTest, TheBarStandsAtTheLastBoxThatIsReached) {
    const auto group = Make<CultivateDragModel>();
    const auto fillAt = [&](int32_t finished) {
        group->FinishedTaskCount = finished;
        return group->Fill();
    };
    EXPECT_DOUBLE_EQ(fillAt(3), 0);
    for (int32_t target : {5, 10, 15, 20}) {
        group->BigRwds.push_back(Make<CultivateDragBigRwdModel>());
        group->BigRwds.back()->Target = target;
    }
    // Four boxes make thirds, and the first box stands at half a third: one task of five gives 0.1
    // / 3. Between later boxes the bar waits, so 7 shows the same as 5; beyond the last target it
    // stays at 1.
    for (const auto& [finished, fill] : std::map<int32_t, double>{
             {0, 0}, {1, 0.1 / 3}, {5, 0.5 / 3}, {7, 0.5 / 3}, {12, 1.5 / 3}, {15, 2.5 / 3}, {20, 1}, {99, 1}})
        EXPECT_DOUBLE_EQ(fillAt(finished), fill) << finished;
    // With a single box the bar is a plain share: 2 of 5 is 0.4.
    group->BigRwds = {group->BigRwds[0]};
    EXPECT_DOUBLE_EQ(fillAt(2), 0.4);
}

}  // namespace
