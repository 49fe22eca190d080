/*
 * Plays tower battles against a development server and checks the rules, the money and the saves.
 * A test sets up a stage and its towers with At(), which fills the server's player and then the
 * save before a battle is made. It acts through fingers, MoveTower() or commands, lets time run,
 * and compares the seats, the save and the requests sent. One Defender owns the battle and hears
 * its calls, so replacing it replaces the battle. The save and the battle are global, hence the
 * fixed order of setup and teardown.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "devserver/PlayTest.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Random.h"
#include "engine/device/Input.h"
#include "engine/io/Files.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/LoginSystem.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/system/TDCommandController.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "towerdefence/test/Defender.h"
#include "ui/core/UIManager.h"

namespace TD {
namespace {

// The battle's rules, without its windows. Seats from 0 on are idle ones, those from 17 on fight, and 30 buys towers
// back.
class TowerBattleTest : public PlayTest {
protected:
    // The battle goes first, by the Defender's destructor, while the loader still exists. The base
    // class is torn down last.
    void TearDown() override {
        mDefender = nullptr;
        ABLoader::Destroy();
        PlayTest::TearDown();
    }

    static SaveData& Save() { return SaveManager::GetSaveData(); }
    static IBattle& Battle() { return *BattleManager::GetBattle(); }
    static Ptr<PlacementArea> Seat(int32_t id) { return Battle().GetPlacementManager()->GetPlacementArea(id); }
    // An empty seat gives 0, so one number tells both whether a tower is there and how strong it
    // is. The table in Drops relies on this.
    static int32_t LevelOn(int32_t seat) {
        Ptr<Tower> tower = Tower::GetTower(Seat(seat)->m_TowerId);
        return tower ? tower->GetLevel() : 0;
    }

    // Towers are {seat, level, kind}.
    void At(int32_t stage, std::vector<Save_TowerSceneInfo> towers = {}) {
        Systems().Scene()->TrySwitchScene(SceneType::Empty);
        Run(1);
        // c_l is the stage to play and m_l the highest one won, so At(7) stands for a player who
        // has won 6 and now faces 7.
        Player()["td_info"] = {{"c_l", stage}, {"m_l", stage - 1}};
        // The second of waiting lets the answer arrive. The save is written only after that, or
        // the answer could replace the stage and the towers set here.
        Systems().TDSys()->CommandCtrl->SendStartTdBattleCommand(nullptr);
        Run(1);
        Save().m_BattleData.m_Stage = stage;
        // Ids count from 0 in the order of the list, which is why tests may ask for GetTower(0) to
        // get the first tower they name.
        for (int32_t id = 0; Save_TowerSceneInfo & tower : towers) tower.m_TowerId = id++;
        Save().m_CardData.m_TowerSceneInfo = towers;
        // Only kind 1001 is entered, so the towers that a new player draws are all alike and can
        // be merged.
        Save().m_CardData.m_TowerLevelInfo = {{1001, {1001, true, 1}}};
        NewBattle();
    }

    // The old Defender has to go before the new one is made. Its destructor calls
    // BattleManager::Destroy(), and a plain assignment would run that after the new constructor's
    // Init(), taking the new battle away.
    void NewBattle(BattleType type = BattleType::Normal) {
        mDefender = nullptr;
        mDefender = Make<Defender>(type);
        Run(0.3);
    }

    // Plays one battle to its end and returns whether it was won. The list is cleared first,
    // because the first call heard afterwards is taken as the result: "BattleResulttrue" ends with
    // "true" and counts as a win. With no call heard, at(0) throws.
    bool Fight(const std::string& picture = "") {
        mDefender->Heard.clear();
        Battle().BattleStart();
        Run(picture.empty() ? 0 : 11);
        if (!picture.empty()) Picture(picture);
        WaitUntil([] { return !Battle().IsStarted(); }, 120);
        return mDefender->Heard.at(0).ends_with("true");
    }

    // The result goes to the server, the answer gets a second to arrive, and the local food is set
    // to the server's stock. Only then does the restart choose the next stage, so the towers for
    // it are bought from the stock that the server knows.
    void Settle(bool won) {
        Systems().TDSys()->CommandCtrl->SendTdBattleSettlementCommand(won, nullptr);
        Run(1);
        MoneyManager::SetResCountByType(EnumWorldResourceType::Food, Player().Count(EnumRewardType::R_FOOD));
        Battle().BattleRestart(won);
    }

    // Fingers work in screen points, so the seat's place in the world goes through the camera. It
    // needs a running battle, which has both the seats and the view of them.
    static Vector2 PointOf(int32_t seat) { return TowerMover::GetCamera()->WorldToScreen(Seat(seat)->Position()).XY(); }
    // Each finger event gets a frame of its own, so that press, move and release are seen one
    // after another. The run at the end lets the drop take effect before a test reads the seats.
    static void DragTower(int32_t from, int32_t to) {
        Input::FingerDown(PointOf(from));
        Frame();
        Input::FingerMove(PointOf(to));
        Frame();
        Input::FingerUp(PointOf(to));
        Run(0.2);
    }

    // The monster comes from no wave, so it is added to m_AllCount by hand. The returned Ref lets
    // a test read its hp and speed later, even after its death.
    static Ref<Monster> Send(int32_t kind, double hp) {
        const Ref<Monster> monster = Monster::Create({.m_MonsterCfgId = kind, .m_HP = hp});
        ++Battle().GetMonsterSpawManager()->m_AllCount;
        Frames(2);
        return monster;
    }
    // Init() has to come before BattleStart(), so that the only monsters on the road are those
    // that the test makes.
    static void StartWithoutWaves() {
        Battle().GetMonsterSpawManager()->Init("");
        Battle().BattleStart();
    }

    Ref<Defender> mDefender;
};

// Three towers of one kind and level take seats 0 to 2. Dropping 0 on 1 merges two of level 1 into
// one of level 2, while the one on seat 2 stays as it was, to compare their looks with.
TEST_F(TowerBattleTest, ANewPlayerMergesTwoGunsAndWinsTheFirstStage) {
    At(1);
    for (int i = 0; i < 3; ++i) Tower::CreateRandom();
    Frames(2);
    DragTower(0, 1);
    const auto shows = [](int32_t seat, const char* part) {
        return Tower::GetTower(Seat(seat)->m_TowerId)->GetShowObj()->Find(part)->IsActive();
    };
    EXPECT_TRUE(shows(1, "Trim/Foot") && shows(1, "Base/Bronze") && !shows(1, "Base/Iron"));
    EXPECT_TRUE(!shows(2, "Trim/Foot") && !shows(2, "Base/Bronze") && shows(2, "Base/Iron"));
    DragTower(1, 19);  // locked
    // A refused drop puts the tower back where it came from, so the next drag can start from seat
    // 1 again.
    EXPECT_EQ(LevelOn(1), 2);
    DragTower(1, 18);
    EXPECT_EQ(LevelOn(18), 2);
    ASSERT_TRUE(Fight("td-first-stage"));

    Settle(true);
    // The two are the merged tower on seat 18 and the untouched one on seat 2.
    EXPECT_EQ(Sent("td.through").GetSFSArray("turrets").Size(), 2);
    EXPECT_EQ(Sent("td.through").GetSFSArray("e_s").GetSFSObject(0).GetUtfString("value"), "7") << "killed";
    EXPECT_EQ(Battle().GetCurStage(), 2);
    EXPECT_EQ(Player()["td_info"]["m_l"].Int(), 1);
    EXPECT_EQ(mDefender->Heard.back(), "StartGameAgain");
}

// With the food that the server pays, and the towers that the stages bring. The last map is downloaded.
TEST_F(TowerBattleTest, EveryStageCanBeWon) {
    Server->ServeContent();
    // Towers are drawn by chance, so a fixed seed keeps the course of the climb repeatable.
    Random::Seed(1);
    Player()["resource"]["food"] = 3000;
    At(1);
    MoneyManager::SetResCountByType(EnumWorldResourceType::Food, 3000);
    DamageCal::Get().m_ShowHurtNumber = false;
    // Defeats are counted over the whole climb, not for each stage, and the twelfth ends the test.
    // The stage is read from the battle after every round, since a defeat can lead back to an
    // earlier one.
    for (int32_t stage = 1, defeats = 0; Battle().GetMaxStage() < 48; stage = Battle().GetCurStage()) {
        // More kinds join as the stages rise: 3001 from stage 6, 2001 and 4001 from stage 10.
        // Entering one again in later rounds leaves it as it was.
        for (auto [from, tower] : {std::pair(6, 3001), {10, 2001}, {10, 4001}})
            if (stage >= from) Save().m_CardData.m_TowerLevelInfo.Set(tower, {tower, true, 1});
        Defender::Arm();
        const bool won = Fight(stage % 10 == 0 ? Format("td-stage-{0}", stage) : "");
        // Bought towers are drawn by chance, so a stage may take a second try; one that never falls ends here.
        ASSERT_LT(defeats += !won, 12) << "at stage " << stage;
        Settle(won);
        // After "StartGameAgain" the same battle goes on with the next stage. Otherwise a new
        // battle is made; behind stage 30 this has to wait for the downloaded map, on which the
        // next stages stand.
        if (mDefender->Heard.back() == "StartGameAgain") continue;
        if (stage == 30) RunUntil([] { return ABLoader::HasMap("scene/map_xuedi_prefab.jpg"); });
        NewBattle();
    }
    EXPECT_EQ(Battle().GetCurStage(), 48);
    // The new login reads the stage back from the server, which shows that the climb was kept
    // there and not only in memory.
    Relogin();
    EXPECT_EQ(Systems().TDSys()->BattleDataManager->CurStage(), 48);
}

TEST_F(TowerBattleTest, EveryEliteStageCanBeWonAndLeavesTheSaveAlone) {
    Random::Seed(1);
    // The tower of level 3 on seat 17 marks the normal save. The elite battles in between are
    // played with other towers, and the last lines must find the mark unchanged: one tower, on
    // seat 17, of level 3.
    At(27, {{17, 3, 1001}});
    for (int32_t stage : t_elitelevelBean::GetKeys()) {
        Save().m_BattleData.m_EliteStage = stage;
        NewBattle(BattleType::Elite);
        Defender::Arm();
        EXPECT_TRUE(Fight(stage == 5 ? "td-elite" : "")) << stage;
        EXPECT_EQ(DamageCal::Get().m_LastDeadType, MonsterType::Boss);
    }
    // Only a normal battle puts the normal towers on their seats again. The elite map has to be
    // gone by then.
    NewBattle();
    EXPECT_FALSE(ABLoader::Level());
    EXPECT_EQ(Tower::GetTowers().size(), 1u);
    EXPECT_EQ(LevelOn(17), 3);
}

TEST_F(TowerBattleTest, TheLadder) {
    At(1);
    // A win leads past the highest stage won, not just past the one played: 4 leads to 6 when 5
    // has been won, and 48 is the end. A defeat steps back from 4 to 3 and from 5 to 4. It stays
    // at 1, at 6 when 5 is the highest, and at 4 when 5 has been won already.
    const struct {
        int32_t stage, highest;
        bool won;
        int32_t next;
    } cases[] = {{1, 0, true, 2},  {4, 5, true, 6},  {4, 4, true, 5},  {48, 47, true, 48}, {1, 0, false, 1},
                 {4, 3, false, 3}, {6, 5, false, 6}, {4, 5, false, 4}, {5, 4, false, 4}};
    // Both numbers are written anew for every row, because the restart before it has moved the
    // stage.
    for (const auto& each : cases) {
        Save().m_BattleData.m_Stage = each.stage;
        Save().m_BattleData.m_MaxStage = each.highest;
        Battle().BattleRestart(each.won);
        EXPECT_EQ(Battle().GetCurStage(), each.next) << each.stage << " " << each.highest;
    }
}

TEST_F(TowerBattleTest, ASeatOpensWithTheNextStageOnceItsBuildingIsRaised) {
    At(7);
    // Seats count from 0. With 8 open, the last open one is 7 and seat 8 is shut; with 9, seat 8
    // opens too.
    constexpr int32_t last = 8;
    Ptr<BuildingModel> plant = City().getMaxLvBuildByType(EnumBuildingType::ASSEMBLY_PLANT);
    for (const int32_t open : {last, last + 1}) {
        // The building's figure grows by just what the count of open seats still lacks. If 7 are
        // open, the first round adds 1 to reach 8, and the second adds 1 more. The restart then
        // carries the figure over to the seats.
        plant->Para1 = std::to_string(plant->Para(1) + open - Save().m_TowerResearch.m_IdleAreaCount);
        Battle().BattleRestart(false);
        EXPECT_EQ(Seat(last)->m_Active, open > last);
    }
}

TEST_F(TowerBattleTest, ARunHasOneResultAndTheBossKeepsItsBox) {
    At(5);
    StartWithoutWaves();
    // Two monsters get through, and each arrival alone would lose the battle. Only one result may
    // be reported, whichever comes first.
    for (int i = 0; i < 2; ++i) Monster::Create({.m_MonsterCfgId = 102, .m_HP = 1});
    EXPECT_FALSE(Fight());
    EXPECT_EQ(mDefender->Heard.size(), 1u);

    StartWithoutWaves();
    const Ref<Monster> small = Send(101, 100), boss = Send(201, 1000);
    // Both blows equal the hp of their monster and kill it. The small one dies first but is still
    // falling when the boss dies, and the end of its fall must not replace the boss as the last
    // dead.
    DamageCal::Cal(100, small, 0, false);
    Run(0.8);  // it falls for longer than the boss
    DamageCal::Cal(1000, boss, 0, false);
    Run(3);
    EXPECT_EQ(mDefender->Heard.back(), "BattleResulttrue");
    EXPECT_EQ(DamageCal::Get().m_LastDeadType, MonsterType::Boss);

    int opened = 0;
    Battle().BattleAwardStart(Seat(17)->Position(), [&] { ++opened; });
    Run(1);
    Picture("td-box");
    // The second tap comes while the box is already opening, and must not call back again.
    for (int tap = 0; tap < 2; ++tap) Battle().GetBattleAward()->OnClickAwardBox();
    EXPECT_EQ(opened, 1);
}

TEST_F(TowerBattleTest, Drops) {
    At(7, {{0, 3, 1001}, {1, 4, 1001}, {2, 1, 5001}, {3, 7, 2001}, {17, 3, 2001}});
    using enum MoveTowerResult;
    constexpr int32_t locked = 8;  // the first seat that isn't open
    Save().m_TowerResearch.m_IdleAreaCount = locked;
    NewBattle();
    // The rows build on one another. Towers of different levels change places (0 and 1), as do
    // different kinds of one level (1 and 17). The 5001 is refused on seats 4 and 3, but on 17 it
    // raises the tower from 3 to 4 and is used up. Then the 4 from seat 0 merges with the 4 on 17
    // into a 5, which leaves seat 0 with nothing to move.
    const struct {
        int32_t from, to;
        MoveTowerResult result;
        int32_t levelLeft, levelThere;
    } drops[] = {{0, 1, Ok, 4, 3},        {1, 17, Ok, 3, 3},  {2, 4, Back, 1, 0},
                 {0, 2, Back, 4, 1},      {2, 3, Back, 1, 7}, {2, 17, Ok, 0, 4},
                 {0, locked, Back, 4, 0}, {0, 17, Ok, 0, 5},  {0, 4, NoTower, 0, 0}};
    for (const auto& each : drops) {
        EXPECT_EQ(TowerMover::MoveTower(each.from, each.to), each.result) << each.from << " to " << each.to;
        EXPECT_EQ(std::pair(LevelOn(each.from), LevelOn(each.to)), std::pair(each.levelLeft, each.levelThere));
    }
    // Five towers came in. The 5001 is used up and one of the merged pair is gone, which leaves
    // those on seats 1, 3 and 17.
    EXPECT_EQ(Save().m_CardData.m_TowerSceneInfo.size(), 3u);

    // The refund is booked once: when its coins arrive, or when he leaves before that.
    Callback<> arrive;
    // The callback is kept instead of called, so the coins stay on their way until the test calls
    // arrive().
    RenderAPI::GRenderEvent().OnGainCoin.AddListener(
        {mDefender, [&](auto, auto, auto, Callback<> call) { arrive = call; }});
    DragTower(17, 30);
    EXPECT_EQ(Save().RecycleCopperCount, 0);
    // Leaving books the refund that is still open and sends it. The coins that arrive afterwards
    // must find nothing to book, or the sale would count twice.
    Systems().TDSys()->ExitTowerGame();
    arrive();
    Run(1);
    // A tower of level 5 is made of 2^4 = 16 of level 1, and half of 100 comes back for each: 800
    // in all.
    EXPECT_EQ(Sent("td.save").GetInt("g_d"), 16 * 100 / 2);
    EXPECT_EQ(Save().RecycleCopperCount, 0);
}

TEST_F(TowerBattleTest, APauseAfterTheLastBattleDoesNotHoldTheNext) {
    At(1);
    mDefender = nullptr;
    // The pause comes when there is no battle, so nothing would end it later. The next battle has
    // to begin in play regardless.
    BattleManager::Pause();
    NewBattle();
    EXPECT_TRUE(BattleManager::GetPlayState() == PlayState::Play);
}

TEST_F(TowerBattleTest, ATowerThatNoFingerHoldsStandsOnItsSeatAgain) {
    At(7, {{17, 3, 1001}});
    Input::FingerDown(PointOf(17));
    Frame();
    Input::FingerMove(PointOf(0));
    Frame();
    EXPECT_EQ(Tower::GetTower(0)->GetState(), TowerState::Move);
    // A second finger ends the drag. Had it gone on, lifting the first finger over the empty seat
    // 0 would have left the tower there. Instead it has to fight on seat 17 again.
    Input::FingerDown(PointOf(0), /*finger=*/1);
    Frame();
    for (int32_t finger : {0, 1}) Input::FingerUp(PointOf(0), finger);
    Run(0.3);
    EXPECT_EQ(Tower::GetTower(0)->GetState(), TowerState::Fight);
    EXPECT_EQ(Tower::GetTower(0)->GetPosition(), Seat(17)->Position());
}

