/*
 * Plays the tower defence from the login on as a player would, with taps, drags and waits on a
 * simulated clock, and checks the screen, the client's progress and what the server has been told.
 * A test first shapes the player's record on the server and the answers that it will give, and
 * then arrives at the battle, mostly through LogInAt. After that it waits for words, nodes or
 * states, since the battle runs on by itself. Many tests place a delay, a lost line, a restart or
 * a change of scene at an awkward moment around a victory, which has to count once all the same.
 */
#include "activities/framework/ActivitySystem.h"
#include "app/audio/AudioSystem.h"
#include "app/test/ImpatientFinger.h"
#include "devserver/PlayTest.h"
#include "engine/device/Screen.h"
#include "engine/time/Clock.h"
#include "foundation/basic/Agent.h"
#include "login/LoginSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/entry/GameLogic.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/game/ui/StageCtrl.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "towerdefence/test/Defender.h"
#include "towerdefence/windows/RedPointManager.h"
#include "towerdefence/windows/SimpleWindows.h"
#include "towerdefence/windows/Windows.h"
#include "ui/cells/FlyCell.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace TD {
namespace {

// The tower defence by finger, from the login on.
class TowerWalkTest : public PlayTest {
protected:
    // The login is left to the test, because the player's record and the server's answers have to
    // be set before it.
    TowerWalkTest() { BeginsAtHome = false; }

    static Save_BattleData& Progress() { return SaveManager::GetBattleData(); }
    // Seats 0 to 4 are the row where new towers wait, those from 17 on stand by the road, and 30
    // is the back seat where towers are sold. The ids are the "pos" of the server's turrets.
    static Ptr<PlacementArea> Seat(int32_t id) {
        return BattleManager::GetBattle()->GetPlacementManager()->GetPlacementArea(id);
    }
    static Vector2 SeatOnScreen(int32_t id) {
        return TowerMover::GetCamera()->WorldToScreen(Seat(id)->Position()).XY();
    }
    // Drag wants a start and a way, not a goal, hence the difference.
    static void DragTower(int32_t from, int32_t to) { Drag(SeatOnScreen(from), SeatOnScreen(to) - SeatOnScreen(from)); }
    // Searching the screen for words is done in one frame of sixteen, for up to 60 seconds. The
    // default argument makes a failure point at the caller's line, and the short run afterwards
    // lets what has appeared settle.
    static void Await(const char* words, Here here = Here::current()) {
        WaitUntil([words] { return Clock::FrameNumber() % 16 == 0 && static_cast<bool>(Sees(words)); }, 60, here);
        Run(0.3);
    }
    static void AwaitBattle() {
        // While maps change there may be no battle at all, so its existence is asked first.
        WaitUntil([] { return BattleManager::GetBattle() && BattleManager::GetBattle()->IsStarted(); });
    }
    static Vector2 MiddleOf(const char* path) {
        Ptr<Node> node = NodeNamed(path);
        // A node's own origin is its pivot. With the pivot at (0, 0) and a size of 200 by 100, the
        // middle lies at (100, 50); with a central pivot it is (0, 0).
        const Vector2 middle = (Vector2{0.5f, 0.5f} - node->Pivot()) * node->Size();
        return Agent::GetUICamera()->WorldToScreen(node->WorldPoint({middle.x, middle.y, 0})).XY();
    }
    // Through the guide's mask.
    static void TapGuided(const char* path) {
        TapAt(MiddleOf(path));
        Run(0.5);
    }

    // Answers the step that the guide is at. Steps up to 200 without a case of their own ask for a
    // new tower; the later ones are talk, which a tap on the lower screen carries on.
    static void FollowTheGuide() {
        switch (const int32_t step = GuideManager::GetInstance().GetCurrentId()) {
            case 3:
            case 103: return DragTower(0, 1);
            case 4:
            case 104: return DragTower(1, 18);
            case 201: return DragTower(2, 17);
            case 1000: return TapGuided("m_btnSkill");
            case 2300: return TapGuided("m_normal_stage/m_btnWorld");
            case 2303: return TapGuided("m_btnCurStage");
            default: return step <= 200 ? TapGuided("m_btnGetTower") : TapAt(Part(0.5f, 0.7f));
        }
    }
    // The city's lessons are tested by NewPlayerTest.
    static void LeaveTheLesson() {
        if (GuideProvider::IsInTutorial())
            Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
        CloseWindows();
    }
    // Does the one thing that the screen asks of him; without any he may better his towers.
    static void TakeATurn(bool arms) {
        // The order matters: at home there is no battle to ask about, and a running guide comes
        // before the other buttons because its mask lies over them. Each call does one thing and
        // returns, so that the caller can let time pass and look anew.
        if (IsHome()) {
            LeaveTheLesson();
            Tap("uitdenteritem/Btn");
            return Arrive(SceneType::TDBattle);
        }
        if (!BattleManager::GetBattle()) return;
        if (GuideManager::GetInstance().IsInGuide()) return FollowTheGuide();
        if (Sees("Tap to continue")) return TapAt(Part(0.5f, 0.1f));
        for (const char* button : {"m_btnOk", "m_btnGetAward", "m_eff_click_world", "m_btnCurStage"})
            if (SeesNode(button)) return TapGuided(button);
        if (!arms || !BattleManager::GetBattle() || !BattleManager::GetBattle()->IsStarted()) return;
        // Moving and merging come before buying, as a merge frees a place in the row.
        if (const std::optional<Defender::Way> way = Defender::BestMove()) return DragTower(way->from, way->to);
        if (MoneyManager::HasEnoughCopperToGetTower()) return TapGuided("m_btnGetTower");
        if (SeesNode("m_fightBoss")) TapGuided("m_fightBoss");
    }

    // A new login in place of a restart: what isn't on the server or stored on the device is gone
    // afterwards.
    static void StartTowersAgain() {
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::TdScence, "a test");
        Arrive(SceneType::TDBattle);
        Run(0.5);
    }

    void BeforeLogin() override { TDSystem::SetGuardsTheCity(true); }
    // He begins at a stage, with a gun of that level on each of the first two seats, and one that waits.
    void LogInAt(int32_t stage, int32_t level) {
        // c_l is the stage that he fights at and m_l the highest that he has won, so he begins one
        // stage beyond his last victory.
        Player()["td_info"] = {{"c_l", stage}, {"m_l", stage - 1}};
        DevValue guns = DevValue::List();
        // Seats 17 and 18 get the given level, and seat 0, the one that waits in the row, gets
        // level 1.
        for (int32_t seat : {17, 18, 0}) guns.Add({{"pos", seat}, {"t", 1001}, {"l", seat ? level : 1}});
        Player().Kept["td"]["turrets"] = guns;
        Arrive(SceneType::TDBattle);
        Run(0.5);
    }
};

