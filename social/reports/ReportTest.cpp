/*
 * Plays fights, hunts, scoutings and gatherings against the test's own server and compares the
 * mails they leave with what the players really lost and won. A report comes about in one of three
 * ways: a march is sent, a DevReports call tells of an outcome without one, or keys go straight
 * into the parser. After the first two the game has to run on before the mail can be looked up by
 * its channel. The checks then read the model, the server's data for the players, or the texts in
 * the opened window. Several tests hold on to a model to see that later data is added to it.
 */
#include "airforce/core/AirplaneInfo.h"
#include "config/combat/HeroSkillTables.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "effects/GameEffectGeneralProvider.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailSystem.h"
#include "social/reports/MailPlayerInfo.h"
#include "social/reports/ReportViews.h"
#include "social/reports/views/BattleAlerts.h"
#include "social/reports/views/BattleComparison.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

using namespace Mail;
using enum EnumMailChannelID;
using enum EnumMailType;

class ReportTest : public MapTest {
protected:
    // Ids as texts: two other players of the server, and the kind of soldiers that March takes
    // along.
    static constexpr const char *bruno = "200003", *carla = "200004", *tanks = "107000";

    static MailSystem& Mails() { return *Systems().Mail(); }
    // Goes by the greatest CreateTime and not by the place in the list; of equal times the first
    // in the list is taken. An empty channel gives null, which the waiting tests use as their sign
    // that nothing has come yet. Call it after the game has run, or it finds the mail before the
    // expected one.
    template <class REPORT>
    static Ref<REPORT> Newest(EnumMailChannelID channel) {
        const RefList<MailInfoModel> mails = Mails().DataProvider.GetMailsByChannelID(channel);
        const auto newest = std::ranges::max_element(mails, {}, [](const auto& mail) { return mail->CreateTime; });
        return newest == mails.end() ? nullptr : Cast<REPORT>(*newest);
    }
    // Parses the keys without a server and without putting the mail in a channel. The sharer is
    // the player whose side the report is read from; with an empty one it is the reader's own.
    static Ref<MailBattleReportInfoModel> Read(const DevValue& keys, EnumMailType type = MAIL_BATTLE_REPORT,
                                               const std::string& sharer = "") {
        return Cast<MailBattleReportInfoModel>(
            MailDataProvider::GenMailInfoModel(keys.With({{"type", type}, {"uid", "r"}}).ToObject(), true, sharer));
    }

    // As if a march had fought at Bruno's city, or at the player's.
    DevReports::Battle Battle(bool isOwnAttack, bool hasWon) {
        // Only the roles change places. The numbers below belong to attacker and defender, so they
        // stay the same whoever attacks, and the march goes to the defender's city: Bruno's for an
        // own attack, the player's otherwise.
        DevPlayer &own = Player(), &other = Server->Player(bruno);
        DevPlayer &attacker = isOwnAttack ? own : other, &defender = isOwnAttack ? other : own;
        DevReports::Battle battle;
        battle.March = {{"uuid", "m1"}, {"dp", defender["world"]["point"]}, {"tType", EnumTileType::City}};
        battle.Attackers = {
            &attacker, {{&attacker, 107000, 1000, 40, 60'000}, {&attacker, 107100, 500, 10, 30'000}}, {}};
        // When the player attacks, the 100 of this line comes back as the report's KillNum and in
        // the row "Beaten: 100".
        battle.Defenders = {&defender, {{&defender, 107000, 700, 100, 40'000}}, {}};
        battle.HasWon = hasWon;
        // The loot is entered for the attacker alone. A defender reads the same 1200 of wood as
        // -1200, and since a test takes it from the front of the rewards, wood has to stay first.
        if (hasWon) battle.Loot[&attacker] = {{EnumRewardType::R_WOOD, 1200}, {EnumRewardType::R_FOOD, 800}};
        return battle;
    }
    void Fight(bool isOwnAttack, bool hasWon) {
        DevReports::Tell(Battle(isOwnAttack, hasWon));
        // Telling happens on the server; the mail is in the client's channel after these frames.
        Run(0.5);
    }
    // The health is what the monster has before the hit, and TellHunt takes the damage off. The
    // full health stays 1000 even if more is given. For gatherings only the place matters, so they
    // pass a health of 0.
    DevValue Monster(int32_t health, EnumTileType tile = EnumTileType::FieldMonster, int32_t id = 900002) {
        return {{"t", tile}, {"t1", id},       {"i", DevWorld::PointOf({560, 652})},
                {"l", 2},    {"mchp", health}, {"mmhp", 1000}};
    }
    // Describes a march that is never sent, with 300 soldiers of one kind. Hunts told with it
    // therefore report a total of 300. Its target is Bruno's city, also where the report is about
    // a monster, because the monster is passed beside it.
    DevValue March() {
        return {{"uuid", "m2"},
                {"dp", Server->Player(bruno)["world"]["point"]},
                {"tType", EnumTileType::City},
                {"hero", DevValue::List({"hero-1"})},
                {"kept", {{"soldiers", DevValue::List({DevValue{{"armyId", tanks}, {"count", 300}}})}}}};
    }

    // ---- marches by finger ----
    static void SetOut(RapidVector2Int place) {
        TapTile(place);
        Press("Attack");
        Run(1);
        Tap("RightButton");
        // Expects that no own march is out before. With one already on its way this would be true
        // at once, and the caller would count the soldiers before the new march has left.
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
    }
    static void AwaitHome() {
        // The march counts as running until it is back, so afterwards both the fight and the way
        // home are over.
        WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 0; }, 60);
        Run(0.5);
    }
    static void ReadMail(const char* channel) {
        CloseWindows();
        // The buttons that lead to the mails are pressed at home, so a test that is on the map has
        // to leave it first.
        if (!IsHome()) Leave();
        Press("More");
        Press("Mail");
        Press(channel);
        Run(1);
    }
    // Adds up one key over all kinds of troops; no kinds give 0. Tests take the sum before and
    // after an event and use the difference: 5,000 free before and 4,700 after mean that 300 have
    // set out.
    static int32_t Sum(const DevValue& troops, const char* key) {
        int32_t sum = 0;
        for (const DevValue& kind : troops) sum += kind[key].Int();
        return sum;
    }
    // Texts are searched as the windows write them, with the thousands set apart: 25000 is found
    // as 25,000.
    static std::string Grouped(int64_t number) { return NumberText(number, "N0"); }
};

// ---- each number is what the march gave ----

TEST_F(ReportTest, AHuntThatIsWonAndOneThatIsLost) {
    Enter();
    const int32_t soldiers = Sum(Player()["army"], "free");
    SetOut(monster);
    // The number sent is measured and not assumed, as the game itself fills the march. It has to
    // be read before AwaitHome, when the soldiers are free again and the difference is gone.
    const int32_t sent = soldiers - Sum(Player()["army"], "free");
    AwaitHome();
    const auto won = Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER);
    ASSERT_TRUE(won);
    const MailMonsterReportModel& hunt = *won->MonsterReports.front();
    EXPECT_EQ(hunt.DefModel->MonsterDamageHp, 600);
    EXPECT_EQ(hunt.DefModel->MonsterCurHp, 0);
    EXPECT_EQ(hunt.AttModel->Total, sent);
    EXPECT_FALSE(hunt.Rewards.empty());
    ReadMail("Monster Reports");
    Look("report-hunt-won");
    EXPECT_TRUE(Sees("Victory") && Sees("100.0%") && Sees(Grouped(sent)));

