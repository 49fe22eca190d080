/*
 * Plays through the panels for building, upgrading, packing and comparing levels, and checks both
 * what the screen shows and what the client sends. Player() is the server's record of the player,
 * while Seat() and Systems() read the client's state; a change to the record reaches the client by
 * a push or by Relogin. The tests therefore prepare the record first, then open a panel through
 * its handler or by a tap, and wait for the camera before they take a picture.
 */
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/details/NewSoliderManualView.h"
#include "city/queues/QueueModel.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "player/PlayerSystem.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"
#include "ui/main/HudBuildingItems.h"
#include "ui/tools/Sight.h"

namespace {

class BuildPanelsTest : public PlayTest {
protected:
    using enum EnumBuildingType;
    using enum EnumBuildingStates;

    static BuildOperationSystem& Panels() { return *Systems().BuildOperation(); }
    // Looked up anew on each call, so it stays right after a Relogin has replaced the systems.
    static Ptr<BuildingLogic> Seat(int32_t pos) { return Systems().Building()->LogicCtrl().GetBuildingLogicByPos(pos); }
    static int32_t LevelAt(int32_t pos) { return Seat(pos)->BModel()->Level; }
    // `here` is a default argument so that it is taken at the call: a timeout then points to the
    // line of the test, not to this helper.
    static void WaitFor(int32_t pos, EnumBuildingStates state, Here here = Here::current()) {
        WaitUntil([=] { return Seat(pos)->StateMgr.CurState() == state; }, 10, here);
    }
    static void OpenUpgrade(int32_t pos) { Panels().UpgradeHandler.ShowUpgradeDetail(Seat(pos)); }
    static void OpenInfo(int32_t pos) { Panels().DetailHandler.ShowBuildDetail(Seat(pos)); }
    // The field of view stands for the zoom: a smaller value means that the camera is closer.
    static float SettledZoom() {
        AwaitCamera();
        return Scenes().Layer<CameraLayer>()->CurrentCamera()->GetCamera()->FOV();
    }
    static void AwaitCamera() {
        // The condition counts its own calls and holds from the 41st on. It doesn't look at the
        // camera, so a longer camera movement needs a higher number.
        WaitUntil([frames = 0]() mutable { return ++frames > 40; });
    }
    static void LookSettled(const std::string& name) {
        AwaitCamera();
        Look(name);
    }
    // Sets the amount exactly: with 300 wood, Hold(R_WOOD, 10) takes the 300 and gives 10.
    // PushPurse tells the client, so tests that change nothing else need no Relogin.
    void Hold(EnumRewardType type, int64_t count) {
        Player().Take({{type, Player().Count(type)}});
        Player().Give({{type, count}});
        Player().PushPurse();
    }
};

TEST_F(BuildPanelsTest, AnUpgradeIsRefusedStartedAndCancelled) {
    OpenUpgrade(50);
    LookSettled("upgrade-farm");
    // The client still sees an idle farm and offers the upgrade, so the refusal has to come from
    // the server. The button must then be usable again.
    Player()["building"].Get("pos", 50)["opType"] = 1;  // the server alone knows of a job there
    Tap("buildUpgradBtn");
    EXPECT_FALSE(SeesNode("buildUpgradBtnBusy"));
    Press("OK");
    Player()["building"].Get("pos", 50)["opType"] = 0;
    Tap("buildUpgradBtn");
    WaitFor(50, Upgrading);
    EXPECT_FALSE(SeesNode("buildUpgradBtn"));

    OpenUpgrade(51);
    LookSettled("upgrade-busy-builder");
    Tap("buildUpgradBtn");
    // Both requests are for seat 50, the refused one and the accepted one. The tap for seat 51
    // sends none, because the builder is busy.
    EXPECT_EQ(AllSent("build.upgrade").size(), 2u);
    CloseWindows();

    TapBuilding(FOOD);
    Tap("Info");
    LookSettled("detail-upgrading");
    Press("Cancel upgrade");
    Press("OK");
    // The first OK only leads to a second question; nothing may be sent before that is answered
    // too.
    EXPECT_FALSE(Sent("queue.cancel"));
    Press("OK");
    WaitFor(50, Normal);
    // Cancelling leaves the level where it was before the upgrade.
    EXPECT_EQ(LevelAt(50), 14);
}

TEST_F(BuildPanelsTest, CancelUpgradeOffersNoPackingOnceTheUpgradeIsOver) {
    OpenUpgrade(50);
    Tap("buildUpgradBtn");
    WaitFor(50, Upgrading);
    OpenInfo(50);
    // Skips the whole duration of the upgrade and 5 more, while the panel with its cancel button
    // stays open.
    Skip(static_cast<double>(ModelQueueAttacher::QueueOf(*Seat(50)->BModel())->Duration) + 5);
    WaitUntil([] { return LevelAt(50) == 15; });
    // The button is now out of date: the farm is idle at level 15, and an idle building can be
    // packed. The tap must not turn into that question.
    Press("Cancel upgrade");
    EXPECT_FALSE(Sees("into storage"));
}

TEST_F(BuildPanelsTest, NewsLeaveTheStockFree) {
    UIManager::CreateAnnounceToast("A stronghold begins soon! Gather your troops and march to the north.", true);
    OpenUpgrade(50);
    Run(3);
    LookSettled("upgrade-news");
    // One Sight for all the rectangles, so that they are compared as they were at the same moment.
    const Sight sight;
    ASSERT_TRUE(SeesNode("announceitem"));
    const Rect news = sight.Named("announceitem")[0]->whole;
    for (const char* stock : {"m_woodBarNode", "m_stoneBarNode"})
        EXPECT_FALSE(sight.Named(stock)[0]->whole.Overlaps(news)) << stock;
}

TEST_F(BuildPanelsTest, NewsLeaveTitlesFree) {
    UIManager::CreateAnnounceToast("A stronghold begins soon! Gather your troops and march to the north.", true);
    Press("More");
    Press("Quests");
    Run(3);
    Look("news-below-title");
    const Sight sight;
    ASSERT_TRUE(SeesNode("announceitem"));
    const Rect news = sight.Named("announceitem")[0]->whole;
    EXPECT_FALSE(sight.Named("Title/Text")[0]->whole.Overlaps(news));
    UIManager::CreateToast("A notice lies on the title.");
    Run(1);
    Look("news-below-notice");
    // Needs a new Sight, as the first one holds the old positions. The news must stay at the same
    // height when the notice appears.
    EXPECT_EQ(Sight().Named("announceitem")[0]->whole.y, news.y);
}

TEST_F(BuildPanelsTest, TheMainBuildingWaitsForTheWallAndGoldBuysTheRest) {
    PlayAs("new");
    // The main building is at 9 and the rest at 8, so the wall is one level short of what the next
    // upgrade asks for.
    for (DevValue& building : Player()["building"]) building["level"] = building["pos"].Int() == 0 ? 9 : 8;
    Hold(EnumRewardType::R_GOLD, 100'000);
    Hold(EnumRewardType::R_WOOD, 10);
    // The levels were written straight into the server's record, and the client reads them at
    // login.
    Relogin();
    TapBuilding(MAIN);
    Tap("UpgradeMenuEntry");
    LookSettled("upgrade-main");
    Press("Go");
    EXPECT_TRUE(Sees("Lv.8 Wall"));
    // Buys the wall's missing level, from 8 to 9, which clears the way for the main building.
    Tap("m_instantBtn");
    Press("Upgrade now");
    EXPECT_TRUE(Sees("Lv.9 Wall"));
    CloseWindows();

    OpenUpgrade(0);
    Tap("buildUpgradBtn");
    Look("upgrade-lacking");
    // Now only the 10 wood are in the way, and gold makes up for what is lacking.
    Press("Buy");
    WaitFor(0, Upgrading);
    EXPECT_EQ(Sent("build.upgrade").GetInt("gold"), 2);  // how he pays: BuildCommandType::FORCE
    EXPECT_GT(Sent("build.upgrade").GetInt("show_gold"), 0);
}

TEST_F(BuildPanelsTest, ASeatSurvivesADeclinedQuestionAndAFreeBuildingCostsNoGold) {
    // Read before Hold empties the stock, so that the same amount can be given back below.
    const int64_t food = Player().Count(EnumRewardType::R_FOOD);
    Hold(EnumRewardType::R_FOOD, 0);
    Seat(62)->OnClick();
    LookSettled("build-list");
    Tap("m_upBtn");
    LookSettled("build-confirm");
    Tap("m_instantBtn");
    // Declines the question about paying gold. The panel must still know its seat, as the next tap
    // builds on it.
    PressBack();
    Hold(EnumRewardType::R_FOOD, food);
    // With the food back nothing has to be bought, and the panel offers to build at once for free.
    Tap("mBtnFreeInstant");
    WaitFor(62, Normal);
    EXPECT_EQ(Sent("build.create").GetInt("show_gold"), 0);
}

TEST_F(BuildPanelsTest, BuildingAtOnceWithTooLittleGoldLeadsToTheShop) {
    Hold(EnumRewardType::R_FOOD, 0);
    Hold(EnumRewardType::R_GOLD, 0);
    Seat(62)->OnClick();
    AwaitCamera();
    Tap("m_upBtn");
    AwaitCamera();
    Tap("m_instantBtn");
    Press("Build now");
    // The client itself notices that the gold is lacking, so no request may go out.
    EXPECT_FALSE(Sent("build.create"));
    LookSettled("build-without-gold");
    EXPECT_TRUE(SeesNode("m_instantBtn"));
}

TEST_F(BuildPanelsTest, TheZoomComesBackAfterOneSheetLedToAnother) {
    const float zoom = SettledZoom();
    Seat(62)->OnClick();
    // Makes sure that the first sheet did zoom in. Without this the last comparison would also
    // pass if the camera had never moved.
    ASSERT_LT(SettledZoom(), zoom - 0.5f);
    Tap("m_upBtn");
    AwaitCamera();
    // Closes the second sheet, which must bring back the zoom from before the first one.
    PressBack();
    EXPECT_NEAR(SettledZoom(), zoom, 0.05f);
}

TEST_F(BuildPanelsTest, TheShieldIsWarnedOfAndTheItemUpgradesAtOnce) {
    PlayAs("new");
    // The step from 5 to 6 is the one that brings the warning about the shield.
    for (DevValue& building : Player()["building"]) building["level"] = 5;
    Player().Give({DevReward::Goods(211549, 1)});
    Hold(EnumRewardType::R_WOOD, 1'000'000);
    Hold(EnumRewardType::R_FOOD, 1'000'000);
    Relogin();
    OpenUpgrade(0);
    Tap("mBtnItemInstant");
    EXPECT_TRUE(Sees("shield"));
    // Answers the warning and leads to the question about the item, so still nothing is sent; the
    // next OK starts the upgrade.
    Press("OK");
    EXPECT_FALSE(Sent("build.upgrade"));
    Press("OK");
    EXPECT_TRUE(Sees("Lv.6 Command Centre"));
    // The one item given above is used up, so there is nothing left to offer.
    EXPECT_FALSE(SeesNode("mBtnItemInstant"));
}

TEST_F(BuildPanelsTest, TheManualLeadsToItsBuilding) {
    NewSoliderManualView::Open();
    // One page back from where the manual opens is the Sand Arena, which the gallery below relies
    // on too.
    Press("Previous");
    Press("Go");
    AwaitCamera();
    EXPECT_EQ(QuestJumperController::Current()->RunningJumper->JumpData.BuildingType, SAND_ARENA);
}

TEST_F(BuildPanelsTest, ASiteIsFoundAgainAndFinishedByItsGoldenBubble) {
    Seat(62)->OnClick();
    Tap("m_upBtn");
    Tap("buildUpgradBtn");
    WaitFor(62, Building);
    // Drops what the client knew: the site has to come back from the server's data, still under
    // construction.
    Relogin();
    EXPECT_EQ(Seat(62)->StateMgr.CurState(), Building);
    const Disposable focus = Seat(62)->DoCameraFocus(CameraFocusType::JumpTo, false, false);
    LookSettled("site");
    // Searched from this seat's own bubble, since other buildings' bubbles may have a button of
    // the same name.
    Tap(Seat(62)->Huds.GetBubble()->Root()->Find("Node/Anm/BubbleButton"));
    WaitFor(62, Normal);
    // Waiting for Normal alone would also pass if the site finished by itself; the request proves
    // that the tap did it.
    EXPECT_TRUE(Sent("queue.ccd"));
}

TEST_F(BuildPanelsTest, AFarmIsPackedAndPlacedOnASeatThatWasOpened) {
    OpenInfo(50);
    Press("Pack up");
    // Has to be set before OK sends the request. The delay leaves time to see the waiting screen.
    Server->Answer("build.pack.up", {.delay = 2});
    Press("OK");
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible());
    WaitFor(50, Packing);
    Skip(30);
    WaitFor(50, OpenedBlank);
    Panels().StorageHandler.ShowStorageView();
    LookSettled("storage");
    // The farm keeps its level in storage.
    EXPECT_TRUE(Sees("Lv.14"));
    PressBack();

    // This seat is still locked: the first click opens the unlocking, and the second one the list,
    // which now has the stored farm in it.
    Seat(56)->OnClick();
    LookSettled("seat-unlock");
    Tap("btn_middle");
    WaitFor(56, OpenedBlank);
    Seat(56)->OnClick();
    LookSettled("build-list-stored");
    Press("Place");
    WaitFor(56, UnPacking);

    // Seat 66 is opened with an item instead, and the client learns of the item at the Relogin.
    Player().Give({DevReward::Goods(210434, 1)});
    Relogin();
    Seat(66)->OnClick();
    LookSettled("seat-item");
    Tap("m_btnUnLock");
    WaitFor(66, OpenedBlank);
}

TEST_F(BuildPanelsTest, AllowancesAndTablesFollowTheirRows) {
    // A row is "base level;count". His base is between 10 and 19, so the second row holds: 2 are
    // allowed, level 20 brings more, and the last row gives the maximum of 3.
    auto allowed = Panels().BuildingHandler.GetTotalBuildCount({.Level_Control = {"1;1", "10;2", "20;3"}});
    EXPECT_EQ(std::tuple(allowed.Count, allowed.UnlockLevel, allowed.MaxBuildCount), std::tuple(2, 20, 3));
    // The required building is below level 17, so none is allowed yet although the row for level 1
    // grants 4. The level to reach is then 17.
    allowed = Panels().BuildingHandler.GetTotalBuildCount({.Building = {400000, 17}, .Level_Control = {"1;4"}});
    EXPECT_EQ(std::tuple(allowed.Count, allowed.UnlockLevel, allowed.MaxBuildCount), std::tuple(0, 17, 4));
    EXPECT_EQ(Panels().BuildingHandler.GetTotalBuildCount(*BuildingConfig::GetDataById(437000)).Count, 1);

    using Handler = BuildOperationDetailHandler;
    EXPECT_EQ(Handler::GetBuildingExpandConfig(FOOD), "");
    const auto privileges = Handler::AnalyseOtherInfoStr(Handler::GetLevelPriviligeConfig(SCIENCE));
    // ASSERT, because the next line indexes the list without a check.
    ASSERT_EQ(privileges.size(), 31u);
    EXPECT_EQ(privileges[5].title + ": " + privileges[5].content, "5: Research speed +5.0%");
    const auto rounds = Handler::AnalyseOtherInfoStr(Handler::GetBuildingExpandConfig(BARRACK1));
    EXPECT_EQ(rounds.at(2).content, "Unlocks elite vehicles\nVehicle health +0.5%\nEach step: Vehicle attack +0.5%");
}

TEST_F(BuildPanelsTest, TheTradingPostPromisesNoMoreThanTheEmbassyAllows) {
    // Each level of this building allows 10,000: 120,000 at 12 and 130,000 at 13. While it stays
    // at 12, the trading post's page must not promise 10,000 more.
    Player()["building"].Get("itemId", "402000")["level"] = 12;
    Relogin();
    OpenUpgrade(7);
    EXPECT_TRUE(Sees("120,000"));
    EXPECT_FALSE(Sees("+10,000"));
    EXPECT_EQ(Seat(8)->BModel()->Para4, Seat(5)->BModel()->Para4) << "allied troops, on the Joint Command's page";
    CloseWindows();

    // No Relogin here: the new level has to reach the open client by itself and change the text of
    // the page.
    RaiseBuildingTo(Player(), Player()["building"].Get("itemId", "402000")["uuid"], 13);
    Run(1);
    OpenUpgrade(7);
    EXPECT_TRUE(Sees("130,000"));
}

TEST_F(BuildPanelsTest, AHigherWallIsStillWholeAtTheNextLogin) {
    const DevValue& wall = HighestBuilding(Player(), static_cast<int32_t>(WALL));
    RaiseBuildingTo(Player(), wall["uuid"], wall["level"].Int() + 1);
    Relogin();
    // A higher wall can hold more. If the upgrade raised only the level, the wall would come back
    // damaged at the login.
    EXPECT_EQ(Systems().Player()->WorldInfoDataProvider.WorldInfo.CityDefValue.Value(), WholeWall(Player()));
}

TEST_F(BuildPanelsTest, EveryKindShowsItsPanels) {
    // Checks no text: it is enough that all three panels open for each building that the player
    // has.
    for (const auto& model : City().ModelCollection()) {
        OpenUpgrade(model->Pos);
        OpenInfo(model->Pos);
        Panels().DetailHandler.ShowMoreDetailView(Seat(model->Pos));
        CloseWindows();
    }
    // Gives back a function that the gallery calls later, so `pos` is captured by value.
    auto levels = [](int32_t pos) { return [pos] { Panels().DetailHandler.ShowMoreDetailView(Seat(pos)); }; };
    // An entry has the name of its picture, what opens the panel and, optionally, a text that must
    // be seen there.
    Gallery({
        {"upgrade-trading-post", [] { OpenUpgrade(7); }, "Trade tax"},
        {"upgrade-prison", [] { OpenUpgrade(11); }, "-00:25:00"},
        {"build-institute", [] { Panels().UpgradeHandler.ShowBuildingDetail(Seat(62), SCIENCE); }, "Basic research"},
        {"upgrade-flag", [] { OpenUpgrade(10); }, "Flag of Defence"},
        {"unlock-tip", [] { OpenUpgrade(10), Tap("mUnlockBtn"); }, "for 60 minutes"},
        {"detail-prison", [] { OpenInfo(11); }, "no bonus"},
        {"detail-warehouse", [] { OpenInfo(2); }, "Safe from raids"},
        {"levels-embassy", levels(5), "Allied troops"},
        {"levels-barracks", levels(21)},
        {"levels-watchtower", levels(3), "Attackers' troops"},
        {"levels-arena", levels(14), "2.25%"},
        {"manual", [] { NewSoliderManualView::Open(), Press("Previous"); }, "Sand Arena"},
    });
    PlayAs("veteran");
    Gallery({{"upgrade-rebuilt", [] { OpenUpgrade(0); }, "4/10"}});
    PlayAs("new");
    Gallery({{"upgrade-watchtower", [] { OpenUpgrade(3); }, "Attackers' position"}});
}

}  // namespace