// The content server has the maps that didn't come with the game: they are there unasked.
class FarMapTest : public TowerWalkTest {
protected:
    FarMapTest() { Downloads = true; }
};

TEST_F(TowerWalkTest, ANewPlayerIsLedThroughHisFirstStages) {
    PlayAs("new");
    Await("Skip");
    Await("Hold it, Commander");
    Look("tdw-comic");
    Press("Continue");  // nothing is left to skip
    WaitUntil([] { return static_cast<bool>(SeesNode("m_btnGetTower")); });
    Tap("m_btnGetTower");  // before the lesson, which needs him without a tower
    Await("Tap here to get a tower");
    Look("tdw-guide-tap");
    PressBack();
    EXPECT_FALSE(Sees("leave the game")) << "the question would lie beneath the guide's veil";
    for (int tower = 0; tower < 3; ++tower) TapGuided("m_btnGetTower");
    EXPECT_EQ(Food(), 2700);
    // Seat 4 is empty, so this drag merges nothing and the guide has to go on asking for the twin.
    DragTower(0, 4);
    EXPECT_TRUE(Sees("onto its twin"));
    Look("tdw-guide-drag");
    TapAt(MiddleOf("m_btnHome"));
    EXPECT_GT(NodeNamed("m_guide_arrow")->LocalScale().x, 1) << "the hand answers a press elsewhere";
    Run(1);
    TapAt(SeatOnScreen(0));
    Run(0.1);
    EXPECT_NE(NodeNamed("m_guide_arrow")->LocalScale().x, 1) << "and a tap on the tower, which he has to drag";
    DragTower(0, 1);
    EXPECT_FALSE(Seat(17)->m_WaitTowerEff->IsActive()) << "only the seat that takes the tower has a plus";
    // The drag is made by hand, step by step, so that the hand's size can be read a tenth of a
    // second after the finger has left the wrong seat.
    Input::FingerDown(SeatOnScreen(1));
    Run(0.1);
    Input::FingerMove(SeatOnScreen(17));
    Run(0.1);
    Input::FingerUp(SeatOnScreen(17));
    Run(0.1);
    EXPECT_NE(NodeNamed("m_guide_arrow")->LocalScale().x, 1) << "and a tower in a wrong place";
    DragTower(1, 18);
    EXPECT_TRUE(Seat(17)->m_WaitTowerEff->IsActive());
    Run(4);
    Look("tdw-first-stage");
    Await("VICTORY");
    Look("tdw-victory");
    Await("Stage 2");
    Look("tdw-banner");
    EXPECT_TRUE(Sent("td.through").GetBool("win"));
    // What he has spent: three towers at 100 each. The tap before the lesson has therefore bought
    // nothing.
    EXPECT_EQ(Sent("td.through").GetInt("c_d"), 300);
    // The client counts its food by itself, so it has to agree with the server once the result is
    // booked.
    EXPECT_EQ(Food(), Player().Count(EnumRewardType::R_FOOD));

    Await("The next swarm");
    for (int tower = 0; tower < 3; ++tower) TapGuided("m_btnGetTower");
    DragTower(0, 1);
    DragTower(1, 18);
    // The first stage left a level 2 on this seat. Two new towers of level 1 make another 2 on
    // seat 1, and that one dropped here makes 3.
    EXPECT_EQ(Tower::GetTower(Seat(18)->m_TowerId)->GetLevel(), 3);
    Await("to this spot");
    DragTower(2, 17);
    Await("A new spot");
    Look("tdw-new-seat");
    Press("OK");
    EXPECT_LT(Distance(MiddleOf("new_area_unlock_wnd/WindowContent/m_icon"), SeatOnScreen(19)), 100)
        << "it flies there";
    Await("Stage 4");
    EXPECT_TRUE(Seat(19)->m_Active);
    // One result for each of the stages 1, 2 and 3, and none told twice.
    EXPECT_EQ(AllSent("td.through").size(), 3u);
    AwaitBattle();
    EXPECT_TRUE(SeesNode("m_imgAlliance/Lock"));
    EXPECT_FALSE(SeesNode("m_imgMore/Lock")) << "his third victory has opened it";
    Press("Alliance");
    Look("tdw-alliance-locked");
    EXPECT_TRUE(Sees("level"));
}

// He has filled all seats and merged before the next two stages would teach him to: the first two towers in the row
// aren't alike, and the one beside the road has no twin.
TEST_F(TowerWalkTest, TheLessonsAskOnlyForWhatHeHasntDone) {
    PlayAs("new");
    Player()["newAccount"] = false;
    Player()["td_info"] = {{"c_l", 2}, {"m_l", 1}};
    DevValue guns = DevValue::List();
    // Seat 17 gets level 2, seat 18 level 3, seat 1 level 2 and the others level 1. Seat 0 thus
    // differs from its neighbour and finds its twin on seat 2.
    for (int32_t seat : {0, 1, 2, 3, 4, 17, 18})
        guns.Add({{"pos", seat}, {"t", 1001}, {"l", seat >= 17 ? seat - 15 : seat == 1 ? 2 : 1}});
    Player().Kept["td"]["turrets"] = guns;
    Arrive(SceneType::TDBattle);
    // Marks the first group of lessons as done; Init then lets the guide choose its next lesson
    // from what is stored.
    GuideManager::GetInstance().SaveGroup(1);
    GuideManager::GetInstance().Init("");
    Await("where the hand goes");
    EXPECT_FALSE(Sees("No place is free"));
    DragTower(0, 2);
    Run(0.5);
    EXPECT_EQ(Tower::GetTower(Seat(2)->m_TowerId)->GetLevel(), 2);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide() || Sees("onto its twin"));
    Await("Stage 3");
    AwaitBattle();
    Run(1);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide());
    EXPECT_TRUE(GuideManager::GetInstance().IsGroup(10, 0));

    ::UIManager::CreateAnnounceToast("The capital has fallen.", /*force=*/true);
    // The merge has emptied seat 0. The first tap fills it again, and the second finds the row
    // full.
    for (int tower = 0; tower < 2; ++tower) TapGuided("m_btnGetTower");
    EXPECT_TRUE(Sees("No place is free"));
    EXPECT_LT(Distance(MiddleOf("toastitem"), MiddleOf("m_normal_stage")), 20) << "the road stays in sight";
    Look("tdw-full-row");
    TapAt(SeatOnScreen(20));
    Await("opens at stage 7");

    Run(2);
    GuideManager::GetInstance().AddStep(/*ReachThirdMap=*/1300, {});
    GuideManager::GetInstance().StartSteps();
    Run(0.5);
    EXPECT_TRUE(Sees("Sergeant Bolt"));
    EXPECT_FALSE(SeesNode("toastitem")) << "it would cover his face";
}