    // Giants are met by rallies; this one is too much for his.
    DevReports::TellHunt(Player(), March(), Monster(20'000, EnumTileType::LargeMonster, 901501), 600, {});
    Run(0.5);
    const auto lost = Newest<MailMonsterReportInfoModel>(CHANNELID_LARGEMONSTER);
    ASSERT_TRUE(lost);
    // Of 20,000 the hit takes 600, which leaves 19,400. Health that is left makes the hunt a
    // defeat, and as it was told without drops there are no rewards.
    EXPECT_EQ(lost->MonsterReports.front()->DefModel->MonsterCurHp, 19'400);
    EXPECT_EQ(lost->MonsterReports.front()->AttModel->Total, 300);
    EXPECT_TRUE(lost->MonsterReports.front()->Rewards.empty());
    ReadMail("Giants");
    Look("report-hunt-lost");
    EXPECT_TRUE(Sees("Defeat"));
}

TEST_F(ReportTest, AMonsterThatIsGoneIsReported) {
    const int64_t point = DevWorld::PointOf(monster);
    DevMarches::Send(Player(), {.Point = point, .Soldiers = {{107000, 100}}, .IsAtOnce = true});
    // The monster goes before any further frame runs, so the march reaches an empty place. The
    // report must come all the same, with the result None instead of a victory or a defeat, and
    // must still know what the monster was called.
    DevWorld(Player()).Remove(point);
    WaitUntil([] { return bool(Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER)); });
    const auto report = Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER)->MonsterReports.front();
    EXPECT_EQ(report->MonsterResult, EnumMailMonsterResult::None);
    EXPECT_FALSE(report->GetMonsterName().empty());
}

TEST_F(ReportTest, ACityIsScoutedAndPlunderedAndStrikesBack) {
    DevPlayer& other = Server->Player(bruno);
    const RapidVector2Int city = WorldMapSpec::LocationIdToLogicPosition(other["world"]["point"].Long());
    // Every kind gets the same number, so that the city has defenders whatever earlier data it
    // started with.
    for (DevValue& kind : other["army"]) kind["free"] = 150;
    Enter();
    TapTile(city);
    Press("Scout");
    Press("OK");  // his shield ends
    Press("Send scout");
    WaitUntil([] { return World().MarchController().GetMyRunningMarchCount() == 1; });
    AwaitHome();
    ReadMail("Battle Reports");
    Look("report-scouted-list");
    Press("Bruno");
    Run(1);
    Look("report-scout-city");
    // The scout's report has to show the sum over all kinds, as the server holds it at this
    // moment.
    EXPECT_TRUE(Sees(Grouped(Sum(other["army"], "free"))));
    PressBack();

    Enter();
    // These are copies, unlike the reference to the other player. The fight changes the server's
    // data in place, so what is compared afterwards has to be set aside before the march sets out.
    const DevValue theirs = other.Resources(), army = other["army"], own = Player()["army"];
    const int32_t beds = Sum(Player()["hospital"], "dead");
    const int64_t glory = Player().Resources()["glory"].Long();
    // Tells how much of a resource Bruno has lost since the copy was taken. It reads his stores
    // when it is called, so it must be called before his stores change again. A type other than
    // wood, stone and iron counts as food.
    const auto stolen = [&](EnumRewardType type) {
        const char* key = type == EnumRewardType::R_WOOD    ? "wood"
                          : type == EnumRewardType::R_STONE ? "stone"
                          : type == EnumRewardType::R_IRON  ? "iron"
                                                            : "food";
        return theirs[key].Long() - other.Resources()[key].Long();
    };
    const int32_t traps = Sum(other["fort"], "free");
    SetOut(city);
    const int32_t sent = Sum(own, "free") - Sum(Player()["army"], "free");
    const auto newest = [] { return Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT); };
    // The scout's report lies in the same channel. The wait works because that one is no battle
    // report and Cast gives null for it; otherwise it would end before the fight.
    WaitUntil([&] { return bool(newest()); });
    const auto won = newest();
    EXPECT_TRUE(won->IsAtk && won->IsWon());
    // Totals are copied for short names. The checks below hold each of them against the server:
    // wounded against the growth of the hospital, his survivors against his free troops.
    const MailArmyModel ours = won->Atk.ArmyTotal, his = won->Def.ArmyTotal;
    EXPECT_EQ(ours.Total, sent);
    EXPECT_EQ(ours.Hurt, Sum(Player()["hospital"], "dead") - beds);
    // Nobody of the attackers dies here, as the hospital has room for all wounded. Who isn't hurt
    // is therefore still standing.
    EXPECT_EQ(ours.Num, ours.Total - ours.Hurt);
    EXPECT_EQ(his.Total, Sum(army, "free"));
    EXPECT_EQ(his.Num, Sum(other["army"], "free"));
    EXPECT_EQ(won->Glory, Player().Resources()["glory"].Long() - glory);
    // Traps have no wounded; what is lost of them is in Dead, and it must equal what is missing in
    // his fort.
    int32_t lostTraps = 0;
    for (const MailArmyInfoModel& trap : won->DefFortLost) lostTraps += trap.Dead;
    EXPECT_GT(lostTraps, 0);
    EXPECT_EQ(lostTraps, traps - Sum(other["fort"], "free"));
    // One entry each for wood, stone, iron and food, which are also the four keys that the
    // comparison below knows.
    EXPECT_EQ(won->Rewards.size(), 4u);
    for (const Ref<MailRewardModel>& loot : won->Rewards)
        EXPECT_EQ(loot->Value, stolen(loot->Type)) << static_cast<int>(loot->Type);

