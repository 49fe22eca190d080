/*
 * Plays the chest through the running client against the development server: waiting, claiming,
 * claiming too late, and chests announced later. Tests that tap the chest on the main screen first
 * turn off the switch for the online rewards and log in again, since ShowView would otherwise open
 * that page.
 */
#include "activities/battles/thronetreasure/ThroneTreasures.h"
#include "devserver/PlayTest.h"

namespace {

class ThroneTreasureTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {58020, 58021}; }
    static int64_t SpeedUps() { return Owned(200203); }
};

TEST_F(ThroneTreasureTest, AChestCountsDownAtHomeAndIsClaimedOnceItIsOpen) {
    Player()["item_switch"]["online2_reward"] = 0;  // else the chest is on the page of the day's milestones
    Relogin();
    Run(2);
    Tap("mNodeTimeReward1");
    EXPECT_TRUE(Sees("It opens in a moment."));
    Look("throne-treasure-waits");
    Press("Confirm");
    Skip(300);
    Run(2);
    Tap("mNodeTimeReward2");
    Look("throne-treasure-open");
    // Counted just before the claim, so the test doesn't depend on how many he owned at the start.
    const int64_t before = SpeedUps();
    Press("Claim");
    WaitUntil([&] { return SpeedUps() == before + 2; });
    EXPECT_FALSE(ThroneTreasure::GetCurrentReward()) << "it has left the plan";
    Relogin();
    EXPECT_FALSE(ThroneTreasure::GetCurrentReward());
    EXPECT_TRUE(ThroneTreasure::GetNextReward());
}

TEST_F(ThroneTreasureTest, AChestCantBeClaimedAfterTheEvent) {
    Player()["item_switch"]["online2_reward"] = 0;
    Relogin();
    Skip(300);
    Run(2);
    Tap("mNodeTimeReward2");
    // The event goes while the alert is still open, so the claim is really sent and the server has
    // to refuse it.
    Player()["activity"].RemoveWhere("id", 58021);
    const int64_t before = SpeedUps();
    Press("Claim");
    WaitUntil([] { return bool(Sees("That is no longer there")); });
    EXPECT_EQ(SpeedUps(), before);
}

TEST_F(ThroneTreasureTest, WhoStaysOnlineIsToldOfFurtherChests) {
    // 10'800 seconds are three hours, so nine hours are skipped in all, without a new login.
    constexpr double announcedAtLogin = 3 * 10'800;
    Skip(announcedAtLogin);
    EXPECT_TRUE(ThroneTreasure::GetNextReward());
}

TEST_F(ThroneTreasureTest, TheRewardsForBeingOnlineShowTheChestToo) {
    Run(2);
    Tap("mNodeTimeReward1");
    Run(1);
    Look("throne-treasure-online");
    EXPECT_FALSE(Sees("The treasure is open!")) << "it can't be claimed yet";
    Tap("TrestureChest/Normal");
    EXPECT_TRUE(Sees("It opens in a moment."));
}

}  // namespace
