/*
 * Draws a batch of six capsules to the end and checks the texts and the number of requests, then
 * checks that a reward of unknown type leaves a null in the pool.
 */
#include "activities/draws/capsuletoys/CapsuleToys.h"

#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class CapsuleToysTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57242}; }
};

TEST_F(CapsuleToysTest, ADrawTakesACapsuleOutOfTheBatch) {
    OpenEvent();
    Look("capsules");
    for (int left = 5; left >= 0; --left) {
        Tap("mBtnGo");
        Run(1);
        // This tap must be ignored; if it sent a draw, the count of six requests at the end would
        // fail.
        Tap("mBtnGo");  // the machine still turns
        Run(1);
        if (left == 5) Look("capsule-closed");
        TapAt({20, 20});
        if (left == 5) Look("capsule-open");
        Tap("capsuletoysrwdview/Touch");
        Run(1);
        // After the last draw the hint says that the machine is empty, so there is no count to
        // look for.
        if (left > 0) {
            EXPECT_TRUE(Sees(Format("Capsules left: {0}/6", left)));
        }
    }
    Look("capsules-empty");
    Tap("mBtnGo");
    // Six from the loop, and none from the tap on the empty machine.
    EXPECT_EQ(AllSent("egg.twisting.random").size(), 6u);
    PressBack();
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("The machine is empty."));
    Press("Rewards");
    Look("capsules-pool");
}

TEST_F(CapsuleToysTest, ARewardThatCantBeShownKeepsItsPlaceInThePool) {
    constexpr int32_t unknownType = 9999;
    Player().Kingdom()["capsules"]["pool"].At(0)["type"] = unknownType;
    OpenEvent();
    const ItemPresenterInfoList& pool = GetActivity<Capsules::CapsuleToys>()->RwdPool;
    ASSERT_EQ(pool.size(), 6u);
    EXPECT_FALSE(pool[0]);
    EXPECT_TRUE(pool[1]);
}

}  // namespace
