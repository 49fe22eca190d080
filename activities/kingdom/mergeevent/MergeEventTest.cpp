/*
 * Plays the event against a development server. The tests change the player's data on that server,
 * log in again or let time pass, and then check what the page shows, what the model holds and what
 * was sent. Later stages are reached by moving the event's start into the past. The last test
 * needs no page and hands odd data straight to the model.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/mergeevent/MergeEventActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

namespace {

class MergeEventTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57243}; }
    static MergeEvent::MergeEventModel& Model() { return GetActivity<MergeEvent::MergeEventActivity>()->Info; }
    // So many hours after its beginning. The choice lasts 72, each later stage 24.
    void BeginBefore(int64_t hours) {
        // The start is in milliseconds, 3,600,000 to the hour. The new login makes the client read
        // the changed times.
        Player()["activity"].Get("id", 57243)["startTime"] = Player().Now() - hours * 3'600'000;
        Relogin();
        OpenEvent();
    }
};

TEST_F(MergeEventTest, HeChoosesADirectionAndEarnsPointsForItWithItsTasks) {
    OpenEvent();
    EXPECT_TRUE(Sees("Choice") && Sees("5,200"));  // what others have earned on the first of three days
    Tap("Select3");
    EXPECT_TRUE(Sees("6,300") && Sees("wants to fight"));
    Look("merge-choice");
    Press("Choose");
    Press("OK");
    Run(1);
    // The third direction has the number 2 in the client and is sent as 3.
    EXPECT_EQ(Sent("merge.event.direction.select").GetInt("id"), 3);
    EXPECT_TRUE(Sees("Monsters to defeat on the world map: 3"));
    Look("merge-task");

    // Three monsters are just what the task asks for, so it can be claimed after the new login.
    Player().Raise("deed", {{"kind", "monster"}, {"count", 3}});
    Relogin();
    EXPECT_TRUE(Model().Bulb.Value());
    OpenEvent();
    Press("Claim");
    Run(1);
    // The 50 points count twice: for the player, and for his direction, which goes from 6,300 to
    // 6,350. The next task is there at once.
    EXPECT_TRUE(Sees("Yours: 50") && Sees("6,350") && Sees("Soldiers to train: 200"));
    EXPECT_FALSE(Model().Bulb.Value());

    const int64_t gold = Me().Gold.Value();
    Player().Raise("troops.trained", {{"num", 200}});
    WaitUntil([] { return bool(Sees("Claim")); });  // the open page asks by itself
    Press("Another task");
    Press("OK");
    // The task can be claimed, so a second question follows the first, and only its OK sends the
    // request.
    EXPECT_TRUE(Sees("Do you really want to lose them"));
    Press("OK");
    Run(1);
    EXPECT_EQ(Me().Gold.Value(), gold - 20);
    EXPECT_TRUE(Sees("Resources to gather: 50,000"));
}

TEST_F(MergeEventTest, TheLaterStagesTellTheResultTheRulesAndTheEnd) {
    OpenEvent();
    Player().Raise("deed", {{"kind", "monster"}, {"count", 3}});
    CloseWindows();
    // With 72 hours for the choice and 24 for each later stage, 80 hours lie in the second stage,
    // 100 in the third and 125 in the fourth.
    BeginBefore(80);
    EXPECT_FALSE(Model().Bulb.Value()) << "his task can't be claimed any more";
    EXPECT_TRUE(Sees("Result") && Sees("The new kingdom has decided."));
    Look("merge-result");
    CloseWindows();
    BeginBefore(100);
    EXPECT_TRUE(Sees("Pairing") && Sees("Yours: K-1") && Sees("All cities move"));
    Look("merge-pairing");
    Press("All cities move");
    EXPECT_TRUE(Sees("Every city moves"));
    CloseWindows();
    OpenEvent();
    Press("Details");
    Look("merge-details");
    CloseWindows();
    const auto training = [] {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect::FORCE_PRODUCT_SPEED_EFFECT).DoubleValue;
    };
    // Both values are taken before the last stage begins, so that the checks below measure only
    // what the merge adds.
    const double usual = training(), own = EffectOn(Player(), GameEffect::FORCE_PRODUCT_SPEED_EFFECT);
    BeginBefore(125);
    EXPECT_TRUE(Sees("The kingdoms have been merged."));
    EXPECT_EQ(training(), usual + 5) << "as its page has promised";
    EXPECT_EQ(EffectOn(Player(), GameEffect::FORCE_PRODUCT_SPEED_EFFECT), own + 5);
}

TEST_F(MergeEventTest, AResultThatIsCountedAMomentLaterIsStillTold) {
    using enum MergeEvent::EnumMergeEventTrend;
    BeginBefore(71);
    // If Trend1 had already won, the last check would pass without a new reply.
    ASSERT_NE(Model().FinalTrend, Trend1);
    Server->Answer("merge.event.panel", {.times = 0});
    // 71 hours and 3,600 seconds are exactly the 72 hours of the choice.
    Skip(3600);
    Player().Kingdom()["mergeEvent"]["others"] = DevValue::List({int64_t{9'000'000}, int64_t{0}, int64_t{0}});
    // Ten seconds leave room for the page's second request, which goes out five seconds after the
    // stage has changed.
    Run(10);
    EXPECT_EQ(Model().FinalTrend, Trend1);
}

TEST_F(MergeEventTest, ItsRedDotGoesOutWhenTheChoiceEnds) {
    BeginBefore(60);
    CloseWindows();
    Player().Raise("deed", {{"kind", "monster"}, {"count", 3}});
    WaitUntil([] { return Model().Bulb.Value(); });
    // A day and a second after hour 60 is past hour 84, well beyond the choice. The page is
    // closed, so the dot has to go out without it.
    Skip(86'401);
    WaitUntil([] { return !Model().Bulb.Value(); });
}

TEST_F(MergeEventTest, WhoseServerGoesMovesAtHisLogin) {
    // Must be set before the new login, because the notice is decided on when the login ends.
    Player()["activity"].Get("id", 57243).Merge({{"leave", true}, {"to_id", 3}});
    Relogin();
    Run(1);
    EXPECT_TRUE(Sees("Your kingdom is merged into kingdom 3."));
    // Tries both ways to get rid of the notice, the back key and a tap near the upper edge.
    PressBack();
    TapAt(Part(0.5f, 0.05f));
    EXPECT_TRUE(Sees("Your kingdom is merged into kingdom 3.")) << "he can't put it off";
    Look("merge-notice");
    Press("OK");
    WaitUntil([this] { return Player().KingdomId() == 3; });
    WaitUntil([] { return HasSystems() && Systems().Player() && Me().ServerId == 3; }, 60);
}

TEST_F(MergeEventTest, WhatIsMissingOrOddInAReplyChangesNothing) {
    const auto parse = [](const DevValue& data) { Model().ParseFrom(data.ToObject()); };
    // Direction 9 is unknown and counts as none, the fourth total has no direction to go to, and 7
    // is no pair of times.
    parse({{"self_direction", 9}, {"total_score", DevValue::List({1, 2, 3, 4})}, {"time", DevValue::List({7})}});
    EXPECT_FALSE(Model().HasSelectTrend());
    EXPECT_EQ(Model().GetTrendModel(MergeEvent::EnumMergeEventTrend::Trend3)->Score.Value(), 3);
    // The points are the only reward sent, so the list must hold exactly one item.
    parse({{"task", {{"g_c", 5}, {"f_c", 5}, {"score", 50}}}});
    EXPECT_EQ(Model().TaskModel->RewardInfoList.size(), 1u);
    EXPECT_TRUE(Model().Bulb.Value());
}

}  // namespace