TEST_F(TowerBattleTest, AWindowThatOpensWhileHeDragsATowerOverTheWayOutSellsNothing) {
    At(7, {{17, 3, 1001}});
    Input::FingerDown(PointOf(17));
    Frame();
    Input::FingerMove(PointOf(30));
    Frame();
    // Losing the focus must end the drag without a drop, although the finger is over seat 30,
    // where towers are sold. The release that follows must then find no tower in hand.
    Battle().GetTowerMover()->OnFocusChanged(false);
    EXPECT_EQ(LevelOn(17), 3);
    Input::FingerUp(PointOf(30));
    Frame();
    EXPECT_EQ(LevelOn(17), 3);
}

TEST_F(TowerBattleTest, ALessonMarksOnlyTheTwinThatItAccepts) {
    At(7, {{0, 1, 1001}, {1, 1, 1001}, {2, 1, 1001}});
    // Counts the marks while a finger holds the tower on seat 0. The finger is lifted where it
    // came down, so no tower moves and the next count starts from the same seats.
    const auto countMarks = [] {
        Input::FingerDown(PointOf(0));
        Frame();
        const size_t marks = Main::GameMainObject()->FindAll("eff_holder(Clone)/choosen_1(Clone)").size();
        Input::FingerUp(PointOf(0));
        Frame();
        return marks;
    };
    EXPECT_EQ(countMarks(), 2u);
    // The first count marks both twins, on seats 1 and 2. With seat 1 as the lesson's goal, the
    // one on seat 2 must lose its mark.
    Battle().GetTowerMover()->m_GuideEndAreaId = 1;
    EXPECT_EQ(countMarks(), 1u);
}

