/*
 * Plays the hospital through its panel and its requests, and compares the client's numbers, or the
 * server's own records, with sums worked out by hand. The usual player has 1500 healthy tanks of
 * kind 107000 and 470 wounded: 240 of 107000, 80 of 107001 and 150 of 107100. Healing costs 28
 * wood each for 107001 and 16 for the other two, so 390 * 16 + 80 * 28 = 8480 wood in all. Tests
 * that change the player's records log in again before they look at the client, so that it loads
 * them.
 */
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/operations/hospital/HospitalHandler.h"
#include "city/queues/QueueSystem.h"
#include "config/general/PresentationTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/StatusHandlers.h"

namespace {

class HospitalTest : public PlayTest {
protected:
    static void OpenHospital() {
        TapBuilding(EnumBuildingType::HOSPITAL);
        Tap("Hospital");
    }
    static int32_t Tanks() { return OwnTroops().GetArmyModelById("107000")->Free.Value(); }
    static int32_t Wounded() { return Systems().Troops()->Wounded().TotalWoundedCount.Value(); }
    // Asked for anew at each use, since a second cure is different work from the first.
    static std::string CureQueue() { return Queues().GetQueueByTypeAndIndex(EnumQueueType::HOSPITAL, 1)->Uuid; }
    static void CureAll() {
        OpenHospital();
        Press("Select all");
        Tap("m_healthBtn");
        // Returns only when the queue is running, so that a test may cancel or speed it up at
        // once.
        WaitUntil([] { return Queues().IsQueueRunning(EnumQueueType::HOSPITAL); });
    }
};

// The wounded leave the hospital and the wood is paid when the cure starts, but the troops return
// only when its time is over.
TEST_F(HospitalTest, TheChosenWoundedAreCuredAcrossARelogin) {
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    OpenHospital();
    Press("Select all");
    Look("hospital");
    EXPECT_EQ(TextOf("m_timeText"), "00:17:00");
    Tap("m_healthBtn");
    EXPECT_EQ(Sent("hospital.cure").GetInt("107001"), 80);
    WaitUntil([] { return Wounded() == 0; });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood - 390 * 16 - 80 * 28);

    Relogin();
    // The new login must find the cure still running: none of the 240 tanks are back yet.
    EXPECT_EQ(Tanks(), 1500);
    // Read before the time is skipped, as the power has to rise when the troops return.
    const int64_t power = Me().PowerModel.ArmyPower.Value();
    Skip(17 * 60);
    WaitUntil([] { return Tanks() == 1740; });
    WaitUntil([power] { return Me().PowerModel.ArmyPower.Value() > power; });
    Relogin();
    EXPECT_EQ(Tanks(), 1740);
    EXPECT_EQ(Wounded(), 0);
}

// The bonus divides the time: 1020 seconds / 1.15 = 886.9, cut to 886, which is 14:46. The wood is
// the same 8480 as without it.
TEST_F(HospitalTest, TheBountiesBonusSavesTimeAndTakesNothingOffThePrice) {
    BeginStatus(Player(), *StatusConfig::GetDataById(502825));
    Relogin();
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    OpenHospital();
    Press("Select all");
    EXPECT_EQ(TextOf("m_timeText"), "00:14:46");  // 15% faster than 17 minutes
    Tap("m_healthBtn");
    WaitUntil([] { return Wounded() == 0; });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood - 390 * 16 - 80 * 28);
    Skip(14 * 60 + 46);
    WaitUntil([] { return Tanks() == 1740; });
}

// Cancelling brings back all 470 wounded but half of the wood, 4240 of 8480. The second cure then
// shows that the queue is free again.
TEST_F(HospitalTest, ACureIsCancelledOrSpedUp) {
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    CureAll();
    Queues().CancelQueue(CureQueue());
    WaitUntil([] { return Wounded() == 470; });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood - (390 * 16 + 80 * 28) / 2);
    CureAll();
    Queues().SpeedUp(CureQueue(), 100);
    Run(3);
    EXPECT_EQ(Tanks(), 1740);
    EXPECT_EQ(Wounded(), 0);
}

// The 20 in the field hospital are of a kind that also lies in the ordinary one, so a cancelled
// cure could put them back in the wrong place; the ordinary count must stay at 470.
TEST_F(HospitalTest, ACancelledCureInTheFieldHospitalLeavesItsWoundedThere) {
    Player()["hospital_virtual"] = DevValue::List({{{"id", "107000"}, {"dead", 20}}});
    Relogin();
    WoundedController& wards = Systems().Troops()->Wounded();
    // The request below doesn't name a hospital, so the tab has to be chosen first.
    wards.HospitalTopTabIndex.SetValue(INDEX_TOPTAB_VIRTUAL_HOSPITAL);
    WoundedController::Counts all;
    all.Set("107000", 20);
    wards.HospitalCureNormal(all, /*isBuyRes=*/false, 0);
    WaitUntil([&] { return wards.VirtualWoundedArmyCount() == 0; });
    Queues().CancelQueue(CureQueue());
    WaitUntil([&] { return wards.VirtualWoundedArmyCount() == 20; });
    EXPECT_EQ(wards.WoundedArmyCount(), 470);
}

