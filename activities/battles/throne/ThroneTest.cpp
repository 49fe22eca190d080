/*
 * Plays the three throne events as a user would, against a development server, and checks what is
 * on the screen and in the models. Data gets in by two ways: through the simulated player, whose
 * pushes and game events take the usual path, or as JSON parsed straight into a model. Either way
 * the game has to run for a moment before the screen is checked. The test of the ranges needs no
 * page and works on a model of its own.
 */
#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/battles/throne/KingdomKillView.h"
#include "activities/battles/throne/ThroneActivities.h"
#include "activities/common/ActivityEventView.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "devserver/PlayTest.h"
#include "scene/core/SceneTypes.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

namespace {

class ThroneTest : public PlayTest {
protected:
    using enum EnumActivityEventType;

    static ActivityThroneController& Data() { return Systems().Activity()->GetActivityThroneController(); }
    // Waits until the list of servers knows server 1, so that the page isn't opened before that
    // list has arrived, and then gives the page a second to appear.
    static void OpenPage(EnumActivityEventType type) {
        WaitUntil([] { return Systems().WorldMap()->ServerListController().CheckServerIdValid(1); });
        OpenEvent(type);
        Run(1);
    }
    // Parsing goes past the controller, so Changed is raised by hand to make an open page draw the
    // new servers. What the JSON leaves out, such as the schedules, stays as the server sent it.
    static void ShowServers(const char* json) {
        Data().ActivityThroneModel.ParseFrom(SFSObject::FromJson(json));
        Data().Changed.OnNext();
        Run(0.5);
    }
};

TEST_F(ThroneTest, HeSeesServersBuffsBothLaddersAndBothRankings) {
    OpenPage(kEventTypeThrone);
    EXPECT_TRUE(Sees("Phase 3/5"));
    // Servers 1 and 3 are on one team and share the left side; server 2 faces them.
    EXPECT_THAT(TextOf("mLeft"), testing::AllOf(testing::HasSubstr("VRX-S1"), testing::HasSubstr("VRX-S3")));
    EXPECT_THAT(TextOf("mRight"), testing::HasSubstr("VRX-S2"));
    Look("throne-servers");
    Tap("activitybuffitem/mIcon");
    EXPECT_TRUE(Sees("0%"));
    Look("throne-buff");
    PressBack();

    Press("Points");
    EXPECT_TRUE(Sees("4.5K"));
    Press("Alliance");
    EXPECT_TRUE(Sees("400,000"));
    Look("throne-alliance-ladder");
    // A reply about players only, arriving while the page is open. It passes 0 as his own score,
    // so the 31.0K below has to be filled in after it, and the alliances' rows must survive.
    Data().ActivityThroneRankModel.ParseFrom(SFSObject::FromJson(R"({"rank": 0, "rankReward": []})"));  // late
    Press("Ranking");
    EXPECT_THAT(TextOf("SelfRect"), testing::HasSubstr("31.0K"));
    Press("Alliance");
    EXPECT_FALSE(Data().ActivityThroneRankModel.FinalAlRewards.IsEmpty());
    Look("throne-alliances");

    ScrollTo("Kill Event");
    Press("Kill Event");
    // The text stops within the minutes, so any time from 23:50 to 23:59 fits and the running
    // clock doesn't break the test.
    EXPECT_TRUE(Sees("1d 23:5"));
    EXPECT_FALSE(SeesNode("mBtnJoint"));
    Look("throne-preview");
}

TEST_F(ThroneTest, TheRaidHasGroupsAndLeadsToTheOtherKingdom) {
    // An x of 600 is the answer for a server without a known point, as the line for server 99
    // shows. Once server 1 has another, the data has arrived.
    WaitUntil([] { return Data().GetCrossDefendServerPointByServerID(1).x != 600; });
    EXPECT_EQ(Data().GetCrossDefendServerPointByServerID(99).x, 600);
    EXPECT_TRUE(GetActivity<Throne::ActivityCrossKillThrone>()->IsOpenAndContainKillBehaviour());
    EXPECT_TRUE(Data().IsSameTeamWithSelfInActivityThrone(3));
    EXPECT_FALSE(Data().IsSameTeamWithSelfInActivityThrone(2));
    EXPECT_FALSE(Data().IsActivityThroneTargetKingdom(4));

    Player()["activity"].Get("id", 57015)["endTime"] = Player().Now();
    OpenPage(kEventTypeMoreKill);
    // The game server only sends teams, so a duel has to be put in by hand. Server 2 comes without
    // a score and counts as 0.
    ShowServers(R"({"group_type": 6, "servers": [{"id": 1, "s": 1500}, {"id": 2}]})");
    EXPECT_TRUE(Sees("King: "));
    Look("throne-duel");
    Press("Ranking");
    // 600 is the score with which he starts in the raid; TheRaidCountsOnlyTroopsOfOtherKingdoms
    // begins from it, too.
    EXPECT_THAT(TextOf("SelfRect"), testing::HasSubstr("600")) << "not those of the throne's war";
    Press("Groups");
    EXPECT_FALSE(SeesNode("mBtnHistory"));
    Look("throne-groups");
    Press("Kingdoms");
    Tap("mLeft/activityserveritem");
    Arrive(SceneType::BigMap);
}

TEST_F(ThroneTest, PushesChangeOnlyWhatTheyNameAndEachEndHasItsSummary) {
    Throne::ActivityModel& kill = Data().ActivityThroneModel.Kill;
    const int64_t end = kill.EndTime;
    // Now() is in milliseconds, so the event began a second ago. The push has no endTime, and the
    // old one must remain.
    Player().Push("push.king.score.update.one.kill", {{"beginTime", Player().Now() - 1000}});
    Player().Push("kingScore.activity.complete.one.kill", {{"user_king_score", 2500}, {"phase", DevValue::List({1})}});
    Player().Push("al.kingScore.activity.complete",
                  {{"alliance_king_score", 160000}, {"phase", DevValue::List({1, 2})}});
    // Comes after the result and empties the alliance's stages. "second stage" can still be seen
    // below only because the summary copied them when it was made.
    Player().Push("push.king.score.update", {{"alReward", DevValue::List()}});  // the next phase
    Run(1);
    EXPECT_EQ(kill.EndTime, end);
    EXPECT_TRUE(kill.IsOpen());

    EXPECT_TRUE(Sees("Your result"));
    EXPECT_TRUE(Sees("10000"));
    PressBack();
    // The two summaries wait in a queue, and closing the first one is followed by an explicit
    // request for the next.
    UIManager::AutoPopManager().TryPop();
    Run(1);
    EXPECT_TRUE(Sees("Your alliance's result"));
    EXPECT_TRUE(Sees("second stage"));
}

TEST_F(ThroneTest, BetweenTwoPhasesThePageCountsToTheNext) {
    OpenPage(kEventTypeThrone);
    // A begin 60 seconds ahead closes the event again, so the page counts down. "00:00:5" fits the
    // first ten seconds of that, and the skip then passes the begin.
    Player().Push("push.king.score.update", {{"beginTime", Player().Now() + 60'000}});
    WaitUntil([] { return Sees("00:00:5"); });
    Skip(60);
    WaitUntil([] { return Sees("Phase 3/5"); });
}

TEST_F(ThroneTest, ARoundPaysWhoHasEarnedPointsInIt) {
    const int64_t before = Player().Count(EnumRewardType::R_GOODS, 200201);
    // Trained troops earn the points; the request that follows fetches them, as the client doesn't
    // count them itself.
    Player().Raise("troops.trained", {{"id", 107000}, {"num", 100}});
    Data().SendActivityThroneInfoCmd();
    Run(1);
    const int32_t phase = Data().ActivityThroneModel.Normal.CurPhase;
    // Long enough to pass the end of one phase, but not of two.
    Skip(22 * 3600);
    Run(2);
    EXPECT_EQ(Data().ActivityThroneModel.Normal.CurPhase, phase + 1);
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, 200201), before + 4 + 2) << "the Hell Event pays, too";
    EXPECT_TRUE(Sees("You reached the first stage!"));
    // Has to be asked for here: a push about a new phase brings no points, and the activity
    // requests them only while its page is open.
    Data().SendActivityThroneInfoCmd();
    Run(1);
    EXPECT_EQ(Data().ActivityThroneInfoModel.Normal.Score, 0);
    Skip(3600);
    EXPECT_EQ(Data().ActivityThroneModel.Crosskill.CurPhase, 1) << "he has done nothing in it";
}

TEST_F(ThroneTest, TheRaidCountsOnlyTroopsOfOtherKingdoms) {
    // Reads the score where the server keeps it, so no reply has to be awaited. The scores add up
    // over the calls, which makes their order matter: two that leave 600, then one where ten
    // troops bring 100.
    const auto scoreAfter = [this](const DevValue& enemy) {
        Player().Raise("troops.killed", {{"num", 10}, {"enemy", enemy}});
        return std::as_const(Player().Kept)["scores"]["crosskill"]["score"].Long();
    };
    EXPECT_EQ(scoreAfter({}), 600) << "monsters";
    EXPECT_EQ(scoreAfter("200003"), 600) << "a neighbour";
    EXPECT_EQ(scoreAfter(Server->Players(2).at(0)->GameUid), 700);
}

// Two ranges, 1-1 and 2-3, make three rows, while only two players hold a rank. The ranges
// themselves stay two in ArcadeFinalRankRewards.
TEST_F(ThroneTest, RangesOfRanksAreSpelledOutAndJoinedWithTheirHolders) {
    Throne::ActivityThroneRankModel ranks;
    ranks.ParseFrom(SFSObject::FromJson(R"({"rank": 3, "alRank": 1,
        "memberRank": [{"user_info": {"uid": "7", "score": 90}}, {"user_info": {"uid": "100001", "score": 80}}],
        "member": [{"min": 1, "max": 1}, {"min": 2, "max": 3, "reward": [{"type": 0, "value": 5}]}],
        "alRankReward": [{"ainfo": {"uid": "a", "score": 70}}],
        "finalAlReward": [{"reward": [{"type": 0, "value": 1}]}]})"));
    ASSERT_EQ(ranks.FinalRankRewards.Count(), 3);
    EXPECT_EQ(ranks.ArcadeFinalRankRewards.size(), 2u);
    EXPECT_EQ(ranks.FinalRankRewards[1]->Rewards, ranks.FinalRankRewards[2]->Rewards);
    EXPECT_EQ(ranks.SelfModel->Rewards.size(), 1u) << "the last rewarded rank";
    EXPECT_EQ(ranks.SelfSAllianceModel->Holder()->Score, 70);

    // He is "100001", second among the holders, so rank 2 and the listed 80 win over the 3 and the
    // 5 passed here.
    ranks.ResetSelfModel(3, 5);
    EXPECT_EQ(ranks.Rank, 2);
    EXPECT_EQ(ranks.SelfModel->Holder()->Score, 80);
    // Alliance "a" isn't his, so the passed rank counts. It differs from the earlier 1, and the
    // rewards of that rank are dropped.
    ranks.ResetAlSelfModel(0, 5);
    EXPECT_TRUE(ranks.SelfSAllianceModel->Rewards.empty());

    // A range this long must stop at the limit and not fill the memory. Rank 0 means that he has
    // none, hence no rewards.
    ranks.ParseFrom(SFSObject::FromJson(R"({"rank": 0, "member": [{"min": 1, "max": 2147483647}]})"));
    EXPECT_EQ(ranks.FinalRankRewards.Count(), MostRanksOfARange);
    EXPECT_TRUE(ranks.SelfModel->Rewards.empty());
}

TEST_F(ThroneTest, Gallery) {
    // Puts a view that can't open by itself into the middle of a new, empty frame.
    auto onPage = [](Ref<UIItem> item) {
        const auto frame = UIManager::CreateActionBarView<FragmentActivityViewBase>();
        frame->AddSubItemInstanceToNode(item, frame->Root()->Find("Center"));
    };
    Gallery({
        {"throne-raid-rules", &Throne::KingdomKillView::Open, "The way home"},
        {"throne-free-servers",
         [] {
             // Each server for itself, which the game server doesn't send either. Server 99 is one
             // that has no known point elsewhere in these tests.
             OpenPage(kEventTypeThrone);
             ShowServers(R"({"group_type": 1, "servers": [{"id": 1}, {"id": 2}, {"id": 3}, {"id": 99}]})");
         },
         "None"},
        {"ranks-alone",
         [&] {
             const auto view = Make<ActivityRankRewardWithoutPlayerView>();
             onPage(view);
             view->ShowView(Data().ActivityThroneRankModel.FinalRankRewards.Items());
         },
         "4"},
        {"event-rules",
         [&] {
             const auto view = Make<ActivityReadyView>();
             onPage(view);
             view->InitActivityReadyView("Score more than the others.");
         },
         "Rules"},
    });
}

}  // namespace
