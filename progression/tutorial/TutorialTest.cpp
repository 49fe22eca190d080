/*
 * Plays the beginner's guide in the running game and checks which step it stands at, what the
 * player sees and which commands go out. The tests let game time pass with Run or AwaitStep before
 * they look, since steps, hands and alerts come after a delay. They share the helpers of one
 * fixture, which ask for the guide anew at each call, as a login replaces the whole GuideSystem.
 * Several tests end with the same proof that the player is free again: no lesson runs, and a press
 * on a building works.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemModel.h"
#include "devserver/PlayTest.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PressMemory.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/views/screens/HeroInfoView.h"
#include "net/SFSCommand.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/TowerLessons.h"
#include "progression/tutorial/core/GuideStepProperty.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "progression/tutorial/story/PlotViewCCB.h"
#include "progression/tutorial/story/StoryMgr.h"
#include "progression/tutorial/views/FreePlace.h"
#include "progression/tutorial/views/GuideOverlays.h"
#include "progression/tutorial/views/GuideView.h"
#include "ui/tools/Sight.h"

namespace {

class TutorialTest : public PlayTest {
protected:
    using enum Section_Index_Enum;
    // Don't keep this reference across a login: WhoIsStuckLogsInAgainAndIsFree shows that another
    // GuideSystem stands there afterwards.
    static GuideSystem& Guide() { return *Systems().Guide(); }
    static GuideExecutiveProperty& Executive() { return Guide().GuideExecutive; }
    // The default of `here` is evaluated where the test calls this, not in this helper. The wait
    // of 30 outlasts the 15 seconds after which GuideController deals with a step that is stuck,
    // so a test can also await the step that follows from that.
    static void AwaitStep(int32_t id, Here here = Here::current()) {
        WaitUntil([id] { return Guide().GetCurrentStepId() == id; }, 30, here);
        Run(0.3);
    }
    // Clears DebugClose first, so that sections other than the tower's lessons start too.
    // OnlyTheTowersLessonsStartAndALoginEndsThem leaves the flag as it is and expects the others
    // to be refused.
    static void StartAt(Section_Index_Enum section, int32_t step) {
        Executive().DebugClose = false;
        Executive().StartSpecificSection(section, step);
    }
    // The flag and the node alone wouldn't prove it. During a lesson only the control that he is
    // to press is accessible, so the menu that opens over the building shows that other presses
    // get through again.
    static void ExpectAFreePlayer() {
        EXPECT_FALSE(Guide().IsInGuideProcess());
        EXPECT_FALSE(SeesNode("mGuideNode"));
        TapBuilding(EnumBuildingType::MAIN);
        EXPECT_TRUE(Sees("Upgrade"));
    }
};

// Two ways out of a stuck lesson: the Skip button of the guide, and the alert that comes when a
// step has found no target. Both lead through a new login.
TEST_F(TutorialTest, WhoIsStuckLogsInAgainAndIsFree) {
    // Holds the old system beyond the login, so that the new one can't get the same address and
    // make the comparison below fail.
    Ref<GuideSystem> before = &Guide();
    Executive().StartSpecificSection(Section_Td_Newer_Maincity);
    // Skip must come about ten seconds after the start: it is still missing after 9.5 and there
    // after 10.5.
    Run(9.5);
    EXPECT_FALSE(Sees("Skip"));
    Run(1);
    Look("guide-skip");
    Press("Skip");
    Look("guide-skip-alert");
    Press("OK");
    ComeHome();
    EXPECT_NE(&Guide(), before.Raw());
    ExpectAFreePlayer();

    CloseWindows();
    before = &Guide();
    StartAt(Section_Hero_Upgrade_Rank, 7030400);  // with the heroes' list closed
    // GuideController's patience is 15 seconds, so there is no alert after 14.5 but one after
    // 15.5. Its text ends with the step's number in brackets. 7030400 isn't among the
    // missingTargets there, so no other way out is taken before the alert.
    Run(14.5);
    EXPECT_FALSE(Sees("[7030400]"));
    Run(1);
    Look("guide-interrupted");
    Press("OK");
    ComeHome();
    EXPECT_NE(&Guide(), before.Raw());
    ExpectAFreePlayer();
}

// Checks the layout of hand and Skip against real windows, then the hand's answer to a press
// beside its target, and last a hand that was turned and laid on Skip by force.
TEST_F(TutorialTest, SkipCoversNothingAndThePointedHandAnswersAPressElsewhere) {
    TapBuilding(EnumBuildingType::MAIN);
    Run(1);
    const Ref<GuideView> atMenu = GuideView::Open();
    atMenu->ShowFinger(Sight().Named("UpgradeMenuEntry/Button")[0]->node, EnumGuideType::UIVIEW, {});
    // `point` is worked out once, here, so both checks below ask about the same place even if the
    // hand moves in between.
    const auto handCounts = [point = atMenu->Root()->FindDeep("guidehand")->Position()] {
        return PressMemory::Counts(Agent::GetUICamera()->WorldToScreen(point).XY());
    };
    Run(0.1);
    EXPECT_FALSE(handCounts()) << "a double press would answer what he hasn't read yet";
    Run(1);
    EXPECT_TRUE(handCounts());
    Look("guide-menu", {"guidehand"});
    // Each Sight in this test is made after the change that it is to judge; the positions in an
    // earlier one would be out of date.
    const Sight menu;
    EXPECT_FALSE(menu.Named("Image_shouzhi")[0]->whole.Overlaps(menu.Named("UpgradeMenuEntry/TextBack")[0]->whole));
    atMenu->Close();
    Tap("UpgradeMenuEntry");
    Run(1);
    const Ref<GuideView> cover = GuideView::Open();
    cover->ShowFinger(Agent::windows()->FindDeep("buildUpgradBtn"), EnumGuideType::UIVIEW, {});
    // Longer than the ten seconds that Skip takes to appear; without it there would be no SkipNode
    // to measure.
    Run(11);
    Look("guide-skip-upgrade", {"guidehand"});
    const Sight sight;
    const Rect skip = sight.Named("SkipNode")[0]->whole;
    // The cover's own labels are left out, because the words on the Skip button lie within its
    // rectangle and would always overlap it.
    for (const Sight::Thing* label : sight.Labels())
        if (!label->node->IsUnder(cover->Root())) EXPECT_FALSE(skip.Overlaps(label->shown)) << label->words;

    const Rect finger = sight.Named("Image_shouzhi")[0]->whole;
    // Here no label is left out: the finger may not hide the words of the Skip button either.
    for (const Sight::Thing* label : sight.Labels()) EXPECT_FALSE(finger.Overlaps(label->shown)) << label->words;
    EXPECT_FALSE(finger.Overlaps(sight.Named("m_instantBtn")[0]->whole)) << "he would press the button beside it";

    // The first child is taken, not "guidehand" itself, because it is the child's scale that grows
    // when he presses elsewhere.
    const Ref<Node> hand = cover->Root()->FindDeep("guidehand")->Child(0);
    const Ptr<Graphic> veil = cover->Root()->FindDeep("mVeil")->Get<Graphic>();
    // A place far from the upgrade button. The hand must be larger and the veil more than half
    // opaque at once, before any time passes.
    TapAt(Part(0.1f, 0.9f));
    EXPECT_GT(hand->LocalScale().x, 1);
    EXPECT_GT(veil->GetColor().a, 0.5f);
    Run(0.3);
    Look("guide-pressed-elsewhere", {"guidehand"});
    // With the 0.3 above, 1.8 seconds after the press. The comparisons below are exact, so the
    // animation has to end on scale one and alpha zero, not just near them.
    Run(1.5);
    EXPECT_EQ(hand->LocalScale(), Vector3::One);
    EXPECT_EQ(veil->GetColor().a, 0);

    const Ref<Node> skipButton = cover->Root()->FindDeep("SkipNode");
    // Turned by 180 degrees, the hand's picture covers another area around the same position.
    // MoveToFreePlace has to go by where the picture really lies.
    hand->SetRotation(Quaternion::Euler(0, 0, 180));
    hand->SetPosition(skipButton->Position());
    MoveToFreePlace(skipButton);
    const Sight turned;
    EXPECT_FALSE(turned.Named("SkipNode")[0]->whole.Overlaps(turned.Named("Image_shouzhi")[0]->whole));
}

TEST_F(TutorialTest, OnlyTheTowersLessonsStartAndALoginEndsThem) {
    // This lesson starts and stands at 4000. The three calls after it must neither replace it nor
    // move it on.
    Executive().StartSpecificSection(Section_Td_Newer_Automation);
    Executive().StartSpecificSection(Section_Worldmap_Monster_1);
    Executive().StartSpecificSection(Section_Worldmap_Weather, 26000000);
    Executive().StartSectionOnHomeBaseLevelup(3);
    EXPECT_EQ(Guide().GetCurrentStepId(), 4000);
    EXPECT_FALSE(Guide().IsMarchingInGuide());

    // Taken while step 4000 is current, but called after the tap has led on to 4010. A callback of
    // a step that is over must not advance the guide a second time.
    const Callback<> late = Executive().CurrentSection->GuideStep->GoNext_Callback();
    Tap("m_txtNode");
    late();
    EXPECT_EQ(Guide().GetCurrentStepId(), 4010);
    EXPECT_EQ(Sent("stat.tt").GetUtfString("step"), "Section_Td_Newer_Automation");
    EXPECT_EQ(Sent("stat.tt").GetUtfString("id"), "4010");
    // The login comes in the middle of a lesson, at 4010, and must leave neither its plot view nor
    // its lock on the city.
    Relogin();
    EXPECT_FALSE(TopAlert<PlotViewCCB>());
    ExpectAFreePlayer();
}

TEST_F(TutorialTest, ALessonThatHeOutgrowsWhileItWaitsEnds) {
    PlayAs("new");
    Executive().DebugClose = false;
    Executive().StartSpecificSection(Executive().GetSection(Section_Beginner_Alliancefirstjoin)->Data.Id);
    Run(1);
    EXPECT_TRUE(Guide().IsInGuideProcess(Section_Beginner_Alliancefirstjoin));
    // Only the level in the client's city changes; he presses nothing and no step is called. The
    // waiting lesson has to notice it by itself within the next second.
    City().getMaxLvBuildByType(EnumBuildingType::MAIN)->Level = 9;
    Run(1);
    EXPECT_EQ(Executive().CurrentSection, nullptr);
}

// Each row gives the saved step, the section that must start from it, and whether the saved step
// is still there afterwards. 8020000 starts nothing and is erased, while 77 starts nothing and
// stays.
TEST_F(TutorialTest, ASavedStepDecidesWhereHeGoesOn) {
    const struct {
        int32_t saved;
        Section_Index_Enum section;
        bool staysSaved = true;
    } cases[] = {{3070700, Section_Beginner_Firstguide},   // of three sections
                 {4130060, Section_Beginner_Upgradebase},  // rolls back
                 {7000530, Section_Hero_Recruit},
                 {8020020, Section_First_Recharge},
                 {8020100, Section_First_Recharge_2},  // a last step
                 {8020000, None, false},
                 {7000720, None, false},  // given up
                 {77, None}};
    for (const auto& each : cases) {
        // A second GuideSystem beside the running one plays the part of the next start of the
        // game. The step is saved through the old one's controller, and the new one finds it
        // because both use the same key, made from the player's GameUid.
        const auto restarted = Make<GuideSystem>(Systems());
        Guide().Controller.SaveIdToLocal(each.saved);
        // The flag belongs to each GuideSystem, so clearing it in the running one wouldn't help
        // the new one.
        restarted->GuideExecutive.DebugClose = false;
        restarted->SartGuideExecutive();
        EXPECT_EQ(restarted->GetCurrentGuideType(), each.section) << each.saved;
        EXPECT_EQ(!Guide().Controller.GetIdFromLocal().empty(), each.staysSaved) << each.saved;
    }
}

TEST_F(TutorialTest, ALessonThatWasBrokenOffGoesOnWhereTheCityIs) {
    // Saves `left` as the step at which he left, and returns the step where the lesson goes on, or
    // 0 if none begins. The section is stopped afterwards, so that the next case doesn't meet a
    // running lesson.
    const auto goesOnAt = [](int32_t left) {
        Guide().Controller.SaveIdToLocal(left);
        const int32_t step = StartTowerLesson() ? Guide().GetCurrentStepId() : 0;
        Executive().StopCurrentSection(true);
        return step;
    };
    EXPECT_EQ(goesOnAt(2060), 2050);
    EXPECT_EQ(goesOnAt(2010), 0) << "he has built it elsewhere";
    EXPECT_EQ(goesOnAt(2100), 0) << "only words are left";
    // Taken out of the player's record, and the login then loads the city without it. The same
    // saved step 2060 that went on at 2050 above now leads back to 2000.
    Player()["building"].RemoveWhere("itemId", "447000");
    Relogin();
    EXPECT_EQ(goesOnAt(2060), 2000) << "the order to build it was lost";

    PlayAs("new");
    TapBuilding(EnumBuildingType::MAIN);
    Run(1);
    Tap("UpgradeMenuEntry");
    Run(1);
    // The upgrade window is open but nothing is ordered yet, so both saved steps lead to the start
    // of the lesson. Once the button below is pressed, 1030 leads forward to 1050 instead: the
    // city decides, not the saved number alone.
    EXPECT_EQ(goesOnAt(1030), 1000);
    EXPECT_EQ(goesOnAt(1050), 1000) << "the order to upgrade was lost";
    Tap("buildUpgradBtn");
    Run(1);
    EXPECT_EQ(goesOnAt(1030), 1050) << "the upgrade runs already";

    Executive().StartSpecificSection(Section_Td_Newer_Maincity);
    // Stopping the tutorial, unlike finishing the lesson, must leave it marked as broken off, so
    // that he is sent back to it.
    GuideProvider::StopTutorial();
    EXPECT_TRUE(IsTowerLessonBrokenOff()) << "he only had to log in again";
}

TEST_F(TutorialTest, TheOpeningPlaysItsBattleBetweenItsLines) {
    StartAt(Section_Newer_Maincity_1, 3070700);
    Run(1);
    EXPECT_FALSE(GuideProvider::IsInTutorial()) << "it waits for a beginner";
    GuideProvider::BeginGuideInNewer();
    // Each line is awaited before it is tapped, so a plot that is left out or comes in another
    // order fails at its own number.
    for (int32_t plot : {25100400, 25100500, 25100800, 25101300}) {
        AwaitStep(plot);
        if (plot == 25100400) Look("guide-opening");
        Tap("m_txtNode");
    }
    // Fetched while the story still runs, because the last check on it comes when it is already
    // gone.
    const Ref<StoryMgr> story = StoryMgr::Instance();
    EXPECT_TRUE(story->IsTankLanding);
    Run(3);
    Look("guide-battle");
    EXPECT_FALSE(story->GetNode()->Find("sg_9")->IsActive());
    EXPECT_TRUE(story->GetNode()->Find("ty_1")->IsActive());
    // Nothing is tapped since the last plot: the battle has to end and lead on to this line by
    // itself.
    AwaitStep(25101700);
    // The Ref tests as empty once the story is removed, yet its fields can still be read through
    // it.
    EXPECT_TRUE(story->IsComplete && !story);
    Tap("m_txtNode");
    EXPECT_EQ(Guide().GetCurrentGuideType(), Section_Newer_Maincity_2);
    GuideProvider::StopTutorial();
    ExpectAFreePlayer();
}

TEST_F(TutorialTest, StepsThatLackSomethingGoOn) {
    ExpectError("PlotConfigLine is Null: 4220000");
    bool wentOn = false;
    // The callback must have run by the time Open returns. A caller that waits for it, such as
    // GuideController's queue of stories, would otherwise stand still.
    PlotViewCCB::Open(GuideController::RTS_STORY_GUIDE, [&] { wentOn = true; });
    EXPECT_TRUE(wentOn);
    StartAt(Section_Bind_Account, 3150600);  // a plot without a row
    EXPECT_FALSE(Guide().IsInGuideProcess());
    StartAt(Section_Td_Newer_Maincity, 1050);  // no bubble comes
    AwaitStep(1070);
    StartAt(Section_Daily_Task, 30170100);  // he has outgrown it
    EXPECT_FALSE(Guide().IsInGuideProcess());
    PlayAs("new");
    // The first time, the lesson begins anew at 1000. Stuck again from the same step, it must end
    // rather than go round forever, which is what the last wait checks.
    StartAt(Section_Td_Newer_Maincity, 1050);  // no upgrade runs: its order was lost
    AwaitStep(1000);
    StartAt(Section_Td_Newer_Maincity, 1050);  // and again, so it is refused
    WaitUntil([] { return !Guide().IsInGuideProcess(); });
}

TEST_F(TutorialTest, ABattlesResultWaitsForItsStoryWhichIsToldOnce) {
    // Borrows the command name "stat.tt", so that Sent can tell whether the held result has gone
    // out.
    struct Result : SFSCommand {
        Result() : SFSCommand("stat.tt") {}
        void OnConstructBody(SFSObject& body) override { body.PutBool("won", true); }
    };
    Guide().Controller.StartRTSStoryGuidePre(9998);
    // The story is already on the screen, so the result is held until the queue of stories is
    // empty. The first tap leads only to the next line and sends nothing; the second ends the
    // story and sends it.
    Guide().Controller.RTSResultCmd = Make<Result>();
    Run(0.5);
    Look("guide-story");
    Tap("m_txtNode");
    EXPECT_TRUE(Sees("what our guest can do"));
    EXPECT_FALSE(Sent("stat.tt"));
    Tap("m_txtNode");
    EXPECT_TRUE(Sent("stat.tt"));
    // The key for level 9998 was set by the first call, so this one returns before it opens a
    // view.
    Guide().Controller.StartRTSStoryGuidePre(9998);
    EXPECT_FALSE(TopAlert<PlotViewCCB>());
}

TEST_F(TutorialTest, TapToContinueMeansTheWholeScreenInALessonToo) {
    // The reward's alert is there before the lesson starts. One tap near the edge of the screen
    // has to close it and also lead the lesson on from 7050, although a lesson otherwise locks
    // what it doesn't point at.
    UIManager::CreateGetRewardListAlert({Make<ItemInfo>(200001, 1)});
    Run(0.5);
    StartAt(Section_Td_Newer_Shop, 7050);
    Run(1);
    EXPECT_TRUE(Sees("Tap to continue"));
    TapAt(Part(0.5f, 0.9f));
    Run(0.5);
    EXPECT_FALSE(Sees("Tap to continue"));
    EXPECT_NE(Guide().GetCurrentStepId(), 7050);
}

TEST_F(TutorialTest, AChoiceGoesOnOrEndsThereAndAMereLineGoesOnAtOnceWhereverHeTaps) {
    const Vector2 besideTheWords = Part(0.5f, 0.9f);
    // Opened with an empty callback: the view has to close on a tap even if nobody waits for it.
    PlotViewCCB::Open(1070, {});
    Run(0.4);
    EXPECT_TRUE(PressMemory::Counts(besideTheWords));
    TapAt(besideTheWords);
    EXPECT_FALSE(TopAlert<PlotViewCCB>());
    for (const auto& [answer, goesOn] : {std::pair{"Go", 1}, {"Not now", 0}}) {
        // Counted instead of flagged, so that a "Go" which runs the callback twice fails as well.
        int wentOn = 0;
        PlotViewCCB::Open(51020000, [&] { ++wentOn; });
        Run(0.5);
        Look("guide-choice");
        Press(answer);
        EXPECT_EQ(wentOn, goesOn);
    }
    int32_t understood = 0;
    // The overlay hands its own step number to the callback, so the test can tell that the right
    // step was understood and not just that something closed.
    GuideOverlay::Open(30160200, [&](int32_t step) { understood = step; });
    Run(0.5);
    Look("guide-overlay");
    TapAt(Part(0.5f, 0.5f));
    EXPECT_EQ(understood, 30160200);
}

TEST_F(TutorialTest, AChaptersGuideFollowsTheViewsOfItsGroup) {
    constexpr int32_t heroLevels = 30;
    ChapterSectionProperty& chapter = Guide().ChapterSectionController.SectionProperty;
    chapter.StartStep(heroLevels, 2089);
    // The name is right but the Id belongs to another group, so the step must stay at
    // HeroListView, as the first check below shows.
    MessageBroker::Publish(ChapterSectionMessage{"HeroListViewOpen", chapter.Group->Id + 1});
    ExpectError("doesn't know the message BagViewOpen");
    // Publish adds the Id of the running group, so this message is refused for its name alone. It
    // must log the error and leave the step where it is.
    chapter.Publish("BagViewOpen");
    EXPECT_TRUE(chapter.CheckSection("HeroListView"));
    chapter.Publish("HeroListViewOpen");
    EXPECT_TRUE(chapter.CheckSection("HeroInfoView"));
    // With this message the guide leaves its HeroInfoView step, so the view isn't pointed at a
    // second time.
    chapter.Publish("HeroInfoViewOpen");
    EXPECT_FALSE(chapter.CheckSection("HeroInfoView"));
}

TEST_F(TutorialTest, AQuestAboutHeroesPointsAtOneAsSoonAsTheirListOpens) {
    constexpr int32_t heroLevels = 30, anyHero = 0;
    HeroLessonJumper(heroLevels, anyHero).Goto();
    // Enough for the list to report itself, which moves the guide on to HeroInfoView, and for the
    // half second that ChapterStep waits before the hand comes.
    Run(1);
    EXPECT_TRUE(Guide().ChapterSectionController.SectionProperty.CheckSection("HeroInfoView"));
    EXPECT_TRUE(SeesNode("guidehand"));
}

TEST_F(TutorialTest, AChaptersHandLiesOnTheButtonThatRaisesTheHero) {
    ChapterSectionProperty& chapter = Guide().ChapterSectionController.SectionProperty;
    for (const auto& [group, button] :
         {std::pair{30, "m_btnUpgrade"}, {31, "m_btnEvolution"}, {32, "m_btnRankUpgrade"}}) {
        chapter.StartStep(group, 0);
        // Stands for the opening of the list. Without it the guide would still be at HeroListView,
        // and HeroInfoView would find that it isn't meant.
        chapter.Publish("HeroListViewOpen");
        const Ref<HeroInfoView> view = HeroInfoView::Open(OwnHeroes().GetAllHero(), 0, EnumHeroCardMiddleStyle::Normal);
        Run(1);
        Look("guide-chapter", {"guidehand"});
        // Searched below the button and not in the whole view, so a hand that lies on another
        // control doesn't pass.
        Ptr<Node> hand = view->Root()->FindDeep(button)->FindDeep("guidehand");
        EXPECT_TRUE(hand && hand->IsActiveInTree()) << button;
        CloseWindows();
    }
}

TEST_F(TutorialTest, TheComicIsShownPageByPageUntilItIsSkipped) {
    Systems().Comic()->PlayComic();
    // The times add up: the first words are looked for 12.4 seconds after the start, the later
    // ones after 32.4, with no tap in between. Only the end is brought about by a press.
    Run(12.4);
    EXPECT_TRUE(Sees("the sirens woke"));
    Run(20);
    Look("guide-comic");
    EXPECT_TRUE(Sees("This valley is mine"));
    Press("Skip");
    WaitUntil([] { return !Systems().Comic()->Root(); }, 3);
}

}  // namespace