TEST_F(TowerWalkTest, WhoHasFiredTheWorldSkillIsntToldTo) {
    LogInAt(11, 5);
    GuideManager::GetInstance().SaveGroup(10);
    GuideManager::GetInstance().Init("");
    // A strike without monsters isn't counted, so one has to be on the road first.
    WaitUntil([] { return !Monster::GetMonsters().empty(); }, 20);
    // Makes the skill ready at once, without waiting for it to charge.
    BattleManager::GetBattle()->GetWorldSkill()->GuideUse();
    Tap("m_btnSkill");
    EXPECT_EQ(BattleManager::GetBattle()->GetWorldSkill()->GetCurrentSkill()->m_UseCount, 1);
    WaitUntil([] { return GuideManager::GetInstance().IsGroup(11, 0); }, 20);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide());
}

// He buys nothing unasked before his first defeat, and is sent to his city after several stages.
TEST_F(TowerWalkTest, ANewPlayerClimbsToTheStageThatOpensHisCity) {
    PlayAs("new");
    const auto isDefeat = [](const SFSObject& result) { return !result.GetBool("win"); };
    std::set<int32_t> steps;
    // The condition reads the server's record, so a victory counts when it has been booked. The
    // limit of 4000 turns ends a climb that has got stuck, and its message says where.
    for (int turn = 0; Player()["td_info"]["m_l"].Int() < 21; ++turn) {
        ASSERT_LT(turn, 4000) << "at stage " << Player()["td_info"]["c_l"].Int() << ": " << WhatHeSees();
        if (GuideManager::GetInstance().IsInGuide()) steps.insert(GuideManager::GetInstance().GetCurrentId());
        // He may buy and merge on his own account once a defeat is among the results sent; until
        // then he does just what the screen asks.
        TakeATurn(std::ranges::any_of(AllSent("td.through"), isDefeat));
        Run(0.4);
    }
    // Without a defeat the rule above would have gone untested.
    EXPECT_TRUE(std::ranges::any_of(AllSent("td.through"), isDefeat));
    for (int32_t step : {4, 104, 201, 600, 1000, 1800, 2303}) EXPECT_TRUE(steps.contains(step)) << step;
    for (int32_t step : {1900, 2500, 2100}) EXPECT_FALSE(steps.contains(step)) << "his Command Centre is too small";
    AwaitBattle();
    Look("tdw-ladder");
    Press("City");
    Arrive(SceneType::Home);
    EXPECT_EQ(Food(), Player().Count(EnumRewardType::R_FOOD));
}

// Four frames a second, and a server that takes its time.
TEST_F(TowerWalkTest, AStarvedClientGetsItsBattleToo) {
    // Each frame costs 0.24 seconds more, which leaves about four a second. The handle keeps this
    // going until the test ends.
    const Disposable slow = Timer::EveryFrame([] { Clock::Spend(0.24); });
    Server->Answer("td.enter", {.delay = 10});
    LogInAt(27, 9);
    AwaitBattle();
    Press("Get tower");
    // Three from the login and the one just bought.
    EXPECT_EQ(Tower::GetTowers().size(), 4u);
    Tap("m_normal_stage/m_btnWorld");
    Run(1);
    EXPECT_TRUE(Sees("Dry Dunes"));
}

TEST_F(TowerWalkTest, AChestThatHeLeavesOnTheRoadIsHisAllTheSame) {
    LogInAt(25, 14);
    Await("VICTORY");
    Run(3.5);
    EXPECT_TRUE(SeesNode("m_btnGetAward"));
    ::UIManager::AutoPopManager().AddPop(
        {EnumPopType::LandingGifts, OnEnterHome, [] { ::UIManager::CreateConfirmAlert("An offer"); }});
    Press("City");
    Arrive(SceneType::Home);
    Run(2);
    // The chest that he left is opened for him at home, and its rewards come before other windows.
    EXPECT_TRUE(Sees("Tap to continue"));
    EXPECT_FALSE(Sees("An offer")) << "it opens once he has seen them";
    EXPECT_EQ(AllSent("td.through").size(), 1u);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 25);
}

// He puts the phone away before he has opened the chest, and the game ends.
TEST_F(TowerWalkTest, WhatHeHasWonIsThereAtTheNextStart) {
    LogInAt(25, 14);
    Press("Get tower");
    Await("VICTORY");
    // While the chest is shut the result hasn't been sent, so the restart depends on what the
    // device has kept.
    EXPECT_FALSE(Sent("td.through"));
    StartTowersAgain();
    EXPECT_EQ(Progress().m_Stage, 26);
    // The tower bought before the victory has survived too, beside the three from the login.
    EXPECT_EQ(Tower::GetTowers().size(), 4u);

    Tap("m_btnReturn");
    Tap("m_btnStage");
    Tap("m_btnFight");
    AwaitBattle();
    // Raises the towers so that this stage is surely won; its chest is left shut as well.
    for (const Ref<Tower>& tower : Tower::GetTowers()) tower->SetLevel(12);
    Await("VICTORY");
    StartTowersAgain();
    // Adds up the sums of all saves, which catches a reward that is booked twice as well as one
    // that is lost.
    int32_t booked = 0;
    for (const SFSObject& save : AllSent("td.save")) booked += save.GetInt("g_d");
    EXPECT_EQ(booked, 15000);
    EXPECT_EQ(Progress().m_EliteStage, 2);
}

// The first time it takes the answer along, the second time the result hasn't left yet.
TEST_F(TowerWalkTest, AVictoryIsToldOnceThoughTheLineIsLost) {
    LogInAt(26, 14);
    // The server takes the result in, but the line breaks with its answer. After the new login the
    // client must find the stage won and not send the result again.
    Server->Answer("td.through", {.drop = "unknown"});
    WaitUntil([] { return Progress().m_Stage == 27; }, 60);
    EXPECT_EQ(AllSent("td.through").size(), 1u);

    AwaitBattle();
    WaitUntil([] { return IsVictoryOpen(); }, 60);
    // Breaks the line while the victory window is open, before the result has left. It has to be
    // sent after the reconnection, which makes two results for two stages.
    Server->Drop("unknown");
    WaitUntil([] { return Progress().m_Stage == 28; });
    EXPECT_EQ(AllSent("td.through").size(), 2u);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 27);
}

TEST_F(TowerWalkTest, AVictoryCountsHoweverLateItIsAnswered) {
    LogInAt(26, 14);
    // The answer comes later than the client is willing to wait, so it goes on as if nothing had
    // been won.
    Server->Answer("td.through", {.delay = 25});
    Await("VICTORY");
    Await("Stage 26");  // he has to fight there again
    WaitUntil([] { return Progress().m_MaxStage == 26; });
}

