/*
 * Plays the campaign through its windows against the development server, and compares what the
 * client shows with what the server keeps. Player() is the server's record, which a test fills
 * first; Relogin or EnterMap then brings it to the client, whose state is read through Zone(),
 * Me() and Resources(). Answer() delays or refuses single commands, and Run() lets time pass so
 * that replies and animations can come. Some tests skip the windows and call the containers or the
 * server's functions directly.
 */
#include "battle/campaign/CampaignWalkTest.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/campaign/views/RTSStageReward.h"
#include "battle/campaign/views/RTSSweepDialog.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/map/ZoneData.h"
#include "battle/modes/ZoneModes.h"
#include "city/buildings/hud/BSDetector.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/resources/ResourceModel.h"
#include "config/types/ItemIds.h"
#include "devserver/DevMood.h"
#include "devserver/features/battle/CampaignModes.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/core/SceneSystem.h"

namespace {

class CampaignTest : public CampaignWalk {
protected:
    // A new one. The others lie where chance has it.
    void BringFirstLevel() { Player().Kept["campaign"]["dynamic"].Add({{"id", 2001}, {"pos", 1}, {"l", 21}}); }
};

TEST_F(CampaignTest, ALevelIsWonAndTheNextOneOpens) {
    TapBuilding(EnumBuildingType::RTS_CLIMB);
    Run(1);
    Tap("RTS");
    Arrive(SceneType::RTSZone);
    Run(2);
    Look("map-begins");
    // Names count from 0, so this is level 2, closed until level 1 has been won.
    TapPlace("GameLevelEntity_1");
    EXPECT_TRUE(Sees("Win the level before this one first."));
    TapPlace("GameLevelEntity_0");
    Run(0.5);
    Look("map-level");
    // Read before the battle: it must lie within 60 units in x of the place where the level is
    // found after the return.
    const Vector3 seen = Zone().Provider->CameraLastPos;
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(3);
    Look("map-after-the-win");
    EXPECT_TRUE(Zone().GameLevelsContainer->IsPassByGameLevelId(1));
    EXPECT_NEAR(seen.x, RTSZone::FindNodeEntity("GameLevelEntity_0").Object->Position().x, 60);
    TapPlace("GameLevelEntity_1");
    Run(0.5);
    EXPECT_TRUE(Sees("Attack"));
    GoHome();
    Relogin();
    EXPECT_TRUE(Zone().GameLevelsContainer->IsPassByGameLevelId(1));
}

TEST_F(CampaignTest, AnAreaOpensForFoodAndGivesWhatLiesInIt) {
    Pass(4);
    EnterMap();
    const int64_t food = Resources().GetCurResourceByType(EnumWorldResourceType::Food);
    LookAt("UnLockTouchView2");
    Look("map-closed-area");
    TapPlace("UnLockTouchView2");
    Press("Unlock");
    Run(2);
    EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Food), food - 3000);
    EXPECT_TRUE(Zone().RoomContainer->GetAreaModelByCloudId(2)->CloudData.IsUnlock);
    Look("map-open-area");

    const int64_t gold = Me().Gold.Value();
    // TapPlace lets half a second pass, so with a reply after one second the second tap still
    // falls before it and must send nothing.
    Server->Answer("rts.kaiyun.chest.reward", {.delay = 1});
    TapPlace("ChestEntity_1");
    Zone().Map->RefreshNodes(ALL);  // as when new data of the map come meanwhile
    TapPlace("ChestEntity_1");
    Run(6);
    EXPECT_EQ(AllSent("rts.kaiyun.chest.reward").size(), 1u);
    EXPECT_EQ(Me().Gold.Value(), gold + 30);

    RTSStageReward::Open(EnumClimbRoom::ClimbRoom_1);
    Run(1);
    Look("stage-reward");
    Press("Claim");
    Run(2);
    // 30 from the chest and 50 from the stage make 80.
    EXPECT_EQ(Me().Gold.Value(), gold + 80);
    EXPECT_TRUE(Sees("Claimed"));
}