    for (DevValue& kind : other["army"]) kind["free"] = 5000;  // he comes with a fifth
    AwaitHome();
    constexpr int32_t allBeds = 7'900, free = 10;  // with his boosts: FreeBeds in MarchFights.cpp
    DevValue& wounded = Player()["hospital"].At(0)["dead"];
    // Fills the hospital up to 7,890, so that 10 beds are left. If 200 lie there already, 7,690
    // are added. The whole sum goes to the first kind, since only the total matters for the beds.
    wounded += allBeds - free - Sum(Player()["hospital"], "dead");
    // Counted after the march is home and the hospital is filled: those who came back defend the
    // city too, and the wounded added above must not pass for wounded of the next fight.
    const int32_t defenders = Sum(Player()["army"], "free"), filled = Sum(Player()["hospital"], "dead");
    // Until he strikes back, the newest battle report is the one already held, so a different
    // object means that the second fight is told.
    WaitUntil([&] { return newest() != won; }, 60);
    const auto held = newest();
    EXPECT_TRUE(!held->IsAtk && held->IsWon());
    EXPECT_EQ(held->Def.ArmyTotal.Total, defenders);
    EXPECT_EQ(held->Def.ArmyTotal.Hurt, Sum(Player()["hospital"], "dead") - filled);
    // As many are hurt as there were beds, 10. All further losses count as dead, unlike in the
    // attack above.
    EXPECT_EQ(held->Def.ArmyTotal.Hurt, free);
    EXPECT_GT(held->Def.ArmyTotal.Dead, 0) << "they found no bed";
    EXPECT_EQ(held->Def.ArmyTotal.Num, Sum(Player()["army"], "free"));

    CloseWindows();
    Mails().ShowMailReadView(won);
    Run(1);
    Look("report-attack");
    EXPECT_TRUE(Sees(Grouped(ours.Hurt)) && Sees("+" + Grouped(won->Glory)));
    PressBack();
    Mails().ShowMailReadView(held);
    Run(1);
    Look("report-defended");
    Tap("mLblBattlePos");
    Arrive(SceneType::BigMap);
}

TEST_F(ReportTest, ABattleIsReadFromBothSides) {
    // Set before the fight, because the report takes the players' bonuses when it is told.
    Player()["effect"]["1011"] = 10;
    Fight(true, true);
    const auto report = Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT);
    ASSERT_TRUE(report);
    EXPECT_TRUE(report->IsAtk && report->IsWon() && !report->IsBigLoss);
    EXPECT_EQ(report->KillNum, 100);
    // The rows of a side must add up to its total, and the total must split into standing, wounded
    // and dead without a rest.
    for (const MailBattleSide* side : {&report->Atk, &report->Def}) {
        int32_t kills = 0;
        for (const MailArmyInfoModel& army : side->Report) kills += army.Kill;
        EXPECT_EQ(kills, side->ArmyTotal.Kill);
        EXPECT_EQ(side->ArmyTotal.Total, side->ArmyTotal.Num + side->ArmyTotal.Hurt + side->ArmyTotal.Dead);
    }
    // A kill here means a soldier put out of the fight: the defender's wounded are the attacker's
    // kills, 100 on both sides of the check.
    EXPECT_EQ(report->Def.ArmyTotal.Hurt, report->Atk.ArmyTotal.Kill);

    Press("More");
    Press("Mail");
    Press("Battle Reports");
    Look("report-list");
    Press("Beaten: 100");
    Run(1);
    Look("report-battle");
    // The wood from the loot in Battle, further down in the window.
    ScrollTo("1,200");
    ScrollTo("Vehicle attack");
    Look("report-battle-end");
    Tap("mSprMenuIcon", "Info");
    Look("report-details");
    CloseWindows();

    Fight(false, true);
    const auto lost = Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT);
    EXPECT_FALSE(lost->IsAtk || lost->IsWon());
    // Now the 1,200 of wood are Bruno's loot, so the player's own report shows them as a loss with
    // a minus sign.
    EXPECT_EQ(lost->Rewards.front()->Value, -1200);
    Mails().ShowMailReadView(lost);
    Run(1);
    Look("report-defence");
}