TEST_F(TowerWalkTest, AVictoryThatIsAnsweredWhileHeLooksAtTheMapIsBehindHim) {
    LogInAt(26, 14);
    // The delay is chosen so that the answer falls into the time at which the map is open. Ten
    // seconds pass on the road first.
    Server->Answer("td.through", {.delay = 20.5});
    Await("VICTORY");
    Run(10);
    Tap("m_normal_stage/m_btnWorld");
    WaitUntil([] { return Progress().m_MaxStage == 26; });
    PressBack();
    AwaitBattle();
    EXPECT_EQ(Progress().m_Stage, 27);
}

TEST_F(TowerWalkTest, WhoseBossIsBookedLateGoesOnBehindHim) {
    LogInAt(25, 14);
    Server->Answer("td.through", {.delay = 25});
    Await("VICTORY");
    Run(3.5);
    Tap("m_btnGetAward");
    Await("Stage 24");
    WaitUntil([] { return Progress().m_MaxStage == 25; });
    // This wait is longer because he has been put back to stage 24 in the meantime.
    WaitUntil([] { return Progress().m_Stage == 26; }, 120);
}

TEST_F(TowerWalkTest, AVictoryCountsHoweverSoonHeLeavesForHisCity) {
    LogInAt(25, 14);
    Await("VICTORY");
    Press("City");
    Arrive(SceneType::Home);
    Run(2);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 25);
}

TEST_F(TowerWalkTest, WhatHasFlownToTheBarDoesntCrossHisCity) {
    LogInAt(27, 9);
    // These icons fly above the scenes, so a change of scene has to clear them away.
    FlyCell::FlyResource(EnumWorldResourceType::Food, 40);  // for nine seconds
    Press("City");
    Arrive(SceneType::Home);
    EXPECT_FALSE(SeesNode("FoodIcon(Clone)"));
}

TEST_F(TowerWalkTest, AVictoryCountsThoughHeLeavesWhileTheLastMonsterFalls) {
    LogInAt(25, 14);
    AwaitBattle();
    const MonsterSpawManager& monsters = *BattleManager::GetBattle()->GetMonsterSpawManager();
    // The moment in between: the last monster has fallen, but no victory has been declared yet.
    WaitUntil([&] { return monsters.m_DeadCount == monsters.m_AllCount; }, 120);
    Press("City");
    Arrive(SceneType::Home);
    Run(2);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 25);
}

TEST_F(TowerWalkTest, WhoPressesCityWhileTheVictoryIsBookedGetsThereAfterwards) {
    LogInAt(26, 14);
    Server->Answer("td.through", {.delay = 2});
    // Waits for the moment at which the result is under way and the screen is locked.
    WaitUntil([] { return ::UIManager::IsWaitingInterfaceVisible() && IsVictoryOpen(); }, 60);
    Run(0.5);
    // Tapped by position, because the waiting cover lies over the button. The wish is remembered
    // and carried out once the answer is there.
    TapAt(MiddleOf("m_btnHome"));
    EXPECT_TRUE(::UIManager::IsWaitingInterfaceVisible());
    Arrive(SceneType::Home);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 26);
}

TEST_F(TowerWalkTest, BetweenTwoStagesHeBuysAndMovesTowersAsBefore) {
    LogInAt(26, 14);
    Server->Answer("td.through", {.delay = 1});
    // The places are worked out once, while the battle stands. In the loop the finger goes to them
    // whatever state the change of stage is in.
    const Vector2 button = MiddleOf("m_btnGetTower"), row = SeatOnScreen(1), back = SeatOnScreen(30);
    WaitUntil([] { return IsVictoryOpen(); }, 60);
    const double victory = Clock::RealTime();
    // Buys and sells without a pause from the victory until the next stage has started. Each round
    // goes from 3 towers to 4 and back, so a press that is swallowed shows at once.
    for (int tower = 0; Progress().m_Stage == 26 || !BattleManager::GetBattle()->IsStarted(); ++tower) {
        SCOPED_TRACE(Clock::RealTime() - victory);
        // The last argument runs through 3, 4, 5 and 6, so that the presses fall at different
        // moments of the change.
        ImpatientFinger::Press(button, 1, 3 + tower % 4);
        EXPECT_EQ(Tower::GetTowers().size(), 4u);
        // Seat 0 is taken, so the new tower stands on seat 1. From there it is pulled to the back
        // seat in a few frames.
        Input::FingerDown(row);
        Frames(2);
        Input::FingerMove(back);
        Frames(2);
        Input::FingerUp(back);
        Frames(3);
        EXPECT_EQ(Tower::GetTowers().size(), 3u) << "it is sold";
    }
    Press("City");
    Arrive(SceneType::Home);
    Run(2);
    // After so many purchases and sales, a single one that was booked on one side alone would show
    // here.
    EXPECT_EQ(Food(), Player().Count(EnumRewardType::R_FOOD));
}

TEST_F(TowerWalkTest, AWonStageIsBehindHimHoweverSoonHeChoosesTheMap) {
    LogInAt(26, 14);
    Await("VICTORY");
    Tap("m_normal_stage/m_btnWorld");
    WaitUntil([] { return Progress().m_MaxStage == 26; });
    TapGuided("m_btnCurStage");
    EXPECT_EQ(Progress().m_Stage, 27);
}

TEST_F(TowerWalkTest, NoMapIsLeftToEnterOnceEveryStageIsWon) {
    LogInAt(27, 9);
    // Changes the client's progress alone, which is enough for the map to offer no next stage.
    Progress().m_MaxStage = t_mapBeanHF::GetKeys().back();
    Tap("m_normal_stage/m_btnWorld");
    Run(1);
    EXPECT_TRUE(Sees("Dry Dunes"));
    EXPECT_FALSE(SeesNode("m_btnCurStage"));
}

TEST_F(TowerWalkTest, ABossFallsOnceHoweverSoonHeWantsToTheNextMap) {
    LogInAt(15, 12);
    Await("VICTORY");
    // He asks for the next map before he has opened the boss's chest. The same two taps come again
    // after the chest, and they must lead to stage 16 and not to a second fight with the boss.
    Tap("m_normal_stage/m_btnWorld");
    TapGuided("m_btnCurStage");
    Run(3.5);
    Tap("m_btnGetAward");
    Await("Tap to continue");
    PressBack();
    Tap("m_normal_stage/m_btnWorld");
    TapGuided("m_btnCurStage");
    Await("Stage 16");
}

