/*
 * Plays the panels of the wall, the battle flags, the shelter, the watchtower and the prison, from
 * the tap on the building to the server's answer. Tests write the starting point into the server's
 * record and log in again, or put it straight into the client's models. They then compare the
 * texts on the screen with what the handlers, the bag and the stock report. Skip moves the time
 * forward, and a Relogin halfway shows that a result is kept by the server.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingLogic.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "heroes/core/HeroSystem.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"

namespace {

class StrongholdPanelsTest : public PlayTest {
protected:
    static BuildOperationSystem& Handlers() { return *Systems().BuildOperation(); }
    // Opens a panel as a player does: a tap on the building, then one on the entry of its menu.
    // Run lets the panel appear before the test reads it.
    static void OpenPanel(EnumBuildingType building, const char* entry) {
        TapBuilding(building);
        Tap(entry);
        Run(1);
    }
};

TEST_F(StrongholdPanelsTest, TheWallBurnsIsPutOutAndRepaired) {
    // `ft` is when the fire ends, in milliseconds: three hours from now, so it outlasts the ten
    // minutes skipped below.
    Player()["world"].Merge({{"cityDefValue", 500}, {"ft", Player().Now() + 3 * 3600'000}});
    Relogin();
    Run(1);  // a bubble that comes just as he taps would take the tap
    auto defence = [] { return Handlers().CityDefenseHandler.GetCurrentDefenseValue(); };
    OpenPanel(EnumBuildingType::WALL, "CityDefense");
    Skip(600);
    Run(1);
    EXPECT_TRUE(Sees("The wall loses 2 defence each minute."));
    // Ten minutes at 2 each burn 20 of the 500, and the client shows one less than the remaining
    // 480.
    EXPECT_EQ(defence(), 479);
    Look("wall-burning");

    Tap("m_fufeiBtn");
    Press("Put out");
    WaitUntil([] { return Sees("Nothing is burning."); });
    EXPECT_EQ(Me().Gold.Value(), 4950);
    Press("Repair +100");
    WaitUntil([&] { return defence() == 580; });  // 480 were left: while it burns, the client shows one less
    EXPECT_FALSE(Sees("Repair +100"));
    // The repaired value must come from the server as well, not just from the client's own sum.
    Relogin();
    EXPECT_EQ(defence(), 580);

    Player()["world"]["ft"] = Player().Now() + 3600'000;
    Relogin();
    // The fire ends after 3600 of these seconds. Sixty minutes at 2 each take 120 from 580, which
    // leaves 460, just below the limit of 465.
    Skip(3700);
    WaitUntil([&] { return defence() < 465; });  // what has burnt stays lost

    RepairWall(Player(), 0);  // counts what has burnt so far
    Player()["world"].Merge({{"cityDefValue", 500}, {"ft", Player().Now() + 3600'000}});
    Player()["territory_negative_effect"] = 1;
    Skip(1800);
    // Half an hour took 90 from 500, so 3 a minute. At the usual 2 it would have been 60, leaving
    // 440.
    EXPECT_EQ(RepairWall(Player(), 0)["cityDefValue"].Int(), 410) << "another alliance's ground feeds the fire";
}

TEST_F(StrongholdPanelsTest, AFlagIsRaisedForAHornUntilItsTimeIsOver) {
    OpenPanel(EnumBuildingType::BATTLE_FLAG, "BattleFlag");
    EXPECT_TRUE(Sees("Lv.10 needed"));
    // Several flags have a button of this name, and the second argument picks the one that belongs
    // to the text.
    Tap("mBtnActive", "Flag of Assault");
    Look("flag-question");
    Tap("IconNumBtn");
    WaitUntil([] { return Sees("Time left"); });
    EXPECT_EQ(Sent("choose.reichs.banner").GetInt("flag"), 1);
    EXPECT_EQ(Bag().GetItemCount(210977), 4);
    Look("flags");
    Tap("mFlagFg", "Flag of Assault");
    EXPECT_TRUE(Sees("17% weaker, for 60 minutes"));
    Look("flag-details");

    Relogin();
    OpenPanel(EnumBuildingType::BATTLE_FLAG, "BattleFlag");
    WaitUntil([] { return Sees("Time left"); });
    // Still 4, as before the Relogin: a flag that is already raised must not cost another horn.
    EXPECT_EQ(Bag().GetItemCount(210977), 4);
    // One second more than the 60 minutes that the details promise.
    Skip(3601);
    Run(1);
    EXPECT_FALSE(Sees("Time left"));
}

TEST_F(StrongholdPanelsTest, TheShelterTakesWhatFitsAndGivesItBack) {
    auto wood = [] { return Panels::Stock(EnumWorldResourceType::Wood); };
    OpenPanel(EnumBuildingType::REFUGE, "Refuge");
    WaitUntil([] { return Sees("No troops are sheltered here."); });
    Look("shelter-empty");
    const int32_t capacity = Handlers().RefugeHandler.BaseRefuge();
    Tap("mBtnStorage");
    Type("100");
    Look("shelter-troops");
    Tap("mBtnConfirm");
    WaitUntil([] { return Sees("100 troops went into the shelter."); });
    // The label tells how much is taken, so the difference is what still fits beside the troops.
    const int32_t room = capacity - std::stoi(TextOf("mLblCurCapacity"));
    EXPECT_LT(room, capacity);
    Run(5);
    Press("Resources");
    Type("850000", "mWood/Slider/InputField");
    Look("shelter-resources");
    Tap("mBtnConfirm");
    // He asks for all his 850,000 wood, but only what fits goes in: with room for 400, 849,600
    // would stay in stock.
    WaitUntil([&] { return wood() == 850000 - room; });

    Relogin();
    OpenPanel(EnumBuildingType::REFUGE, "Refuge");
    // Troops and wood together now fill the shelter, and the Relogin has kept both.
    EXPECT_EQ(TextOf("mLblCurCapacity"), NumberText(capacity, "N0"));
    Look("shelter");
    Press("Resources");
    Tap("mBtnTakeOut");
    Type("500", "mWood/Slider/InputField");
    Tap("mBtnConfirm");
    WaitUntil([&] { return wood() == 850000 - room + 500; });
}

TEST_F(StrongholdPanelsTest, ALateAnswerOfTheShelterBooksWhatWasSent) {
    OpenPanel(EnumBuildingType::REFUGE, "Refuge");
    Tap("mBtnStorage");
    Type("100");
    // Holds the answer back, so that the player can change the input while the request is on its
    // way.
    Server->Answer("shelter.army.or.resource", {.delay = 20});
    Tap("mBtnConfirm");
    Run(18);
    // Typed with 2 of the 20 still to go. The message must name the 100 that were sent, not the 7
    // that the field shows when the answer arrives.
    Type("7");
    WaitUntil([] { return Sees("100 troops went into the shelter."); });
}

TEST_F(StrongholdPanelsTest, TheWatchtowerTellsWhatItsFlagsReveal) {
    const Ptr<BuildingModel> tower = City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER);
    OpenPanel(EnumBuildingType::WATCH_TOWER, "Watchtower");
    EXPECT_TRUE(Sees("All is quiet"));
    const Ref<EnemyModel> enemy = Make<EnemyModel>();
    enemy->Name = "Ada";
    enemy->Abbr = "OAK";
    enemy->DefType = 2;
    // So far away that the enemy can't arrive while the test runs.
    enemy->ArrivalTime = INT64_MAX;
    // The list in Para1 decides what the tower reveals. These two numbers don't include the name,
    // so the details below leave it empty.
    tower->Para1 = "13;23";
    // Added straight to the client's list: no server takes part in this test.
    Systems().WorldMap()->EnemyController().Enemies.Add(enemy);
    Run(1);
    EXPECT_TRUE(Sees("Attacking your camp"));
    Look("watchtower");
    EXPECT_EQ(Handlers().WatchtowerHandler.GetEnemyInfoDetailData(enemy).EnemyName, "");
    enemy->DefType = 46;  // a small throne
    EXPECT_EQ(Handlers().WatchtowerHandler.GetEnemyInfoCellDataList().at(0).ProgressBarStr, "Attacking your stronghold")
        << "neither of them has an alliance";

    // Another list for the same enemy: now the time is counted down, and the name appears with the
    // alliance's short form in front.
    tower->Para1 = "1;3";
    EXPECT_TRUE(Handlers().WatchtowerHandler.GetEnemyInfoCellDataList().at(0).IsTicking);
    EXPECT_EQ(Handlers().WatchtowerHandler.GetEnemyInfoDetailData(enemy).EnemyName, "(OAK)Ada");
}

TEST_F(StrongholdPanelsTest, APrisonerWaitsForHisTime) {
    Player()["behead_limit_main"] = 20;
    // Both times are in milliseconds: `deathTime` is one minute ahead and `freedomTime` 15
    // minutes. Between the two the prisoner can be executed but is not yet free by himself.
    Player()["herolist_capture"].Add({{"uuid", "h1"},
                                      {"specId", "2063"},
                                      {"star", 2},
                                      {"level", 9},
                                      {"rank", 1},
                                      {"status", 3},
                                      {"f_uid", "ada"},
                                      {"f_name", "Ada"},
                                      {"f_alliance", "Oak"},
                                      {"deathTime", Player().Now() + 60000},
                                      {"freedomTime", Player().Now() + 900000}});
    Relogin();
    Systems().Hero()->ShowPrisonView();
    Run(1);
    EXPECT_TRUE(Sees("Prisoners: 1/3"));
    Look("prison");
    Press("Commander:");
    Look("prisoner");
    // One minute has to pass first; after the 61 seconds skipped below the button is there.
    EXPECT_FALSE(SeesNode("m_btnExecution"));
    Skip(61);
    Run(1);
    // The button shows once the time has come, but the level is checked on the tap:
    // `behead_limit_main` asks for 20, and his base is lower.
    Tap("m_btnExecution");
    EXPECT_TRUE(Sees("Executions need Command Centre level 20."));

    Tap("m_btnFree");
    Press("OK");
    WaitUntil([] { return Sees("The prison is empty."); });
    CloseWindows();
}

}  // namespace
