/*
 * Plays the collection board through in two halves: first with a single place that can be
 * activated, then, after a second login, with the other seven. The account is changed between the
 * halves and Relogin lets the client see it. The steps build on each other: the place activated in
 * the first half still counts in the second, and the reward box is tried before completion, at
 * completion and once more after the claim.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/linkcollection/ActivityLinkCollection.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"

namespace {

class LinkCollectionTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57137}; }
    static LinkCollection::ActivityLinkCollection& Event() {
        return *GetActivity<LinkCollection::ActivityLinkCollection>();
    }
    static void OpenBoard() {
        TapBuilding(EnumBuildingType::LinkCollect);
        WaitUntil([] { return SeesNode("activitylinkcollectionview"); });
        Run(1);
    }
};

TEST_F(LinkCollectionTest, WhatHeOwnsLightsAStarAndAllOfItOpensTheBox) {
    EXPECT_TRUE(Event().Info.Bulb.Value());
    OpenBoard();
    Look("great-collection");
    Tap("Role_1/mBtn");
    Run(1);
    EXPECT_EQ(Event().Model.ActiveNum, 1);
    Tap("mBtnRwd");
    Run(1);
    Look("great-collection-box");
    PressBack();
    Tap("Role_4/mBtn");
    Run(1);
    Look("great-collection-missing");
    Press("Go");
    WaitUntil([] { return SeesNode("herorecruitview"); });
    CloseWindows();
    Run(1);
    Look("great-collection-city");

    for (const int32_t hero : {2078, 2063}) DevHeroes::AddHero(Player(), hero);
    Player()["airPlanes"].Add({{"id", 3}, {"level", 1}, {"star", 1}});
    Player().Kept["robots"]["own"]["10100"]["level"] = 1;
    Relogin();
    OpenBoard();
    // Place 1 was activated before the new login, so the count equals the number of the place just
    // tapped: 2 after the first pass, 8 after the last.
    for (int slot = 2; slot <= 8; ++slot) {
        Tap(Format("Role_{0}/mBtn", slot));
        Run(1);
        EXPECT_EQ(Event().Model.ActiveNum, slot);
    }
    EXPECT_FALSE(Event().Info.Bulb.Value());
    Look("great-collection-complete");
    const int64_t gold = Player().Gold();
    Tap("mBtnRwd");
    Run(3);
    EXPECT_EQ(Player().Gold(), gold + 2000);
    // The reward is already taken, so this tap only shows a toast. The first tap of the test, on
    // an incomplete board, only listed the rewards, which leaves one request in all.
    Tap("mBtnRwd");
    Run(1);
    EXPECT_EQ(AllSent("link.world.reward").size(), 1u);
    Look("great-collection-open");
}

}  // namespace