// Gold stands for what he lacks, and nothing opens before he says so.
TEST_F(CampaignTest, WhoLacksFoodPaysGold) {
    Player()["resource"]["food"] = 100;
    Relogin();
    EnterMap();
    LookAt("UnLockTouchView2");
    TapPlace("UnLockTouchView2");
    Press("Unlock");
    Run(1);
    // The first press may only ask him about the gold; the second one sends the command.
    EXPECT_TRUE(AllSent("rts.unlock.cloud").empty());
    Look("area-for-gold");
    Press("Unlock");
    Run(2);
    EXPECT_GT(Sent("rts.unlock.cloud").GetInt("gold"), 0);
    EXPECT_TRUE(Zone().RoomContainer->GetAreaModelByCloudId(2)->CloudData.IsUnlock);

    Player()["resource"]["food"] = 1'000'000;  // his farms have worked while he was asked
    const int64_t gold = Player().Gold();
    Zone().RoomContainer->SendUnlockAreaCmd(3, /*gold=*/50);
    Run(2);
    EXPECT_TRUE(Zone().RoomContainer->GetAreaModelByCloudId(3)->CloudData.IsUnlock);
    // The offered 50 gold are not taken, since the food now covers the price.
    EXPECT_EQ(Player().Gold(), gold);
}

TEST_F(CampaignTest, AWonRoomGetsNewLevelsThatCanBeSwept) {
    // The first twelve areas hold 18 levels, which together are the whole of room 1.
    Pass(18);
    Open(12);
    BringFirstLevel();
    Player().Kept["campaign"]["box"]["flags"] = 4;
    // One item is used on the map and the other from the bag.
    Player().Give({DevReward::Goods(RTSZoneProvider::RefreshItem, 2)});
    Relogin();
    EnterMap();
    Look("map-new-levels");
    const size_t first = Zone().GameLevelsContainer->DynamicGameLevelDataList.size();
    // More than the one level put there by hand, so the refresh has already brought others.
    ASSERT_GT(first, 1u);
    Tap("m_layerRefreshTime");
    Look("map-refresh");
    Tap("m_btnRefreshUse");
    Run(2);
    const size_t some = Zone().GameLevelsContainer->DynamicGameLevelDataList.size();
    EXPECT_GT(some, first);

    ItemSystem& items = *Systems().Item();
    items.ShowItemView();
    items.GetItemUseHandlerAgent().OnReadyUseItem(
        items.BagItemManager().EnsureGetItemById(RTSZoneProvider::RefreshItem), "ItemBag");
    Run(2);
    const size_t levels = Zone().GameLevelsContainer->DynamicGameLevelDataList.size();
    EXPECT_GT(levels, some) << "from the bag, while the map is shown";

    LookAt("GameLevelEntity_0");
    TapPlace("GameLevelEntity_0");
    Press("Sweep");
    Look("sweep");
    Tap("m_btnSweep1");
    Run(3);
    Look("swept");
    Tap("mLabelContinue");
    Run(2);
    // A swept level leaves the map and takes one of the three free sweeps.
    EXPECT_EQ(Zone().GameLevelsContainer->DynamicGameLevelDataList.size(), levels - 1);
    EXPECT_EQ(Zone().Provider->FreeSweepNum, 2);

    Tap("mLayerRewardBox");  // the fifth flag has come
    Look("box");
    Tap("itempresenter", "3");
    Tap("Bottom/m_btnReward");
    Run(2);
    EXPECT_EQ(Player().Kept["campaign"]["box"]["flags"].Int(), 0);
    EXPECT_TRUE(TopAlert<RTSChooseBoxView>()) << "the second box shows what it has";
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    Arrive(SceneType::Home);
    EnterMap();
    EXPECT_FALSE(TopAlert<RTSChooseBoxView>()) << "but only once";
}

TEST_F(CampaignTest, ASweepThatIsAnsweredLateDoesntCoverHisNextBattle) {
    Pass(18);
    Open(12);
    BringFirstLevel();
    Relogin();
    EnterMap();
    LookAt("GameLevelEntity_0");
    TapPlace("GameLevelEntity_0");
    Press("Sweep");
    // The reply comes after 30 seconds. He waits 18 of them, closes the windows and is in a battle
    // by the time it arrives.
    Server->Answer("rts.send.fight.result.pata", {.delay = 30});
    Tap("m_btnSweep1");
    Run(18);
    CloseWindows();
    TapPlace("GameLevelEntity_0");
    Press("Attack");
    Run(1);
    Tap("m_btnTroops");
    Arrive(SceneType::RTSBattle);
    // The count falls from 3 to 2 when the late reply has been processed. Checking for its window
    // earlier would prove nothing.
    WaitUntil([] { return Zone().Provider->FreeSweepNum == 2; });
    EXPECT_FALSE(SeesNode("mLabelContinue"));
}

