/*
 * Checks that impatient input spends only once, at two levels. The first test calls the sending
 * methods directly, twice with no time run in between, and counts the commands sent. The second
 * goes through the windows: it delays the server's answer, taps the buttons, then taps the same
 * points again while the answer is still due. Both tests loop over a table whose first entry, the
 * command's name, is what AllSent counts.
 */
#include "activities/framework/ActivitySystem.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceDataHandler.h"
#include "alliance/core/AllianceSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/strength/SoldierStrengthController.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "ui/tools/Sight.h"

namespace {

class DoublePressTest : public PlayTest {
protected:
    DoublePressTest() { PlayerKind = "veteran"; }
    static AirforceCommandControl& Air() { return Systems().Airforce()->CommandControl; }
    static Ref<AirplaneInfo> Plane() { return Systems().Airforce()->AirplaneCtl().GetAirplaneInfo(0); }
    static TroopsSystem& Troops() { return *Systems().Troops(); }
};

// The second press would buy the next level as well, at its higher price.
TEST_F(DoublePressTest, WhatCostsMoreEachTimeIsAskedForOnce) {
    SoldierStrengthController& strength = Troops().GetSoldierStrengthController();
    // The heighten.levelup press below looks up a strength model by its id, so the strength data
    // is asked for and given time to arrive first.
    strength.SendSoldierStrengthData(nullptr);
    Run(0.5);
    const std::pair<const char*, std::function<void()>> presses[] = {
        {"level.up.plane", [] { Air().SendUpgradePlane(Plane(), AIR_PLANE_UPGRADE_ITEM, 1, nullptr); }},
        {"plane.core.level.up", [] { Air().SendUpgradeCore(Plane(), "1", AIR_PLANE_UPGRADE_CORE_ITEM, 1, nullptr); }},
        {"airforce.science.unlock", [] { Air().SendAirforceScienceUpgradeCommand("1710100", nullptr); }},
        {"heighten.levelup",
         [&] { strength.DoStrength(strength.GetSoldierStrengthModel("100100"), "", nullptr, nullptr); }},
        {"army.special.train",
         [] { Troops().Army().SendArmySpecialTrainCommand("107000", "110000", 1, "", 210613, nullptr); }},
        {"research.new.alliance.science",
         [] { Systems().Alliance()->DataHandler.SendResearchNewAllianceScience(810100); }},
        {"hero.office.level.up",
         [] { Systems().Hero()->OfficerEffectProvider.DoUpgradeHeroOfficer(EnumOfficer::CREATE, nullptr); }},
    };
    for (const auto& [command, press] : presses) {
        // Nothing runs between the two presses, so the second comes before any reply can be
        // handled.
        for (int time = 0; time < 2; ++time) press();
        Run(0.5);
        EXPECT_EQ(AllSent(command).size(), 1u) << command;
        // By now the first request has had 0.5 to be answered. AllSent still counts it, so this
        // press brings the total to 2; a total of 1 would mean that the guard never let go.
        press();
        Run(0.5);
        EXPECT_EQ(AllSent(command).size(), 2u) << command << " can be asked for again";
    }
}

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
    };
    for (const auto& [command, open, buttons] : purchases) {
        open();
        Run(1.5);
        // The delay must outlast both rounds of taps. With two buttons these take 4 * 0.5 = 2,
        // less than 4, and the Run(4) after them reaches 6, past the reply.
        Server->Answer(command, {.delay = 4});
        std::vector<Vector2> places;
        const auto press = [](Vector2 place) {
            TapAt(place);
            Run(0.5);
        };
        for (const char* button : buttons) {
            const Sight::Aim aim = Sight().AimAtNode(button);
            // Stops the whole test, not just this purchase, and keeps an empty point from being
            // read below.
            ASSERT_TRUE(aim.point) << aim.problem << ". " << WhatHeSees();
            press(places.emplace_back(*aim.point));
        }
        // Taps the remembered points without looking for the buttons again, as they may be covered
        // or gone by now.
        for (const Vector2 place : places) press(place);
        Run(4);
        EXPECT_EQ(AllSent(command).size(), 1u) << command;
        CloseWindows();
    }
}

}  // namespace
