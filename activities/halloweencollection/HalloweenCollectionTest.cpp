/*
 * Plays the piece collection against the development server: a piece is earned, announced once,
 * and its score exchanged for a reward. The single test logs in again after raising the progress
 * and reopens the page at the end, so it also covers what must outlast a closed window.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/halloweencollection/HalloweenCollectionActivity.h"
#include "devserver/PlayTest.h"

namespace {

class HalloweenCollectionTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57216}; }
    static HalloweenPieces::HalloweenCollectionActivity& Event() {
        return *GetActivity<HalloweenPieces::HalloweenCollectionActivity>();
    }
    static void OpenView() {
        EXPECT_TRUE(IsActivityOpen(EnumActivityEventType::kEventTypeHalloweenCollection));
        TapBuilding(EnumBuildingType::HalloweenCollection);
        Look("collection-city");
        WaitUntil([] { return Sees("Pumpkin Patch"); });
        Run(1);
    }
};

TEST_F(HalloweenCollectionTest, PiecesLightUpAndTheirScorePays) {
    OpenView();
    Look("collection");
    Tap("halloweencollectioncell/Bg");
    EXPECT_TRUE(Sees("Train 50 troops") && Sees("0/50"));
    Look("collection-piece");
    PressBack();

    // 50 troops meet the goal of "0/50" in one go.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 50}});
    Relogin();
    EXPECT_TRUE(HalloweenPieces::DisplayBubble());
    OpenView();
    EXPECT_TRUE(Sees("A new piece!") && Sees("Smiling Pumpkin"));
    Look("collection-new");
    PressBack();
    Tap("mBox", "10");
    // Waits for the model to mark the reward as taken, not for a fixed time.
    WaitUntil([] { return Event().TabList[0]->RewardList[0]->GetReward; });
    Run(3);
    Look("collection-claimed");
    // With the only reward earned so far taken, the bubble has nothing left to announce.
    EXPECT_FALSE(HalloweenPieces::DisplayBubble());
    Press("Haunted House");
    Look("collection-second");
    CloseWindows();
    OpenView();
    EXPECT_FALSE(Sees("A new piece!")) << "it was shown";
    EXPECT_TRUE(Event().TabList[0]->RewardList[0]->GetReward);
}

}  // namespace
