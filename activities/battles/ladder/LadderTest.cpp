/*
 * Plays the ladder through its windows against the development server, and checks the model and
 * the requests sent as well as what is seen. Each test logs in with the event running and one draw
 * ticket, then opens the event itself. A team has to be saved before the stage can be entered, so
 * tests that go there or fight call SetTeam first. Time passes only as far as the tests run or
 * skip it, so the order of steps and waits matters.
 */
#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/battles/ladder/LadderCompetitionStageRender.h"
#include "activities/battles/ladder/TenLevelBuffView.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/DevMood.h"
#include "devserver/PlayTest.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

using namespace Ladder;

class LadderTest : public PlayTest {
protected:
    LadderTest() { Downloads = true; }
    void BeforeLogin() override {
        Server->Activities = {57051};
        // The draw test counts on this ticket: 1 here and 2 from the claimed grade make the 3 it
        // expects.
        Player().Give({DevReward::Goods(LadderCompetitionActivity::LotteryItem, 1)});
    }
    static LadderCompetitionActivity& Event() { return *GetActivity<LadderCompetitionActivity>(); }
    // Needs the event's page in front, where the button is.
    static void SetTeam() {
        Press("Your team");
        Run(1);
        Press("Save");
        Run(1);
    }
};

TEST_F(LadderTest, TheTowersAreSeenAgainAfterIt) {
    const auto sceneCamera = [] { return Scenes().Layer<CameraLayer>()->ShownCamera(); };
    EXPECT_TRUE(sceneCamera());
    Tap("uitdenteritem/Btn");
    WaitUntil([] { return Sees("Get tower"); });
    EXPECT_FALSE(sceneCamera()) << "they have a camera of their own";
    OpenEvent();
    SetTeam();
    Press("Enter");
    WaitUntil([] { return Event().StageRender->IsLoaded(); });
    Run(1);
    PressBack();
    Run(1);
    EXPECT_FALSE(Event().StageRender->IsLoaded());
    CloseWindows();
    Look("ladder-towers");
    // The towers' page had hidden the scene's camera before the stage came, so the stage must not
    // show it when it goes.
    EXPECT_FALSE(sceneCamera());
}

TEST_F(LadderTest, HeDefeatsACityOpensABoxAndClimbs) {
    OpenEvent();
    EXPECT_TRUE(Sees("Recruits"));
    Look("ladder-page");
    Press("Enter");
    EXPECT_TRUE(Sees("Set up your team first."));
    SetTeam();
    Press("Enter");
    WaitUntil([] { return Event().Model->ListCityInfos.size() == 5; });
    Run(1);
    Look("ladder-stage");
    Tap("mNodeCity", Event().Model->ListCityInfos[0]->Name);
    // Answers now take 2 seconds. Most of the wait is skipped and the last 14 seconds are run, so
    // that the rivals change while the answer is still on its way.
    DevMood::Current().LateMs = 2000;
    Skip(1790);
    Run(14);
    EXPECT_FALSE(SeesNode("mBtnAttack")) << "other cities have come, a moment late";
    DevMood::Current().LateMs = 0;
    Run(1);
    // The name is read again, since the list now holds other cities than at the first tap.
    Tap("mNodeCity", Event().Model->ListCityInfos[0]->Name);
    Look("ladder-rival");
    Tap("mBtnAttack");
    EXPECT_TRUE(Event().IsAttackingPlayer);
    Look("ladder-march");
    Tap("mBtnAdd");
    EXPECT_TRUE(Sees("Your troops are on their way."));
    const auto asked = [this] { return AllSent("ladder.attack.open").size(); };
    // Counted before the call, so that the check tells a request held back during the march from
    // one that was sent.
    const size_t before = asked();
    Event().SendLadderCompetitionAttackOpenCommand(LadderCompetitionActivity::Pay::Nothing,
                                                   LadderCompetitionActivity::Pay::Nothing);
    EXPECT_EQ(asked(), before) << "the march's result would take the place of the answer";
    // The march takes 1 second out and 1 back. After it exactly one request may have followed.
    Run(2);
    EXPECT_TRUE(Sees("Victory! Open a box"));
    EXPECT_EQ(asked(), before + 1);
    Tap("mRewardBtn5");
    Run(0.5);
    Look("ladder-boxes");
    // The free box is used up by now, so this tap has to bring the question about paying. The two
    // steps back close the question and then the boxes.
    Tap("mRewardBtn1");
    EXPECT_TRUE(Sees("Open another box?"));
    PressBack();
    PressBack();
    EXPECT_TRUE(Event().Model->ListCityInfos[0]->Destroyed);
    Look("ladder-burning");
    // The refusal is meant for one request; the second tap on the mail button gets the reports.
    Server->Answer("ladder.read.report", {.errorCode = "mail_error_collected"});
    Tap("mMailBtn");
    Press("OK");  // of the refusal
    EXPECT_TRUE(SeesNode("eventCatcher")) << "the list has what is known";
    PressBack();
    Tap("mMailBtn");
    Run(1);
    EXPECT_TRUE(Sees("Attack won"));
    // The refused request has to be counted down as well as the answered one, or this stays above
    // 0.
    EXPECT_EQ(Event().RequestsUnderWay.Value(), 0) << "news would no longer refresh the page";
    Look("ladder-reports");
    PressBack();
    PressBack();
    EXPECT_FALSE(Event().StageRender->IsLoaded());
    EXPECT_TRUE(SeesNode("mNodeTips2")) << "the new grade's box waits";

    // A new login drops what the client knew, so the grade seen next comes from the server.
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("Regulars"));
}