TEST_F(TowerBattleTest, AnEliteStageRefundsByItsOwnLevelOfTowers) {
    At(27);
    // This level belongs to the normal game, and must not enter the refund of the elite battle
    // below.
    Save().m_TowerResearch.m_TowerBuildLevel = 9;
    NewBattle(BattleType::Elite);
    const int64_t before = Save().m_BattleData.m_EliteMoney;
    EXPECT_EQ(TowerMover::MoveTower(17, Battle().GetPlacementManager()->GetBackArea()->ID), MoveTowerResult::Ok);
    // Books the sale at once, without waiting for its coins to arrive.
    Battle().GetTowerMover()->BookSales();
    EXPECT_EQ(Save().m_BattleData.m_EliteMoney, before + 100 / 2);
}

TEST_F(TowerBattleTest, AutomaticMergingTakesTheLowestPairAndKeepsFingersOff) {
    // Seats 0 and 17 hold a pair of level 1, but one of them fights and is left alone. So two of
    // the three of level 2 are merged: the levels 1, 2, 2, 2, 1 become 1, 1, 2, 3, and no pair is
    // left among the waiting ones.
    At(7, {{0, 1, 1001}, {1, 2, 1001}, {2, 2, 1001}, {3, 2, 1001}, {17, 1, 1001}});
    Tower::SetAutoTowerTimeLeft(5000);
    // Automatic merging has to go on while the battle is paused.
    BattleManager::Pause();
    Run(0.6);
    // By now the towers on seats 1 and 2 are being merged. Neither may be sold or moved by hand,
    // as the merge still needs both.
    EXPECT_EQ(TowerMover::MoveTower(2, 30), MoveTowerResult::Back);
    EXPECT_EQ(TowerMover::MoveTower(1, 3), MoveTowerResult::Back);
    Run(3);
    std::multiset<int32_t> levels;
    for (const Save_TowerSceneInfo& saved : Save().m_CardData.m_TowerSceneInfo) levels.insert(saved.m_Level);
    EXPECT_EQ(levels, (std::multiset{1, 1, 2, 3}));
    EXPECT_EQ(Save().QuestData.m_ComposeTowerNum, 1);
}

