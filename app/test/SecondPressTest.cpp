// Impatient fingers press twice, and the second press finds other things than the first one did.

#include "app/test/ImpatientFinger.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "devserver/features/social/MailHandlers.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"
#include "worldmap/core/MapTest.h"

namespace {

class SecondPressTest : public MapTest {
protected:
    static void PressTwice(std::string_view button, int framesBetween = 14, Here here = Here::current()) {
        Run(0.5);
        const Sight sight;
        Sight::Aim aim = sight.AimAtWords(button);
        if (!aim.point) aim = sight.AimAtNode(button);
        ASSERT_TRUE(aim.point) << here.line() << ": " << aim.problem << ". " << WhatHeSees();
        ImpatientFinger::Press(*aim.point, 2, framesBetween);
        Run(0.5);
    }
    static void Open(EnumBuildingType building, const char* entry) {
        CloseWindows();
        TapBuilding(building);
        Tap(entry);
        Run(1);
    }
    void GetMail() { DevMails::Deliver(Player(), Mail::EnumMailType::MAIL_SYSTEM, {{"title", "News"}}); }
    static testing::AssertionResult HasOpenedNothing() {
        const bool isAtRest = !UIManager::IsShowingPopupView() && !Systems().Building()->InputMgr().SelectedBuilding();
        return testing::AssertionResult(isAtRest) << WhatHeSees();
    }
};

TEST_F(SecondPressTest, ItAnswersNoQuestionThatHeHasntRead) {
    Enter();
    for (const char* button : {"Scouting", "Attack"}) {
        TapTile({556, 660});  // another player's city
        PressTwice(button);
        EXPECT_TRUE(Sees("This ends the shield of your city")) << button;
        EXPECT_TRUE(Sees("OK")) << button;
    }
    Leave();
    Open(EnumBuildingType::BARRACK1, "Train");
    PressTwice("m_immediateBtn");
    EXPECT_TRUE(TopAlertBody()) << "nor does it close the question. " << WhatHeSees();
    EXPECT_TRUE(AllSent("army.add").empty());
    CloseWindows();
    GetMail();
    for (const char* way : {"More", "Mail", "System"}) Press(way);
    Tap("MORE");
    Press("Select all");
    PressTwice("Delete");
    EXPECT_TRUE(TopAlertBody()) << WhatHeSees();
    EXPECT_TRUE(AllSent("mail.delete.batch").empty());
}

TEST_F(SecondPressTest, ItPaysForNoLevelThatHeHasntRead) {
    PlayAs("new");
    Player()["building"].Get("pos", 0)["level"] = 5;
    Relogin();
    Open(EnumBuildingType::FOOD, "UpgradeMenuEntry");
    constexpr int untilItIsRefilled = 18;
    for (const size_t paid : {1u, 2u}) {
        Server->Answer("build.upgrade", {});  // at once
        PressTwice("mBtnFreeInstant", untilItIsRefilled);
        EXPECT_EQ(AllSent("build.upgrade").size(), paid);
    }
}

TEST_F(SecondPressTest, ItOpensNothingWhereAWindowHasClosed) {
    Open(EnumBuildingType::BARRACK1, "Train");
    PressTwice("m_trainBtn");
    EXPECT_EQ(AllSent("army.add").size(), 1u);
    EXPECT_TRUE(HasOpenedNothing());
    Open(EnumBuildingType::HOSPITAL, "Hospital");
    Press("Select all");
    PressTwice("m_healthBtn");
    EXPECT_EQ(AllSent("hospital.cure").size(), 1u);
    EXPECT_TRUE(HasOpenedNothing());
    const Disposable focus = Systems()
                                 .Building()
                                 ->LogicCtrl()
                                 .GetBuildingLogicByBuildingType(EnumBuildingType::FOOD)
                                 ->DoCameraFocus(CameraFocusType::Middle, false, false);
    Skip(3600);
    WaitUntil([] { return SeesNode("BubbleButton"); }, 25);
    PressTwice("BubbleButton");
    EXPECT_EQ(AllSent("build.collect.all").size(), 1u);
    EXPECT_TRUE(HasOpenedNothing());
    Enter();
    TapTile(monster);
    Press("Attack");
    Run(1);
    PressTwice("RightButton");
    EXPECT_EQ(AllSent("world.march").size(), 1u);
    EXPECT_TRUE(HasOpenedNothing());
}

}  // namespace
