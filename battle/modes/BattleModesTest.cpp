/*
 * Plays the campaign's special modes as a player would, against a development server, and checks
 * what the screen shows, what the client holds and what the server has stored. The tests tap
 * through the windows, let time pass with Run, and bring about rare states by changing the
 * server's data, pushing messages or preparing odd answers. Such changes have to come before the
 * request or the window that reads them, and a Run after a request gives the answer time to
 * arrive. Many tests log in again to prove that a value was stored and not just remembered by the
 * client.
 */
#include <set>

#include "activities/battles/strikeback/RTSStrikeBackHardActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"
#include "activities/hunts/robotboss/RobotBossModels.h"
#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/core/AllianceModel.h"
#include "app/audio/AudioSystem.h"
#include "battle/campaign/CampaignWalkTest.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/modes/ZoneModes.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "battle/modes/plug/VideoPlayerController.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"
#include "battle/units/RTSActiveEntity.h"
#include "city/buildings/hud/BSDetector.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/Image.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/views/GuideOverlays.h"

namespace {

// Adds the steps that several modes share to the campaign walk: joining an alliance, opening the
// strike back's page, buying there, and choosing ways in the secret war. Most helpers are static
// and act on the running game, so they need the map or the right window to be open already.
class BattleModesTest : public CampaignWalk {
protected:
    // GoogleTest runs the constructor before SetUp, so the flag already stands when the base's
    // SetUp begins.
    BattleModesTest() { Downloads = true; }
    void SetUp() override {
        CampaignWalk::SetUp();
        AwaitDownloads();
        Run(2);
    }
    void BeMember(int32_t rank) {
        DevValue& alliance = *DevAlliances::Find(*Server, "a1");
        // The present leader steps down to rank 4 before the player joins, or the alliance would
        // have two leaders.
        if (rank == AllianceLeaderRank) alliance["members"].Get("rank", rank)["rank"] = 4;
        DevAlliances::Join(Player(), alliance, rank);
        Player()["building"].Get("pos", 1)["level"] = 12;
        Run(1);
        // All of the above changed the server's data only; the new login lets the client read it.
        // Windows that open at login would cover what the tests tap next.
        Relogin();
        CloseWindows();
    }
    static void OpenStrikeBacks() {
        OpenEvent(EnumActivityEventType::kEventTypeRTS_StrikeBack);
        Run(2);
    }
    // The store must be open. One purchase costs 20 coins, so a player who starts with 60 has 40
    // left, which several tests expect.
    static void BuyFirstGoods() {
        Tap("200203");
        Tap("BuyCustomButton");
        Run(2);
    }
    // In the secret war.
    static void Take(const std::string& way) {
        Press(way);
        Press("OK");
        Run(6);
    }
    // A fight might end without a scratch. This makes sure that there are wounds to keep, so it
    // has to run while the attackers are on the field and before the fight is over.
    static void WoundAttackers() {
        RTSBattleLayer::Find()->ActiveSubsets->Foreach([](RTSActiveEntity& unit) {
            if (unit.GetUnitData().IsOnSide(EnumUnitForce::Attacker)) unit.OnLifeChange(-0.5f, EnumEffectType{}, true);
        });
    }
    // The average over the heroes, from 0 to 1: lives of 1 and 0.5 give 0.75. It needs a troop
    // that has set out; with no heroes, 0 / 0 gives NaN, which fails each comparison made with it.
    static float LifeOfTroop() {
        float life = 0;
        const auto heroes = Zone().HardStrikeBackContainer->TroopData.GetAllHeroTroopData();
        for (const auto& hero : heroes) life += hero.hp;
        return life / static_cast<float>(heroes.size());
    }
    static RTSGVEGameLevelsContainer& Bases() { return *Zone().GVEGameLevelsContainer; }
    static RTSActivityBossContainer& Robot() { return *Zone().ActivityBossContainer; }
};

// Follows a base from closed to damaged: the leader opens it, one attack takes some of its life
// and one of three attempts, and both client and server must agree on the rest afterwards.
TEST_F(BattleModesTest, TheLeaderOpensBasesWhichKeepTheirDamage) {
    BeMember(AllianceLeaderRank);
    EnterMap();
    LookAt("GVEGameLevelEntity_1");
    Look("gve-closed");
    Tap("BtnGVE");
    Look("gve-choose");
    Press("Open", "or more");
    Run(3);
    ASSERT_EQ(Bases().GetGVEStatus(), GVEStatus::Open);
    EXPECT_EQ(Bases().GVE_Attack_Num, 3);
    LookAt("GVEGameLevelEntity_1");
    Run(1);
    Look("gve-open");

    TapPlace("GVEGameLevelEntity_0");
    EXPECT_TRUE(Sees("Attacks left: 3"));
    Look("gve-attack");
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    // Marks the first win of the day as taken until midnight, so that the gold can be compared
    // exactly before and after the fight.
    Player().Kept["campaign"]["wonUntil"] = Player().NextMidnight();  // the day's first win brings gold, too
    const int64_t gold = Player().Gold();
    Fight();
    Look("gve-over");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(3);
    // The entities' names count from 0 and the positions from 1, so GVEGameLevelEntity_0, which
    // was attacked, is position 1.
    const int32_t left = Bases().GetGVEDataByPos(1)->CurBlood;
    EXPECT_LT(left, 100);
    EXPECT_EQ(Bases().GVE_Attack_Num, 2);
    EXPECT_EQ(Player().Gold(), gold) << "which he gets when a base falls";
    GoHome();
    // The same life after a new login shows that the server has booked the damage, and that it
    // wasn't just the client's own sum.
    Relogin();
    EXPECT_EQ(Bases().GetGVEDataByPos(1)->CurBlood, left);
    EXPECT_TRUE(RTSZone::IsShowBubble(RtsBuildingBubbleType::GVE));
}

TEST_F(BattleModesTest, TheFirstRoomsBossIsBeaten) {
    Open(11);
    EnterMap();
    LookAt("UnLockTouchView12");
    Look("room-boss-closed");
    TapPlace("UnLockTouchView12");
    Press("Unlock");
    Run(2);
    EXPECT_TRUE(Sees("Something big has made its home"));
    Look("room-boss-story");
    Tap("m_txtNode");
    Run(1);
    BattleMapPreparationData& battle = RTSBattleLayer::Find()->PreparationData();
    // Plants the room of an earlier tap in the data that battles share. The boss's battle must not
    // take its background from it, which the check for ShaFa proves after the fight.
    battle.PveRoomIndex = 13;  // he has tapped a level in the bathroom
    LookAt("BossGameLevelEntity");
    TapPlace("BossGameLevelEntity");
    Look("room-boss");
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    Look("room-boss-over");
    EXPECT_EQ(battle.BackgroundName, EnumRtsBackgroundName::ShaFa);
    // Exactly one result: neither the end of the battle nor its windows may send it again.
    EXPECT_EQ(AllSent("rts.send.fight.result.pata").size(), 1u);
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(3);
    Look("room-boss-beaten");
    EXPECT_FALSE(Zone().BossGameLevelsContainer->Data);
    LookAt("BossGameLevelEntity");
    TapPlace("BossGameLevelEntity");
    EXPECT_TRUE(Sees("The boss is beaten."));
}

// Covers the boss's whole round: his death and return while different pages are open, an attack
// with its reward, the reports, and the wait before the next attack, which can be bought off with
// gold.
TEST_F(BattleModesTest, TheRobotBossLosesLifeAndMakesHisAttackersWait) {
    OpenEvent(EnumActivityEventType::kEventTypeRTS_World_Boss);
    Run(1);
    Look("robot-boss");
    Press("Ranking");
    Run(1);
    Look("robot-boss-ranking");
    Press("Lucky ones");
    Run(1);
    Look("robot-boss-lucky");
    Press("The boss");
    Run(1);
    // The server's times are in milliseconds, so he returns in nearly six seconds. The page must
    // first show the waiting text and then drop it by itself, with his life filled again.
    Player().Kingdom()["robotBoss"]["back"] = Player().Now() + 5'900;  // somebody else brings him down
    Player().Push("push.rts.robot.boss.dead", DevValue::Object());
    WaitUntil([] { return bool(Sees("bring him back")); });
    WaitUntil([] { return !Sees("bring him back"); });
    EXPECT_GT(Robot().Hp, 0);
    // The same death, but now the ranking is open when he returns: 3.9 seconds are over within the
    // Run(6) below, so the boss's page has to notice the return when it is opened.
    Player().Kingdom()["robotBoss"]["back"] = Player().Now() + 3'900;
    Player().Push("push.rts.robot.boss.dead", DevValue::Object());
    Run(1);
    Press("Ranking");
    Run(6);
    Press("The boss");  // he is back, though nobody has asked for him
    Run(1);
    // Read before the attack, as it serves twice: the fight must begin with this life, and must
    // leave less of it.
    const int32_t life = Robot().Hp;
    Press("Attack");
    Arrive(SceneType::RTSBattle);
    Run(2);
    Look("robot-boss-scouted");
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Run(4);
    // Two decimals of a percentage: 900 of 1000 would be looked for as "90.00%".
    EXPECT_TRUE(Sees(Format("{0:F2}%", life * 100.0 / Robot().MaxHp))) << "the others have hurt him";
    EXPECT_TRUE(Sees("next stage's reward: 2")) << "this attack counts already";
    Look("robot-boss-fight");
    Fight();
    Run(2);
    Look("robot-boss-over");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(4);
    EXPECT_LT(Robot().Hp, life);
    EXPECT_EQ(Robot().AttackCount, 1);
    EXPECT_TRUE(Player().Kept["mails"].Find("contents", "robot_boss_stage_mail|1")) << "his first attack is a stage";
    EXPECT_GT(Robot().AttackTime, TimeHelper::GetWorldTimestampInSec());
    EXPECT_TRUE(Sees("Your attacks: 1"));  // its page is open again
    Press("Reports");
    EXPECT_TRUE(Sees("damage"));
    Look("robot-boss-reports");
    // This arrives while the reports are open, and must show up without opening the page again.
    Player().Push("push.train.gift", {{"list", DevValue::List({{{"name", "Newcomer"}}})}});
    Run(1);
    EXPECT_TRUE(Sees("Newcomer"));
    const auto record = Make<RobotBoss::BattleRecordModel>();
    record->Parse(SFSObject::FromJson(R"({"name": "[b]Ann"})"), EnumRTSGameType::RTS_WORLD_BOSS_ATTACK);
    EXPECT_EQ(record->RichText.find("[b]"), std::string::npos) << "his name is no markup";
    CloseWindows();

    // The attack above has made him wait. Paying costs 30 gold and must bring AttackTime back to
    // the present or earlier, on the client as well.
    const int64_t gold = Gold();
    LookAt("RtsRobotBossEntity");
    TapPlace("RtsRobotBossEntity");
    Look("robot-boss-on-the-map");
    Press("Attack");
    Look("robot-boss-wait");
    Press("Attack", "wait");
    Run(2);
    EXPECT_EQ(Gold(), gold - 30);
    EXPECT_LE(Robot().AttackTime, TimeHelper::GetWorldTimestampInSec());
}

// Goes through a strike back once from start to end: borrowing heroes from an ally, looking at the
// store, and winning the first floor, which must lead to the second and bring 50 coins.
TEST_F(BattleModesTest, AStrikeBackIsWonWithALentHero) {
    BeMember(1);
    EnterMap();
    LookAt("CounterattackActivityEntity");
    Look("strike-back-on-the-map");
    TapPlace("CounterattackActivityEntity");
    Run(3);
    Look("strike-back");
    Press("Ask allies");
    Run(1);
    Press("Ask allies", "Ada");
    Look("strike-back-request");
    Tap("m_okBtn");
    Run(6);
    Look("strike-back-lent");
    EXPECT_EQ(StrikeBacks()->GetAllHeroHelp().size(), 2u);
    Press("Store");
    Run(1);
    Look("strike-back-store");
    const int64_t coins = StrikeBacks()->StoreData.Coin;
    Press("Fight");
    Run(1);
    // Level 1 comes last on purpose: Attack follows the latest tap, and the test goes on to expect
    // floor 2.
    for (const char* level : {"mNodeLevel3", "mNodeLevel1"}) {
        Tap(level);
        Run(1);
        Look(std::string("strike-back-") + level);
    }
    Press("Attack");
    Run(2);
    Look("strike-back-troops");
    Tap("m_btnTroops");
    Fight();
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(10);
    Look("strike-back-next-floor");
    EXPECT_EQ(StrikeBacks()->Floor, 2);
    // The client's number of coins dates from the visit to the store, before the fight. Only a new
    // request brings the server's count, with the 50 for the win.
    StrikeBacks()->SendGetStoreInfoCmd();
    Run(1);
    EXPECT_EQ(StrikeBacks()->StoreData.Coin, coins + 50);
}

TEST_F(BattleModesTest, LentHeroesAreNewUntilHeHasSeenThem) {
    BeMember(1);
    EnterMap();
    OpenStrikeBacks();
    Player().Push("push.rts.war.game.assist", {{"name", "Ada"}});
    Run(1);
    // A refresh of the page must not clear the mark; only opening the list of lent heroes does,
    // which is checked next.
    MessageBroker::Publish(StrikeBackRefreshView());
    Run(1);
    EXPECT_TRUE(StrikeBacks()->RequestTips);
    Press("Ask allies");
    Run(1);
    EXPECT_FALSE(StrikeBacks()->RequestTips);
}

// Lent heroes run out while their list is on screen. The client must drop them by itself when
// their time is over, even though a new main info was requested in between.
TEST_F(BattleModesTest, LentHeroesLeaveARowThatIsOlderThanTheList) {
    constexpr int64_t left = 5;
    BeMember(1);
    EnterMap();
    OpenStrikeBacks();
    Press("Ask allies");
    Run(1);
    Press("Ask allies", "Ada");
    Tap("m_okBtn");
    Run(6);
    Player().Raise("strikeBack.lent", {{"uid", "200004"}});
    Run(1);
    // A set, so that a hero who was added twice would be counted once and the check for four would
    // fail.
    std::set<std::string> uuids;
    for (const Ref<HeroCardInfo>& hero : StrikeBacks()->GetAllHeroHelp()) uuids.insert(hero->UUID);
    EXPECT_EQ(uuids.size(), 4u) << "two of each lender";
    // HelpEndTime is in milliseconds, the timestamp in seconds. The heroes end five seconds from
    // now, and the Run of left + 2 = 7 seconds below goes safely past that.
    for (const Ref<HeroCardInfo>& hero : StrikeBacks()->GetAllHeroHelp())
        hero->HelpEndTime = (TimeHelper::GetWorldTimestampInSec() + left) * 1000;
    StrikeBacks()->RequestsChanged.OnNext();
    StrikeBacks()->SendGetMainInfoCmd();
    Run(left + 2);
    EXPECT_TRUE(StrikeBacks()->GetAllHeroHelp().empty());
}

// The floors are renewed at a time that the server names. If its answer keeps naming a time that
// has passed, the client must not ask again and again.
TEST_F(BattleModesTest, AStrikeBackAsksOnceForItsRenewedFloors) {
    const std::string ask = "rts.war.game.request.info";
    BeMember(1);
    EnterMap();
    const int64_t renewal = Server->Now() + 10'000;
    // Replaces the server's own handler, so each request gets floor 1 and the same renewal time,
    // ten seconds after the start.
    Server->Handle(ask, [renewal](DevPlayer&, const SFSObject&) -> DevValue {  // it never tells a later one
        return {{"floor", 1}, {"rt", renewal}};
    });
    const auto secretWar = GetActivity<StrikeBack::RTSStrikeBackHardActivity>();
    secretWar->Model.Level = -1;  // won in the last round
    OpenStrikeBacks();
    EXPECT_FALSE(secretWar->Model.IsWon()) << "its page would stand in place of the floors";
    // Counted after the page has opened, so its first request isn't included. The 25 seconds below
    // contain the renewal and a long stretch after it, in which a client that repeats itself would
    // be caught by the exact + 1.
    const size_t before = AllSent(ask).size();
    Run(25);
    EXPECT_EQ(AllSent(ask).size(), before + 1);
}

TEST_F(BattleModesTest, StrikeBacksHaveAStoreARankingAndHeroesOnTrial) {
    BeMember(1);
    EnterMap();
    OpenStrikeBacks();
    constexpr int32_t guideStep = 50010100;
    // Starts as 0 and gets the step's number from the callback, so the check proves both that the
    // tap closed the step and that the right step was reported.
    int32_t understood = 0;
    GuideOverlay::Open(guideStep, [&](int32_t step) { understood = step; });
    Run(0.5);
    Look("strike-back-guide");
    TapAt(Part(0.5f, 0.5f));
    EXPECT_EQ(understood, guideStep);
    GuideProvider::CloseCustomEvtStepView();
    Run(0.5);
    // A floor of -1 means that all are won. The page is already open, so the message makes it ask
    // for the changed state.
    Player().Kept["strikeBack"]["floor"] = -1;
    MessageBroker::Publish(StrikeBackRefreshView());
    Run(1);
    EXPECT_TRUE(Sees("All floors are won"));
    // Nothing is tapped here: the open page has to ask by itself. The expected text also limits
    // the delay, as "23:59:" is shown only in the first minute of the new day.
    BeginNextDay();
    EXPECT_TRUE(Sees("Floor 1. Renews in 23:59:")) << "it asks at midnight";

    Tap(NodeNamed("m_stackHero")->Child(0));
    Look("strike-back-strong-heroes");
    Press("Try");
    Run(1);
    EXPECT_EQ(StrikeBacks()->TrialData.TrialHeroes.size(), 1u);
    Press("Ranking");
    Run(1);
    Look("strike-back-ranking");
    Press("Alliance Ranking");
    Look("strike-back-ranking-alliances");
    PressBack();

    Press("Store");
    Run(1);
    BuyFirstGoods();
    EXPECT_EQ(StrikeBacks()->StoreData.Coin, 40);
    CloseWindows();
    GoHome();
    // After this login the trial hero and the 40 coins can only come from the server, so both
    // purchases and trials must have been stored.
    Relogin();
    EnterMap();
    OpenStrikeBacks();
    EXPECT_EQ(StrikeBacks()->TrialData.TrialHeroes.size(), 1u);
    Press("Store");
    Run(1);
    EXPECT_EQ(StrikeBacks()->StoreData.Coin, 40);
}

// Takes a troop through a reward, a shop and a fight, and follows its wounds from the battlefield
// to the server and back after a new login, until it is healed.
TEST_F(BattleModesTest, TheSecretWarsTroopKeepsItsWounds) {
    // The secret war is reached from the strike back's page once all floors are won, so they are
    // marked as won before the client logs in again.
    Player().Kept["strikeBack"]["floor"] = -1;
    BeMember(1);
    EnterMap();
    OpenStrikeBacks();
    Look("secret-war-waits");
    Press("Secret war");
    Run(1);
    Press("Set out");
    Run(2);
    Tap("m_btnTroops");
    Run(1);
    Tap("ConfirmBtn");
    Run(5);
    Press("OK");
    Look("secret-war");

    Take("The middle way");
    Look("secret-war-reward");
    EXPECT_TRUE(Sees("Somebody has left this behind"));
    Tap("DialogConfirmBtn");
    Run(2);

    Take("The middle way");
    Look("secret-war-shop");
    BuyFirstGoods();
    EXPECT_EQ(Player().Kept["strikeBack"]["coins"].Int(), 40);
    Press("Continue");
    Run(1);

    Take("The left way");
    Arrive(SceneType::RTSBattle);
    Run(3);
    Look("secret-war-fight");
    Press("OK");
    Land();
    Run(1);
    // The order counts: Land brings the troops onto the field, then they are wounded, and FightOn
    // finishes the battle with the wounds in place.
    WoundAttackers();
    FightOn();
    Look("secret-war-over");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(5);
    Look("secret-war-goes-on");
    // Three ways were taken, to the reward, the shop and the fight, so the fourth level is next.
    EXPECT_EQ(Player().Kept["secretWar"]["level"].Int(), 4);
    const float life = LifeOfTroop();
    EXPECT_LT(life, 1);
    CloseWindows();
    GoHome();
    Relogin();
    EnterMap();
    OpenStrikeBacks();
    EXPECT_FLOAT_EQ(LifeOfTroop(), life);
    CloseWindows();

    // Lets all soldiers fall in the server's data while the page is closed. Opening it afterwards
    // reads the change and must offer to heal the troop.
    for (DevValue& troop : Player().Kept["secretWar"]["battle"]["troops"])
        for (DevValue& soldier : troop["soldiers"]) soldier["cur"] = 0.0f;
    OpenStrikeBacks();
    Look("secret-war-fallen");
    Press("Heal it (1 free)");
    Run(1);
    EXPECT_FLOAT_EQ(LifeOfTroop(), 1);
    EXPECT_TRUE(Sees("Morale"));
}

// This room shows a battle that runs without the player until he attacks. The test takes its
// reward, looks at the troops without fighting, then wins the last level of chapter 2 and expects
// the next chapter with its own ground.
TEST_F(BattleModesTest, TheShortCampaignsRoomPlaysByItself) {
    EnterMap();
    LookAt("PlugRoomEntity");
    Look("plug-door");
    TapPlace("PlugRoomEntity");
    Arrive(SceneType::RTSBattle);
    Run(6);
    Look("plug-room");
    Tap("GameIcon");
    Look("plug-level");
    Press("Chapters");
    Run(2);
    Look("plug-map");
    PressBack();
    Run(1);
    Tap("mRewardBtn/Icon");
    Run(1);
    Look("plug-reward");
    Press("Claim");
    Run(2);
    EXPECT_EQ(AllSent("rts.plug.chest.receive").size(), 1u);
    EXPECT_FALSE(Systems().RTSPlug()->RewardContainer.Model.HasReward());
    CloseWindows();

    Press("Attack");
    Run(2);
    // Leaving the choice of troops returns to the show, which must not keep the settings of a real
    // battle.
    PressBack();
    Run(1);
    const Ref<RTSActiveEntity> soldier = RTSBattleLayer::Find()->ActiveSubsets->TryGetEntity(
        [](RTSActiveEntity& unit) { return unit.SelfData().IsOnSide(EnumUnitForce::Attacker); });
    ASSERT_TRUE(soldier);
    // An unusual number, so that finding "4321" on the screen could come from nothing but this
    // unit's life display.
    soldier->UnitHud.SetLife(1, 2, 4321);
    Run(0.3);
    EXPECT_FALSE(Sees("4321")) << "he has only looked at his troops: the show goes on without numbers";

    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    Look("plug-over");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    EXPECT_EQ(Player()["rts_plug"]["chapter"].Int(), 3) << "it was the last level of the second";
    // Comes back to the room after the win, which must now show chapter 3 and its background.
    Systems().RTSPlug()->SwitchPlugScene();
    Arrive(SceneType::RTSBattle);
    Run(6);
    Look("plug-next-chapter");
    EXPECT_TRUE(Sees("The Fridge"));
    EXPECT_EQ(RTSBattleLayer::Find()->BattleMapArrangement->GetRtsBackgroundName(EnumRTSGameType::RTS_PLUG_Animation),
              EnumRtsBackgroundName::BingXiang)
        << "it is his room's ground when he comes again, too";
}

// Shows the result window directly instead of fighting, as only the decision after a win is of
// interest. RTSBattleOver asks for the jump when a plug battle was won at the chapter's last
// position, and the map container then has its say.
TEST_F(BattleModesTest, OnlyTheLastLevelOfItsChapterLeadsToTheNextOne) {
    const auto leadsOn = [](EnumRTSGameType won, int32_t chapter) {
        RTSPlugSystem& plug = *Systems().RTSPlug();
        BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
        plug.GameContainer.CurChapter = chapter;
        // The position equals the maximum in all three cases, so only the kind of battle and the
        // chapter can make the difference.
        plug.GameContainer.CurPos = plug.GameContainer.MaxPosInChapter = 5;
        battle.PreparationData->GameType = won;
        battle.BattleOver->IsWin = true;
        battle.BattleOver->ShowRtsBattleResultView({}, SFSObject());
        CloseWindows();
        return plug.MapContainer.IsJumpNextChapter;
    };
    EXPECT_TRUE(leadsOn(EnumRTSGameType::RTS_PLUG_BATTLE, RTSPlugMapContainer::MaxChapter - 1));
    // The position would allow the jump here, too, so it is the chapter's limit that has to refuse
    // it.
    EXPECT_FALSE(leadsOn(EnumRTSGameType::RTS_PLUG_BATTLE, RTSPlugMapContainer::MaxChapter)) << "it is the last";
    EXPECT_FALSE(leadsOn(EnumRTSGameType::RTS_CLIMBTOWER, 1)) << "a battle of the campaign";
}

// Follows a film through its three states: prepared but not visible, playing with changing
// pictures, and gone after calling back once.
TEST_F(BattleModesTest, AFilmIsPreparedPlayedAndOver) {
    int over = 0;
    const auto film = Make<VideoPlayerController>("QuietValley");
    EXPECT_FALSE(film->PrepareCompleted);
    Frames(2);
    EXPECT_TRUE(film->PrepareCompleted);
    EXPECT_FALSE(SeesNode("quietvalley(Clone)/Screen"));
    film->PlayVideo([&] { ++over; });
    Run(1);
    ASSERT_TRUE(SeesNode("quietvalley(Clone)/Screen"));
    Look("film");
    // Kept before the second look, so the same texture is read at the same pixel one second and
    // three seconds into the film. A picture that stood still would give equal colours.
    const Ref<Texture> picture = NodeNamed("quietvalley(Clone)/Screen/Picture")->Get<RawImage>()->GetTexture();
    const Color32 sky = picture->Pixel(240, 310);
    EXPECT_GT(sky.b, 200) << "the valley's sky is blue";
    Run(2);
    EXPECT_LT(picture->Pixel(240, 310).b, sky.b) << "the desert's is not";
    EXPECT_EQ(over, 0);
    Run(4);
    EXPECT_EQ(over, 1);
    EXPECT_FALSE(SeesNode("quietvalley(Clone)"));

    // A film that doesn't exist must not call back: the count stays at the 1 of the first film.
    Make<VideoPlayerController>("NoSuchFilm")->PlayVideo([&] { ++over; });
    Run(1);
    EXPECT_EQ(over, 1);
}

TEST_F(BattleModesTest, APurchaseThatFailsOrIsAnsweredTwiceCostsNothingTwice) {
    BeMember(1);
    EnterMap();
    constexpr int32_t goods = 200203, price = 20;
    const auto owned = [] { return Owned(goods); };
    const int32_t before = owned();
    // Both rounds use the same player, so the failing purchase comes first and leaves the 60 coins
    // for the second. That one is answered twice after three seconds, and must be booked once.
    for (const auto& [answer, left] :
         {std::pair{DevAnswer{.errorCode = "server_lacks_items"}, 60}, {DevAnswer{.delay = 3, .times = 2}, 40}}) {
        OpenStrikeBacks();
        Press("Store");
        Run(1);
        Server->Answer("rts.war.game.store.buy", answer);
        BuyFirstGoods();
        // BuyFirstGoods waits two seconds and the second answer takes three, so it arrives with
        // the store already closed. The Run(4) after this covers it.
        CloseWindows();
        Run(4);
        EXPECT_EQ(StrikeBacks()->StoreData.Coin, left);
        EXPECT_EQ(Player().Kept["strikeBack"]["coins"].Int(), left);
        // The expected goods follow from the coins spent: (60 - 60) / 20 = 0 after the failure and
        // (60 - 40) / 20 = 1 after the success.
        EXPECT_EQ(owned(), before + (60 - left) / price);
    }
}

// Wins a mine from its owner, goes straight on to placing its buildings, and checks that leaving
// stores their places with a single request.
TEST_F(BattleModesTest, AMineIsWonAndItsBuildingsArePlaced) {
    Open(12);
    Relogin();
    EnterMap();
    LookAt("ResGameLevelEntity_8");
    TapPlace("ResGameLevelEntity_8");
    Look("mine-of-another");
    Press("Attack");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    Look("mine-won");
    Tap("mLabelContinue");
    WaitUntil([] { return bool(Sees("This place is yours")); });
    Run(1);
    EXPECT_TRUE(Sees("Tap a building"));
    EXPECT_EQ(Systems().Audio()->GetPlayingAudioByName("bgm_battle"), 1) << "also after the fight, which silenced it";
    Look("mine-managed");
    PressBack();
    Arrive(SceneType::RTSZone);
    EXPECT_EQ(AllSent("rts.pvp.island.set").size(), 1u);

    // On a new device he may come from the map at first.
    UserDefaultSecured::SetBoolForKey("first_building_place_" + Me().Uid, false);
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    // Begins with managing the mine, with no fight before it. The hint for the first placement
    // must appear on this way as well.
    battle.StartClimbAttack(EnumRTSClimbAttack_Type::Manage, battle.PreparationData->Id, battle.PreparationData->Pos,
                            EnumRTSGameType::RTS_RES_LEVEL);
    Arrive(SceneType::RTSBattle);
    Run(1);
    EXPECT_TRUE(Sees("Tap a building"));
}

// By then he looks at another battle, or has stopped waiting.
TEST_F(BattleModesTest, ALateAnswerOfTheBossIsOnlyBooked) {
    // Two delays, in seconds: with the longer one the client gives up waiting and he stays on the
    // map; with the shorter one the answer is still awaited, but finds him in another battle.
    constexpr double late = 12, tooLate = 20;
    EnterMap();
    Server->Answer(RTSCommandString::RTS_BOSS_ATTACK, {.delay = tooLate});
    Robot().SendBossAttackCmd("1001", EnumRTSClimbAttack_Type::Attack);
    Run(tooLate + 2);
    EXPECT_EQ(Scenes().CurrentSceneType(), SceneType::RTSZone);
    EXPECT_EQ(Robot().AttackCount, 1);
    EXPECT_GT(Robot().AttackTime, TimeHelper::GetWorldTimestampInSec()) << "the server lets him wait, too";
    // Ends the wait that the first attack has brought, or the second one would be refused for it
    // and prove nothing about late answers.
    Robot().SendBossClearAttackCd();
    Run(1);

    Server->Answer(RTSCommandString::RTS_BOSS_ATTACK, {.delay = late});
    Robot().SendBossAttackCmd("1001", EnumRTSClimbAttack_Type::Attack);
    // Enters a campaign level while the boss's answer is still on its way. When it comes, the
    // attack must be counted, but the level's game type must stay.
    RTSBattleLayer::Find()->BattleMapArrangement->StartClimbAttack(EnumRTSClimbAttack_Type::Scout, 101, 1,
                                                                   EnumRTSGameType::RTS_CLIMBTOWER);
    Arrive(SceneType::RTSBattle);
    Run(late);
    EXPECT_EQ(RTSBattleLayer::Find()->PreparationData().GameType, EnumRTSGameType::RTS_CLIMBTOWER);
    EXPECT_EQ(Robot().AttackCount, 2);
}

// The others have beaten the boss while he chose his heroes.
TEST_F(BattleModesTest, WhomTheBossRefusesHasNotFoughtHim) {
    EnterMap();
    Robot().SendBossAttackCmd("1001", EnumRTSClimbAttack_Type::Scout);
    Arrive(SceneType::RTSBattle);
    Run(1);
    Press("Attack");
    Run(1);
    // Set after scouting and before the troops are sent, so the refusal comes at the last step.
    // The choice of troops must stay open, and going back must not report a result.
    Player().Kingdom()["robotBoss"]["back"] = Player().Now() + 60000;
    Tap("m_btnTroops");
    EXPECT_TRUE(Sees("isn't open yet") && SeesNode("m_btnTroops"));
    PressBack();
    Press("Return");
    Arrive(SceneType::RTSZone);
    EXPECT_TRUE(AllSent(RTSCommandString::RTS_BOSS_RESULT).empty());
}

// What a refused or strange answer must not change.
TEST_F(BattleModesTest, ARefusedAttackCostsNoTime) {
    EnterMap();
    Player().Kingdom()["robotBoss"]["back"] = Player().Now() + 60000;
    Robot().SendBossAttackCmd("1001", EnumRTSClimbAttack_Type::Attack);
    Run(2);
    // The client may count the attack and start the wait only when the server accepts it.
    EXPECT_EQ(Robot().AttackCount, 0);
    EXPECT_LE(Robot().AttackTime, TimeHelper::GetWorldTimestampInSec());

    // One of the four stages is a bare number and must be skipped, which leaves three. With 5
    // attacks the stage at 3 is reached and the one at 10 isn't. The boss's maximum life of 0 has
    // to be survived, too.
    const SFSObject event = SFSObject::FromJson(
        R"({"at": 5, "stage": [{"t": 3}, 7, {"t": 10}, {"t": 20}], "boss": {"lv": 2, "hp": 5, "mhp": 0}})");
    Robot().ParseActivity(event);
    EXPECT_EQ(Robot().CurStage, 3);
    EXPECT_EQ(Robot().CurStageReward, 5);
    EXPECT_EQ(Robot().StageModels.size(), 3u);
}

}  // namespace