TEST_F(TowerBattleTest, FiguresFollowLevelStarsAndChips) {
    At(7, {{17, 3, 1001}, {18, 1, 1001}});
    const Ref<Tower> gun = Tower::GetTower(0);
    // The attack before rounding is 35.28, and a sixth more is 41.16, which gives 41. Clearing
    // m_MasterTower takes that sixth away again.
    EXPECT_EQ(gun->GetAtk(), 41) << "a sixth more by its base's level";
    Save().m_MasterTower = {};
    EXPECT_EQ(gun->GetAtk(), 35);                         // 8 x 2.1 x 2.1
    // Figures go to the nearest whole number: 12.88 becomes 13 here, while 35.28 became 35 above.
    EXPECT_EQ(Tower::GetTowerAtk(1001, 5, nullptr), 13);  // 8 x 1.1^4 x 1.1
    EXPECT_FLOAT_EQ(Tower::GetAttackInterval(1001, 10), 10 / (1.1f * 28));
    EXPECT_FLOAT_EQ(Tower::GetAttackRange(1001, 15), 2.75f);

    // Attack twice, of which the first counts; a tenth for each further gun; weak points; and a cannon's.
    for (int32_t place = 0; int32_t chip : {1, 1, 9, 7, 12})
        Save().m_PiecesData.m_Pieces[0][place++] = {.m_CfgId = chip, .m_Level = 1};
    // Chips count only once the buffs are worked out again. The attack then rises from 35.28 to
    // 42, and the second gun, on seat 18, has a part in that.
    PiecesBuffManager::UpdatePiecesBuff();
    EXPECT_EQ(gun->GetAtk(), 42);
    // The extra hurt begins below a quarter of the hp: 25 of 100 brings nothing, 24 of 100 brings
    // a tenth.
    EXPECT_EQ(gun->GetHPHurt(25, 100), 0);
    EXPECT_EQ(gun->GetHPHurt(24, 100), 0.1);
    EXPECT_FALSE(PiecesBuffManager::GetTowerPiecesBuff(0, PiecesEffType::pd炮弹多颗));
}