// The wood is compared twice: after the start, as nothing may be paid, and after cancelling, as a
// refund of half must not give wood that was never taken.
TEST_F(HospitalTest, OnTheAlliancesBattlefieldACureTakesOnlyTime) {
    Player()["hospital_virtual"] = DevValue::List({{{"id", "107000"}, {"dead", 20}}});
    Relogin();
    Player()["user"]["cross_server_status"] = UserSession::EnumCrossServerState::AllianceArena;
    const int64_t wood = Panels::Stock(EnumWorldResourceType::Wood);
    WoundedController& wards = Systems().Troops()->Wounded();
    wards.HospitalTopTabIndex.SetValue(INDEX_TOPTAB_VIRTUAL_HOSPITAL);
    WoundedController::Counts all;
    all.Set("107000", 20);
    wards.HospitalCureNormal(all, /*isBuyRes=*/false, 0);
    WaitUntil([&] { return wards.VirtualWoundedArmyCount() == 0; });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood);
    Queues().CancelQueue(CureQueue());
    WaitUntil([&] { return wards.VirtualWoundedArmyCount() == 20; });
    EXPECT_EQ(Panels::Stock(EnumWorldResourceType::Wood), wood);
}

// Looks at the server's records alone, so it needs no login. Leaving the battlefield turns its 20
// wounded into healthy troops without any cure.
TEST_F(HospitalTest, WhoLeavesABattlefieldHasItsWoundedBack) {
    constexpr int32_t alliancesBattlefield = 9171;
    Player()["hospital_virtual"] = DevValue::List({{{"id", "107000"}, {"dead", 20}}});
    const int32_t healthy = Player()["army"].Get("id", "107000")["free"].Int();
    Player().Raise("field.left", {{"kingdom", alliancesBattlefield}});
    EXPECT_EQ(Player()["army"].Get("id", "107000")["free"].Int(), healthy + 20);
    EXPECT_EQ(Player()["hospital_virtual"].Get("id", "107000")["dead"].Int(), 0);
}

// Reaches the running cure from the list of work instead of the building. After the speed-up its
// cell must be gone from the list.
TEST_F(HospitalTest, TheListOfWorkLeadsToACure) {
    CureAll();
    EXPECT_EQ(Wounded(), 0);
    CloseWindows();
    Tap("ProgressBarQueues");
    Run(0.5);
    Look("hospital-at-work");
    EXPECT_TRUE(TextOf("Cell4").ends_with("Speed up")) << TextOf("Cell4");  // the hospital's
    Press("Speed up");
    WaitUntil([] { return SeesNode("GoldSpeedUp"); }, 5);  // in the hospital's menu
    Queues().SpeedUp(CureQueue(), 100);
    Run(3);
    EXPECT_EQ(Tanks(), 1740);
    EXPECT_FALSE(SeesNode("Cell4"));
}

// The wood pays for all 80 of 107001 at 28 each, and the 50 left over buy 3 tanks at 16, so 1503
// tanks are healthy afterwards. The 150 of 107100 cost nothing and are all chosen.
TEST_F(HospitalTest, TheStockLimitsTheChoiceAndGoldCuresAtOnce) {
    Player()["resource"]["wood"] = 80 * 28 + 50;
    Player()["army"].Get("id", "107100")["heal_res"] = 0;  // costs nothing
    Relogin();
    OpenHospital();
    Press("Select all");
    // The price must be read before the purchase, because sending the request closes the panel.
    const int64_t goldLeft = Me().Gold.Value() - std::stoi(TextOf("m_goldText"));
    const auto cured = [this] { return Player().Kept["robots"]["counted"]["cure"].Long(); };
    const int64_t curedBefore = cured();
    Tap("m_instantBtn");
    Press("Heal");
    EXPECT_EQ(Sent("hospital.cd").GetInt("107100"), 150);
    // No time is skipped here, as this cure is done at once.
    WaitUntil([] { return Tanks() == 1503; });
    EXPECT_EQ(Me().Gold.Value(), goldLeft);
    EXPECT_GT(cured(), curedBefore) << "for the robots' conditions";
}

// The purse is pushed while the panel is open, so the new stock can appear only if the panel
// follows the resources itself.
TEST_F(HospitalTest, TheStockIsFollowedWhileItsPageIsOpen) {
    Player()["resource"]["wood"] = 0;
    Relogin();
    OpenHospital();
    Player().Give({{EnumRewardType::R_WOOD, 50'000}});
    Player().PushPurse();
    Run(0.5);
    EXPECT_EQ(TextOf("m_woodNode/Amounts/Stock"), "50.0K");
}

// 470 + 77 = 547 are wounded now. The list is rebuilt, yet the old choice stays and the new kind
// joins with none chosen.
TEST_F(HospitalTest, WhoIsWoundedMeanwhileJoinsTheOpenList) {
    OpenHospital();
    Press("Select all");
    const auto chosen = [] { return Systems().BuildOperation()->BuildingHospitalHandler.GetTotalHealAmryNum(); };
    const int32_t before = chosen();
    EXPECT_GT(before, 0);
    Player().Push("hospital.receive", {{"hospital", DevValue::List({DevValue{{"id", "107200"}, {"dead", 77}}})}});
    Run(0.5);
    EXPECT_TRUE(Sees("Wounded: 547/"));  // 77 more
    EXPECT_EQ(chosen(), before);
}

TEST_F(HospitalTest, TheLastWoundedAreDismissed) {
    Player()["hospital"] = DevValue::List({{{"id", "107000"}, {"dead", 12}}});
    Relogin();
    OpenHospital();
    Tap("m_nodeIcon");
    // To the end of the slider, which chooses all 12; with fewer a row would remain.
    Slide(1);
    Look("hospital-dismissal");
    Tap("m_fireBtn");
    Press("OK");
    WaitUntil([] { return Sees("No troops are wounded."); });
    EXPECT_FALSE(SeesNode("m_healSlider"));
}

}  // namespace