TEST_F(ReportTest, ItTellsOfThePlane) {
    DevReports::Battle battle = Battle(true, true);
    // The assignment gives back the entry in the battle's map, so flown refers to the battle's
    // plane and not to the player's, and is valid as long as the battle is.
    const DevValue& flown = battle.Attackers.Planes[&Player()] = Player()["airPlanes"].Get("id", 0);
    DevReports::Tell(battle);
    Run(0.5);
    const auto report = Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT);
    const Ref<MailPlayerInfo> own = report->Atk.UserList.GetMailPlayerInfo(Player().GameUid);
    // Both are asserted, as a report can have a player without a plane, and the lines below would
    // follow a null.
    ASSERT_TRUE(own && own->AirplaneInfo);
    // The plane has the id 0, so 0 must not be taken for "no plane" anywhere on the way.
    EXPECT_EQ(own->AirplaneInfo->Config.ID, 0);
    EXPECT_EQ(own->AirplaneInfo->SyncInfo.Level.Value(), flown["level"].Int());
    EXPECT_FALSE(own->AirplaneInfo->ListScienceSkill.Value().empty());
}

TEST_F(ReportTest, APlayerOfARallyIsChosenAndCompared) {
    DevReports::Battle battle = Battle(true, true);
    DevPlayer& ally = Server->Player(carla);
    // Each troop names its owner. This one makes Carla a second player on the attacker's side,
    // without which there would be nobody to choose.
    battle.Attackers.Troops.push_back({&ally, 107200, 400, 20, 30'000});
    DevReports::Tell(battle);
    Run(0.5);
    Mails().ShowMailReadView(Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT));
    Run(1);
    ScrollTo("Player against player");
    ScrollTo("Tap a head");
    Tap("Players/mLeft/Top/mNodeHead");
    Look("report-choose");
    Press("Carla");
    Press("OK");
    Run(0.5);
    EXPECT_TRUE(Sees("Carla"));
    // The observer belongs to the controller and is shared by all reports. A window has to ignore
    // a choice that isn't among its own players, so Carla stays chosen.
    Mails().DataController.MailBattleReportPlayerChooseAtkObserver.OnNext("one of another report");
    EXPECT_TRUE(Sees("Carla"));
    Look("report-compared");
}

TEST_F(ReportTest, AnotherPlayersReportIsReadFromHisSide) {
    DevReports::Tell(Battle(true, true));
    // Each side of a fight keeps a mail of its own. The last one Bruno has kept is the one just
    // told, so nothing else may be told to him before this line.
    const std::string uid = (*std::prev(Server->Player(bruno).Kept["mails"].end()))["uid"].Text();
    Mails().DataController.ViewOtherPlayerMailReport(bruno, uid, MAIL_BATTLE_REPORT);
    Run(1.5);
    EXPECT_TRUE(Sees("Defence broken"));
    // A report of someone else can be read but not kept, so its window has no such button.
    EXPECT_FALSE(Sees("Keep"));

    // The scout comes first and the scouted player second. Here Bruno scouts the player, and his
    // mail is the one with the defenders in it.
    DevReports::TellScouting(Server->Player(bruno), Player(), March(), {});
    const std::string scouting = (*std::prev(Server->Player(bruno).Kept["mails"].end()))["uid"].Text();
    Mails().DataController.ViewOtherPlayerMailReport(bruno, scouting, MAIL_DETECT_REPORT);
    Run(1.5);
    EXPECT_TRUE(Sees("Defenders"));
    EXPECT_FALSE(Sees("Keep") || Sees("Delete"));
    CloseWindows();

    // The key is the uuid that Battle gives to its march, and not the uid of a mail.
    Mails().DataController.SendAllianceFightBulletinDetailCommand("m1");  // from his alliance's list of fights
    Run(1.5);
    EXPECT_TRUE(Sees("Attack won"));
    EXPECT_FALSE(Sees("1970-")) << "its time is missing";
}

TEST_F(ReportTest, ItIsReadBeforeItOpens) {
    DevReports::Tell(Battle(true, true));
    DevReports::Battle forFlag = Battle(true, true);
    // Only the kind of target differs, and it alone sends this report to the channel of the
    // nation's war.
    forFlag.March["tType"] = EnumTileType::NATIONAL_WAR_FLAG;
    DevReports::Tell(forFlag);
    // The login replaces the pushed reports by what the server lists, so opening one has to fetch
    // its contents first. That is why the loop gives each window more time.
    Relogin();
    for (const EnumMailChannelID channel : {CHANNELID_FIGHT, CHANNELID_NATION_WAR}) {
        Mails().ShowMailReadView(Newest<MailInfoModel>(channel));
        Run(1.5);
        EXPECT_TRUE(Sees("Attack won") && Sees("Keep")) << "it is his own";
        CloseWindows();
    }
}

TEST_F(ReportTest, HuntsAndGatheringsGrowOneMailEach) {
    // The server may have left hunts unread at the start, so the checks count from here.
    const int32_t unread = Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER);
    const DevValue drops{{"goods", Player().Give({DevReward::Goods(200201, 2)})}, {"exp", 120}};
    for (int32_t i = 0; i < 30; ++i) DevReports::TellHunt(Player(), March(), Monster(400), 400, drops);
    for (int32_t i = 0; i < 3; ++i)
        DevReports::TellGathering(Player(), March(), Monster(0), {{EnumRewardType::R_FOOD, 1000 + i}}, {});
    Run(1);
    // Unread hunts are counted singly although they share one mail: 30 more for 30 hunts, while
    // the mail's list grows to 30 entries.
    EXPECT_EQ(Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER), unread + 30);
    EXPECT_EQ(Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER)->MonsterReports.size(), 30u);
    EXPECT_EQ(Newest<MailResourceCollectionInfoModel>(CHANNELID_RESOURCE)->Collects.size(), 3u);

    // The mail is kept before the fourth gathering arrives. After the login below, the mark must
    // still be there on the mail that has taken it in.
    Mails().DataController.SendMailSaveCommand(Newest<MailInfoModel>(CHANNELID_RESOURCE));
    Run(0.5);
    DevReports::TellGathering(Player(), March().With({{"plane_id", 0}}), Monster(0), {{EnumRewardType::R_FOOD, 1003}},
                              {});

    const DevValue hunt{{"uid", "hunt"}, {"type", MAIL_ATTACK_MONSTER}, {"createTime", Player().Now()}};
    const DevValue next = hunt.With({{"createTime", Player().Now() + 1000}});
    // Sends the same hunt twice and then one with the same uid but a later time. The repetition is
    // dropped and the later one is new, so 30 hunts become 32 and not 33.
    for (const DevValue& each : {hunt, hunt, next})
        Player().Push("push.mail", hunt.With({{"monster", DevValue::List({each})}}));
    Run(1);
    EXPECT_EQ(Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER), unread + 32);
    EXPECT_EQ(Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER)->MonsterReports.size(), 32u);

    Relogin();
    // The front entry is the newest gathering, the one told with a plane, and only that one has
    // parts of a plane to show.
    EXPECT_EQ(Newest<MailInfoModel>(CHANNELID_RESOURCE)->Save, 1) << "he keeps it with what has come since";
    EXPECT_EQ(
        Newest<MailResourceCollectionInfoModel>(CHANNELID_RESOURCE)->Collects.front()->AttAirforceEquipsAttachs.size(),
        2u);
    const auto held = [] { return Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER)->MonsterReports.size(); };
    // A login brings the newest 20 of the 32; the others come when the list is pulled.
    EXPECT_EQ(held(), 20u);
    Press("More");
    Press("Mail");
    Press("Monster Reports");
    Run(1);
    Look("report-monsters");
    // Opening the channel reads all hunts at once, including those not loaded yet.
    EXPECT_EQ(Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER), 0);
    // The next request for more is refused. The second pull below has to work all the same, so a
    // refusal must end the waiting for an answer. It adds 10 to the 20.
    Server->Answer("mail.get.batch", {.errorCode = "mail_error_collected"});
    ScrollTo("Pull for more");
    Drag(Part(0.5f, 0.3f), {0, 300});
    Press("OK");  // of the refusal
    Drag(Part(0.5f, 0.3f), {0, 300});
    Run(1);
    EXPECT_EQ(held(), 30u);
    Tap("mSprMenuIcon", "Delete");
    // The question gives the number of hunts that are loaded, not the one mail that holds them.
    EXPECT_TRUE(Sees("Delete 30 mails?"));
    Press("OK");
    Run(1);
    EXPECT_FALSE(Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER));

    DevReports::TellHunt(Player(), March(), Monster(400), 400, drops);  // the first of its channel
    Run(0.5);
    EXPECT_EQ(Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER), 1);
    // Opens the window without the list of mails, which must mark the hunt as read just as well.
    MailMonsterReportView::Open(Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER));
    Run(1);
    EXPECT_EQ(Mails().DataProvider.MailCount.GetUnReadCount(CHANNELID_MONSTER), 0);
    PressBack();
    Press("Gathering Reports");
    Run(1);
    Look("report-gatherings");
}