TEST_F(TowerBattleTest, TheWorldSkillStrikesSlowsAndStopsAtItsHighestLevel) {
    At(11);
    StartWithoutWaves();
    // The skill takes all of the small one's million hp. The boss only loses three strikes of 120,
    // from 1000 to 640, and walks at half of its 0.75 until the slowing wears off.
    const Ref<Monster> small = Send(101, 1e6), boss = Send(201, 1000);
    WorldSkill& skill = *Battle().GetWorldSkill();
    skill.SetCurrentSkill(2);
    EXPECT_FALSE(skill.IsCanUseSkill());
    skill.GuideUse();
    // Level 10 is the highest. The uses that follow are not to raise it, and the last line must
    // still find 10 after a new login.
    skill.GetCurrentSkill()->m_Level = 10;
    skill.GetCurrentSkill()->m_UseCount = 4;
    ASSERT_TRUE(skill.IsCanUseSkill());
    skill.UseSkill();
    Run(4);
    EXPECT_EQ(small->GetHp(), 0);
    EXPECT_EQ(boss->GetHp(), 1000 - 3 * 120);
    EXPECT_FLOAT_EQ(boss->GetMoveSpeed(), 0.75f / 2);
    Run(5);
    EXPECT_FLOAT_EQ(boss->GetMoveSpeed(), 0.75f);

    // This use is cut short by the next fight. Strikes left over from it would keep the skill from
    // being used again.
    skill.GuideUse();
    skill.UseSkill();
    Battle().FightBossAgain(/*click=*/false);
    skill.GuideUse();
    EXPECT_TRUE(skill.IsCanUseSkill()) << "the last fight's strikes end with it";

    Systems().TDSys()->ExitTowerGame();
    Frames(4);
    mDefender = nullptr;
    // The battle is gone and the login is repeated, so the skill and its level have to come back
    // from the server.
    Relogin();
    Systems().TDSys()->CommandCtrl->SendStartTdBattleCommand(nullptr);
    Run(1);
    EXPECT_EQ(Save().m_BattleData.m_WorldSkillActiveId, 2);
    EXPECT_EQ(Save().m_BattleData.m_WorldSkillDic[2].m_Level, 10);
}

