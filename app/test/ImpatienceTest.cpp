/*
 * Plays a player who taps again while the server is slow, and checks that each purchase is sent
 * once. Every row gives a command, a way to its window and the buttons that lead to paying. The
 * loop opens the window, delays the reply, taps the buttons in order, repeats the taps at the same
 * points and counts the commands after the reply was due.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirplaneUpgradeView.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "devserver/PlayTest.h"
#include "ui/tools/Sight.h"

namespace {

using ImpatienceTest = PlayTest;

// The reply takes a while. He presses everything again where it stood, and pays once.
TEST_F(ImpatienceTest, WhatSpendsWaitsForItsReply) {
    struct Purchase {
        const char* command;
        std::function<void()> open;
        std::vector<const char*> buttons;
    };
    const Purchase purchases[] = {
        {"build.upgrade",
         [] {
             Systems().BuildOperation()->UpgradeHandler.ShowUpgradeDetail(
                 Systems().Building()->LogicCtrl().GetBuildingLogicByPos(50));
         },
         {"m_instantBtn", "IconNumBtn"}},
        {"army.cd",
         [] {
             TapBuilding(EnumBuildingType::BARRACK2);
             Tap("Train");
         },
         {"m_immediateBtn", "IconNumBtn"}},
        {"item.buy",
         [] {
             ItemSystem& items = *Systems().Item();
             items.ShowItemStoreBuy(items.BagItemManager().EnsureGetItemById(200201), false, {});
         },
         {"BuyCustomButton"}},
        {"consume.act.task.refresh",
         [] { Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeBountyTask); },
         {"mBtnRefresh", "ConfirmBtn"}},
        {"level.up.plane",
         [] {
             // The view gets 0.5 to appear before mContainer is tapped. The 3 and the line's end
             // are typed before BtnUpLevel is pressed.
             const AirforceSystem& planes = *Systems().Airforce();
             AirplaneUpgradeView::Open(planes.AirplaneCtl().GetAirplaneInfo(0), EnumAirplaneUpgradeTab::UpLeve);
             Run(0.5);
             Tap("mContainer");
             Type("3\n");
         },
         {"BtnUpLevel"}},
    };
    for (const auto& [command, open, buttons] : purchases) {
        open();
        Run(1.5);
        Server->Answer(command, {.delay = 4});
        std::vector<Vector2> places;
        const auto press = [](Vector2 place) {
            TapAt(place);
            Run(0.5);
        };
        for (const char* button : buttons) {
            const Sight::Aim aim = Sight().AimAtNode(button);
            ASSERT_TRUE(aim.point) << aim.problem << ". " << WhatHeSees();
            press(places.emplace_back(*aim.point));
        }
        // For the plane's single button this tap comes 0.5 after the first, well within the delay
        // of 4.
        for (const Vector2 place : places) press(place);
        Run(4);
        EXPECT_EQ(AllSent(command).size(), 1u) << command;
        // Clears the screen, so that the next row's buttons aren't sought beneath this one's
        // windows.
        CloseWindows();
    }
}

}  // namespace