TEST_F(ReportTest, ALostLineLeavesWhatHeHasRead) {
    DevReports::Tell(Battle(true, false));
    DevReports::TellHunt(Player(), March(), Monster(400), 400, {});
    Run(0.5);
    const auto battle = Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT);
    const auto hunts = Newest<MailMonsterReportInfoModel>(CHANNELID_MONSTER);
    Server->Drop("unknown");
    Run(1);
    // Told while the line is down or just coming back, so it reaches the player through the new
    // connection and not as a usual push.
    DevReports::TellHunt(Player(), March(), Monster(400), 400, {});
    Run(5);
    // The same object, not merely an equal one. Open windows hold these models, so a new
    // connection must go on with them instead of making others.
    EXPECT_EQ(Newest<MailBattleReportInfoModel>(CHANNELID_FIGHT), battle);
    EXPECT_EQ(Mails().DataProvider.GetMailsByChannelID(CHANNELID_MONSTER).size(), 1u);
    EXPECT_EQ(hunts->MonsterReports.size(), 2u) << "an open window shows them, too";

    std::vector<DevValue> mails;
    for (const char* uid : {"m3", "m4"})
        mails.push_back(
            {{"uid", uid}, {"type", MAIL_ATTACK_MONSTER}, {"monster", DevValue::List({DevValue{{"uid", uid}}})}});
    // Two mails with one hunt each go into the mail that is there already: 2 and 2 make 4.
    Mails().DataProvider.ParseFrom(DevValue{{"mails", DevValue::List(mails)}}.ToObject(), /*isReadContent=*/false);
    EXPECT_EQ(hunts->MonsterReports.size(), 4u) << "a server may send several mails";
}

