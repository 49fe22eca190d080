/*
 * Plays research from tap to reward against a scripted server. A test sets the player's kept
 * levels and logs in again, orders a research through the screens or the command, skips time, and
 * then compares levels, effects, prices and sent messages. The fixture's helpers read the same
 * global systems that the game uses, so a level must have arrived from the server before it can be
 * read. Many tests delay, refuse or drop an answer, to look at the moments between a queue's end
 * and the new level.
 */
#include "city/buildings/BuildingDataProvider.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/views/ScienceTipViews.h"
#include "city/research/views/ScienceUpPanels.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "progression/quests/jumps/QuestJumpers.h"

namespace {

class ResearchTest : public PlayTest {
protected:
    static constexpr int32_t carpentry = 731000, crops = 731100, maps = 732100, ballistics = 734000,
                             secondFront = 731600;

    static ScienceSystem& Science() { return *Systems().Science(); }
    static int32_t Level(int32_t id) { return Science().GetScienceLevel(id); }
    static float Effect(int32_t id) {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect{id}).FloatValue();
    }
    // The same base of 10'000 goes in each time, so two results differ only by the effects in
    // force.
    static int32_t TrainingTime() {
        return Systems().BuffComputation()->GetAttributeValue(AttributeType::FootArmyTrainTime, 10'000);
    }

    void SetUp() override {
        PlayTest::SetUp();
        AwaitTree();
    }
    // Right after login the collection is still empty, and a test that looked up a research then
    // would find nothing.
    static void AwaitTree() {
        WaitUntil([] { return !Science().ScienceCollectionData.Sciences().empty(); });
    }
    // The levels are merged, so researches that aren't named keep theirs. Called with {}, it only
    // logs in again, which shows whether effects counted during play equal those counted from the
    // server's data.
    void ComeBackWith(const DevValue& levels) {
        Player().Kept["science"].Merge(levels);
        Relogin();
        AwaitTree();
    }
    static void OpenInstitute() {
        TapBuilding(EnumBuildingType::SCIENCE);
        Tap("ScienceMenuEntry");
    }
    // Orders without a panel. It returns only once the research is seen as running, so callers may
    // use its queue at once.
    static void Begin(int32_t id) {
        Science().DataParser().RequestScienceResearchCmd(id, 0);
        WaitUntil([id] { return CommonScienceDataProvider::IsScienceResearching(id); });
    }
    static void OpenPanel(int32_t id) { CommonScienceUpView::Open({.ID = id}); }
};

// Follows one research through the screens. Drill at level 2 is all that keeps Basic training
// unfinished; its level 3 must shorten training and open the class that holds Ballistics.
TEST_F(ResearchTest, AResearchRunsOutAndItsClassOpensTheNext) {
    ComeBackWith({{"732000", 2}, {"732100", 3}, {"732200", 2}});
    // Read after the login, since the levels set there already change it.
    const int32_t trainingTime = TrainingTime();
    const int64_t wood = Player().Resources()["wood"].Long();
    OpenInstitute();
    Look("research-main");
    Tap("822003/mNodeClass/mSprClassBG");
    EXPECT_TRUE(Sees("Finish Basic training"));
    Look("research-locked");
    Press("Go");
    Look("research-list");
    Tap("mBtnResearch", "Drill");
    Look("research-panel");
    Tap("m_upBtn");
    EXPECT_EQ(Sent("science.research").GetUtfString("itemId"), "732000");
    EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Wood), wood - 1200);
    EXPECT_TRUE(SeesNode("mSprResearchingBar"));
    // While it runs, the row still shows the level he has, not the one to come.
    EXPECT_TRUE(Sees("Drill Lv 2"));
    EXPECT_EQ(ScienceController::Institute()->QueueUUid, Player().Queue(6)["uuid"].Text());
    Look("research-running");

    // The late answer leaves a gap of 2 seconds between the end of the queue and the new level.
    // Run(1) below stays within it, so the disabled button can be seen.
    Server->Answer("science.upgrade", {.delay = 2});
    Skip(620);
    WaitUntil([&] { return bool(Sent("science.upgrade")); });
    Run(1);
    Look("research-ending");
    EXPECT_FALSE(NodeNamed("732000/mLayerItem/btn_group/mBtnResearch")->Get<Selectable>()->IsInteractable())
        << "its new level has yet to come";
    WaitUntil([] { return Sees("Drill has reached level 3."); });
    // The end must be asked for once, however many ticks pass before the answer.
    EXPECT_EQ(AllSent("queue.finish").size(), 1u);
    EXPECT_EQ(Sent("science.upgrade").GetUtfString("itemId"), "732000");
    EXPECT_FALSE(SeesNode("mSprResearchingBar"));
    const int32_t shorter = TrainingTime();
    EXPECT_LT(shorter, trainingTime);
    Run(5);
    PressBack();
    Tap("822003/mNodeClass/mSprClassBG");
    EXPECT_TRUE(Sees("Ballistics"));

    // The effect now comes from the login data alone and must be the same: neither lost nor added
    // twice.
    ComeBackWith({});
    EXPECT_EQ(TrainingTime(), shorter);
    Science().ShowContainsTargetScienceListView(ballistics);  // without the institute's screen before it
    EXPECT_TRUE(SeesNode("734000/mChecked"));

    PressBack();
    Science().ShowContainsTargetScienceListView(secondFront);  // its class waits for that of ballistics
    EXPECT_TRUE(Sees("Unlock: Finish Warfare"));
    ScienceListJumper(secondFront).Goto();
    EXPECT_TRUE(SeesNode("mChecked")) << "he sees where that class is";
}

