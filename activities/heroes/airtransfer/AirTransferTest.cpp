/*
 * Tests the rounding of a plane's growth as plain arithmetic, then plays a whole exchange against
 * the test server. The played test changes the player's stored data, logs in again and works the
 * page by taps on named nodes. Screens and stored data carry over from one step to the next, so
 * the steps can't be reordered.
 */
#include "activities/heroes/airtransfer/PlaneGrowth.h"
#include "airforce/core/AirforceSystem.h"
#include "devserver/PlayTest.h"

namespace {

class AirTransferTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57145}; }
    // Puts a plane into the place whose node is named. The two waits give the list time to open
    // and the choice time to reach the page before the next tap.
    static void Choose(const char* place, const char* plane) {
        Tap(std::string(place) + "/mBtnSelect");
        Run(1);
        Tap("AirIcon", plane);
        Run(0.5);
    }
    static std::pair<int32_t, int32_t> GrowthOf(int32_t id) {
        const AirplaneSyncInfo& sync = Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(id)->SyncInfo;
        return {sync.Level.Value(), sync.Star.Value()};
    }
};

TEST(PlaneGrowthTest, APartIsRoundedDownButNeverToNothing) {
    using AirTransfer::PlaneGrowth;
    // At 80 per cent, 3 stars give 2.4 and so 2, while level 1 gives 0.8, which is cut to 0 and
    // raised to 1. At 100 per cent nothing may be lost, even for an odd level such as 49.
    for (const auto& [growth, rate, expected] : {std::tuple{PlaneGrowth{60, 5}, 80.0, PlaneGrowth{48, 4}},
                                                 {PlaneGrowth{10, 3}, 80.0, PlaneGrowth{8, 2}},
                                                 {PlaneGrowth{1, 1}, 80.0, PlaneGrowth{1, 1}},
                                                 {PlaneGrowth{49, 5}, 100.0, PlaneGrowth{49, 5}}}) {
        const PlaneGrowth taken = growth.TakenOver(rate);
        EXPECT_EQ(std::pair(taken.Level, taken.Star), std::pair(expected.Level, expected.Star));
    }
}

TEST_F(AirTransferTest, AGrownPlanePassesOnItsLevelAndStars) {
    OpenEvent();
    Tap("Place1/mBtnSelect");
    Run(1);
    Tap("AirIcon", "Vampire");
    EXPECT_TRUE(Sees("This plane can still grow."));
    PressBack();
    PressBack();

    // Plane 0 becomes the grown one and carries both pilots, so that its loss of stars must cost
    // one of them his seat.
    DevValue& planes = Player()["airPlanes"];
    planes.Get("id", 0).Merge({{"level", 50}, {"star", 5}});
    planes.Get("id", 1).Merge({{"star", 3}});
    Player()["pilots"].Get("uuid", "pilot-1").Merge({{"plane_id", 0}, {"idx", 0}});
    Player()["pilots"].Get("uuid", "pilot-2").Merge({{"plane_id", 0}, {"idx", 1}});
    Relogin();
    OpenEvent();
    Look("air-transfer");
    Tap("mBtnSwitch1");
    EXPECT_TRUE(Sees("Choose both planes first."));
    Choose("Place1", "Vampire");
    Tap("Place2/mBtnSelect");
    Run(1);
    Look("air-transfer-planes");
    Tap("AirIcon", "Night Hawk");
    Run(3);
    Look("air-transfer-chosen");
    Tap("mBtnPreview");
    Look("air-transfer-preview");
    PressBack();
    Tap("mBtnSwitch1");
    Press("OK");
    Run(3);
    Look("air-transfer-done");
    EXPECT_TRUE(Sees("Exchanges: 1/3") && Sees("0/1"));
    Tap("mBtnSwitch2");  // it isn't grown any more
    EXPECT_TRUE(Sees("This plane can still grow."));
    // The first pass checks the game right after the exchange, the second what the server hands
    // out at a new login. Levels 50 and 12 become 40 and 9 (9.6 rounded down), and 5 and 3 stars
    // become 4 and 2.
    for (int time = 0; time < 2; ++time) {  // each has four fifths of what the other had
        EXPECT_EQ(GrowthOf(0), std::pair(9, 2));
        EXPECT_EQ(GrowthOf(1), std::pair(40, 4));
        const AirforcePilotControl& pilots = Systems().Airforce()->PilotCtl;  // two stars give one seat
        EXPECT_EQ(pilots.GetPilotsOnPlane(EnumPlaneType::Vampire),
                  RefList<PilotInfo>{pilots.GetPilotByUuid("pilot-1")});
        EXPECT_TRUE(pilots.GetPilotByUuid("pilot-2")->IsFree());
        Relogin();
    }
}

}  // namespace