TEST_F(TowerBattleTest, SpentFoodReachesTheServerOnce) {
    TDCommandController& commands = *Systems().TDSys()->CommandCtrl;
    // The settlement takes 100 along, and its answer is a second away. The 20 spent meanwhile
    // belong to the next request: of the 120 now in the count, the save may send only 20.
    Server->Answer("td.through", {.delay = 1});
    Save().ConsumeCopperCount = 100;
    commands.SendTdBattleSettlementCommand(false, nullptr);
    Save().ConsumeCopperCount += 20;
    // A refused save books nothing. The 100 leave the count with the settlement's answer, and the
    // 20 stay to be sent again.
    Server->Answer("td.save", {.errorCode = "E000002"});
    commands.SyncBattleDataToServerCommand();
    Run(2);
    EXPECT_EQ(Sent("td.save").GetInt("c_d"), 20);
    EXPECT_EQ(Save().ConsumeCopperCount, 20);
    commands.SyncBattleDataToServerCommand();
    Run(1);
    EXPECT_EQ(Sent("td.save").GetInt("c_d"), 20);
    EXPECT_EQ(Save().ConsumeCopperCount, 0);

    // The answer to this one is lost. The next one's stock tells what came of it.
    Save().ConsumeCopperCount = 30;
    Server->Answer("td.save", {.times = 0});
    commands.SyncBattleDataToServerCommand();
    // Long enough for the request to be given up. The server may have booked the 30 or not, so
    // they stay in the count, yet the next save sends 0 rather than risk booking them twice.
    Run(18);
    EXPECT_EQ(Save().ConsumeCopperCount, 30);
    commands.SyncBattleDataToServerCommand();
    Run(1);
    EXPECT_EQ(Sent("td.save").GetInt("c_d"), 0);
    EXPECT_EQ(Save().ConsumeCopperCount, 0);
    EXPECT_EQ(Systems().TDSys()->TdHangUpDataProvider->GetResourcesByType(EnumWorldResourceType::Food), Food())
        << "he may play on after a save";
    const auto drops = Systems().TDSys()->TdHangUpDataProvider->HangUpInfoModel->HangUpConfigDic.Get(1);
    ASSERT_EQ(drops.size(), 1u);
    EXPECT_GE(drops[0].LastGetTime, TimeHelper::GetWorldTimestampInSec() - 6) << "the stock has all that was earned";

    // He moves to another kingdom, and keeps the systems, before the answer comes.
    Save().ConsumeCopperCount = 30;
    commands.SyncBattleDataToServerCommand();
    // The login cuts off a request that is under way, while the count lives on in the same
    // systems. The next start has to settle the 30 instead of leaving them open.
    LoginSystem::Relogin(ShowLoadingView | QuickCrossingServer, EnumLoginJumpTarget::Home, "moved");
    WaitUntil([] { return !IsHome(); });
    ComeHome();
    commands.SendStartTdBattleCommand(nullptr);
    Run(1);
    EXPECT_EQ(Save().ConsumeCopperCount, 0);
}