TEST_F(LadderTest, ALateVictoryLeavesHimTheCitiesThatHeHasBoughtSince) {
    using enum LadderCompetitionActivity::Pay;
    const auto first = [] { return Event().Model->ListCityInfos[0]->Uid; };
    OpenEvent();
    SetTeam();
    Event().AskForCities();
    Run(1);
    // The fight's answer is due at 20 seconds. Cities are bought at 18 and read at 18.5, and the
    // run goes on to 23.5, so the late answer falls between the two readings.
    Server->Answer("ladder.fight", {.delay = 20});
    Event().SendLadderCompetitionFightCommand(0);
    Run(18);
    Event().SendLadderCompetitionAttackOpenCommand(Gold, Nothing);
    Run(0.5);
    const std::string bought = first();
    Run(5);
    EXPECT_EQ(first(), bought);
}

TEST_F(LadderTest, BeforeTheSeasonHeSeesWhatItBrings) {
    const int64_t start = Player().Now() + 3'600'000;
    DevValue& element = Player()["activity"].Get("id", 57051);
    element.Merge({{"startTime", start}, {"rt", start}});
    // Along with the later start, the event's own ladder data is taken away, so the pages must
    // manage without it.
    element.Remove("ladder_challenge");
    Relogin();
    OpenEvent();
    Press("Grades");
    Run(0.5);
    EXPECT_TRUE(Sees("Veterans"));
    PressBack();
    Press("Lucky Draw");
    Run(0.5);
    EXPECT_TRUE(Sees("25,000"));
}

TEST_F(LadderTest, GradesBuffsAndTheLuckyDraw) {
    // Set before the page is opened, so that the first answer already has this score.
    Player().Kept["activities"]["57051"]["score"] = 210;
    OpenEvent();
    Press("Ranking");
    Run(0.5);
    EXPECT_TRUE(Sees("210"));
    EXPECT_TRUE(SeesNode("mOwnMark"));
    Look("ladder-ranking");
    PressBack();
    Press("Grades");
    Run(0.5);
    Look("ladder-grades");
    Tap("m_nodeReward", "Veterans");
    Press("Claim");
    Run(0.5);
    EXPECT_EQ(LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem), 3);
    Press("Regulars");
    Run(0.5);
    Look("ladder-grade");
    PressBack();
    PressBack();

    // Taken before the draw, so both later checks start from it: plus 40 for the prize, then minus
    // 100 for the buff.
    const int64_t gold = Gold();
    Press("Lucky Draw");
    Run(0.5);
    Look("ladder-draw");
    Press("Draw");
    Run(0.5);
    EXPECT_EQ(Gold(), gold + 40);
    Look("ladder-prize");
    EXPECT_EQ(LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem), 2);
    PressBack();
    PressBack();

    // Opened directly, as the ladder's page has no button for it.
    TenLevelBuffView::Open();
    Run(0.5);
    Look("ladder-buffs");
    Press("100");
    Press("Buy");
    Run(0.5);
    EXPECT_EQ(Gold(), gold + 40 - 100);
    EXPECT_TRUE(Event().Buffs[0]->IsRunning());
}

}  // namespace