TEST_F(ReportTest, ScoutsTellWhatTheySee) {
    DevPlayer& target = Server->Player(bruno);
    for (DevValue& kind : target["army"]) kind["free"] = 1234;
    // The one who scouts gets a report of what he has seen.
    DevReports::TellScouting(Player(), target, March(), {});
    Run(0.5);
    Mails().ShowMailReadView(Newest<MailInfoModel>(CHANNELID_FIGHT));
    Run(1);
    Look("report-scout");
    EXPECT_TRUE(Sees("Defenders"));
    CloseWindows();

    // With the roles changed the player is the one scouted. He gets another type of mail in the
    // same channel, which tells him only of the visit.
    DevReports::TellScouting(target, Player(), March(), {});
    Run(0.5);
    Mails().ShowMailReadView(Newest<MailDetectedReportInfoModel>(CHANNELID_FIGHT));
    Run(1);
    EXPECT_TRUE(Sees("has scouted your city"));
    Look("report-scouted");
    Tap("mNodePosBG");
    Arrive(SceneType::BigMap);
}

TEST_F(ReportTest, AFortressIsReportedAlsoWithoutGuards) {
    const int64_t fortress = DevWorld::PointOf({634, 643});  // of the Iron Legion
    DevMarches::Send(Player(), {.Point = fortress, .Method = EnumMarchMethodType::MethodScout, .IsAtOnce = true});
    Run(2);
    const auto report = Newest<MailDetectReportInfoModel>(CHANNELID_FIGHT);
    ASSERT_TRUE(report);
    EXPECT_EQ(report->PointId, fortress);
    Mails().ShowMailReadView(report);
    Run(1);
    // The window keeps its section of defenders even if nobody stands guard, and it names the
    // fortress instead of a player.
    EXPECT_TRUE(Sees("Fortress 1") && Sees("Defenders"));
    Look("report-scout-fortress");
}

TEST_F(ReportTest, AShieldThatIsRaisedMeanwhileHidesACity) {
    DevPlayer& target = Server->Player(bruno);
    DevMarches::Send(
        Player(),
        {.Point = target["world"]["point"].Long(), .Method = EnumMarchMethodType::MethodScout, .IsAtOnce = true});
    constexpr int32_t shield = GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1;
    // Raised after the scout has been sent and before he arrives, for that is the case in
    // question. The state holds the time at which the effect ends, under the effect's number as a
    // text.
    target["effectState"][std::to_string(shield)] = target.Now() + 600'000;
    WaitUntil([] { return bool(Newest<MailDetectReportInfoModel>(CHANNELID_FIGHT)); });
    Mails().ShowMailReadView(Newest<MailDetectReportInfoModel>(CHANNELID_FIGHT));
    Run(1);
    EXPECT_TRUE(Sees("Scouting failed") && Sees("This place is shielded"));
    EXPECT_FALSE(Sees("Defenders"));
}

TEST_F(ReportTest, TheReaderDecidesTheSide) {
    // The cases below hold pointers into this text, so it has to live as long as they do.
    const std::string own = Me().Uid, name = Me().Name.Value();
    // The least that a report needs here. Without the last key a defeat would count as a big loss,
    // so it is given and taken out again where that is tested.
    const auto report = [](const char* attacker, const char* defender, const char* winner) {
        return DevValue{{"atkUser", {{"uid", attacker}, {"name", "A"}}},
                        {"defUser", {{"uid", defender}, {"name", "B"}}},
                        {"winner", winner},
                        {"battleType", EnumMailBattleType::CITY},
                        {"atkReport", DevValue::List()},
                        {"defGen", 1}};
    };
    struct Case {
        const char *attacker, *defender, *winner, *sharer;
        bool isAtk;
        EnumMailBattleResult result;
    };
    using enum EnumMailBattleResult;
    // The side is that of the sharer, if there is one, and otherwise of the reader. In the last
    // case 2 beats 3 and 3 shares it, which reads as a lost defence. An empty winner is a draw.
    // The first entry names its type because the type of the whole list is deduced from it.
    for (const Case& each : {Case{own.c_str(), "2", own.c_str(), "", true, WIN},
                             {"2", own.c_str(), "2", "", false, LOOSE},
                             {"2", own.c_str(), "", "", false, DRAW},
                             {"2", "3", "2", "2", true, WIN},
                             {"2", "3", "2", "3", false, LOOSE}}) {
        const auto read = Read(report(each.attacker, each.defender, each.winner), MAIL_BATTLE_REPORT, each.sharer);
        EXPECT_EQ(read->IsAtk, each.isAtk) << each.attacker << each.sharer;
        EXPECT_EQ(read->ReportState, each.result) << each.attacker << each.sharer;
    }
    DevValue helped = report("2", "3", "2");
    // The helper has a different uid but the reader's name, and the name is enough to put the
    // reader on the attacker's side.
    helped["atkHelpReport"] = DevValue::List({DevValue{{"uid", "9"}, {"name", name}}});
    EXPECT_TRUE(Read(helped)->IsAtk);

    DevValue lost = report(own.c_str(), "2", "2");
    lost.Remove("defGen");
    EXPECT_TRUE(Read(lost)->IsBigLoss);
    EXPECT_TRUE(Read(lost)->CellDesc.starts_with("All of your troops"));

    DevValue throne = report("2", own.c_str(), "2").With({{"pointType", EnumTileType::Throne}, {"serverId", 999}});
    EXPECT_EQ(Read(throne)->CellTitle, "The throne is lost");

    // The parts between the bars are filled into a text: the second becomes the place 4:600 and
    // the third the level.
    EXPECT_TRUE(Read({{"contents", "119409|2457604|5|774100|Bob"}})
                    ->Contents.starts_with("Your super weapon at 4:600 (Level5 "));

    // For visitors the uid is the id of a monster. The name comes from the tables by that id, and
    // the "B" in the data is not shown.
    const DevValue visitors = report(own.c_str(), "903003", own.c_str());
    const auto beaten = Read(visitors.With({{"battleType", EnumMailBattleType::NPC_COMING}}));
    EXPECT_EQ(beaten->CellTitle, "The marshal is beaten");
    EXPECT_TRUE(beaten->CellDesc.ends_with("Storm Marshal")) << beaten->CellDesc;
    EXPECT_EQ(beaten->NameOf(beaten->Def), "Storm Marshal");
    // A raider's name can be a number, which stands for a text. The title must show that text and
    // not the digits.
    const DevValue raid = report("2", own.c_str(), "2").With({{"atkUser", {{"uid", "2"}, {"name", "164308"}}}});
    EXPECT_TRUE(Read(raid)->Title.starts_with("Unknown attacker vs"));
    MailBattleReportView::Open(beaten);
    Run(0.5);
    ScrollTo("Storm Marshal");
    Tap("Leaders/mRight/Top/mNodeHead");
    EXPECT_TRUE(Sees("Storm Marshal")) << "he has no page that could open";
    CloseWindows();

    // A player's name isn't looked up as a text, which would be an error.
    const auto smash = Read(report("2", own.c_str(), "2"), MAIL_BIG_SMASH);
    EXPECT_EQ(MailBattleReportDetailView::EntriesOf(*smash).front().Name, "B");

    // What was pushed comes again when it is read.
    const auto twice = Read(report(own.c_str(), "2", "").With({{"sand_coin", 5}}));
    // The same coins a second time must not become a second reward.
    twice->ParseFrom(DevValue{{"sand_coin", 5}}.ToObject());
    EXPECT_EQ(twice->Rewards.size(), 1u);
    // The kinds come in the wrong order and are shown by id, 107000 before 107100. The second pass
    // makes sure that this still holds when the same keys are parsed again.
    const DevValue troops{{"atkReport", DevValue::List({DevValue{{"armId", 107100}}, DevValue{{"armId", 107000}}})}};
    for (int32_t i = 0; i < 2; ++i) {
        twice->ParseFrom(troops.ToObject());
        EXPECT_EQ(MailBattleReportDetailView::EntriesOf(*twice).front().ArmyInfos.front().ArmId, 107000);
    }
}