TEST_F(CampaignTest, NewLevelsComeWhileHeWaits) {
    constexpr int32_t gap = 60, second = 1000;
    Pass(18);
    Player()["rts_time"]["gap"] = gap;
    // The last millisecond of the second before: at 5400 this gives 4999, where dropping the
    // fraction loses nearly a whole second.
    Player().Kept["campaign"]["refreshed"] = Player().Now() / second * second - 1;  // he learns only the full seconds
    Relogin();
    EnterMap();
    ASSERT_TRUE(Zone().GameLevelsContainer->DynamicGameLevelDataList.empty());
    DevMood::Current().LateMs = 2000;  // they come a moment later than he was told
    // Three seconds more than the gap cover the two by which the server is late.
    Run(gap + 3);
    EXPECT_FALSE(Zone().GameLevelsContainer->DynamicGameLevelDataList.empty());
}

TEST_F(CampaignTest, SweepsAndTheFirstWinAreBackAtMidnight) {
    // All three free sweeps are used and the first win is taken, both until midnight.
    Player().Kept["campaign"].Merge({{"swept", 3}, {"wonUntil", Player().NextMidnight()}});
    Player().Kept["strikeBack"].Merge({{"floor", -1}, {"renews", Player().NextMidnight()}});
    Relogin();
    EnterMap();
    EXPECT_EQ(Zone().StrikeBackContainer->Floor, -1) << "all are won";
    EXPECT_EQ(Zone().Provider->FreeSweepNum, 0);
    EXPECT_FALSE(Zone().Provider->FirstWinFlag.Value());
    // Passes the midnight at which the records above run out; the values below are those of a
    // fresh day.
    BeginNextDay();
    EXPECT_EQ(Zone().Provider->FreeSweepNum, 3);
    EXPECT_TRUE(Zone().Provider->FirstWinFlag.Value());
    EXPECT_EQ(Zone().StrikeBackContainer->Floor, 1);
}

TEST_F(CampaignTest, WhoTakesAMineGetsWhatIsInItsStore) {
    Open(ClimbRoomDefines::UNLOCK_TOTAL);
    const DevValue map = MinesOfCampaign(Player()), &mines = map["res_levels"];
    EXPECT_EQ(mines.Size(), ClimbRoomDefines::RES_LEVELS_MAX);
    for (const DevValue& mine : mines)
        EXPECT_EQ(MineReward(Player(), mine["id"].Int()), mine["cra"]) << mine["pos"].Int();
    // 101 is a level and no mine, so there is no reward at all. A mine he has already won gives an
    // empty one.
    EXPECT_TRUE(MineReward(Player(), 101).IsNone());
    Player().Raise("rts.won", {{"level", 3009}});
    EXPECT_EQ(MineReward(Player(), 3009).Size(), 0) << "the same win, reported again";
}

TEST_F(CampaignTest, NewLevelsBringABeaconWithLuck) {
    constexpr int32_t wins = 100;
    Player().Kept["campaign"]["dynamic"].Add({{"id", 2001}, {"pos", 1}});
    int32_t beacons = 0;
    // Counts the rewards that are a beacon. The bounds are wide because chance decides: at least 1
    // and fewer than 50 in 100 wins.
    for (int32_t win = 0; win < wins; ++win)
        for (const DevReward& each : FromRecords(NewLevelReward(Player(), 2001)))
            beacons += each.Id == ItemIds::SignalBeacon;
    EXPECT_GT(beacons, 0);
    EXPECT_LT(beacons, wins / 2);
}

