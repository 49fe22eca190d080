/*
 * Plays the hourly rounds against the development server and checks the page, the requests it
 * sends, the mails and the history. SetUp puts each test a minute into a round, so skipping 3,540
 * seconds reaches its end. Points come from raising "td.won" on the server's side, with or without
 * the page open. The tests then compare the screen with the activity's models, which the next
 * round overwrites.
 */
#include "activities/battles/hell/HellActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "devserver/PlayTest.h"

namespace {

class HellTest : public PlayTest {
protected:
    static Hell::HellActivity& Event() { return *GetActivity<Hell::HellActivity>(); }

    void SetUp() override {
        PlayTest::SetUp();
        // At 1,000 seconds past the hour this skips 3600 - 1000 + 60 = 2,660 and lands 60 seconds
        // into the next hour. On the full hour it skips 3,660, so a new round has begun in that
        // case, too.
        Skip(3600 - Player().Now() / 1000 % 3600 + 60);  // a minute into a round that he hasn't been told of
    }
    static void OpenPage() {
        OpenEvent(EnumActivityEventType::kEventTypeHell);
        Run(1);
    }
};

TEST_F(HellTest, TheOpenPageGoesOnToTheNextRound) {
    Player().Raise("td.won", {{"stage", 3}});
    OpenPage();
    // The round known from login is over, so opening the page asks once; the reply has a running
    // round and ends the asking.
    EXPECT_EQ(AllSent("hell.info.update").size(), 1u);
    EXPECT_TRUE(Sees("Time left: 00:58:"));
    const int64_t score = Event().DetailModel.Score;
    EXPECT_GE(score, 200);
    Look("hell-points");
    Press("Rank\n");
    // The own row of the ranking has to agree with the score on the ladder.
    EXPECT_EQ(Event().PhaseModel.SelfModel->Holder()->Score, score);
    ScrollTo("4,000 points or more");
    Look("hell-ranks");

    // From the first minute to the end of the hour. The page must ask once more, return from the
    // ranking to the points and start again from 0.
    Skip(3540);
    Run(3);
    EXPECT_EQ(AllSent("hell.info.update").size(), 2u);
    EXPECT_TRUE(Sees("Time left: 00:59:"));
    EXPECT_TRUE(Sees("How to earn points"));
    EXPECT_EQ(Event().PhaseModel.SelfModel->Holder()->Score, 0);
}

TEST_F(HellTest, TheOthersEarnAsTheHourPassesAndItsRankingStaysInTheHistory) {
    // Sums the other players' scores; ranks without a holder and his own row don't count.
    const auto scoreOfOthers = [this] {
        int64_t sum = 0;
        for (const Ref<PlayerRankRewardModel>& each : Event().PhaseModel.TotalRankRewardModels.Items())
            if (each->Holder() && each->Holder()->Uid != Player().GameUid) sum += each->Holder()->Score;
        return sum;
    };
    OpenPage();
    const int64_t atFirst = scoreOfOthers();
    CloseWindows();
    // Leaves about 40 seconds of the round, so that the others have had nearly the whole hour to
    // score.
    Skip(3500);
    for (int32_t stage : {3, 4}) Player().Raise("td.won", {{"stage", stage}});
    OpenPage();
    EXPECT_GT(scoreOfOthers(), 10 * atFirst);
    // Noted now, because the next round replaces the models, while the mail and the history below
    // must still have these values.
    const int32_t rank = Event().PhaseModel.SelfModel->Rank;
    const int64_t score = Event().PhaseModel.SelfModel->Holder()->Score;
    ASSERT_LE(rank, 3) << "the history has the best three";

    // Crosses into the next round, where the others' sum falls back below the bound that it had
    // passed.
    Skip(100);
    Run(3);
    EXPECT_LT(scoreOfOthers(), 10 * atFirst);
    const DevValue* mail = std::as_const(Player().Kept)["mails"].Find("title", "activity_name_16");
    ASSERT_TRUE(mail);
    EXPECT_EQ((*mail)["contents"].Text(), Format("event_round_mail|{0}", rank));
    CloseWindows();
    OpenPage();
    Press("Rank\n");
    Press("History");
    EXPECT_TRUE(Sees(Player()["user"]["name"].Text()));
    EXPECT_TRUE(Sees(Format("{0:N0}", score)));
    Look("hell-history");
}

TEST_F(HellTest, WhoScoresIsPaidThoughHeHasNeverOpenedThePage) {
    for (int32_t stage : {3, 4, 5}) Player().Raise("td.won", {{"stage", stage}});
    Skip(3600);
    Run(1);
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("title", "activity_name_16"));
}

TEST_F(HellTest, TheResultHasTheStagesOfItsOwnRound) {
    for (int32_t stage : {3, 4, 5}) Player().Raise("td.won", {{"stage", stage}});
    OpenPage();
    // Takes the stage out of the server's ladder after the round began. If the result still shows
    // 1500, it uses the ladder of the round that ended.
    Player().Kingdom()["scoreEvents"]["hell"]["reward"].RemoveIf(
        [](const DevValue& stage) { return stage["score"].Text() == "1500"; });
    Skip(3540);
    Run(3);
    PressBack();
    Run(1);
    EXPECT_TRUE(Sees("1500"));
}

TEST_F(HellTest, ARoundThatBeginsLateIsAskedForUntilItComes) {
    OpenPage();
    // Shared with the handler below, so that a change made here later shows up in the next reply.
    // For now the round has no times, and the page can't take it for a running one.
    const auto round = std::make_shared<DevValue>(
        DevValue{{"activityId", "57016"}, {"id", 9}, {"reward", DevValue::List({{{"score", "100"}}})}});
    Server->Handle("hell.info.update",
                   [round](DevPlayer&, const SFSObject&) { return DevValue{{"hellScoreAct", *round}}; });
    Skip(3540);
    Run(10);
    // One request came from opening the page, so at least two were sent during the wait: the page
    // keeps asking after a reply that doesn't help.
    EXPECT_GE(AllSent("hell.info.update").size(), 3u);  // the first one found a round
    EXPECT_TRUE(Sees("A short round"));
    EXPECT_TRUE(Sees("1H")) << "the stages of its ladder don't replace its rewards";
    Look("hell-preview");
    const int64_t now = Player().Now();
    // Gives the same round its times, one hour from now on in milliseconds. The next request then
    // finds it running and the countdown starts.
    round->Merge({{"rt", now}, {"startTime", now}, {"endTime", now + 3'600'000}});
    WaitUntil([] { return Sees("Time left: 00:59:"); });
}

}  // namespace