TEST_F(TowerWalkTest, TheLastBossOfAMapOpensTheNext) {
    LogInAt(15, 12);
    AwaitBattle();
    Tap("m_normal_stage/m_btnWorld");
    Press("Restart");
    Await("VICTORY");
    Run(3.5);
    Tap("m_btnGetAward");
    Await("Tap to continue");
    PressBack();
    WaitUntil([] { return Progress().m_Stage == 16; });
    // Stage 16 lies on another map, so the battle doesn't begin by itself but waits for him to
    // enter.
    Run(5);
    EXPECT_FALSE(BattleManager::GetBattle()->IsStarted());
    EXPECT_TRUE(SeesNode("m_eff_click_world"));
    Look("tdw-map-waits");

    // Holding the old seat keeps its memory from being used again. Otherwise the new seat could
    // get the same address and the comparison below would mean nothing.
    const Ref<PlacementArea> formerSeat = Seat(18);
    Tap("m_normal_stage/m_btnWorld");
    EXPECT_TRUE(Sees("Enter"));
    EXPECT_LT(Distance(MiddleOf("m_guide_arrow"), MiddleOf("m_btnCurStage")), 2) << "the hand has followed the button";
    TapGuided("m_btnCurStage");
    Await("Stage 16");
    Look("tdw-second-map");
    AwaitBattle();
    EXPECT_NE(Seat(18).Raw(), formerSeat.Raw());
    // The towers come along to the new map with their levels.
    EXPECT_EQ(Tower::GetTower(Seat(18)->m_TowerId)->GetLevel(), 12);
    Await("VICTORY");
    // He holds a tower from the victory on, for longer than the card of the new seat would need to
    // come. Letting go has to finish the move first and then bring the card.
    Input::FingerDown(SeatOnScreen(0));
    Run(0.1);
    Input::FingerMove(SeatOnScreen(1));
    Run(5);
    EXPECT_FALSE(Sees("A new spot")) << "it would take the tower out of his hand";
    Input::FingerUp(SeatOnScreen(1));
    Await("A new spot");
    EXPECT_NE(Seat(1)->m_TowerId, NoId);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 16);
    Run(1);
    PressBack();
    Run(0.5);
    EXPECT_FALSE(Sees("A new spot"));
}

TEST_F(TowerWalkTest, WhatIsNewWaitsUntilHeIsBackFromAPage) {
    LogInAt(16, 12);
    TapGuided("m_normal_stage/m_btnWorld");
    TapGuided("m_btnCurStage");
    AwaitBattle();
    Press("Alliance");
    Await("OAK");
    // The battle goes on behind the page. The server's record shows when the stage is won, without
    // a look at the road.
    WaitUntil([this] { return Player()["td_info"]["m_l"].Int() == 16; }, 60);
    Run(5);
    EXPECT_FALSE(Sees("A new spot"));
    PressBack();
    Await("A new spot");
}

TEST_F(TowerWalkTest, TheBottomBarLeadsToAlliancesAndToTheWorld) {
    LogInAt(27, 9);
    Press("Alliance");
    Run(1);
    Look("tdw-alliance");
    EXPECT_TRUE(Sees("OAK"));
    PressBack();
    Run(1);
    Look("tdw-after-alliance");
    Press("Alliance");
    Run(1);
    EXPECT_TRUE(Sees("Join"));
    ::UIManager::BackToUIMain();  // as a lesson or a task's "Go" does
    Run(0.5);
    Look("tdw-after-jump");
    EXPECT_FALSE(Sees("Join")) << "the page's title goes with it";
    Press("Alliance");
    Run(1);
    ::UIManager::TryCloseTopView();  // as a link does, and a page that closes by itself
    Run(0.5);
    EXPECT_FALSE(LayerFinderProperty<UIViewLayer>::TryFindLayer()->MainUI()->IsVisible())
        << "it would cover the towers";
    Press("Get tower");
    EXPECT_EQ(Tower::GetTowers().size(), 4u);
    Press("World");
    Arrive(SceneType::BigMap);
    Look("tdw-world");
    // One tower at 100 was bought since the login, and leaving for the world has saved it.
    EXPECT_EQ(Sent("td.save").GetInt("c_d"), 100);
}

TEST_F(TowerWalkTest, ADefeatLeadsDownAndABossLeavesItsBox) {
    // Towers of level 1 have no chance against the boss of stage 25.
    LogInAt(25, 1);
    Await("BOSS");
    Look("tdw-boss");
    Await("DEFEAT");
    Look("tdw-defeat");
    Await("Stage 24");
    AwaitBattle();
    DragTower(0, 30);  // the back seat, where towers are sold
    Run(2);
    // Half of the 100 that a tower costs.
    EXPECT_EQ(SaveManager::GetSaveData().RecycleCopperCount, 50);
    Tap("m_speed/m_btn");
    // The second tap finds the double speed still running and gets a message instead of a second
    // start.
    Tap("m_speed/m_btn");
    EXPECT_TRUE(Sees("running already"));

    Tap("m_btnSkill");
    Press("Choose");
    Look("tdw-world-skills");
    PressBack();
    Tap("m_normal_stage/m_btnWorld");
    EXPECT_TRUE(Sees("Green Meadow"));
    PressBack();
    EXPECT_FALSE(Sees("Green Meadow")) << "the back key leads from the map to the road";
    WaitUntil([] { return !Monster::GetMonsters().empty(); }, 20);
    BattleManager::GetBattle()->GetWorldSkill()->GuideUse();
    // Two quick presses on one spot. The point is there only while the button can be seen, so it
    // has to be visible here.
    ImpatientFinger::Press(*Sight().AimAtNode("m_btnSkill").point, 2, 10);
    EXPECT_FALSE(Sees("World skills")) << "the second press opens no window over the strike";
    Look("tdw-blizzard");
    EXPECT_EQ(Progress().m_WorldSkillDic[2].m_UseCount, 1);

    for (const Ref<Tower>& tower : Tower::GetTowers()) tower->SetLevel(14);
    const Ref<StageCtrl> strip = NodeNamed("m_stage_strip")->Get<StageCtrl>();
    // Starts the strip's slide without a change of stage; Init puts it back at stage 24 before the
    // boss is called.
    strip->ChangeStage(25);
    EXPECT_FALSE(strip->m_FightBoss->IsActive()) << "while the strip slides, it would pass over the boss";
    strip->Init(24);
    Run(0.1);
    Press("Fight boss");
    Await("VICTORY");
    BattleManager::GetBattle()->GetWorldSkill()->GuideUse();
    Tap("m_btnSkill");
    EXPECT_EQ(Progress().m_WorldSkillDic[2].m_UseCount, 1) << "nobody is there to be hit";
    Run(3.5);
    Look("tdw-box");
    DragTower(17, 0);
    EXPECT_NE(Seat(0)->m_TowerId, NoId);
    EXPECT_TRUE(SeesNode("m_btnGetAward")) << "a tower that he drags opens no box";
    Tap("m_btnGetAward");
    Look("tdw-box-rewards");
    EXPECT_TRUE(Sees("Tap to continue"));
}

