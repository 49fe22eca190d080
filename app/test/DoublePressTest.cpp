#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceDataHandler.h"
#include "alliance/core/AllianceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/strength/SoldierStrengthController.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"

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
        for (int time = 0; time < 2; ++time) press();
        Run(0.5);
        EXPECT_EQ(AllSent(command).size(), 1u) << command;
        press();
        Run(0.5);
        EXPECT_EQ(AllSent(command).size(), 2u) << command << " can be asked for again";
    }
}

}  // namespace