// The server hears of it only at the stage's end.
TEST_F(TowerBattleTest, NoStockThatTheServerTellsBringsBackWhatTowersHaveCost) {
    At(3);
    // The price is taken off here while the server's stock still contains it. A stock that is
    // pushed now has to be lowered by that sum before it is shown.
    MoneyManager::PayForTower();
    const int64_t left = Food();
    Player().Push("push.city.refresh", Player().Resources());
    Run(0.1);
    EXPECT_EQ(Food(), left);
    // A reward is a real gain, so all of its 500 must be added to what is left.
    const DevValue given{{"reward", Player().Give({{EnumRewardType::R_FOOD, 500}})}};
    RewardItemFactory::Parse2RewardList(given.ToObject().GetSFSArray("reward"), /*isMyGotReward=*/true);
    EXPECT_EQ(Food(), left + 500);
    // This answer names no stock, so only the one heard before is known. What the towers have cost
    // must stay taken off all the same.
    Server->Answer("td.through", {.without = {"resource"}});
    Systems().TDSys()->CommandCtrl->SendTdBattleSettlementCommand(false, nullptr);
    Run(2);
    EXPECT_EQ(Food(), left + 500) << "nor does the one that it told last";
}

// It pays only with its next answer to the towers.
TEST_F(TowerBattleTest, NoStockThatTheServerTellsTakesBackWhatAKillHasEarned) {
    At(9);
    // Hands the coins over at once, so that what a kill earns is booked without waiting for them
    // to arrive.
    RenderAPI::GRenderEvent().OnGainCoin.AddListener(
        {mDefender, [](auto, auto, auto, Callback<> arrive) { arrive(); }});
    StartWithoutWaves();
    const auto earn = [] {
        Run(4);
        const Ref<Monster> killed = Send(101, 1);
        Send(101, 1);  // the last one on the road brings nothing
        DamageCal::Cal(1, killed, 0, false);
        Run(0.1);
    };
    const auto hear = [this] {
        Player().PushPurse();
        Run(0.1);
    };
    earn();
    // Now both an earning and a payment are open. The purse pushed next knows of neither, so wood
    // and food must stay as they are.
    MoneyManager::PayForTower();
    const std::pair left(Wood(), Food());
    hear();
    EXPECT_EQ(std::pair(Wood(), Food()), left);
    TDCommandController& commands = *Systems().TDSys()->CommandCtrl;
    commands.SyncBattleDataToServerCommand();
    Run(1);
    // With the save answered nothing is open any more, and both sides hold the same stock.
    EXPECT_EQ(Wood(), Player().Count(EnumRewardType::R_WOOD));
    EXPECT_EQ(Food(), Player().Count(EnumRewardType::R_FOOD));

    // The payment can go unheard in two ways: no answer comes, or one without the stock. The
    // server has paid in both, so the next purse is taken as it stands, without adding the
    // earnings again.
    for (const DevAnswer& answer : {DevAnswer{.times = 0}, DevAnswer{.without = {"resource"}}}) {
        earn();
        Server->Answer("td.save", answer);
        commands.SyncBattleDataToServerCommand();
        Run(18);
        hear();
        EXPECT_EQ(Wood(), Player().Count(EnumRewardType::R_WOOD)) << "it has paid, though it may not have said so";
    }
}

TEST_F(TowerBattleTest, TimeThatAStageHasPaidIsNotDueAgainAtItsBoss) {
    At(4);
    // Rewards gather during these seconds and nobody collects them. Only the stage changes between
    // the two checks, so moving on to 5 must by itself settle the time spent on 4.
    Run(7);
    TDHangUpDataProvider& idle = *Systems().TDSys()->TdHangUpDataProvider;
    EXPECT_FALSE(idle.GetOnLineHangUpRewards().empty());
    Save().m_BattleData.m_Stage = 5;
    EXPECT_TRUE(idle.GetOnLineHangUpRewards().empty());
}

