/*
 * Plays the league through the client's windows against the development server, from sign-up to
 * the rewards. The first test walks the stages in order, and each step builds on the state that
 * the one before left behind. The second sends the sign-up command itself and checks what happens
 * to an alliance whose player never goes to the battlefield. Both make the player the leader
 * first, since signing up depends on it.
 */
#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "app/test/ImpatientFinger.h"
#include "devserver/features/worldmap/DevForts.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "ui/tools/Sight.h"
#include "worldmap/battleleague/BattleLeagueTile.h"
#include "worldmap/seasonal/FestivalTest.h"
#include "worldmap/tools/WorldMapMoveCityController.h"

namespace {

using enum EnumBattleLeagueStatus;

class BattleLeagueTest : public FestivalTest {
protected:
    // The number is the id of the league's activity, by which the second test also finds its start
    // time.
    BattleLeagueTest() : FestivalTest(57199) {}

    static constexpr int32_t field = 9199;
    // Two bunkers in the same row, 40 tiles apart. His side may strike at the first from the
    // start, at the second only once it holds the first.
    static constexpr RapidVector2Int edge{70, 150}, next{110, 150};

    void BeforeLogin() override {
        FestivalTest::BeforeLogin();
        Player()["hospital"] = DevValue::List();  // who has wounded can't go
    }

    static BattleLeagueDataProvider& League() { return Systems().Player()->BattleLeagueDataProvider; }
    // Gives the player rank 5 and member 200004 rank 4, then logs in again so that the client
    // reads the changed ranks.
    void Lead() {
        DevValue& alliance = DevAlliances::Own(Player());
        alliance["members"].Get("uid", "200004")["rank"] = 4;
        DevAlliances::Membership(Player())["rank"] = 5;
        Relogin();
    }
};

TEST_F(BattleLeagueTest, HeSignsUpHisAllianceAndTakesBunkerAfterBunker) {
    Lead();
    OpenEvent();
    EXPECT_TRUE(Sees("Sign up your alliance for the league!"));
    Look("league-sign-up");
    // Forgets earlier commands, so that the count of "al.rank" below covers these presses alone.
    Server->Received.clear();
    ImpatientFinger::Press(*Sight().AimAtNode("mBtnSignIn").point, 2, 14);
    Run(1);
    EXPECT_EQ(AllSent("al.rank").size(), 1u) << "each would open a window";
    Press("Carla");
    ScrollTo(Player()["user"]["name"].Text());
    Press(Player()["user"]["name"].Text());
    Look("league-members");
    Tap("Bottom/mBtn");
    Press("OK");
    Run(2);
    EXPECT_TRUE(Sees("Your alliance is signed up."));
    Press("Participants");
    Run(1);
    EXPECT_TRUE(Sees("Oak Wardens") && Sees("Iron Legion"));
    Look("league-sign-ups");
    Press("Rewards");
    Run(1);
    Look("league-ranking");
    Press("Achievements");
    Run(1);
    Look("league-achievements");

    Skip(3'600);
    // Either text will do: the draw may still be running, or the opponent may already be known.
    WaitUntil([] { return Sees("Opponents") || Sees("Redwater Pact"); });
    Look("league-draw");
    Skip(3'600);
    WaitUntil([] { return Sees("To the battlefield"); });
    Look("league-battle");
    Press("Past battles");
    Run(1);
    EXPECT_TRUE(Sees("Won: 1/2"));
    Look("league-past");
    Press("Battle");
    Run(1);
    ImpatientFinger::Press(*Sight().AimAtWords("To the battlefield").point, 2, 14);
    WaitUntil([&] { return Player().KingdomId() == field; });
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_EQ(AllSent("battle.league.access").size(), 1u) << "a second one takes him home";
    EXPECT_TRUE(League().IsBattleLeagueReadyTime() && Sees("Begins in"));
    Look("league-map");
    // Before the battle begins, a city on the battlefield can still be offered a move. The test
    // only looks for the button and then cancels.
    World().MoveCityController().MoveCityInCurrentBattleField(World().GetHomePosition(), EnumGoToWorldType::None);
    Frames(5);
    EXPECT_TRUE(SeesNode("BtnMove"));
    Tap("BtnCancel");

    Skip(600);
    Run(3);
    // The farther bunker comes first on purpose: while the nearer one isn't held, the attack has
    // to be refused with the reason.
    TapTile(next);
    Press("Attack");
    EXPECT_TRUE(Sees("next to one that your alliance holds"));
    SendTroopsTo(edge, EnumMarchMethodType::MethodBattle);
    Skip(125);
    Run(3);
    EXPECT_EQ(At<BattleLeagueTileModel>(edge)->BattleLeagueStatus.Value(), PeaceTime);
    // By the "index" of its bunkers: 7 is next to the one that he holds, 8 lies behind it.
    EXPECT_TRUE(League().IsNearbyTile(7));
    EXPECT_FALSE(League().IsNearbyTile(8));
    EXPECT_TRUE(League().IsSelfAllianceOccupiedRange(edge));
    CloseWindows();
    World().EnterWorldWithCheck(80, 150);
    Run(1);
    Look("league-road", {"worldmaphomeindicator"});
    World().ShowMiniMapView();
    Run(2);
    EXPECT_TRUE(Sees("Your alliance: 1"));
    Look("league-minimap", {"minimapitem"});
    // Makes the client take in the areas again, so the roads have to survive their being cleared
    // and rebuilt.
    World().DataController().ProcessResume();
    Run(2);
    EXPECT_TRUE(SeesNode("Lines/RightDown")) << "his bunker's road stays when all of them are sent again";
    CloseWindows();

    OpenEvent();
    Press("Rewards");
    Press("Achievements");
    Run(1);
    Look("league-claim");
    // "1/1" picks the row of an achievement whose target of 1 is met.
    Tap("mBtnGet", "1/1");
    Run(2);
    EXPECT_EQ(Sent("battle.league.task.rwd.get").GetInt("id"), 1);
    CloseWindows();
    Press("Leave");
    Press("OK");
    Run(1);
    EXPECT_EQ(Player().KingdomId(), field) << "his troops are still out";

    // Three attacks are reported before the league ends, as the mail about the battle tasks is
    // expected at its end.
    Player().Raise("deed", {{"kind", "league.attack"}, {"count", 3}});
    Player().Raise("battle.league.over", {});
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "battle_league_tasks_mail"));
}

TEST_F(BattleLeagueTest, WhoStaysAtHomeLoses) {
    Lead();
    // Signs up without the dialog, with the player as the only member who fights.
    Command("battle.league.sign.up").PutSFSArray("u_s", std::vector{Player().GameUid}).Send();
    Skip(2 * 3'600 + 1'200);
    Player().Raise("battle.league.over");
    const DevValue history = std::as_const(Server->Kingdom(field))["league"]["history"]["a1"];
    // Stops the test on a wrong size, since the lines below read the first entry.
    ASSERT_EQ(history.Size(), 1);
    EXPECT_FALSE((*history.begin())["is_w"].Bool());
    // In milliseconds: 86,400,000 for the day and 3,600,000 for the hour.
    constexpr int64_t untilBattle = 90'000'000;  // a day to sign up, and the hour of the draw
    EXPECT_EQ((*history.begin())["time"].Long(),
              Player()["activity"].Get("id", 57199)["startTime"].Long() + untilBattle);
    // A day later the page has to show the effect of that defeat.
    Skip(86'400);
    OpenEvent();
    WaitUntil([] { return Sees("In the losers' half"); });
}

}  // namespace