// The page is built while the institute is at level 7 and has to notice level 8 without being
// opened again.
TEST_F(ResearchTest, AClassOpensWhenTheInstituteGrowsBehindItsPage) {
    ComeBackWith({{"732000", 3}, {"732100", 3}, {"732200", 2}});
    const Ref<BuildingModel> institute = ScienceController::Institute();
    institute->Level = 7;
    OpenInstitute();
    // The level stands in two places, the building's own model and the city's dictionary of
    // highest levels, so both are raised.
    institute->Level = 8;
    City().BuildMaxLevelDict.Set(EnumBuildingType::SCIENCE, 8);
    Run(1);
    Tap("822004/mNodeClass/mSprClassBG");
    EXPECT_TRUE(Sees("Trap Workshops"));
}

// The alliance comes first, for without one the button goes straight to speed-ups. Once help has
// been asked for, the same button must offer the next way, speed-ups.
TEST_F(ResearchTest, TheButtonBesideThePriceSaysWhatItWillDo) {
    JoinAlliance();
    ComeBackWith({{"731000", 3}});
    Begin(carpentry);
    OpenPanel(carpentry);
    Look("research-panel-help");
    Tap("m_speedcardBtn", "Help");
    EXPECT_EQ(AllSent("al.callhelp").size(), 1u);
    Run(3);  // until the notice no longer lies over the button
    OpenPanel(carpentry);
    EXPECT_TRUE(Sees("Use Speed-ups"));
}

TEST_F(ResearchTest, HelpIsAskedForOnceThoughTheAnswerIsLate) {
    const auto canHelp = [] { return Queues().GetQueueByTypeAndIndex(EnumQueueType::SCIENCE, 1)->CanHelp.Value(); };
    JoinAlliance();
    ComeBackWith({{"731000", 3}});
    Begin(carpentry);
    OpenPanel(carpentry);
    // Run(21) goes just past this delay, so the check below comes after the late answer, which
    // mustn't make help available again.
    Server->Answer("al.callhelp", {.delay = 20});
    Tap("m_speedcardBtn", "Help");
    Run(21);
    EXPECT_FALSE(canHelp());
}

// Fine Sawing is locked until Precision Tools has level 1. The test follows "Go" to it, then buys
// both with points, the needed one first.
TEST_F(ResearchTest, PointsLightUpAPrecisionResearch) {
    OpenInstitute();
    Press("Precision");
    Look("research-groups");
    Tap("Back", "Precision engineering");
    Tap("science_icon", "Fine Sawing");
    EXPECT_TRUE(Sees("Precision Tools Lv.1"));
    Look("research-precision-locked");
    Press("Go");  // the same panel turns to what is needed, and its button works again
    for (int32_t id : {871000, 871100}) {
        Tap("m_instantBtn");
        Look("research-points");
        Tap("btn_research");
        EXPECT_EQ(Sent("science.directly.use.point").EnsureGetInt("itemId"), id);
        EXPECT_EQ(Level(id), 1);
        Run(5);
        Tap("btn_Close");
        // Closing the panel leaves the group's view, so the second round has to open Fine Sawing
        // itself.
        if (id == 871000) Tap("science_icon", "Fine Sawing");
    }
    EXPECT_EQ(TextOf("top_part"), "110");
    EXPECT_EQ(NodeNamed("871100/Lines/line_5")->Get<Image>()->GetSprite()->Name(), "keji_fengexian2");
    Look("research-precision");
}