TEST_F(ReportTest, BonusesAreComparedAsTheirSidesHaveThem) {
    const auto report = Make<MailBattleReportInfoModel>();
    report->Def.ArmyTotal.Total = 900;
    const GameEffect vehicles = GameEffect::FOOT_ARMY_ATK_ADD1, commandos = GameEffect::RIDE_ARMY_ATK_ADD1;
    const EffectValues left{{vehicles, 5}, {commandos, 7}}, right{{vehicles, 5}};
    const ComparedRows rows = CompareEffects(EnumMailEffectType::SCIENCE, &left, &right, *report);
    ASSERT_EQ(rows.size(), 2u);
    // Joined to check both sides in one line. A bonus of 5 is written as +5.0%, and equal ones put
    // nobody ahead.
    EXPECT_EQ(rows[0].Left + rows[0].Right, "+5.0%+5.0%");
    EXPECT_EQ(rows[0].Ahead, EnumAhead::None);
    // Only the left side has the second bonus, so the right shows a dash and falls behind.
    EXPECT_EQ(rows[1].Right, "-");
    EXPECT_EQ(rows[1].Ahead, EnumAhead::Left);
    // A side can have no bonuses at all, which is passed as null. Two such sides give no rows.
    EXPECT_TRUE(CompareEffects(EnumMailEffectType::SCIENCE, nullptr, nullptr, *report).empty());

    const SkillEffects ours{{SkillAddType::Type_Aid, 10}}, theirs{{SkillAddType::Type_Aid, 10}};
    EXPECT_EQ(CompareSkills(&ours, &theirs).at(0).Ahead, EnumAhead::None);
    // The rows are the union of both lists: 830101, 830103 and 830104, with the shared one counted
    // once.
    EXPECT_EQ(CompareTraining({830101, 830103}, {830103, 830104}).size(), 3u);
}

TEST_F(ReportTest, EachMonsterHasAName) {
    using Tile = EnumTileType;
    // The kind of tile decides where a name is looked up, so the same id can need another table
    // for another tile. Each is hit for 100 of 400, which is enough for a report.
    for (const auto& [tile, id] : {std::pair(Tile::FieldMonster, 900002),
                                   {Tile::LargeMonster, 901501},
                                   {Tile::WorldBoss, 902001},
                                   {Tile::ElfGiftWorldType, 900162},
                                   {Tile::ElfGiftWorldType, 900001},  // not in the thieves' table
                                   {Tile::ChristmasBoss, 903001},
                                   {Tile::AlienDefendWall, 1},
                                   {Tile::AlienDefendCenter, 5}})
        DevReports::TellHunt(Player(), March(), Monster(400, tile, id), 100, {});
    Run(1);
    size_t count = 0;
    for (const auto channel :
         {CHANNELID_MONSTER, CHANNELID_LARGEMONSTER, CHANNELID_WORLD_BOSS, CHANNELID_CHRISTMAS_THIEF}) {
        const auto mail = Newest<MailMonsterReportInfoModel>(channel);
        ASSERT_TRUE(mail);
        for (const Ref<MailMonsterReportModel>& report : mail->MonsterReports) {
            EXPECT_FALSE(report->GetMonsterName().empty()) << report->DefModel->Id;
            ++count;
        }
    }
    // Makes sure that all eight have arrived in one of the four channels; a report that went
    // elsewhere would otherwise go unnoticed. More are allowed, as the server may have had some
    // before.
    EXPECT_GE(count, 8u);
}

