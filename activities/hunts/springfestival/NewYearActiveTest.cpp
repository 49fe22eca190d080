/*
 * Plays the event through the interface, once as the owner of a tent and once as an ally who
 * helps. The steps of a test build on each other: troops must stand at a tent before its effect
 * can be checked, and the page is opened again after a new login to show the server's state.
 */
#include "activities/hunts/springfestival/NewYearActive.h"
#include "social/chat/ChatSystem.h"
#include "worldmap/seasonal/FestivalTest.h"
#include "worldmap/seasonal/PlaceNewYearControllers.h"

namespace {

class NewYearActiveTest : public FestivalTest {
protected:
    // The event's number, which is also the key under "activities" where the first test changes
    // the stored day.
    NewYearActiveTest() : FestivalTest(57237) {}
};

TEST_F(NewYearActiveTest, ATentIsPitchedGuardedAndFoughtFrom) {
    OpenEvent();
    EXPECT_TRUE(Sees("Fights left: 5/5"));
    Look("tent-page");
    Press("Pitch the tent");
    Arrive(SceneType::BigMap);
    Run(3);
    PlaceBeside(World().NewYearActiveController());
    const RapidVector2Int tent = Nearest(EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT);
    World().EnterWorldWithCheck(tent.x, tent.y);
    Run(1);
    EXPECT_TRUE(Sees("Your tent"));
    Look("tent");
    TapTile(tent);
    Run(1);
    EXPECT_TRUE(Sees("Stands for"));
    Look("tent-popup");
    Press("Call for help");
    Run(1);
    EXPECT_TRUE(Sees("needs help!"));
    Look("tent-call");
    CloseWindows();

    SendTroopsTo(tent, EnumMarchMethodType::MethodNewYearActive);
    Relogin();
    OpenEvent();
    Press("Fight");
    Run(1);
    EXPECT_TRUE(Sees("Fights left: 4/5"));
    CloseWindows();
    // Makes the stored day end now, so the next opening must show the full 5 fights again instead
    // of 4.
    Player().Kept["activities"]["57237"]["today"]["until"] = Player().Now();  // midnight
    OpenEvent();
    EXPECT_TRUE(Sees("Fights left: 5/5"));
    CloseWindows();

    // The tent counts as guarded as long as one of the kingdom's marches belongs to this player.
    const auto isGuarded = [this] {
        return std::ranges::any_of(std::as_const(Player().Kingdom())["marches"],
                                   [this](const DevValue& march) { return march["ouid"].Text() == Player().GameUid; });
    };
    EXPECT_TRUE(isGuarded());
    Skip(86'400);
    // The march doesn't vanish in the same moment as the day is skipped, so the test waits for it,
    // with a limit.
    WaitUntil([&] { return !isGuarded(); }, 120);  // the tent is gone, and his troops come home
}

TEST_F(NewYearActiveTest, AnAllyAsksForHelpInTheChat) {
    // Lets time pass first, so that the ally's call is in the chat when it is opened.
    Skip(30);
    Run(1);
    Systems().Chat()->ShowChatView(Chat::EnumChatTab::Alliance);
    Run(1);
    Tap("mMsgTouchNode", "needs help!");
    Look("tent-asked");
    Press("Reinforce");
    Run(1);
    EXPECT_TRUE(Sees("March"));
    CloseWindows();
    Enter();
    const RapidVector2Int tent = Nearest(EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT);
    TapTile(tent);
    Run(1);
    EXPECT_TRUE(Sees("'s tent"));
    Look("tent-ally");
    CloseWindows();
    SendTroopsTo(tent, EnumMarchMethodType::MethodNewYearActive);
    Relogin();
    OpenEvent();
    // One of the 3 helps has been used by the march above.
    EXPECT_TRUE(Sees("Help for allies left: 2/3"));
}

}  // namespace