// Ends researches in several ways: by running out, by a speed-up and while he is away. Carpentry
// goes from 3 to 5 and crops from 2 to 4, at 2 per level, so each effect grows by 4 in the end. A
// level counted twice would show as 6.
TEST_F(ResearchTest, EachWayToEndCountsOnce) {
    const float wood = Effect(50), food = Effect(53);
    // 86'400'000 ms is a day: the second queue stays open that long, and two researches can run
    // side by side.
    Player().Queue(6, 2)["endTime"] = Player().Now() + 86'400'000;
    ComeBackWith({{"732000", 1}});
    Begin(carpentry);
    Begin(crops);
    OpenPanel(maps);
    Run(1);
    Look("research-queues-busy");
    Tap("m_upBtn");
    EXPECT_TRUE(Sees("busy with other research"));
    Server->Answer("science.upgrade", {.times = 2});
    Skip(1000);  // both run out in one tick
    WaitUntil([] { return Level(carpentry) == 4 && Level(crops) == 3; });
    Run(5);
    EXPECT_EQ(TextOf("txt_Title"), "Field Maps") << "the panel keeps its own research";
    // Live servers may leave there what is done.
    Player().PushQueue(Player().Queue(6, 2).With({{"itemId", std::to_string(maps)}}));
    Run(1);
    // The queue names maps again, yet that research isn't under way. The panel must still offer
    // its button, which brings level 1.
    Tap("m_freeBtn");
    EXPECT_EQ(Level(maps), 1);
    CloseWindows();

    Begin(carpentry);
    OpenPanel(carpentry);
    Run(5);
    Look("research-panel-running");
    Tap("m_instantBtn");
    Tap("IconNumBtn");
    EXPECT_EQ(Level(carpentry), 5);
    // The two are those of carpentry and crops that ran out above. A speed-up brings the level by
    // itself, so another request would count it again.
    EXPECT_EQ(AllSent("science.upgrade").size(), 2u) << "none after a speed-up";

    Begin(crops);
    // Only the server's copy changes. Until the next login the client still counts crops at level
    // 3, hence food + 2 here and food + 4 after it.
    Player().Queue(6)["updateTime"] = Player().Now();  // it ends while he is away
    EXPECT_EQ(Effect(50), wood + 4);
    EXPECT_EQ(Effect(53), food + 2);
    ComeBackWith({});
    EXPECT_EQ(Effect(50), wood + 4);
    EXPECT_EQ(Effect(53), food + 4);
    EXPECT_EQ(Level(crops), 4);
}

TEST_F(ResearchTest, WhatIsReachedWhileTheLineIsLostIsToldAndCountedOnce) {
    ComeBackWith({{"732000", 1}});
    const float wood = Effect(50), food = Effect(53);
    const int32_t level = Level(carpentry);
    // The line drops instead of an answer, so the client can learn of the new level only after it
    // has connected again.
    Server->Answer("science.directly", {.drop = "unknown"});
    Science().DataParser().RequestScienceDirectlyCmd(carpentry, 0);
    WaitUntil([&] { return Level(carpentry) == level + 1; });
    WaitUntil([] { return bool(Sees("has reached level")); });
    EXPECT_EQ(Effect(50), wood + 2);
    // The first notice must be gone, or the waits below would take it for that of crops.
    WaitUntil([] { return !Sees("has reached level"); });

    Begin(crops);
    const Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(crops);
    // Five seconds are left when the line drops, and four of them pass while the server refuses
    // connections. The end thus falls close to the reconnection, where it could be told twice.
    Skip(static_cast<double>(queue->LeftTimeSeconds.Value()) - 5);
    Server->Reach = DevReach::Refused;
    Server->Drop("unknown");
    Run(4);
    Server->Reach = DevReach::Open;
    WaitUntil([] { return bool(Sees("has reached level")); });
    WaitUntil([] { return !Sees("has reached level"); });
    Run(5);
    EXPECT_FALSE(Sees("has reached level"));
    EXPECT_EQ(Effect(53), food + 2);
    EXPECT_FALSE(CommonScienceDataProvider::IsScienceResearching(crops));
}

