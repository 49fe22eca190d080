/*
 * Plays an alliance battle through the pages, from the sign-up to the way home, while the tests
 * move the clock on. The first test picks a slot and members, goes to the battlefield, takes the
 * centre and waits for the return. Its steps build on each other's state, so their order matters.
 * The second signs up by a bare command, stays at home and expects the mail about the loss.
 */
#include "devserver/features/worldmap/DevForts.h"
#include "net/Command.h"
#include "worldmap/arena/AllianceArenaTiles.h"
#include "worldmap/seasonal/FestivalTest.h"

namespace {

class AllianceBattleTest : public FestivalTest {
protected:
    AllianceBattleTest() : FestivalTest(59171) {}

    // The base lies 12 tiles from the centre along x (150 - 138), in the same row.
    static constexpr RapidVector2Int centre{150, 150}, base{138, 150};

    void BeforeLogin() override {
        FestivalTest::BeforeLogin();
        Player()["hospital"] = DevValue::List();  // who has wounded can't go
    }
};

TEST_F(AllianceBattleTest, HisAllianceSignsUpFightsAndWins) {
    OpenEvent();
    EXPECT_TRUE(Sees("The battle starts in") && Sees("For a victory"));
    Look("alliance-battle");
    Tap("mBtnBuff");
    Run(1);
    EXPECT_TRUE(Sees("Not chosen yet"));
    // Pressed without a slot on purpose. The refusal leaves the page open, so the time button can
    // be tapped next.
    Tap("Bottom/mBtn");
    EXPECT_TRUE(Sees("Choose a time first"));
    Tap("mBtnTime");
    Run(1);
    Press("Battle 1");
    Look("alliance-battle-time");
    // This confirms the time list, which lies on top. The same path further down presses the
    // sign-up page's own button.
    Tap("Bottom/mBtn");
    Run(0.5);
    Press("Carla");
    ScrollTo(Player()["user"]["name"].Text());
    Press(Player()["user"]["name"].Text());
    Look("alliance-battle-members");
    Tap("Bottom/mBtn");
    Run(2);
    EXPECT_EQ(Sent("alliance.race.sign.up").GetUtfString("r_id"), "1");
    EXPECT_TRUE(Sees("Change members"));
    Press("Season");
    EXPECT_TRUE(Sees("Night Wolves"));
    Look("alliance-battle-season");
    Press("Members");
    EXPECT_TRUE(Sees("Carla"));
    Look("alliance-battle-details");

    Skip(1'810);
    Relogin();
    OpenEvent();
    Press("To the battlefield");
    Press("OK");
    // The change of kingdom has to be through before the test arrives on the map, or the tiles
    // tapped below would be those of the home kingdom.
    WaitUntil([&] { return Player().KingdomId() == 9171; });
    Arrive(SceneType::BigMap);
    Run(2);
    Look("alliance-battle-field");
    TapTile(base);
    EXPECT_TRUE(Sees("Arena Base") && Sees("Info"));
    EXPECT_FALSE(Sees("Attack")) << "it is still protected";
    // The skip outlasts the protection: before it the base offers no attack, after it the centre
    // does.
    Skip(130);
    Run(3);
    TapTile(centre);
    EXPECT_TRUE(Sees("Arena Centre") && Sees("Attack"));
    Look("alliance-battle-centre");
    Press("Info");
    Run(1);
    EXPECT_TRUE(Sees("None"));
    Look("alliance-battle-info");
    Press("Fights");
    CloseWindows();
    SendTroopsTo(centre, EnumMarchMethodType::MethodBattle);
    Skip(330);
    Run(35);
    EXPECT_EQ(At<AllianceArenaTileModel>(centre)->SmallThroneInfoStatus, EnumSmallThroneInfoStatus::Occupied);
    Look("alliance-battle-held");

    // Both times are in milliseconds, so the difference is divided by 1,000. The skip stops 8
    // seconds before the return: with 600,000 ms left it skips 592 seconds, and the notice can
    // still be seen coming.
    Skip(static_cast<double>(Player()["user"]["cross_return_time"].Long() - Player().Now()) / 1000 - 8);
    WaitUntil([] { return Sees("Your city goes home now."); });
    Look("alliance-battle-result");
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "alliance_battle_stage"));
    Press("OK");
    WaitUntil([&] { return Player().KingdomId() == 1; }, 180);
}

TEST_F(AllianceBattleTest, WhoStaysAtHomeLoses) {
    // The command goes out without the pages, with the player as the one member.
    Command("alliance.race.sign.up").PutUtfString("r_id", "1").PutUtfString("uids", Player().GameUid).Send();
    Skip(1'800 + 900);
    Player().Raise("alliance.battle.over");
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "alliance_battle_lost"));
    Player().Push("push.alliance.arena.fight.result", {{"suc", 0}});
    Press("OK");
    // Pressing OK on the result must not ask for access to the arena, as he never went there.
    EXPECT_FALSE(Sent("alliance.arena.access")) << "he is at home";
}

}  // namespace