TEST_F(CampaignTest, WithoutFreeSweepsTheLeastTicketIsTaken) {
    // RTS_LEVELS_SWEEP_2 serves up to level 40 and RTS_LEVELS_SWEEP_4 begins at 41, so both sides
    // of the border are tried. Level 81 needs a third kind, which is named even though he has
    // none.
    constexpr struct {
        int32_t level, ticket;
    } cases[] = {{20, RTSZoneProvider::RTS_LEVELS_SWEEP_2},
                 {40, RTSZoneProvider::RTS_LEVELS_SWEEP_2},
                 {41, RTSZoneProvider::RTS_LEVELS_SWEEP_4},
                 {81, RTSZoneProvider::RTS_LEVELS_SWEEP}};
    Pass(18);
    Open(12);
    // The free sweeps are used up, otherwise no ticket would be taken.
    Player().Kept["campaign"]["swept"] = 3;
    BringFirstLevel();
    Player().Give({DevReward::Goods(RTSZoneProvider::RTS_LEVELS_SWEEP_2, 1),
                   DevReward::Goods(RTSZoneProvider::RTS_LEVELS_SWEEP_4, 1)});
    Relogin();
    for (const auto& [level, ticket] : cases) EXPECT_EQ(RTSSweepDialog::GetSweepItemId(level), ticket) << level;
    EnterMap();
    LookAt("GameLevelEntity_0");
    TapPlace("GameLevelEntity_0");
    Press("Sweep");
    Look("sweep-for-a-ticket");
    Server->Answer("rts.send.fight.result.pata", {.times = 2});
    Tap("m_btnSweep1");
    Run(3);
    // The lesser ticket went from 1 to 0, so level 21 now falls to the next kind, of which the one
    // is still there.
    EXPECT_EQ(RTSSweepDialog::GetSweepItemId(21), RTSZoneProvider::RTS_LEVELS_SWEEP_4);
    EXPECT_EQ(Player().Item(RTSZoneProvider::RTS_LEVELS_SWEEP_2)["count"].Int(), 0);
    EXPECT_EQ(Player().Item(RTSZoneProvider::RTS_LEVELS_SWEEP_4)["count"].Int(), 1);

    Player().Give({DevReward::Goods(ItemIds::SignalBeacon, 1)});
    // Counted after the gift, so there is a beacon to take and the refusal can't come from a lack
    // of it.
    const int32_t beacons = Player().Item(ItemIds::SignalBeacon)["count"].Int();
    RTSSweepCmd(101, 1, std::to_string(ItemIds::SignalBeacon), EnumRTSGameLevelValue::None).Send();
    Run(1);
    EXPECT_EQ(Player().Item(ItemIds::SignalBeacon)["count"].Int(), beacons) << "only a ticket wins a level";
}

TEST_F(CampaignTest, AMinePaysUntilItIsLost) {
    Open(12);
    // 4,000,000 ms are about 67 minutes of yield in mine 9.
    Player().Kept["campaign"]["mines"]["9"]["since"] = Player().Now() - 4000000;
    Relogin();
    EXPECT_TRUE(RTSZone::IsShowBubble(RtsBuildingBubbleType::ResReward));
    EnterMap();
    // Entities count from 0: number 8 is mine 9, whose level id is 3009.
    LookAt("ResGameLevelEntity_8");
    Look("mine-pays");
    Tap("resgamelevelstatehud/Root");
    Run(2);
    EXPECT_EQ(AllSent("rts.res.reward.get").size(), 1u);
    EXPECT_FALSE(Zone().ResGameLevelsContainer->HasRewardForGetAll());
    GoHome();
    // Attacks on mines now follow quickly enough for two of them to happen within the six seconds
    // below.
    Player().Kingdom()["campaign"]["mines"].Merge({{"raidAfter", 1}, {"raidLasts", 1}});
    Player().Kept["campaign"]["mines"]["9"].Remove("since");
    // Reports a win straight to the server, so the mine is his anew without a battle.
    Player().Raise("rts.won", {{"level", 3009}});
    Run(6);  // the second attack takes it
    EXPECT_TRUE(RTSZone::IsShowBubble(RtsBuildingBubbleType::ResAttacked));
    EXPECT_TRUE(Zone().Provider->BattleRecordRed.Value()) << "without asking anew";
    EnterMap();
    Tap("mResBattleNode/Icon");
    Run(1);
    Look("mine-records");
    EXPECT_TRUE(Sees("A place of yours held"));
    // Opens the report of the lost defence, which must take the place of the list.
    Press("A place of yours was taken");
    Run(2);
    EXPECT_FALSE(Sees("A place of yours held")) << "the list doesn't cover the place";
    Look("mine-report");
    EXPECT_TRUE(Sees("The defences fell."));
    GoHome();
    Relogin();
    EXPECT_EQ(Zone().ResGameLevelsContainer->GetResLevelData(9)->Status, EnumResLevelType::OTHER);
    EXPECT_FALSE(RTSZone::IsShowBubble(RtsBuildingBubbleType::ResAttacked)) << "he has read of it";
}

