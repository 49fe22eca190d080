// What he sees on a line of three seconds before the first reply.
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceSystem.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroSystem.h"
#include "net/SFSCommand.h"
#include "player/decorations/views/IndividuationRecycleView.h"
#include "scene/core/SceneSystem.h"
#include "settings/blocklist/ChatShieldUnlockView.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tools/favorites/FavoriteViews.h"

using LatePagesTest = PlayTest;

// Each reply takes 3 seconds. The check after 1 second must find the indicator; three more seconds
// bring the time to 4, past the reply, when it must be gone.
TEST_F(LatePagesTest, APageThatHasNothingToShowYetSaysThatItWaits) {
    // Wrapped because this opener takes a tab, while the table below holds plain functions without
    // arguments. A lambda that captures nothing converts to one.
    const auto openSupplies = [] {
        Systems().Airforce()->UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales);
    };
    const std::pair<const char*, void (*)()> pages[] = {
        {"get.equips.sell.info", openSupplies},
        {"skin.recycle.config", &IndividuationRecycleView::Open},
        {"hero.replace.info", [] { Systems().Hero()->ShowHeroReplaceView(); }},
        {"chat.shield.list", &ChatShieldUnlockView::Open},
        {"world.favo.get", &FavoriteListView::Open},
        {"kingdom.officers", [] { Systems().WorldMap()->ShowBigThroneStatusView(); }},
    };
    for (const auto& [command, open] : pages) {
        Server->Answer(command, {.delay = 3});
        open();
        Run(1);
        EXPECT_TRUE(SeesNode("BusyIndicator")) << command;
        Look(Format("late-{0}", command));
        Run(3);
        EXPECT_FALSE(SeesNode("BusyIndicator")) << command;
        // Otherwise the next round would look for its indicator with the last page still open.
        CloseWindows();
    }
}

TEST_F(LatePagesTest, NoPageWaitsForTheRequestsForHeroesAfterALogin) {
    // The page's own list comes after 2 seconds and the other reply after 3, so an indicator seen
    // at the end would not be waiting for the list.
    Server->Answer("chat.shield.list", {.delay = 2});
    Server->Answer("rts.war.game.assist.info", {.delay = 3});
    Systems().Alliance()->AskForMembersData(/*atLogin=*/true);
    ChatShieldUnlockView::Open();
    Run(3);
    EXPECT_FALSE(SeesNode("BusyIndicator"));
}

TEST_F(LatePagesTest, APageStillWaitsWhenAGainHasFlownAwayOverIt) {
    UIManager::CreateFlyPowerAlert(100, /*moveToPowerNode=*/true);
    Server->Answer("chat.shield.list", {.delay = 4});
    ChatShieldUnlockView::Open();
    // One second short of the reply, so the page must still be waiting, whatever the alert has
    // done meanwhile.
    Run(3);
    EXPECT_TRUE(SeesNode("BusyIndicator"));
}

TEST_F(LatePagesTest, AJumpOnTheMapShowsThatItsGroundIsStillBare) {
    Press("World");
    Arrive(SceneType::BigMap);
    Run(2);
    // Makes sure that the indicator seen later comes from the jump and not from entering the map.
    EXPECT_FALSE(SeesNode("CommandTimeoutInidcator"));
    Server->Answer("world.get", {.delay = 3});
    Systems().WorldMap()->NavigateController().NavigateToLogicPosition(600, 600, /*autoClick=*/false, nullptr);
    Run(1);
    EXPECT_TRUE(SeesNode("CommandTimeoutInidcator"));
    Look("late-map");
    Run(3);
    EXPECT_FALSE(SeesNode("CommandTimeoutInidcator"));
    // A refusal is an answer too, and must leave no indicator behind.
    Server->Answer("world.get", {.errorCode = SFSCommand::IgnoreErrorCode});
    Systems().WorldMap()->NavigateController().NavigateToLogicPosition(300, 300, /*autoClick=*/false, nullptr);
    Run(1);
    EXPECT_FALSE(SeesNode("CommandTimeoutInidcator")) << "refused";
}