TEST_F(TowerWalkTest, WhatHisStagesHaveOpenedIsThereAtEachVisit) {
    // The two numbers differ on purpose. What has been opened depends on the highest stage won,
    // 25, and not on the 21 where he stands.
    Player()["td_info"] = {{"c_l", 21}, {"m_l", 25}};  // defeats have led him down
    Arrive(SceneType::TDBattle);
    EXPECT_TRUE(func_open_wnd::IsOpenFunc(FuncId::Elite));
    EXPECT_TRUE(Seat(23)->m_Active);
    EXPECT_TRUE(SaveManager::GetSaveData().m_CardData.m_TowerLevelInfo.Get(Tower::SpecialTowerId).m_Active);
}

TEST_F(TowerWalkTest, TheGuideLeadsToTheNextMap) {
    LogInAt(16, 5);
    // From a narrow screen (9 to 16) to a squat one (4 to 5) and back, while the battle runs.
    Screen::SetSize(900, 1125);  // the towers' numbers and the buttons follow
    Run(0.5);
    Look("tdw-squat");
    Screen::SetSize(720, 1280);
    Run(0.5);
    TapGuided("m_normal_stage/m_btnWorld");
    Look("tdw-map");
    TapGuided("m_btnCurStage");
    Await("Stage 16");
    EXPECT_EQ(Tower::GetTowers().size(), 3u);
    Press("City");
    EXPECT_TRUE(Sees("Win stage 20"));
}

// The device may have lost how far he came in the lesson, while the server knows that he has drawn.
TEST_F(TowerWalkTest, WhoHasDrawnHisFreeCrateIsntTaughtToDrawIt) {
    PlayAs("new");
    Player()["newAccount"] = false;
    // His next free draw is an hour away and he has drawn once; times are in milliseconds.
    Player().Kept["td"]["pools"].Add({{"id", 1}, {"f_t", Player().Now() + 3600 * 1000}, {"h_c", 1}});
    LogInAt(9, 12);
    Await("The road is safe");
    // Sets the device back to a lesson that the server's record has overtaken. It has to be done
    // before he comes home, where the lesson would begin.
    Systems().Guide()->Controller.SaveIdToLocal(7020);
    TapAt(Part(0.5f, 0.7f));
    Arrive(SceneType::Home);
    Run(1);
    EXPECT_FALSE(Systems().Guide()->IsInGuideProcess()) << WhatHeSees();
    EXPECT_FALSE(IsTowerLessonBrokenOff()) << "the towers would send him home again";
}

TEST_F(TowerWalkTest, TheGuideShowsTheCityAndTheWorldSkill) {
    PlayAs("new");
    Player()["newAccount"] = false;
    LogInAt(9, 12);
    WaitUntil([] { return GuideManager::GetInstance().IsTalking(); }, 60);
    Run(0.2);
    // The finger goes down just after the talk has opened and stays for a second. Its release
    // mustn't turn the page; the fresh tap further down does.
    Input::FingerDown(Part(0.5f, 0.7f));
    Run(1);
    Input::FingerUp(Part(0.5f, 0.7f));
    Frame();
    EXPECT_TRUE(Sees("The road is safe")) << "that was meant for the battle, however late he lets go";
    Look("tdw-dialogue");
    TapAt(Part(0.5f, 0.7f));
    Arrive(SceneType::Home);
    // Moves him on to stage 11 on the server while he is in the city, so that his next visit
    // begins there.
    Player()["td_info"] = {{"c_l", 11}, {"m_l", 10}};
    GuideManager::GetInstance().SaveGroup(10);
    GuideManager::CheckAndSaveGuideKeyByStage(10, true);  // he has been sent home after that stage
    LeaveTheLesson();
    Tap("uitdenteritem/Btn");
    Await("planes are ready");
    // In the viewport the screen reaches from 0 to 1. The upper tenth is left out as well.
    const Vector3 first = TowerMover::GetCamera()->WorldToViewport(Monster::GetMonsters().at(0)->GetPosition());
    EXPECT_TRUE(first.x > 0 && first.x < 1 && first.y < 0.9f) << "he sees whom he fires at";
    Look("tdw-charged");
    TapGuided("m_btnSkill");
    Look("tdw-air-strike");
    EXPECT_EQ(Progress().m_WorldSkillDic[1].m_UseCount, 1);
    // Changes the map while the strike's window is still up, instead of waiting for the end of the
    // stage.
    GameLogic::s_ProcScene()->GameChangeMap_Normal();
    EXPECT_TRUE(UIManager::GetWindow("battle_skill_eff_wnd").empty()) << "its colour would lie over the next map";
    AwaitBattle();
}

TEST_F(TowerWalkTest, TheGuideShowsAutomaticMergingOnceHeHasSeenHisGains) {
    // An hour has passed since his last pay, so a window with gains is waiting when he arrives,
    // and the guide has to hold back for it.
    Player().Kept["td"]["paid_at"] = Player().Now() - 3600 * 1000;
    LogInAt(19, 9);
    Run(5);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide());
    Press("Claim");
    Run(4);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide()) << "only one tower waits";
    while (!AutoTower::HasPair()) Press("Get tower");
    WaitUntil([] { return GuideManager::GetInstance().IsInGuide(); });
    Run(0.5);
    Look("tdw-guide-merging");
    TapGuided("m_auto/m_btn");
    EXPECT_GT(Progress().Skill(EnumBattleSkillType::AutoTower).SkillLeftTime, 0);
    // Nobody touches the towers here: the pairs have to disappear by automatic merging alone.
    WaitUntil([] { return !AutoTower::HasPair(); });
    Await("VICTORY");
}

TEST_F(FarMapTest, WhoBeganInTheCityFindsHisMapAtTheTowers) {
    TDSystem::SetGuardsTheCity(false);
    Player()["td_info"] = {{"c_l", 31}, {"m_l", 30}};
    ComeHome();
    Tap("uitdenteritem/Btn");
    AwaitBattle();
}

TEST_F(FarMapTest, TheGuidesLastStepLeadsToTheCity) {
    Player()["td_info"] = {{"c_l", 47}, {"m_l", 46}};
    Arrive(SceneType::TDBattle);
    // With a page open the guide must not begin, though its step is due. It starts after the page
    // has closed.
    Press("Alliance");
    Run(6);
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide()) << "he is reading";
    PressBack();
    WaitUntil([] { return GuideManager::GetInstance().IsInGuide(); });
    Run(0.5);
    Look("tdw-guide-city");
    TapGuided("m_btnHome");
    Arrive(SceneType::Home);
    Run(2);
    Look("tdw-daily");
    EXPECT_FALSE(GuideManager::GetInstance().IsInGuide());
}