// What is refused can be tried again, and costs nothing.
TEST_F(CampaignTest, RefusedRewardsStay) {
    Open(12);
    Player().Kept["campaign"]["mines"]["9"]["since"] = Player().Now() - 4000000;
    Relogin();
    EnterMap();
    // Each command is refused the first time; the second tap goes through.
    for (const char* command : {"rts.res.reward.get", "rts.kaiyun.chest.reward"})
        Server->Answer(command, {.errorCode = "rts_chest_closed"});
    LookAt("ResGameLevelEntity_8");
    Tap("resgamelevelstatehud/Root");
    Run(1);
    Press("OK");
    Tap("resgamelevelstatehud/Root");
    Run(1);
    EXPECT_FALSE(Zone().ResGameLevelsContainer->HasRewardForGetAll());
    LookAt("ChestEntity_3");
    TapPlace("ChestEntity_3");
    Run(3);
    Press("OK");
    TapPlace("ChestEntity_3");
    Run(5);
    EXPECT_EQ(AllSent("rts.kaiyun.chest.reward").size(), 2u);
    EXPECT_EQ(Player().Kept["campaign"]["chests"].Size(), 1);
}

// The answer comes when the window and the scene have gone.
TEST_F(CampaignTest, LateAnswersAreBooked) {
    Pass(4);
    EnterMap();
    for (const char* command : {"rts.stage.reward", "rts.unlock.cloud"}) Server->Answer(command, {.delay = 4});
    const int64_t gold = Me().Gold.Value();
    // Sent through the container with no window and no callback, so the booking can't depend on
    // either.
    Zone().RoomContainer->SendStageReward(EnumClimbRoom::ClimbRoom_1, 1, nullptr);
    Zone().RoomContainer->SendUnlockAreaCmd(2, 0);
    Systems().Scene()->TrySwitchScene(SceneType::Home);
    Arrive(SceneType::Home);
    Run(5);
    EXPECT_EQ(Me().Gold.Value(), gold + 50);
    EXPECT_TRUE(Zone().RoomContainer->GetAreaModelByCloudId(2)->CloudData.IsUnlock);
}

TEST_F(CampaignTest, EveryLevelLiesInOneArea) {
    // Walks through the areas and expects 1, 2, 3 and so on without a gap or a double. An area
    // without levels adds nothing, and a level must be in the same room as its area.
    int32_t next = 1;
    for (int32_t area = 1; area <= ClimbRoomDefines::UNLOCK_TOTAL; ++area)
        for (const int32_t level : ClimbRoomDefines::LevelsOfArea(area)) {
            EXPECT_EQ(level, next++);
            EXPECT_EQ(ClimbTowerRoomDataContainer::GetRoomFromLevelId(level),
                      ClimbTowerRoomDataContainer::GetRoomFromCloudId(area));
        }
    EXPECT_EQ(next, ClimbRoomDefines::SPRITE_TOTAL + 1);
    // Positions run through 54 places and start again, so 55 is place 1 and 108 is place 54. 0
    // counts as 54, and -3 gives 1 rather than counting backwards.
    constexpr struct {
        int32_t pos, index;
    } places[] = {{1, 1}, {54, 54}, {55, 1}, {108, 54}, {0, 54}, {-3, 1}};
    for (const auto& [pos, index] : places) {
        SFSObject record;
        record.PutInt("pos", pos);
        const Ref<RTSDynamicGameLevelData> level = Make<RTSDynamicGameLevelData>();
        level->Parse(record);
        EXPECT_EQ(level->Index, index) << pos;
    }
}

TEST_F(CampaignTest, Gallery) {
    Pass(2);
    EnterMap();
    Gallery({
        {"first-win", [] { OpenAlert<RTSFirstWinView>(); }, "Fight for the next level"},
        {"box-waits", [] { RTSChooseBoxView::Open(); }, "Win levels for flags"},
    });
}

}  // namespace
