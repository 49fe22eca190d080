/*
 * Checks "Super Lord" against the development server: his points and ranks, the end of a day with
 * its rewards, a page whose data fails to come, and the event before its start. The last two tests
 * open no page and give made-up data to the ladder and the history, which are shared views. The
 * expected points depend on what the server holds for this player at the start, so a change there
 * changes the numbers here.
 */
#include "activities/battles/superlord/SuperLordActivity.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/history/ActivityHistoryView.h"
#include "devserver/PlayTest.h"

namespace {

class SuperLordTest : public PlayTest {
protected:
    static SuperLord::SuperLordActivity& Event() { return *GetActivity<SuperLord::SuperLordActivity>(); }
};

TEST_F(SuperLordTest, HeSeesHisPointsBothRankingsAndThePastDays) {
    Player().Raise("td.won", {{"stage", 3}});  // 200 points; he has 4,200 already, and 18,400 in this week
    Press("Events");
    ScrollTo("Super Lord");
    Press("Super Lord");
    EXPECT_TRUE(Sees("Phase 2/7"));
    EXPECT_TRUE(Sees("Time left: 5d 22:"));
    // 4,200 and 200 make 4,400, shown as 4.4K. The same 200 points lift the week from 18,400 to
    // 18,600, which is the 18.6K further down.
    EXPECT_TRUE(Sees("4.4K"));
    Look("superlord-points");
    Tap("mIn");
    EXPECT_TRUE(Sees("Stage 3: 15,000 points"));
    EXPECT_TRUE(Sees("Worth 1,160"));
    PressBack();
    ScrollTo("Win a new tower stage");

    Press("Rank\n");
    const Ref<PlayerRankRewardModel> own = Event().PlayerDayModels.SelfModel;
    // This one has to stop the test, because the rank less one is an index below, and a rank of 0
    // would reach before the list.
    ASSERT_GE(own->Rank, 1);
    EXPECT_TRUE(Sees(Format("Rank\n{0}", own->Rank)));
    EXPECT_EQ(own->Rewards, Event().PlayerDayModels.FinalRankRewards[own->Rank - 1]->Rewards);
    EXPECT_THAT(TextOf("SelfRect"), testing::HasSubstr("4.4K"));
    Look("superlord-day");
    Tap("mBtnDetail");
    EXPECT_TRUE(Sees("The best get the rewards beside their rank"));
    PressBack();
    Press("Weekly rank");
    EXPECT_THAT(TextOf("SelfRect"), testing::HasSubstr("18.6K"));
    Press("Alliance");
    Look("superlord-alliances");

    Press("History");
    EXPECT_TRUE(Sees("Best commanders"));
    Look("superlord-history");
}

TEST_F(SuperLordTest, ADaysEndPaysAndItsSummaryLeadsToThePage) {
    auto speedUps = [] { return Owned(200201); };
    const int64_t before = speedUps();
    // In phase 2 of 7 the event has 5 days and 22 hours left. Phases 3 to 7 take five of those
    // days, so 23 hours are enough to pass into phase 3, and no further.
    Skip(23 * 3600);  // he hasn't opened it
    Run(2);
    EXPECT_EQ(speedUps(), before + 2);
    EXPECT_TRUE(Sees("You reached the first stage!"));
    Look("superlord-summary");
    Press("Details");
    Run(1);
    EXPECT_TRUE(Sees("Phase 3/7"));
    // The day's score starts again from zero, while the week's keeps what he had.
    EXPECT_EQ(Event().PointsModel.Score, 0);
    EXPECT_EQ(Event().PointsModel.TotalScore, 18400);
    EXPECT_TRUE(Event().PlayerDayModels.SelfModel->Rewards.empty()) << "he has left the list";
    EXPECT_TRUE(Sees("Rank\n5000+"));

    Server->Answer("score.login", {.times = 0});
    // One more day takes phase 3 to phase 4 while the page stays open, and the run after it leaves
    // time for further requests.
    Skip(86'400);
    Run(10);
    EXPECT_TRUE(Sees("Phase 4/7")) << "the open page goes on, and asks until it knows the new day";
}

TEST_F(SuperLordTest, ThePageSaysWhenNothingCameAndPreviewsWhatHasNotBegun) {
    // The phases come with this command, so its error leaves the page with nothing to show. It has
    // to say so, and its busy sign must not remain.
    Server->Answer("score.login", {.errorCode = "E40047"});
    OpenEvent(EnumActivityEventType::kEventTypeSuperLord);
    PressBack();
    EXPECT_TRUE(Sees("could not be loaded"));
    EXPECT_FALSE(SeesNode("mBusy"));

    // The server's times are in milliseconds: this is two hours ahead, so after the new login the
    // event hasn't begun.
    Player()["activity"].Get("id", 57101)["startTime"] = Player().Now() + 7'200'000;
    Relogin();
    OpenEvent(EnumActivityEventType::kEventTypeSuperLord);
    EXPECT_TRUE(Sees("A week of contests"));
    EXPECT_EQ(AllSent("score.info").size(), 1u);
    // With an end of 0, CanShow has just the start to go by, and that is still ahead.
    Event().GetInfo().EndTime = 0;
    EXPECT_TRUE(Event().CanShow()) << "its end may be told later";
}

TEST_F(SuperLordTest, EachStageHasAnEqualShareOfTheLadder) {
    RefList<RewardModel> stages;
    EXPECT_EQ(ActivityScoreRewardView::Progress(stages, 5), 0);
    for (const char* score : {"0", "100", "300", "600"}) stages.emplace_back(Make<RewardModel>())->Score = score;
    // Four stages make a quarter each. 200 points have reached the stages at 0 and 100, which is
    // 0.5, and are halfway from 100 to 300, which adds half a quarter: 0.625. Scores below the
    // first stage give 0, and those beyond the last stop at 1.
    for (auto [score, part] : {std::pair{-1, 0.0}, {0, 0.25}, {200, 0.625}, {300, 0.75}, {9000, 1.0}})
        EXPECT_DOUBLE_EQ(ActivityScoreRewardView::Progress(stages, score), part) << score;
}

TEST_F(SuperLordTest, PastRoundsAreGroupedByTheirTimesNewestFirst) {
    using enum EnumActivityHistoryType;
    // Milliseconds since 1970: 86400000 is the start of 2 January and 172800000 that of the 3rd.
    // An entry has its time under "time" or "startTime", and its players under "rankList" or
    // "roundList".
    const SFSObject reply = SFSObject::FromJson(R"({
        "list": [{"time": 0, "rankList": [{"name": "Ann"}]}, {"startTime": 3600000, "roundList": [{"name": "Bob",
                  "server": 1, "serverId": 7, "abbr": "ABC", "group": 2}]}, {"time": 86400000}],
        "alList": [{"time": 7200000}], "al_list": [{"time": 172800000}]})");
    auto timesOf = [&](EnumActivityHistoryType type) {
        std::string times;
        // The first eight characters, year and month, are cut off. A "p" marks an entry with a
        // list of players, an "a" one with alliances.
        for (const HistoryModel& entry : ActivityHistoryController::MakeHistoryModelList(type, reply))
            times += Format("{0}{1}{2}|", entry.TimeString.substr(8), entry.HistoryListModel ? "p" : "",
                            entry.AllianceHistoryListModel ? "a" : "");
        return times;
    };
    EXPECT_EQ(timesOf(ActivityHeil), "02 00:00p|01 01:00p|01 00:00p|01a|");
    EXPECT_EQ(timesOf(WorldBossAlliance), "02a|01a|");
    // The 3rd occurs under "al_list" alone, so this type must read that key and not "alList".
    EXPECT_EQ(timesOf(NpcComingAlliance), "03a|");
    EXPECT_EQ(timesOf(HellLast), "");

    auto winnerOfFirstDay = [&](EnumActivityHistoryType type) {
        // The newest come first, so back() is the oldest entry.
        return ActivityHistoryView::NameOf(
            ActivityHistoryController::MakeHistoryModelList(type, reply).back().HistoryListModel->RankList.at(0));
    };
    // Built from the group, the server, the alliance and the name. The 7 is "serverId"; "server"
    // is 1 and isn't used here.
    EXPECT_EQ(winnerOfFirstDay(WorldBossLord), "Group 2: 7#(ABC)Bob");
    ExpectError("1970-01-01");  // this history expects only one round a day, and the first day has two
    EXPECT_EQ(winnerOfFirstDay(IndividualLast), "Ann");
}

}  // namespace
