/*
 * Plays the collection through several visits: pieces light up, are announced one per tab and
 * visit, and their scores are claimed. The steps build on each other, because which piece counts
 * as new depends on the visits and tabs opened before. Between visits the tests watch
 * DisplayBubble(), the building's sign that something waits.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/games/halloweencollection/HalloweenCollectionActivity.h"
#include "devserver/PlayTest.h"

namespace {

class HalloweenCollectionTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57216}; }
    static HalloweenCollection::HalloweenCollectionActivity& Event() {
        return *GetActivity<HalloweenCollection::HalloweenCollectionActivity>();
    }
    static void OpenView() {
        TapBuilding(EnumBuildingType::HalloweenCollection);
        WaitUntil([] { return Sees("Pumpkin Patch"); });
        Run(1);
    }
};

TEST_F(HalloweenCollectionTest, PiecesLightUpAndTheirScorePays) {
    OpenView();
    Look("collection");
    Tap("halloweencollectioncell/Bg");
    EXPECT_TRUE(Sees("Defeat 2 monsters") && Sees("0/2"));
    Look("collection-piece");
    CloseWindows();

    // Completes two pieces with one event, so that one has to wait for the second visit.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});  // two pieces ask for that
    WaitUntil([] { return HalloweenCollection::DisplayBubble(); });
    OpenView();
    EXPECT_TRUE(Sees("A new piece!") && Sees("Candle"));
    Look("collection-new");
    Tap("halloweencollectioncell/Bg");
    EXPECT_TRUE(Sees("Train 50 troops") && Sees("50/50"));
    CloseWindows();
    Run(1);
    // Looking at pieces isn't enough to clear the bubble; the reward for the score is still there.
    EXPECT_TRUE(HalloweenCollection::DisplayBubble());
    Look("collection-city");
    OpenView();
    EXPECT_TRUE(Sees("A new piece!") && Sees("Rusty Wrench")) << "it has waited";
    PressBack();
    Tap("mBox", "10");
    WaitUntil([] { return Event().TabList[0]->RewardList[0]->GetReward; });
    Run(3);
    Look("collection-claimed");
    EXPECT_TRUE(HalloweenCollection::DisplayBubble()) << "the next tab has a reward, too";
    Press("Haunted House");
    EXPECT_TRUE(Sees("A new piece!")) << "he hadn't opened this tab before";
    PressBack();
    Look("collection-second");
    Tap("mBox", "10");
    // Rewards were taken in two tabs, and only the second claim leaves nothing to take.
    WaitUntil([] { return !HalloweenCollection::DisplayBubble(); });
    CloseWindows();
    OpenView();
    EXPECT_FALSE(Sees("A new piece!")) << "both were shown";
    EXPECT_TRUE(Event().TabList[0]->RewardList[0]->GetReward);
    CloseWindows();

    Player().Raise("troops.trained", {{"id", 107000}, {"num", 300}});
    // Each visit uses up one new piece on the server without his seeing it, so after two visits
    // both depend on the client's own memory.
    for (int visit = 0; visit < 2; ++visit) {  // he doesn't look at the third tab, which has two pieces now
        OpenView();
        CloseWindows();
    }
    // The pieces must then come one per visit, in the order of the tab's list.
    for (const char* piece : {"Crate of Toads", "Kettle Lid"}) {
        OpenView();
        Press("Witch's Kitchen");
        EXPECT_TRUE(Sees("A new piece!") && Sees(piece)) << piece;
        CloseWindows();
    }
}

}  // namespace
