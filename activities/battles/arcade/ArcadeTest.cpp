/*
 * Plays one player's whole visit to the arena event against the dev server: the page and its
 * ranking, the move into the arena's kingdom, a fight for a turret, the throne, the way home and
 * the mail at the end. It is one long test in which each stage starts from where the last one left
 * him, so the stages can't be reordered or run alone. Windows are closed between the stages, so
 * that the next tap reaches the map or a fresh page.
 */
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "login/session/SessionSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "worldmap/core/MapTest.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"

namespace {

class ArcadeTest : public MapTest {
protected:
    static constexpr int32_t arena = 9025;
    static constexpr RapidVector2Int turret{594, 594};

    void BeforeLogin() override { Server->Activities = {57025}; }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
};

TEST_F(ArcadeTest, HeMovesToTheArenaEarnsPointsAndGoesHome) {
    OpenPage();
    EXPECT_TRUE(Sees("Your points: 0") && Sees("Hold the throne"));
    Look("arcade");
    Press("Ranking");
    Run(1);
    Look("arcade-ranking");
    Press("History");
    Run(1);
    Look("arcade-history");
    CloseWindows();

    OpenPage();
    Press("To the battlefield");
    Arrive(SceneType::BigMap);
    Run(2);
    // Only the view has moved so far. His own KingdomId is awaited further down, after the move is
    // confirmed.
    EXPECT_EQ(World().NavigateController().CurrentLookAtBattleFieldId, arena);
    CloseWindows();
    Tap("MiniMapButton");
    Run(1);
    EXPECT_FALSE(Sees("Enter the number of a kingdom."));
    Look("arcade-map");
    CloseWindows();
    // FreeNear yields a location id, while the camera and the tap need a logic position. Both use
    // this one result, so that he taps the very tile he was led to.
    const RapidVector2Int ground =
        WorldMapSpec::LocationIdToLogicPosition(DevWorld(*Server, arena).FreeNear({550, 590}, 4));
    World().EnterWorldWithCheck(arena, ground.x, ground.y);
    Run(1);
    TapAt(OnScreen(World().TargetLayer->GetTileCenterInWorld(ground, 1, 0)));
    Run(1);
    Look("arcade-ground");
    Press("Enter arena");
    Run(1);
    Press("Move here");
    Run(1);
    Look("arcade-move");
    Tap("FreeButton");
    // Two alerts follow each other, and both must be confirmed before the move begins.
    Press("OK");
    Press("OK");
    WaitUntil([&] { return Player().KingdomId() == arena; });
    Arrive(SceneType::BigMap);
    Run(2);
    EXPECT_TRUE(User().IsCrossingArena());
    EXPECT_FALSE(DevMarches::HasShield(Player())) << "he was warned";

    TapTile(turret);
    EXPECT_TRUE(Sees("Attack"));
    CloseWindows();
    MarchTimeFunctionParam troops;
    troops.TroopsList = {{"107000", 500}};
    // The client's own forecast, taken before the march is sent and with the same target and 500
    // soldiers. The server's "mt" is in milliseconds, so it is divided by 1000 to compare: 45000
    // there must be 45 here.
    const int32_t seconds = World().MarchController().GetMarchTime(World().GetHomePosition(), At<BaseTileModel>(turret),
                                                                   EnumMarchMethodType::MethodBattle, troops);
    const DevValue& march =
        DevMarches::Send(Player(), {.Point = DevWorld::PointOf(turret), .Soldiers = {{107000, 500}}, .IsAtOnce = true});
    EXPECT_EQ(march["mt"].Long() / 1000, seconds);
    Run(1);
    Skip(130);  // a fight for a turret lasts two minutes
    Run(2);
    TapTile({600, 600});
    Press("Info");
    EXPECT_TRUE(Sees("champion of the arena"));
    Look("arcade-throne");
    CloseWindows();
    PresentKingdomJumper(DevWorld::PointOf(home)).Goto();  // to an event's boss
    Run(2);
    EXPECT_TRUE(World().NavigateController().IsLookAtHomeBattleField()) << "the arena has none";

    OpenPage();
    // The page said 0 at first, so these 100 were earned during his stay.
    EXPECT_TRUE(Sees("Your points: 100"));
    Look("arcade-points");
    // The arena's list of marches is filtered by owner, so only his own are called back. The skip
    // after it gives them time to return before he asks to go home.
    for (DevValue& march : DevWorld(Player()).Marches())
        if (march["ouid"].Text() == Player().GameUid) DevMarches::Recall(Player(), march);
    Skip(600);
    Run(2);
    Press("Go home");
    Press("OK");
    WaitUntil([&] { return Player().KingdomId() == 1; });

    // Moves the event's end to the present on the server. The new login then has to find the mail
    // with his reward.
    Player()["activity"].Get("id", 57025)["endTime"] = Player().Now();
    Relogin();
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("title", "activity_name_25")) << "his place pays at the end";
}

}  // namespace
