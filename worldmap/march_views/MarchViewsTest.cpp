/*
 * Plays the march screens against a scripted dev server: a test pushes messages or sets replies,
 * taps through the UI by node name or visible text, then checks what the player sees or which
 * command went out. The static builders give complete default payloads, and a test merges in just
 * the fields it cares about. Their times count from the world clock at the moment of the call, so
 * a payload ages while the test runs. The test of a rally's row is the exception: it builds models
 * itself and calls WarSides without a screen.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/march_views/MarchArmyInfoNewView.h"
#include "worldmap/march_views/wars/AllianceMassTeamView.h"
#include "worldmap/march_views/wars/WarSides.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

class MarchViewsTest : public MapTest {
protected:
    // The first tile must be a city that can be scouted, and also serves as the camp from which
    // enemies come. The second must be a target that can be rallied against.
    static constexpr RapidVector2Int carla{575, 664}, giant{560, 652};

    void SetUp() override {
        MapTest::SetUp();
        ItemSwitchModel& switches = Tuning().Switch.ItemSwitch;
        // SeenCardsOf gives no cards while the hero switch is set, so tests that look for heroes
        // need it cleared.
        switches.TowerDefence_HideHeroSwitch = switches.TowerDefence_HideAirforceSwitch = false;
    }

    // Payload times are in milliseconds. The seconds are widened before the multiplication, as a
    // present-day timestamp times 1000 does not fit into 32 bits. Negative values lie in the past:
    // In(-200) began 200 s ago.
    static int64_t In(int32_t seconds) { return (int64_t{TimeHelper::GetWorldTimestampInSec()} + seconds) * 1000; }

    // The handler keeps its own copy of the reply, because the request comes after the caller's
    // temporary is gone. A test may call this again for the same command to change the answer.
    void Reply(const std::string& command, const DevValue& reply) {
        Server->Handle(command, [reply](DevPlayer&, const SFSObject&) { return reply; });
    }

    // The total of 12400 is 12345 + 55 and leaves out the one soldier of kind "7". The hero "abc"
    // is there to be skipped: CardsOf drops a specId that is not a number.
    static DevValue Troop(const std::string& uid, const std::string& name) {
        const auto soldiers = [](const char* id, int32_t count) { return DevValue{{"armyId", id}, {"count", count}}; };
        return {{"uuid", "m" + uid},
                {"uid", uid},
                {"name", name},
                {"level", 12},
                {"totalTroops", 12400},
                {"soldiers", DevValue::List({soldiers("107000", 12345), soldiers("107001", 55), soldiers("7", 1)})},
                {"heroes", DevValue::List({DevValue{{"specId", "2001"}, {"level", 9}, {"star", 2}, {"rank", 1}},
                                           DevValue{{"specId", "abc"}}})}};
    }

    // Pushes a march of the player's own that is 200 s into a way of 600 s. Fields in `more`
    // replace the defaults, and a second push with the same uuid changes that march instead of
    // adding one.
    void March(const std::string& uuid, const DevValue& more = {}) {
        Push("push.world.march", DevValue{{"uuid", uuid},
                                          {"ouid", Me().Uid},
                                          {"oType", 0},
                                          {"mType", 6},
                                          {"sType", 0},
                                          {"tType", 9},
                                          {"sp", DevWorld::PointOf(home)},
                                          {"dp", DevWorld::PointOf({563, 640})},
                                          {"st", In(-200)},
                                          {"et", In(400)},
                                          {"mt", 600'000}}
                                     .Merge(more));
    }

    // `seconds` is the time until arrival, of which the last 120 s are marching. In these tests
    // type 0 is an attack, 1 a scout and 4 a rally. Merging an arrivalTime of 0 over it withdraws
    // the report. The uuid given here replaces the one that Troop derives from the uid.
    static DevValue Enemy(const std::string& uuid, int32_t type, int32_t seconds) {
        return Troop("200002", "Ada")
            .Merge({{"uuid", uuid},
                    {"type", type},
                    {"defType", 1},
                    {"abbr", "OAK"},
                    {"xy", DevWorld::PointOf(carla)},
                    {"arrivalTime", In(seconds)},
                    {"marchTime", 120'000},
                    {"createTime", In(0)}});
    }

    // A rally that gathers for 240 s more and arrives 60 s after that. It is full, with 24800 of
    // 24800 soldiers, so nobody else can join unless a test changes the numbers.
    static DevValue Rally(const std::string& leader, const std::string& name, const std::vector<DevValue>& members) {
        return {{"teamId", "t" + leader},
                {"mySide", 1},
                {"attackUid", leader},
                {"attackName", name},
                {"attackId", DevWorld::PointOf(home)},
                {"targetType", 35},
                {"bossId", "901501"},
                {"targetId", DevWorld::PointOf(giant)},
                {"createTime", In(-60)},
                {"waitTime", In(240)},
                {"marchTime", In(300)},
                {"currSoldiers", 24800},
                {"maxSoldiers", 24800},
                {"member", DevValue::List(members)}};
    }
};

TEST_F(MarchViewsTest, MoreThanTwoMarchesAreFolded) {
    Enter();
    EXPECT_FALSE(SeesNode("marchqueuelist/More"));
    // Two rows stay visible, so the third march is the "1 More".
    for (const char* uuid : {"a", "b", "c"}) March(uuid);
    Run(1);
    Look("march-queue");
    Press("1 More");
    Look("march-queue-open");
    EXPECT_TRUE(Sees("Show fewer"));
    // Two marches are left, which need no folding, so the fold control must go even though the
    // list was open.
    Push("push.world.march.del", {{"uuid", "b"}});
    EXPECT_FALSE(Sees("Show fewer"));
}

TEST_F(MarchViewsTest, ARowLeadsToItsTroopAndThatToItsArmy) {
    Enter();
    March("a");
    // The reply must be in place before the tap, which leads to the request for the troop.
    Reply("world.get.march", Troop(Me().Uid, "Commander").Merge({{"plane_id", 1}}));
    Tap("marchqueuecell");
    Run(1);
    Look("march-hud");
    EXPECT_TRUE(Sees("To 563:640") && Sees("Recall"));
    // The same march on its way back: state 2, with start and end swapped. The target shown is now
    // his home, and a returning march cannot be recalled.
    March("a", {{"sType", 2}, {"sp", DevWorld::PointOf({563, 640})}, {"dp", DevWorld::PointOf(home)}});
    Run(1.5);
    EXPECT_TRUE(Sees("To 563:655") && !Sees("Recall"));
    Press("Troops");
    Look("march-army");
    EXPECT_EQ(Sent("world.get.march").GetUtfString("uuid"), "a");
    EXPECT_TRUE(Sees("12345"));
}

TEST_F(MarchViewsTest, AGatherersCountRisesToHisLoad) {
    Enter();
    March("a", {{"mType", 0}, {"sType", 1}, {"tType", 3}, {"dp", DevWorld::PointOf(field)}});
    // The view computes its figures from these details, so they are set before it opens. The basic
    // speed is 1.5 × 3600 = 5400/h and the bonus (2 - 1.5) × 3600 = 1800/h. After 1000 s, 2 × 1000
    // = 2000 are gathered, below the load of 2500. The check for "2,00" allows for a few seconds
    // more.
    const auto detail = At<ResourceTileModel>(field)->ResourceTileDetailModel = Make<ResourceTileDetailModel>();
    detail->Tq = 40000, detail->TroopMax = 2500, detail->StartTime = In(-1000);
    detail->DigSpeed = 2, detail->SpdBasic = 1.5;
    Reply("world.get.march", Troop(Me().Uid, "Commander"));
    World().ShowMarchArmyInfoView(World().MarchController().GetMarchByUuid("a"));
    Run(0.5);
    Look("march-gathering");
    EXPECT_TRUE(Sees("5400/h") && Sees("+1800/h") && Sees("2,00"));
    // With this load the count has to stop: after some 1004 s the speed alone would give 2008 or
    // more.
    detail->TroopMax = 2004;
    Run(4);
    EXPECT_TRUE(Sees("2,004"));
}

TEST_F(MarchViewsTest, AScoutNeedsHisFood) {
    Enter();
    // The time is in milliseconds, so 65000 is shown as 00:01:05. The cost is more food than he
    // has.
    Reply("world.scout.detail", {{"scoutTime", 65000}, {"scoutCost", INT32_MAX}});
    TapTile(carla);
    Press("Scout");
    Press("OK");  // his shield ends
    Look("scout");
    EXPECT_TRUE(Sees("00:01:05"));
    Press("Send scout");
    // The refusal is only a toast. The alert stays open, hence its button is still seen, and no
    // march is sent.
    EXPECT_TRUE(Sees("enough food") && Sees("Send scout"));
    EXPECT_FALSE(Sent("world.march"));

    // Now he can pay. The costs are asked for anew each time the alert opens, so the tile is
    // tapped again.
    Reply("world.scout.detail", {{"scoutTime", 65000}, {"scoutCost", 1200}});
    TapTile(carla);
    Press("Scout");
    Press("OK");
    Press("Send scout");
    // The checks before sending may ask one more question. Any alert still open here is such a
    // question, and the scout leaves only once it is answered.
    if (TopAlertBody()) Press("OK");  // the scout's alert has gone
    Run(1);
    EXPECT_EQ(World().MarchController().GetMyMarchQueneEntryList(EnumMarchMethodType::MethodScout).size(), 1u);
}

TEST_F(MarchViewsTest, AnAttackStaysListedWhenAnotherTurnsBack) {
    Enter();
    const int64_t target = DevWorld::PointOf(home), camp = DevWorld::PointOf(carla);
    for (const char* uuid : {"first", "second"}) {
        // Each attack needs both messages: the march on the map and the report for the watchtower.
        March(uuid, {{"ouid", "200002"}, {"oType", 2}, {"mType", 0}, {"tType", 1}, {"sp", camp}, {"dp", target}});
        Push("push.enemy.report", Enemy(uuid, 0, 300));
    }
    // Turning back also takes two messages: the retreat of the march, then a report whose arrival
    // time is 0. Only the entry with that uuid may go.
    Push("push.world.march.retreat", {{"uuid", "first"}, {"sType", 2}, {"sp", target}, {"dp", camp}});
    Push("push.enemy.report", {{"uuid", "first"}, {"arrivalTime", 0}});
    EXPECT_FALSE(World().EnemyController().FindEnemyModelByUuid("first"));
    EXPECT_TRUE(World().EnemyController().FindEnemyModelByUuid("second"));
}

TEST_F(MarchViewsTest, AnAttackIsAnnouncedAlsoIfTheLoginListedNone) {
    // Without the list in the login data, the pushed report is the first that the client hears of
    // enemies. The change takes effect with the new login.
    Player()["world"].Remove("enemy");
    Relogin();
    Push("push.enemy.report", Enemy("first", 0, 300));
    EXPECT_TRUE(SeesNode("attack_warning"));
}

TEST_F(MarchViewsTest, EnemiesAreListedUntilTheyArriveAndCanBeIgnored) {
    WorldMapEnemyController& incoming = World().EnemyController();
    City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER)->Para1 = "1;3;4;9;24";
    Push("push.enemy.report", Enemy("scout", 1, 60));
    EXPECT_TRUE(SeesNode("spy_warning"));
    // It arrives in 240 s and marches for 120 s, so it still gathers for 120 s. Its warning takes
    // the place of the scout's.
    Push("push.enemy.report", Enemy("rally", 4, 240).Merge({{"team", DevValue::List({Troop("200003", "Bo<i>")})}}));
    // Withdraws an attack that was never listed, which must not add a row or a warning.
    Push("push.enemy.report", Enemy("gone", 0, 60).Merge({{"arrivalTime", 0}}));
    EXPECT_FALSE(SeesNode("spy_warning"));
    Look("enemy-warning");

    Tap("WatchTowerButton");
    Look("watchtower-list");
    // The times are cut short to allow for seconds that pass. The scout's 60 s read 00:00:5x, the
    // rally's remaining 120 s of gathering 00:01:5x, and its march 00:02:00.
    EXPECT_TRUE(Sees("Scouts your city in 00:00:5") && Sees("00:01:5") && Sees("00:02:00"));
    Tap("m_watchBtn", "Marching");
    Look("enemy-detail");
    EXPECT_TRUE(Sees("Troops: 24,800") && Sees("12,345"));
    const std::string before = TextOf("m_progress");
    Run(2);
    EXPECT_NE(TextOf("m_progress"), before);  // while it still gathers
    // The rally is withdrawn while its details are open, so the open view has to drop its progress
    // too.
    Push("push.enemy.report", Enemy("rally", 4, 0).Merge({{"arrivalTime", 0}}));
    Run(0.5);
    EXPECT_FALSE(SeesNode("m_progress")) << "it comes no more";
    // It is reported again so that there is something to ignore.
    Push("push.enemy.report", Enemy("rally", 4, 240));

    Press("Ignore all");
    Press("OK");
    EXPECT_FALSE(SeesNode("attack_warning"));
    // The list arrives as after a login. The ignored rally is listed again but stays ignored, so
    // of two enemies only the new one raises an alert. The rally now arrives in 2 s, and the run
    // of 2.5 s below sees it leave the list by itself.
    incoming.ParsePushInit(DevValue{{"enemy", DevValue::List({Enemy("rally", 4, 2), Enemy("new", 0, 60)})}}.ToObject());
    EXPECT_EQ(incoming.Enemies.Count(), 2);
    EXPECT_EQ(incoming.EnemieyWithAlert.Count(), 1);
    Run(2.5);
    EXPECT_FALSE(incoming.FindEnemyModelByUuid("rally"));
}

TEST_F(MarchViewsTest, ALowWatchtowerTellsNoRankOfAHero) {
    const auto tower = City().getMaxLvBuildByType(EnumBuildingType::WATCH_TOWER);
    for (const bool isHigh : {false, true}) {
        // The two lists differ only in their last number, and that decides whether the rank is
        // shown. The hero himself is seen in both rounds.
        tower->Para1 = isHigh ? "1;3;4;9;24" : "1;3;4;9;20";
        Push("push.enemy.report", Enemy("rally", 4, 240));
        Tap("WatchTowerButton");
        Tap("m_watchBtn");
        EXPECT_TRUE(SeesNode("m_HeroIcon"));
        EXPECT_EQ(bool(SeesNode("m_sprRankBG")), isHigh);
        CloseWindows();
    }
}

TEST_F(MarchViewsTest, WarsAreListedByWhatHeCanDoAndARallyIsFollowed) {
    // This member set out 30 s ago and arrives in 90 s, so the rally has one troop present and one
    // on its way.
    const DevValue late = Troop("200003", "Bo").Merge({{"startTime", In(-30)}, {"arrivalTime", In(90)}});
    const DevValue own = Rally(Me().Uid, "Commander", {Troop(Me().Uid, "Commander"), late});
    const DevValue open = Rally("200002", "Ada", {Troop("200002", "Ada")});
    // A lone attack instead of a rally: it has no team, its waiting time is past, and the player
    // is on neither side. It still has 300 s to go.
    const DevValue single = Rally("200004", "Carla", {})
                                .Merge({{"teamId", ""},
                                        {"mySide", 0},
                                        {"targetType", 1},
                                        {"targetUid", "200003"},
                                        {"targetName", "Bo"},
                                        {"waitTime", In(-60)}});
    // The same attack, but it arrived a second ago, so the list must leave it out.
    const DevValue over = single.With({{"attackName", "Over"}, {"marchTime", In(-1)}});
    Reply("alliance.team.ls", {{"list", DevValue::List({own, single, over, open})}});
    World().ShowAllianceWarView();
    Run(1);
    Look("war-list");
    // The text is read from the bottom up: his own rally comes first there, then the attack he can
    // only watch, and the rally open to him is at the top.
    const std::string seen = WhatHeSees();
    EXPECT_TRUE(seen.find("Ada") > seen.find("Carla") && seen.find("Carla") > seen.find("Commander"))  // from below
        << seen;
    EXPECT_FALSE(Sees("Over"));

    Tap("btn_team_detail", "Ada");
    Press("Join");
    EXPECT_TRUE(Sees("no room for more troops"));
    PressBack();
    Run(4);
    Tap("btn_team_detail", "Commander");
    Tap("m_arrow", "Arrived");
    Look("rally-detail");
    EXPECT_TRUE(Sees("Troops: 24,800/24,800") && Sees("12,345") && Sees("Dismiss") && SeesNode("m_speedBtn"));
    EXPECT_FALSE(Sees("March now"));
    Tap("m_btnTouch");
    Look("rally-bonuses");
    PressBack();

    Reply("alliance.team.ls", {{"list", DevValue::List()}});
    // The push carries no list. The open view has to ask again, and then gets the empty reply set
    // above.
    Push("push.alliance.team.ls.refresh", DevValue::Object());
    Run(1);
    EXPECT_TRUE(Sees("at peace"));
}

TEST_F(MarchViewsTest, ARallyIsCalledJoinedAndDismissed) {
    // The new login comes after joining, so the client starts out knowing the alliance.
    JoinAlliance();
    Relogin();
    Enter();
    TapTile(giant);
    Tap("AttackButton");
    Tap("m_btn2");
    Press("March");
    Run(4);
    Skip(40);
    Press("View");  // in its row among his marches
    Run(1);
    Look("rally-listed");
    Tap("btn_team_detail");
    Look("rally-joined");
    EXPECT_EQ(TextOf("mOwnCount"), "3");
    Press("Dismiss");
    EXPECT_TRUE(Sent("alliance.team.cancel"));
    // The command is sent at once, but the notice comes only with the server's answer, so the test
    // waits for it.
    WaitUntil([] { return bool(Sees("The rally was called off")); });
    World().ShowAllianceWarView();
    Run(1);
    EXPECT_TRUE(Sees("at peace"));
}

TEST_F(MarchViewsTest, ARallysRowShowsItsMembersAndFreePlaces) {
    // `late` members come after the present moment, and `most` is the number of places beside the
    // leader. Free places are shown as "+", at most two of them, and a row has at most three
    // heads. With one member and most = 5, four places are free but two are shown; with most = 1
    // there is one.
    const struct {
        int32_t members, late, most;
        bool gathers;
        int32_t count;
        std::vector<std::string> heads;
    } cases[] = {
        {1, 0, 5, true, 1, {"+", "+"}},       {1, 0, 1, true, 1, {"+"}},
        {3, 0, 5, true, 3, {"1", "2", "+"}},  {5, 2, 9, true, 5, {"1", "2", "3"}},
        {3, 1, 5, false, 2, {"1", "+", "+"}},
    };
    for (const auto& each : cases) {
        const auto war = Make<MassMarchTeamModel>();
        war->BattleType = MassMarchTeamModelBattleType::Attack_Team;
        // The present is 100 in this test, so waiting until 101 means gathering and 100 means it
        // has set out. While it gathers, late members count too (5 of 5); afterwards they do not
        // (3 - 1 = 2).
        war->WaitTime = each.gathers ? 101 : 100;
        for (int32_t i = 0; i < each.members; ++i) {
            const auto member = war->Members.emplace_back(Make<MassMarchTeamMemberModel>());
            // Only the uid is set, and the expected heads show it as the name. Member "0" is the
            // leader, who is not among the heads.
            member->Uid = std::to_string(i);
            member->ArrivalTime = i < each.members - each.late ? 100 : 101;
        }
        const WarTeam team = WarSides::Teams(*war, 100, each.most).Left;
        std::vector<std::string> heads;
        for (const WarHead& head : team.Heads) heads.push_back(head == WarHead::FreePlace() ? "+" : head.Name);
        EXPECT_EQ(team.Count, each.count);
        EXPECT_EQ(heads, each.heads);
    }
}

TEST_F(MarchViewsTest, PastBattlesSayWhoWon) {
    // Each past battle comes as a string that itself holds JSON. The doubled braces are Format's
    // way of writing single ones, and {0} becomes a time two hours ago. A "win" of 0 means that
    // the attacker won.
    const std::string fight =
        Format(R"({{"time":{0},"win":0,"att":{{"name":"Ada","asn":"OAK"}},"def":{{"name":"Carla"}}}})", In(-7200));
    Reply("alliance.team.ls", {{"list", DevValue::List()}});
    Reply("al.fight.bulletin", {{"result", DevValue::List({DevValue(fight)})}});
    World().ShowAllianceWarView();
    Press("Past battles");
    Look("war-results");
    EXPECT_EQ(Sent("al.fight.bulletin").GetInt("end"), 99);
    EXPECT_EQ(TextOf("Attacker"), "Victory (OAK)Ada");

    PressBack();
    // An error must end the waiting as well, or the busy indicator would turn forever.
    Server->Answer("al.fight.bulletin", {.errorCode = "player_not_found"});
    Press("Past battles");
    EXPECT_FALSE(SeesNode("m_busy_indicator"));
}

TEST_F(MarchViewsTest, StrongRalliesAreCounted) {
    JoinAlliance();
    Player()["effect"]["1711"] = 10;
    Relogin();
    Enter();
    // The alert writes the number only when its target is set, so it is opened anew for each
    // reading.
    const auto left = [] {
        AllianceMassTeamView::Open(At(home));
        Run(0.5);
        const std::string text = TextOf("StrongRallyNumberText");
        CloseWindows();
        return text;
    };
    EXPECT_EQ(left(), "Left: 3");
    // This rally starts on the server without any screen. The client has to take the lower number
    // from what the server sends.
    DevMarches::Send(Player(), {.Point = At(giant)->LocationId,
                                .Method = EnumMarchMethodType::MethodRally,
                                .Soldiers = {{107000, 100}},
                                .CaptainBonuses = DevValue::Object()});
    Run(4);
    EXPECT_EQ(left(), "Left: 2");
}

TEST_F(MarchViewsTest, ARallyThatWouldComeTooLateIsAskedAbout) {
    Enter();
    // His own city takes its times from PVPWorldRally, but the giant from WorldRally, which is the
    // one set here.
    Tuning().WorldRally.K = {5, 15, 30, 60};
    AllianceMassTeamView::Open(At(home));
    Run(0.5);
    Look("rally-launch");
    EXPECT_TRUE(Sees("Strong rally"));
    CloseWindows();

    // The giant leaves in 600 s, and a wait of 15 minutes is 900 s, so the player is asked first.
    // Strong rallies do not fit this target, and their panel is hidden.
    At(giant)->RefreshTimestampInMilliSec = In(600);
    AllianceMassTeamView::Open(At(giant));
    Press("15 min");
    EXPECT_TRUE(Sees("Call it anyway?"));
    EXPECT_FALSE(Sees("Strong rally"));
}

}  // namespace
