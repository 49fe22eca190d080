/*
 * Plays the event's page as a player would, with taps and waits against the test server. The first
 * test buys packs, claims a gift and checks that the pass changes the building speed, also after a
 * new login. The second checks that the red dot returns on the next day. Each expected star count
 * includes what earlier steps brought, so moving or dropping a step changes the numbers after it.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/christmasstore/ActivityChristmasStore.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"

namespace {

class ChristmasStoreTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57159}; }
    static int64_t Stars() { return Owned(213726); }
    static float BuildingSpeed() { return Systems().BuffComputation()->SumAllGameEffect(GameEffect{68}).FloatValue(); }
};

TEST_F(ChristmasStoreTest, ItsPassOpensAShelfAndHasEffects) {
    OpenEvent();
    Look("christmas-store");
    Press("-20%");
    Look("christmas-buy");
    Tap("BuyCustomButton");
    Run(3);
    EXPECT_EQ(Stars(), 170);
    EXPECT_TRUE(Sees("2 left today"));
    Tap("mWelfare");
    Run(1);
    Look("christmas-welfare");
    PressBack();
    EXPECT_EQ(Stars(), 220);

    Press("Pass Store");
    Press("1 left today");
    EXPECT_TRUE(Sees("Only holders of the store's pass may buy this."));
    Press("OK");
    Press("OK");
    // Taken before the purchase, so that just the gain of 10 counts, whatever speed the account
    // starts with.
    const float before = BuildingSpeed();
    Press("Use vouchers");
    WaitUntil([] { return bool(Sees("The store's pass is yours now.")); });
    Press("OK");
    Run(3);
    CloseWindows();
    EXPECT_EQ(BuildingSpeed(), before + 10);

    Relogin();
    EXPECT_EQ(BuildingSpeed(), before + 10);
    OpenEvent();
    Press("Pass Store");
    Look("christmas-pass-store");
    Press("1 left today");
    Tap("BuyCustomButton");
    Run(3);
    // 220 before the pass was bought, so the pass and this pack together have brought 180.
    EXPECT_EQ(Stars(), 400);
    Tap("ToggleButton", "Pass");
    Run(1);
    EXPECT_TRUE(Sees("Construction speed +10%"));
    Look("christmas-pass");
}

TEST_F(ChristmasStoreTest, ANewDaysGiftLightsTheDotAgain) {
    const auto hasDot = [] { return GetActivity<ChristmasStore::ActivityChristmasStore>()->BoolNotify().Value(); };
    OpenEvent();
    Tap("mWelfare");
    Run(1);
    CloseWindows();
    EXPECT_FALSE(hasDot());
    Skip(24 * 3600 + 5);
    WaitUntil(hasDot);
}

}  // namespace