// A reply about maps arrives while the end of crops is still unanswered. It mustn't clear the mark
// on crops, or the level that is already on its way could be bought.
TEST_F(ResearchTest, TheLevelUnderWayIsntSoldAfterTheReplyToAnother) {
    ComeBackWith({{"732000", 1}});
    Begin(crops);
    const int32_t level = Level(crops);
    // Without a queue it gives 0, which ends the loop below. The time is read anew each round
    // because help shortens it: 40 seconds would go to 20, 10, 5 and 2.5, and stop there.
    const auto left = [] {
        const Ptr<QueueInfo> queue = CommonScienceDataProvider::GetQueueInfoByScienceID(crops);
        return queue ? static_cast<double>(queue->LeftTimeSeconds.Value()) : 0;
    };
    while (left() > 3) Skip(left() / 2);  // his allies help meanwhile
    // Maps is answered after 4 seconds and the end of crops after 8, which leaves time to see
    // crops still marked as ending.
    Server->Answer("science.directly", {.delay = 4});
    Server->Answer("queue.finish", {.delay = 8});
    Science().DataParser().RequestScienceDirectlyCmd(maps, 0);
    WaitUntil([] { return Level(maps) == 1; });
    EXPECT_TRUE(Science().ScienceCollectionData.Find(crops)->IsEnding);
    WaitUntil([&] { return Level(crops) == level + 1; });
    EXPECT_FALSE(Science().ScienceCollectionData.Find(crops)->IsEnding);
}

// Carpentry is at level 3 here, so the next costs 400 * 4 = 1600 wood. Cancelling gives back 800,
// and he is 800 short of what he had.
TEST_F(ResearchTest, ACancelledOneReturnsHalfOfItsPrice) {
    const int64_t wood = Player().Count(EnumRewardType::R_WOOD), price = 400 * (Level(carpentry) + 1);
    Begin(carpentry);
    Queues().CancelQueue(Player().Queue(6)["uuid"].Text(), nullptr);
    WaitUntil([] { return !CommonScienceDataProvider::IsScienceResearching(carpentry); });
    EXPECT_EQ(Player().Count(EnumRewardType::R_WOOD), wood - price / 2);

    Player().PushQueue(Player().Queue(6).With({{"itemId", std::to_string(carpentry)}}));  // as live servers may do
    Run(1);
    // The queue still named carpentry. When crops takes its place, that mustn't be read as
    // carpentry having run out.
    Begin(crops);
    Run(1);
    EXPECT_FALSE(Sent("science.upgrade")) << "its level is known";
}

TEST_F(ResearchTest, AnEndThatIsNeverAnsweredCanBeOrderedAgain) {
    // The model now expects the end an hour later than the queue does. The client has to go by the
    // queue.
    Begin(carpentry);
    Science().ScienceCollectionData.Find(carpentry)->FinishTime +=
        3600;  // as if his allies had helped: it ends earlier
    Server->Answer("science.upgrade", {.delay = 1e6});
    Skip(1000);  // it runs out, and the request times out
    // Not even the timeout may send it again; it only lifts the mark, so that he can order once
    // more.
    EXPECT_EQ(AllSent("science.upgrade").size(), 1u);
    EXPECT_FALSE(Science().ScienceCollectionData.Find(carpentry)->IsEnding);
    EXPECT_TRUE(Science().CommonDataProvider().GetScienceListCellDataByID(carpentry)->IsCanResearch);
}

TEST_F(ResearchTest, AnEndThatIsRefusedTwiceCanBeOrderedAgain) {
    Begin(carpentry);
    // One refusal for each of two requests: after the first the research stays marked as ending,
    // and only the second gives it up.
    for (int ask = 0; ask < 2; ++ask) Server->Answer("queue.finish", {.errorCode = "E000000"});
    Skip(static_cast<double>(CommonScienceDataProvider::GetQueueInfoByScienceID(carpentry)->LeftTimeSeconds.Value()) -
         3);
    WaitUntil([this] { return bool(Sent("queue.finish")); });
    Run(1);
    EXPECT_TRUE(Science().ScienceCollectionData.Find(carpentry)->IsEnding) << "he mustn't pay for it again";
    WaitUntil([] { return !Science().ScienceCollectionData.Find(carpentry)->IsEnding; });
    EXPECT_TRUE(Science().CommonDataProvider().GetScienceListCellDataByID(carpentry)->IsCanResearch);
}