TEST_F(TowerWalkTest, TheCityIsVisitedAndIdleTimePays) {
    // He was paid an hour ago but was last here 15 minutes ago. The shorter time is the one that
    // counts: 900 seconds, shown as 00:15.
    Player().Kept["td"]["paid_at"] = Player().Now() - 3600 * 1000;
    Player().Kept["td"]["here"] = Player().Now() - 900 * 1000;  // in his city, until he left
    LogInAt(27, 9);
    EXPECT_TRUE(Sees("00:15:"));
    Look("tdw-idle");
    const Ref<ItemPresenterInfo> told = Systems().TDSys()->TdHangUpDataProvider->HangUpInfoModel->Rewards.at(0);
    // The server has booked the gains already, while the client adds them when he claims. Until
    // then the two differ by exactly the sum that he is told.
    EXPECT_EQ(Food() + told->Count.Value(), Player().Count(EnumRewardType::R_FOOD)) << "he gets what he is told";
    Press("Claim");
    Run(1.5);
    EXPECT_GE(Food(), Player().Count(EnumRewardType::R_FOOD));
    Tap("m_speed/m_btn");
    Press("Get tower");
    Run(5);
    Look("tdw-battle");
    Press("More");
    Press("Bag");
    // Nine minutes pass at once while the bag covers the battle, and it has to take up its work
    // again afterwards.
    Skip(9 * 60);
    PressBack();
    Look("tdw-after-bag");
    Run(10);
    const int64_t food = Food();
    Press("City");
    Arrive(SceneType::Home);
    Run(2);
    EXPECT_GE(Food(), food);
    Look("tdw-home");
    Systems().TDSys()->EnterTowerGame(false);
    Arrive(SceneType::TDBattle);
    EXPECT_EQ(Tower::GetTowers().size(), 4u);
    // The double speed was started before he left. Its waiting time must have been kept through
    // the visit to the city.
    EXPECT_GT(Progress().Skill(EnumBattleSkillType::DoubleSpeed).SkillCDLeftTime, 0);
}

// Whom the server doesn't let into the towers, or doesn't answer, isn't left before the loading bar.
TEST_F(TowerWalkTest, WithoutTheTowersHeGoesHome) {
    Player()["td_info"] = {{"c_l", 27}, {"m_l", 26}};
    Server->Answer("td.enter", {.errorCode = "110093"});
    Arrive(SceneType::Home);
    Run(1);
    Look("tdw-refused");
}

TEST_F(TowerWalkTest, WhoseCityIsClosedStillTriesAgain) {
    // The city opens at stage 20, so at stage 3 there is no home to send him to. A silent server
    // has to lead to an offer to try again.
    Player()["td_info"] = {{"c_l", 3}, {"m_l", 2}};
    Server->Answer("td.enter", {.times = 0});
    Await("Try again");
    Look("tdw-unanswered");
    Press("Try again");
    Arrive(SceneType::TDBattle);
}

TEST_F(TowerWalkTest, WhoseLineBreaksAtTheTowersDoorEntersOnceItIsBack) {
    Player()["td_info"] = {{"c_l", 3}, {"m_l", 2}};
    // Nobody presses anything here: the client has to ask for the towers again by itself after the
    // line has come back.
    Server->Answer("td.enter", {.drop = "unknown"});
    Arrive(SceneType::TDBattle);
}

TEST_F(FarMapTest, FiveEliteStagesOpenTheirChest) {
    Player()["td_info"] = {{"c_l", 30}, {"m_l", 30}};
    Arrive(SceneType::TDBattle);
    FlyCell::FlyResource(EnumWorldResourceType::Food, 9);
    EXPECT_TRUE(SeesNode("FoodIcon(Clone)"));
    Tap("m_btnReturn");
    EXPECT_FALSE(SeesNode("FoodIcon(Clone)")) << "gains don't fly over a page";
    Look("tdw-elite-select");
    // Each round wins an elite stage and takes its box of 15000. The towers are raised in each
    // battle, as it begins with them as they were.
    for (int stage = 1; stage <= 5; ++stage) {
        Tap("m_btnStage");
        if (stage == 5) Look("tdw-elite-info");
        Tap("m_btnFight");
        AwaitBattle();
        if (stage == 5) Look("tdw-elite-battle");
        for (const Ref<Tower>& tower : Tower::GetTowers()) tower->SetLevel(12);
        Await("VICTORY");
        Run(4.5);
        Tap("m_btnGetAward");
        Await("X15000");
        if (stage == 5) Look("tdw-elite-box");
        Tap("m_mask");
    }
    Tap("m_btnLastStage");
    Look("tdw-elite-award");
    Tap("m_mask");
    // A second press on the chest that he has emptied. The sum below shows that it gave nothing
    // more.
    Tap("m_btnLastStage");
    // Elite gains stay on the device until he leaves, so neither message has gone out so far.
    EXPECT_FALSE(Sent("td.through"));
    EXPECT_FALSE(Sent("td.save"));
    Press("Back");
    Await("Stage 31");
    EXPECT_TRUE(BattleManager::IsNormal());
    Press("City");
    Arrive(SceneType::Home);
    // Five boxes and the chest: 5 x 15000 + 75000 = 150000, told in one save.
    EXPECT_EQ(Sent("td.save").GetInt("g_d"), 5 * 15000 + 75000);
    // Acts out the next login. The server's answer carries m_l alone, so the elite progress has to
    // come from what the device has stored.
    SFSObject nextLogin;
    nextLogin.PutInt("m_l", 30);
    Save_BattleData kept;
    kept.ParseFrom(nextLogin);
    EXPECT_EQ(kept.m_EliteStage, 6);
    EXPECT_EQ(kept.m_LastEliteAward, 0);

    // Stores a state that can't come about by play, a chest to be had before the first elite stage
    // is won. Reading it back has to correct it.
    kept.m_EliteStage = 1;
    kept.m_LastEliteAward = 1;
    kept.StoreEliteProgress();
    kept.ParseFrom(nextLogin);
    EXPECT_EQ(kept.m_LastEliteAward, 0) << "no victory can have filled a chest yet";
}