TEST_F(ReportTest, MonstersAreJudgedByTheirKinds) {
    struct Case {
        EnumMailType type;
        DevValue keys;
        EnumMailMonsterResult result;
    };
    using enum EnumMailMonsterResult;
    // The same keys mean different things by type: a first kill is a plain victory over a field
    // monster, FirstKil over a giant and End for a thief. Health left is a failure for both
    // monsters. A stat of 0 outweighs the first kill and gives None.
    for (const Case& each : {Case{MAIL_ATTACK_MONSTER, {{"def", {{"mchp", 5}}}}, Failed},
                             {MAIL_ATTACK_MONSTER, {{"firstKill", 1}}, Victory},
                             {MAIL_LARGE_MONSTER_ATTACK, {{"def", {{"mchp", 5}}}}, Failed},
                             {MAIL_LARGE_MONSTER_ATTACK, {{"def", {{"mchp", 0}}}}, Victory},
                             {MAIL_LARGE_MONSTER_ATTACK, {{"firstKill", 1}}, FirstKil},
                             {MAIL_THIEF, {{"firstKill", 1}}, End},
                             {MAIL_ATTACK_MONSTER, {{"stat", 0}, {"firstKill", 1}}, EnumMailMonsterResult::None}}) {
        const auto report = Make<MailMonsterReportModel>();
        report->ParseFrom(each.keys.With({{"type", each.type}}).ToObject());
        EXPECT_EQ(report->MonsterResult, each.result) << static_cast<int>(each.type) << each.keys.ToJson();
    }
}

// Sections that the game hides for now, and windows of events that don't run.
TEST_F(ReportTest, Gallery) {
    ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
    // The argument goes into switches that hide, so false shows the sections and true hides them.
    const auto showAll = [&](bool hides) {
        switches.TowerDefence_HideHeroSwitch = switches.TowerDefence_HideAirforceSwitch =
            switches.TowerDefence_HideRobotSwitch = hides;
    };
    const DevValue hero{{"id", "208602024"}, {"rank", 2}};
    // Makes a new report with each call, so the three rounds of the arena don't share a model. It
    // is read as shared by player 1, who is the attacker and the winner.
    const auto match = [&] {
        DevValue side{
            {"side", 1},
            {"users",
             DevValue::List({DevValue{{"uid", "1"},
                                      {"name", "Ann"},
                                      {"hero", DevValue::List({hero})},
                                      {"skill", {{std::to_string(Skill_BaseConfig::DataList().front().Id), 12}}},
                                      {"c2", {{"1011", 8}}},
                                      {"p_d", {{"p_i", {{"id", 1}}}}}}})}};
        return Read({{"atkUser", {{"uid", "1"}, {"name", "Ann"}, {"alliance", "OAK"}}},
                     {"defUser", {{"uid", "2"}, {"name", "Ben"}}},
                     {"atkReport", DevValue::List()},
                     {"defReport", DevValue::List()},
                     {"winner", "1"},
                     {"ckfWarInfo", {{"score", 900}, {"winNum", 3}, {"addScore", 30}}},
                     {"r_defencePrisonerHerolist", DevValue::List({hero})},
                     {"detail", DevValue::List({side})}},
                    MAIL_WORLD_ARENA_BATTLE, "1");
    };
    const auto festive = Make<MailMonsterReportInfoModel>();
    // Puts the reports into the mail directly, as no server tells of these events here. All have
    // the same time.
    const auto add = [&](EnumMailType type, const DevValue& keys) {
        festive->AddSpecMailToList(keys.With({{"type", type}, {"createTime", int64_t{60000}}}).ToObject());
    };
    add(MAIL_SMILE_BATTLE, {{"smile_damage", 1200}, {"smile_armynum", 30}, {"def", {{"id", "1"}}}});
    add(MAIL_WEATHER, {{"def", {{"t", EnumTileType::WEATHER_RAINDROP}, {"mchp", 3}, {"mmhp", 10}}}});
    add(MAIL_NEW_YEAR_WISH_BOX, {{"def", {{"mchp", 3}}}});
    add(MAIL_ATTACK_MONSTER, {{"stat", 1}, {"def", {{"id", "900001"}}}});
    add(MAIL_NEW_WORLD_BOSS, {{"level", 12}, {"def", {{"id", "902001"}, {"mchp", 700}, {"mmhp", 1000}, {"dead", 50}}}});

    showAll(false);
    // Each entry has the name of its picture, the way to open the window and a text that must be
    // seen in it.
    Gallery({
        {"report-arena",
         [&] {
             MailBattleReportView::OpenWorldArena({{0, match()}, {1, match()}, {2, match()}}, 980, 35, false, true);
         },
         "980"},
        {"report-festive", [&] { MailMonsterReportView::OpenSmileTreasure(festive); }, "Smiley"},
        {"report-help",
         [&] {
             DevReports::TellHelp(Server->Player(bruno), Player(), {{EnumRewardType::R_FOOD, 25000}});
             // The mail has to arrive before it can be looked up, here in the alliance's channel
             // and not in that of the fights.
             Run(0.5);
             Mails().ShowMailReadView(Newest<MailInfoModel>(CHANNELID_ALLIANCE));
         },
         "+ 25,000"},
        {"report-occupied",
         [&] {
             DevReports::TellOccupation(Player(), March(), &Server->Player(bruno));
             Run(0.5);
             Mails().ShowMailReadView(Newest<MailInfoModel>(CHANNELID_FIGHT));
         },
         "Bruno"},
    });
    // Hides the sections again, so that the changed switches don't reach beyond this test.
    showAll(true);
}

}  // namespace
