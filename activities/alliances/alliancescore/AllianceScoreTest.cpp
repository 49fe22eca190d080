/*
 * Plays the alliance contest against the development server, from the page without an alliance to
 * the payment at a phase's end. Two tests use the server's own data and check models and texts on
 * screen. The last one replaces both replies with its own, to check how holders and rewards are
 * paired.
 */
#include "activities/alliances/alliancescore/AllianceActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"

namespace {

class AllianceScoreTest : public PlayTest {
protected:
    void BeforeLogin() override {
        Server->Activities = {57014};
        for (const char* other : {"lord", "normal", "crosskill"})  // their days would be paid, too
            Player().Kept["scores"][other] = {{"score", 0}, {"total", 0}};
    }
    static AllianceScore::AllianceActivity& Event() { return *GetActivity<AllianceScore::AllianceActivity>(); }
    void Join() {
        JoinAlliance();
        Run(0.5);
    }
};

TEST_F(AllianceScoreTest, WhoHasNoAllianceIsLedToOneAndThenEarnsForIt) {
    OpenEvent();
    EXPECT_TRUE(Sees("Ends in"));
    Look("alliancescore-alone");
    Press("Join");
    Run(1);
    // Without an alliance the details must not be asked for, even after the page was opened and
    // Join pressed.
    EXPECT_TRUE(AllSent("al.score.info").empty());
    CloseWindows();

    Join();
    OpenEvent();
    EXPECT_TRUE(Sees("Phase 2/5"));
    const int64_t before = Event().DetailModel.AlScore;
    EXPECT_GT(before, Event().DetailModel.Score) << "the others earn, too";
    Look("alliancescore-points");
    Player().Raise("td.won", {{"stage", 3}});
    // The model holds what the last reply told, so the event is loaded anew before its score is
    // compared. Other members may add points meanwhile, hence no exact number.
    Relogin();
    OpenEvent();
    EXPECT_GE(Event().DetailModel.AlScore, before + 200);

    Press("Rank");
    const Ref<AllianceRankRewardModel> own = Event().AllianceModels.SelfModel;
    ASSERT_GE(own->Rank, 1);
    EXPECT_GE(own->Holder()->Score, before + 200);
    EXPECT_FALSE(own->Rewards.empty());
    Look("alliancescore-ranks");
    Press("History");
    EXPECT_TRUE(Sees("Best alliances"));
    Look("alliancescore-history");
}

TEST_F(AllianceScoreTest, APhasesEndPaysForWhatTheAllianceReached) {
    auto speedUps = [] { return Owned(200201); };
    Join();
    CloseWindows();
    // Counted after joining, so that the difference of 2 is what the phase's end pays.
    const int64_t before = speedUps();
    Skip(23 * 3600);
    Run(2);
    EXPECT_EQ(speedUps(), before + 2);
    EXPECT_TRUE(Sees("Alliance Contest"));
    EXPECT_TRUE(Sees("You reached the first stage!"));
    Look("alliancescore-summary");
    Press("Details");
    Run(1);
    EXPECT_TRUE(Sees("Phase 3/5"));
}

TEST_F(AllianceScoreTest, RanksAndRewardsComeApartAndMayNotMatch) {
    Join();
    const DevValue reward = DevValue::List({{{"type", 5}, {"value", 100}}});
    const DevValue strong = {{"i", 4}, {"ainfo", {{"uid", "x"}, {"score", 90}}}}, unnamed = {{"ainfo", {{"score", 1}}}};
    // The first holder sends an "i", the second is no object, and the third has neither "i" nor
    // uid.
    const DevValue points = {
        {"allianceRank", 3}, {"score", 70}, {"allianceRewardRank", DevValue::List({strong, "no row", unnamed})}};
    const DevValue phase = {{"endTime", Player().Now() + 60'000},
                            {"totalRankReward", DevValue::List({{{"reward", reward}}})}};
    // Both replies must be replaced before the page opens and asks for them.
    Server->Handle("al.score.info", [=](DevPlayer&, const SFSObject&) { return points; });
    Server->Handle("score.login", [=](DevPlayer&, const SFSObject&) { return DevValue{{"alScoreAct", phase}}; });
    OpenEvent();
    const auto& rows = Event().AllianceModels.FinalRankRewards.Items();
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0]->Rank, 5);
    EXPECT_EQ(rows[0]->Rewards.size(), 1u);
    // 3 and not 2: the row that is no object is left out but counted.
    EXPECT_EQ(rows[1]->Rank, 3);
    EXPECT_FALSE(rows[1]->Holder());
    EXPECT_TRUE(rows[1]->Rewards.empty());
    EXPECT_EQ(Event().AllianceModels.SelfModel->Holder()->Score, 70);
}

}  // namespace