TEST_F(TowerWalkTest, ANewTowerWaitsForHisGainsAndAsksToBeRead) {
    LogInAt(27, 9);
    Input::FingerDown(SeatOnScreen(0));
    Run(0.1);
    Input::FingerMove(SeatOnScreen(1));
    // Asked for while a tower hangs on his finger. The window must wait for the finger and then
    // for the alert that opens next.
    UIManager::OpenWindow("new_tower_unlock_wnd", nullptr, {2001});
    Run(1);
    EXPECT_FALSE(Sees("A new tower!"));
    Input::FingerUp(SeatOnScreen(1));
    ::UIManager::CreateConfirmAlert("900 food");
    Run(1);
    EXPECT_NE(Seat(1)->m_TowerId, NoId) << "it has let him drag his tower to its place";
    EXPECT_FALSE(Sees("A new tower!"));
    PressBack();
    Await("A new tower!");
    TapGuided("goldnewnode");
    EXPECT_TRUE(Sees("A new tower!")) << "the bar lies under it";
    Press("OK");
    EXPECT_TRUE(BattleManager::GetPlayState() == PlayState::Play);
}

TEST_F(TowerWalkTest, TheBattlesMusicWaitsForAnEventsAndObeysTheSettings) {
    Server->Activities = {57017};
    LogInAt(27, 9);
    // The music that GameLogic plays, begun anew.
    const Ref<AudioSource> music = AudioManager::GetInstance().Play2D(4, MuteGroup::Music)->m_Audio;
    OpenEvent();
    WaitUntil([] { return SeesNode("monstercampview"); });
    EXPECT_FALSE(music->IsPlaying());
    CloseWindows();
    Run(0.5);
    EXPECT_TRUE(music->IsPlaying());
    // The city's music mustn't start beside the battle's when the event closes.
    EXPECT_EQ(Systems().Audio()->GetPlayingAudioByName("m_field"), 0);

    // Makes sure that it can be heard at first; otherwise the silence below would prove nothing.
    EXPECT_GT(music->HeardVolume(), 0.01f);
    SettingController& settings = Systems().Setting()->Controller;
    settings.SetIsEnable(settings.GetPrefer(EnumUserPreference::BackgroundMusic), false);
    EXPECT_LT(music->HeardVolume(), 0.0001f);
}

TEST_F(TowerWalkTest, TheCardOfANewFunctionGoesToItsPlaceByItself) {
    LogInAt(27, 9);
    double end = 0;
    const double begin = Clock::RealTime();
    const Callback<> onEnd([&] { end = Clock::RealTime(); });
    UIManager::OpenWindow("func_open_wnd", nullptr, {static_cast<int32_t>(FuncId::Elite), onEnd});
    Run(0.3);
    Look("tdw-function");
    TapAt(Part(0.5f, 0.5f));
    PressBack();
    EXPECT_FALSE(Sees("leave the game"));
    WaitUntil([&] { return end > 0; });
    // The callback gives the moment at which the card has gone. It has to be about two seconds
    // after opening, in spite of the tap and the back key.
    EXPECT_NEAR(end - begin, 2.05, 0.2) << "neither a tap nor the back key hastens it";
}

TEST_F(TowerWalkTest, TheBackKeyClosesAWindowAndNotTheGame) {
    LogInAt(27, 9);
    // Each window comes with the data that it needs to open: nothing, a monster's id, or a count
    // of items.
    const std::pair<const char*, WindowData> windows[] = {
        {"battle_more_wnd", {}}, {"monster_info_wnd", {201}}, {"reward_wnd", {ItemCounts{{200330, 1}}}}};
    for (const auto& [name, data] : windows) {
        const Ref<UIAbstract> window = UIManager::OpenWindow(name, nullptr, data);
        Run(0.5);
        PressBack();
        // Leaves time for a second reaction to the same key, so that a question about leaving the
        // game would be seen.
        Run(0.7);
        EXPECT_FALSE(window->IsLogicOpen()) << name;
        EXPECT_FALSE(Sees("leave the game")) << name;
    }
}

TEST_F(TowerWalkTest, WindowsThatNoWalkPasses) {
    LogInAt(27, 9);
    const std::pair<const char*, WindowData> windows[] = {{"new_tower_unlock_wnd", {2001}},
                                                          {"monster_info_wnd", {201}},
                                                          {"setting_wnd", {}},
                                                          {"battle_more_wnd", {}},
                                                          {"loading_wnd", {}},
                                                          {"drops_game_wnd", {}},
                                                          {"gm_wnd", {}},
                                                          {"busy_wnd", {}},
                                                          {"click_mask_wnd", {}},
                                                          {"ui_common_header", {}}};
    for (const auto& [name, data] : windows) {
        const Ref<UIAbstract> window = UIManager::OpenWindow(name, nullptr, data);
        Run(0.4);
        EXPECT_TRUE(window->IsObjLoaded()) << name;
        Picture(std::string("tdw-") + name);
        window->Close();
    }

    // One that is closed comes back within its second, and children go with their parent.
    std::string chosen;
    const Ref<dialog_wnd> dialog = UIManager::OpenWindowEX<dialog_wnd>();
    dialog->ShowDialog("Which way?", {"Left", "Right"}, [&](const std::string& name) { chosen = name; });
    Press("Right");
    EXPECT_EQ(chosen, "Right");
    // Opened again while the answered one is still kept, it has to be the same object and not a
    // second dialog.
    EXPECT_TRUE(UIManager::OpenWindowEX<dialog_wnd>() == dialog);
    const Ref<UIAbstract> loading = UIManager::OpenWindow("busy_wnd", dialog);
    dialog->Close();
    EXPECT_FALSE(loading->IsLogicOpen());
    // Just over the second for which a closed window is kept; after it the dialog must be gone and
    // the guide layer's mask switched off.
    Run(1.1);
    EXPECT_TRUE(UIManager::GetWindow("dialog_wnd").empty());
    EXPECT_FALSE(UIManager::GetLayer(WindowLayer::Guide)->Find("mask")->IsActive());

    const RefList<ActivityInfo> events =
        Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::Activity);
    EXPECT_TRUE(SeesNode("m_btnMore/m_red")) << "an event has news";
    // Puts out the events' own lights first, as they feed the same dot. The following 1.1 seconds
    // give it time to take that in.
    for (const Ref<ActivityInfo>& event : events) event->Bulb.SetValue(false);
    Run(1.1);
    RedPointManager& dots = RedPointManager::GetInstance();
    for (const char* leaf : {"/battle_right/shop", "/battle_right/sign"}) dots.SetRedPointValue(leaf, true);
    // The dot on "More" sums up its leaves: with one of the two put out it still shines, and it
    // goes dark with the second.
    dots.SetRedPointValue("/battle_right/shop", false);
    EXPECT_TRUE(SeesNode("m_btnMore/m_red"));
    dots.SetRedPointValue("/battle_right/sign", false);
    EXPECT_FALSE(SeesNode("m_btnMore/m_red"));
}

}  // namespace
}  // namespace TD