TEST_F(TowerBattleTest, AfterAShortLossOfTheLineTheServerHearsAtOnceWhatTheBattleHasSpent) {
    At(3);
    Save().ConsumeCopperCount = 100;
    // The answer to a debug command cuts the line, which sets the moment of the loss. Nothing here
    // asks for a save, so it has to follow from the new connection alone.
    Server->Answer("client.debug", {.drop = "unknown"});
    Systems().Net()->SendClientDebugCommand("lost", "");
    WaitUntil([this] { return bool(Sent("td.save")); });
    EXPECT_EQ(Sent("td.save").GetInt("c_d"), 100);
    WaitUntil([] { return Save().ConsumeCopperCount == 0; });
}

TEST_F(TowerBattleTest, AStagesEndFreesNoOtherRequestsScreen) {
    TDCommandController& commands = *Systems().TDSys()->CommandCtrl;
    // The settlement is answered after 1 second and the save after 3. At 2 seconds the screen must
    // still wait for the save, and at 4 it must be free.
    Server->Answer("td.through", {.delay = 1});
    Server->Answer("td.save", {.delay = 3});
    commands.SendTdBattleSettlementCommand(false, nullptr);
    commands.SyncBattleDataToServerCommand();
    Run(2);
    EXPECT_TRUE(::UIManager::IsWaitingInterfaceVisible());
    Run(2);
    EXPECT_FALSE(::UIManager::IsWaitingInterfaceVisible());
}

TEST_F(TowerBattleTest, AMissingOrDamagedMapIsAskedFor) {
    Server->ServeContent();
    const std::string path = ABLoader::DownloadPath("scene/map_xuedi_prefab.jpg");
    std::vector<std::string> needed;
    // A well-formed bundle of the right name that lacks the map, as against the other file, which
    // is no bundle at all.
    const std::string withoutMap = PackBundle("scene/map_xuedi_prefab", {}, nullptr, needed);
    for (const std::string& file : {std::string("half a map"), withoutMap}) {
        // The loader has to let go of a map that it has opened before, so that the file written
        // next is the one it reads.
        ABLoader::Destroy();
        Files::Write(path, file);
        At(31, {{17, 3, 1001}});
        // Without its map the battle isn't ready, and it waits until he agrees to the download.
        // His tower must still be on its seat afterwards.
        EXPECT_FALSE(Battle().IsBattleReady());
        TapAt(Part(0.5f, 0.02f));
        Press("OK");
        RunUntil([] { return Battle().IsBattleReady(); });
        EXPECT_EQ(LevelOn(17), 3);
    }
    ExpectError("map_xuedi");
}

// The whole way: by the login, the scene and the procedures.
TEST_F(TowerBattleTest, ALoginLeadsIntoTheBattleAndVisitsLeaveNothingBehind) {
    // Lets this login lead into the battle. The switch is static and outlasts the battle, so it is
    // turned off again before the last login, which has to end at home.
    TDSystem::SetGuardsTheCity(true);
    LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::TdScence, "a test");
    Arrive(SceneType::TDBattle);
    EXPECT_EQ(Tower::GetTowers().size(), 8u);
    Run(11);
    Picture("td-login");

    const size_t asked = AllSent("rts.enter.world.pata").size();
    // He leaves at once, then while the battle is still starting, then in the midst of it. Each
    // time the main object and the window layer must be empty, and all eight towers must have been
    // sent.
    for (double stay : {0.0, 0.05, 4.0}) {
        Run(stay);
        Systems().Scene()->TrySwitchScene(SceneType::Home);
        Arrive(SceneType::Home);
        EXPECT_FALSE(BattleManager::GetBattle());
        EXPECT_EQ(Main::GameMainObject()->ChildCount(), 0u);
        EXPECT_EQ(UIManager::GetLayer(WindowLayer::TDLayer1)->ChildCount(), 0u);
        EXPECT_EQ(Sent("td.save").GetSFSArray("turrets").Size(), 8);
        Systems().TDSys()->EnterTowerGame(false);
        Arrive(SceneType::TDBattle);
    }
    EXPECT_EQ(AllSent("rts.enter.world.pata").size(), asked + 1);  // when he first came home
    Run(1);
    Picture("td-from-home");

    // This time a new login ends the battle, not a change of scene, and it must clear up just as
    // well.
    LoginSystem::Relogin(ReloadServerConfig, EnumLoginJumpTarget::WorldMap, "a journey to another kingdom");
    Arrive(SceneType::BigMap);
    TDSystem::SetGuardsTheCity(false);
    Relogin();
    EXPECT_EQ(Main::GameMainObject()->ChildCount(), 0u);
}

}  // namespace
}  // namespace TD