// Here the retry is overtaken: the server ends carpentry, and crops takes over the queue. Asking
// again for the old end would then strike the wrong research.
TEST_F(ResearchTest, ARefusedEndIsntAwaitedOnceTheNextRunsThere) {
    Begin(carpentry);
    Server->Answer("queue.finish", {.errorCode = "E000000"});
    Skip(static_cast<double>(CommonScienceDataProvider::GetQueueInfoByScienceID(carpentry)->LeftTimeSeconds.Value()) -
         3);
    WaitUntil([this] { return bool(Sent("queue.finish")); });
    Run(1);
    Player().FinishQueue(Player().Queue(6));  // the server has ended it by itself since
    Begin(crops);
    Run(6);
    EXPECT_FALSE(Science().ScienceCollectionData.Find(carpentry)->IsEnding);
    // Its level did come, from 3 to 4, though the client's own request was refused.
    EXPECT_EQ(Level(carpentry), 4);
    EXPECT_TRUE(CommonScienceDataProvider::IsScienceResearching(crops));
}

// Level 2 of 732200 is the last that its class lacks. It brings the stage's bonus of 5 and opens
// ballistics, which is bought next.
TEST_F(ResearchTest, GoldBuysWhatIsLackingAndAStagePaysItsBonus) {
    Player()["resource"]["food"] = 0;
    ComeBackWith({{"731000", 5}, {"731100", 5}, {"731200", 2}, {"732000", 3}, {"732100", 3}, {"732200", 1}});
    // Each ID is followed by a space, so the expected text ends with one too.
    std::string order;
    for (const auto& each : Science().CommonDataProvider().GetCommonScienceUpCondition(732200))
        order += each.ItemID + " ";
    // Food, which he lacks; then the institute, the research before it, and wood.
    EXPECT_EQ(order, "3 403000 732100 0 ");

    const float construction = Effect(68), attack = Effect(1015);
    const int64_t gold = Player().Gold();
    OpenPanel(732200);
    Tap("m_upBtn");
    Look("research-lacking");
    Press("Research");
    // The order itself carries the gold for the missing food, and exactly that sum must leave his
    // purse.
    EXPECT_GT(Sent("science.research").GetInt("gold"), 0);
    EXPECT_EQ(Player().Gold(), gold - Sent("science.research").GetInt("gold"));
    Skip(2000);
    WaitUntil([] { return Level(732200) == 2; });
    EXPECT_EQ(Effect(68), construction + 5);

    OpenPanel(ballistics);
    Tap("m_instantBtn");
    Press("Research now");
    EXPECT_EQ(Effect(1015), attack + 2);
    EXPECT_EQ(Science().BuffController().GetBuffValue(GameEffect{1015}), 2) << "each value to its effect";
    // Bonus and effect must come out the same when counted from the login data.
    ComeBackWith({});
    EXPECT_EQ(Effect(68), construction + 5);
    EXPECT_EQ(Effect(1015), attack + 2);
}

TEST_F(ResearchTest, HospitalsHoldTheBedsThatResearchPromises) {
    PlayAs("veteran");  // with all five levels
    const ArmyController& army = OwnTroops();
    // Without the basic number, only what is added to it remains to be compared.
    EXPECT_EQ(army.GetAllHospitalMaxCureCapacity() - army.GetBasicCureNumber(), 5000);
}

// Each entry opens a view and names a text that must be seen in it.
TEST_F(ResearchTest, Gallery) {
    ComeBackWith({{"731000", 5}, {"872000", 1}});
    Gallery({
        {"research-highest", [] { OpenPanel(carpentry); }, "highest level"},
        {"research-unmet", [] { OpenPanel(731200); }, "Crop Rotation Lv.3"},
        {"research-levels", [] { Science().Controller().OpenScienceMoreInfoView(carpentry); }, "10%"},
        {"research-earlier-class", [] { PrecisionScienceUpView::Open(871400); }, "Stage I"},
        {"research-few-points", [] { SciencePointResearchTipsView::Open({.Points2Research = 40}); }, "Get more"},
    });
    // Set on the server's side, so it takes the login below to bring the level to the client.
    Player()["building"].Get("itemId", EnumBuildingType::SCIENCE)["level"] = 20;
    ComeBackWith({});
    Gallery({{"research-warfare", [] { Science().ShowContainsTargetScienceListView(878000); }, "Air Doctrine"}});
}

}  // namespace
