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

// There are two ways to be impatient here: PressTwice counts frames of the usual length, while
// Pass and PressSlowly play on a machine whose frames last mFrameSeconds.
class SecondPressTest : public MapTest {
protected:
    // Finds the button once and presses that spot twice, whatever stands there by then. A press is
    // held for 2 frames, so with the default 14 between, the second touch comes 16 frames after
    // the first.
    static void PressTwice(std::string_view button, int framesBetween = 14, Here here = Here::current()) {
        Run(0.5);
        const Sight sight;
        // Words on the screen are tried first and a node's name second: "Scout" is found by its
        // text, "m_trainBtn" by its name.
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
    // On a slow machine. What happens within a frame is only read when the next one begins.
    void Pass(double seconds) {
        // Spends time in pieces that end where frames do, and keeps the rest of an unfinished
        // frame in mFrameLeft for the next call. The loop charges StepFrame for Frame() itself, so
        // a new frame has mFrameSeconds less StepFrame left to spend. With 0.2 left, Pass(0.08)
        // draws no frame and leaves 0.12.
        for (; seconds > 1e-9; seconds -= Clock::StepFrame) {
            const double step = std::min(seconds, mFrameLeft);
            Spend(step);
            seconds -= step;
            mFrameLeft -= step;
            if (mFrameLeft > 1e-9) return;
            Frame();
            mFrameLeft = mFrameSeconds - Clock::StepFrame;
        }
    }
    void PressSlowly(Vector2 place) {
        Input::FingerDown(place);
        // With long frames the touch and its release can both fall between two frames, and are
        // then read together.
        Pass(0.08);
        Input::FingerUp(place);
    }
    double mFrameSeconds = Clock::StepFrame, mFrameLeft = 0;

    static testing::AssertionResult HasOpenedNothing() {
        const bool isAtRest = !UIManager::IsShowingPopupView() && !Systems().Building()->InputMgr().SelectedBuilding();
        return testing::AssertionResult(isAtRest) << WhatHeSees();
    }
};

TEST_F(SecondPressTest, ItAnswersNoQuestionThatHeHasntRead) {
    Enter();
    for (const char* button : {"Scout", "Attack"}) {
        TapTile({556, 660});  // another player's city
        PressTwice(button);
        EXPECT_TRUE(Sees("This ends the shield of your city")) << button;
        // The question must still be open: the second press has neither agreed to it nor closed
        // it.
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
    // More than the default 14: the second touch comes 20 frames after the first, when the page
    // may already show the next level in the same place.
    constexpr int untilItIsRefilled = 18;
    // A double press pays for one level only. The second round shows that the button works again
    // for a press that comes later.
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

TEST_F(SecondPressTest, HoweverLongTheFramesAreATapCountsAndAnImpatientOneDoesnt) {
    for (const double frame : {0.1, 0.25, 0.6, 1.5}) {
        const auto slowDown = [&] {
            mFrameSeconds = frame;
            // Nothing is carried over from a former frame, and four long ones pass so that the
            // client has met the new pace before he acts.
            mFrameLeft = 0;
            Pass(4 * frame);
        };
        // He leaves a page, or the map, and presses what stands in the city a moment after he sees it. What a frame
        // changes is seen at its end.
        for (const bool fromMap : {false, true}) {
            if (fromMap)
                Enter();
            else
                Open(EnumBuildingType::BARRACK1, "Train");
            slowDown();
            Input::Press({Key::Back, ""});
            while (!IsHome() || UIManager::IsShowingPopupView() || UIManager::IsInTransaction()) Pass(frame);
            // What has changed is seen after one frame, and 0.25 seconds later he presses: with
            // frames of 0.6 that makes 0.85. This press must count, while the second one on Scout
            // below, only 0.1 seconds after the question is seen, must not.
            Pass(frame + 0.25);
            PressSlowly(Part(0.5f, 0.5f));
            Pass(3 * frame);
            EXPECT_TRUE(Systems().Building()->InputMgr().SelectedBuilding()) << frame << ", " << fromMap;
        }
        Enter();
        TapTile({556, 660});
        Run(1);
        const Vector2 scouting = *Sight().AimAtWords("Scout").point;
        slowDown();
        // Counted afresh in each round, since only a march sent by the two presses that follow
        // would be wrong.
        const size_t scouts = AllSent("world.march").size();
        PressSlowly(scouting);
        while (!TopAlertBody()) Pass(frame);
        Pass(frame + 0.1);
        PressSlowly(scouting);
        Pass(3 * frame);
        EXPECT_TRUE(TopAlertBody()) << frame << ": he has hardly seen the question. " << WhatHeSees();
        EXPECT_EQ(AllSent("world.march").size(), scouts);
        CloseWindows();
        Leave();
    }
}

}  // namespace
