/*
 * Plays through the ranking pages, the requests behind them, the league and the daily quiz against
 * a development server. Some tests press their way through the windows; others ask the
 * DataProvider and wait until its callback has stored the list. A third group edits what the
 * server keeps of a player or moves the clock, raises an event and checks the outcome. Names and
 * scores expected here, such as Greta's, come from the server's own data and have to change along
 * with it.
 */
#include "config/general/PlayerTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "engine/time/DateTime.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/LeagueRankView.h"
#include "player/ranks/Questionnaire.h"
#include "player/ranks/RankListView.h"
#include "player/ranks/RankSystem.h"
#include "ui/core/UIManager.h"

namespace {

using RanksTest = PlayTest;

TEST_F(RanksTest, LeadersAndWholeRankingsAreShown) {
    Press("More");
    Tap("uirankingitem");
    Look("ranks-kingdom");
    ScrollTo("Command Centre Level");
    Press("Command Centre Level");
    EXPECT_TRUE(Sees("Your place: "));
    Look("ranks-list");
    Press("Greta");
    Look("ranks-player");
    Tap("btn_Close");
    PressBack();

    Press("Daily");
    Press("Monsters of the Day");
    Look("ranks-daily");
    // The daily rankings share one command, so the id has to tell which was pressed: 80029 is
    // KillMonsterDailyRank, 29 places after MonthRank1 with its 80000.
    EXPECT_EQ(Sent("open.daily.ranking.detail.page").GetInt("rankIngId"), 80029);
    PressBack();
    Press("Monthly");
    Press("Monthly Kills");
    EXPECT_TRUE(Sees("A new month begins in"));
    Look("ranks-monthly");
    PressBack();
    Press("Global");
    Look("ranks-global");
    // The whole walk may ask for the leaders only once: those at hand serve until they are older
    // than ten seconds.
    EXPECT_EQ(AllSent("open.ranking.page").size(), 1u);
}

TEST_F(RanksTest, AMonthsRankingShowsItsFrameWhereverHeComesFrom) {
    // Opened directly, without the page of the leaders, whose reply is what brings MonthEndTime.
    // The countdown can therefore appear only if the list sees to that time itself, hence the
    // wait.
    Systems().Rank()->ShowRankListView(EnumRankType::MonthRank1);  // as a decoration's page does
    WaitUntil([] { return bool(Sees("A new month begins in")); });
}

TEST_F(RanksTest, AnAllianceHasTheKillsOfAllItsMembers) {
    Ref<RankListModel> got;
    // The reply comes later, so the callback puts it into got and the test runs on until it is
    // there. The callback holds got by reference; the wait keeps that variable alive until the
    // reply has come.
    Systems().Rank()->DataProvider->RequestDetailRanking(EnumRankType::AllianceKillRank,
                                                         [&](const Ref<RankListModel>& list) { got = list; });
    WaitUntil([&] { return got != nullptr; });
    EXPECT_EQ(got->RankingList[0]->AllianceName, "Iron Legion");
    // The sum is 18'628'500. Greta's kills alone would be 17'350'000, so an alliance ranked by its
    // best member would fail here.
    EXPECT_EQ(got->RankingList[0]->Score, 17'350'000 + 342'500 + 936'000);  // of Greta, Ines and Quinn

    Systems().Rank()->ShowRankListView(EnumRankType::AllianceBoatRaceHpRanking);  // it has another key for the name
    WaitUntil([] { return bool(Sees("Iron Legion")); });
}

TEST_F(RanksTest, AnAllianceOfAnotherKingdomIsLookedAt) {
    const auto redwater = Make<RankingInfoModel>();
    // Only the ids and the name are filled in. The "(RWP)" awaited below isn't among them and has
    // to be fetched by the id.
    redwater->Uid = redwater->AllianceId = "a21";
    redwater->AllianceName = "Redwater Pact";
    Systems().Rank()->ShowAllianceDetailViewByUid(*redwater);
    WaitUntil([] { return Sees("(RWP)Redwater Pact"); });
}

TEST_F(RanksTest, MembersWhomOnlyTheirAllianceKnowsAreRankedAndLookedAt) {
    Ref<RankListModel> got;
    Systems().Rank()->DataProvider->RequestDetailRanking(EnumRankType::PlayerRank,
                                                         [&](const Ref<RankListModel>& list) { got = list; });
    WaitUntil([&] { return got != nullptr; });
    std::vector<std::string> names;
    for (const auto& entry : got->RankingList) names.push_back(entry->Abbr + " " + entry->Name);
    // Cuts the list to its first five. A shorter list would be padded with empty names, so the
    // comparison below would fail with a readable message.
    names.resize(5);
    EXPECT_THAT(names, testing::ElementsAre("IRN Greta", "OAK Carla", "SUN Rosa", "WLF Sven", "RDD Tara"));

    // Index 2 is the third of the names above, Rosa of SUN, which is why the window must show the
    // Sun Riders.
    Systems().Player()->ShowPlayerInfoView("", got->RankingList[2]->Uid);
    WaitUntil([] { return Sees("Sun Riders"); });
    EXPECT_EQ(TextOf("m_panelLv/Value"), "25");
    Look("ranks-member");
}

TEST_F(RanksTest, ADayIsAPartOfItsWeekAndItsMonth) {
    // Asks for a ranking afresh at each call and returns the scores by player. Whoever isn't
    // ranked has no entry, which the checks with count() below rely on.
    const auto scores = [](EnumRankType type) {
        Ref<RankListModel> got;
        Systems().Rank()->DataProvider->RequestDetailRanking(type, [&](const Ref<RankListModel>& list) { got = list; });
        WaitUntil([&] { return got != nullptr; });
        std::map<std::string, double> byPlayer;
        for (const auto& entry : got->RankingList) byPlayer[entry->Uid] = entry->Score;
        return byPlayer;
    };
    using enum EnumRankType;
    // The last pair ranks by activity within an alliance, so he has to be in one first.
    JoinAlliance();
    // Only the first pair needs its type spelled out; the others take it from there. MonthRank1
    // and MonthRank3 stand on both sides, which makes chains: a day's gathering is at most the
    // month's, and the month's at most that of all time.
    for (const auto& [shorter, longer] : {std::pair(KillMonsterDailyRank, KillMonsterRank),
                                          {CollectResourceDalyRank, MonthRank3},
                                          {MonthRank3, CollectResourceRank},
                                          {PowerDailyRank, MonthRank1},
                                          {MonthRank1, PlayerRank},
                                          {MonthRank2, PlayerKillRank},
                                          {AllianceDailyActiveRanking, AllianceWeeklyActiveRanking}}) {
        auto ofLonger = scores(longer);
        const auto ofShorter = scores(shorter);
        // Without some rows the loop below would check nothing and pass.
        EXPECT_GT(ofShorter.size(), 3u) << int32_t(shorter);
        // A player missing from the longer ranking counts as 0 there, because operator[] adds him.
        // So 300 in the day and no entry in the longer time fails, as it should.
        for (const auto& [uid, score] : ofShorter) EXPECT_LE(score, ofLonger[uid]) << int32_t(shorter) << " " << uid;
    }

    EXPECT_EQ(scores(PowerDailyRank).count(DevServer::OwnUid), 0u) << "he has only logged in";
    // The longer ranking may already hold kills of his, so it is compared with its value before
    // the deed. The day's must be exactly 500, since he had done nothing in it.
    const double before = scores(KillMonsterRank)[DevServer::OwnUid];
    Player().Raise("deed", {{"kind", "monster"}, {"count", 500}});
    EXPECT_EQ(scores(KillMonsterDailyRank)[DevServer::OwnUid], 500);
    EXPECT_EQ(scores(KillMonsterRank)[DevServer::OwnUid], before + 500);
    // One day on, in seconds. The day's list must be without him again, and the day that ended
    // must have sent its mail, which names the ranking as 80029.
    Skip(86400);
    Run(60);
    EXPECT_EQ(scores(KillMonsterDailyRank).count(DevServer::OwnUid), 0u);
    DevValue* mail = Player().Kept["mails"].Find("contents", "rank_mail_place|rank_80029|1");
    ASSERT_TRUE(mail);
    EXPECT_EQ(FromRecords((*mail)["ra"])[0].Count, 200);

    // With his registration set to now and the kept starts removed, his month can't reach back
    // before this day. He has gained no power in it, so he must be absent from the list, not
    // ranked with all the power he has.
    Player()["user"]["registerTime"] = Player().Now();
    Player().Kept.Remove("rankedFrom");  // as at his first login
    Player().Raise("all.done");
    EXPECT_EQ(scores(MonthRank1).count(DevServer::OwnUid), 0u) << "his month has only this day";
}

TEST_F(RanksTest, ANewDaysRankingShowsWhatItsFreePlacesBring) {
    BeginNextDay();
    Ref<RankListModel> got;
    Systems().Rank()->DataProvider->RequestDetailRanking(EnumRankType::KillMonsterDailyRank,
                                                         [&](const Ref<RankListModel>& list) { got = list; });
    WaitUntil([&] { return got != nullptr; });
    // Ten rows are there although the day has just begun, so places nobody holds are listed as
    // well. The check must stop the test on failure, because index 9, the tenth place, is read
    // next.
    ASSERT_EQ(got->RankingList.size(), 10u);
    EXPECT_EQ(got->RankingList[9]->Ranking, 10);
    EXPECT_FALSE(got->RankingList[9]->Rewards.empty());
}

TEST_F(RanksTest, TheBestOfAMonthSpeakInItsFrameDuringTheNext) {
    constexpr int32_t ofKills = 1011, ofGathering = 1012, goldenFrame = 2001;
    const auto bubble = [](DevPlayer& lord) {
        return WornDecoration(lord, static_cast<int32_t>(EnumPersonalCategory::ChatBubble));
    };
    // Taken away first, so that finding it again below proves that the month's end gave it to him.
    Player()["all_borders"].RemoveWhere("id", goldenFrame);
    Player().Raise("deed", {{"kind", "gathered"}, {"count", int64_t{900'000'000}}});
    Player().Raise("all.done");
    // He has gathered enough to lead, but the month still runs, so its frame must not be worn yet.
    EXPECT_NE(bubble(Player()), ofGathering);
    // The kept starts are filed under the number of the period as text, "8" for Monthly. This is a
    // reference, so moving the day back by 30 changes what the server keeps, and the next event
    // finds the month over.
    DevValue& month = Player().Kept["rankedFrom"][std::to_string(static_cast<int32_t>(EnumRankInWhen::Monthly))];
    month["day"] = month["day"].Long() - 30;
    Player().Raise("all.done");
    EXPECT_EQ(bubble(Player()), ofGathering);
    const DevValue* frame = Player()["all_borders"].Find("id", goldenFrame);
    ASSERT_TRUE(frame) << "it names this ranking as its source";
    EXPECT_EQ(DateTime{(*frame)["due"].Long()}.GetDay(), 1) << "the month's end takes it away, as his mail says";
    // The month ends for the other players as well: Greta led in kills, so the frame of that
    // ranking is hers.
    EXPECT_TRUE(Server->Player("200008")["all_borders"].Find("id", ofKills)) << "Greta's";
    // 80002 is MonthRank3, the ranking of what was gathered.
    EXPECT_TRUE(Player().Kept["mails"].Find("contents", "rank_mail_frame|rank_80002|1"));
}

TEST_F(RanksTest, RepliesOfAllShapesAreRead) {
    struct Case {
        EnumRankType type;
        const char* reply;
        double score;
        int32_t place;
        const char* name;
        int64_t ownScore, ownPlace;
    };
    // The first reply has a decoy "score" beside "fightpower" and no rank, so the place comes from
    // the position, 1. The second sends its score as text and an own score too big for 32 bits. In
    // the third, name and score are taken from "ainfo", yet the outer rank 3 wins over the inner
    // 9. Own values that a reply lacks become 0.
    const Case cases[] = {
        {EnumRankType::AllianceRank,
         R"({"allianceRanking": [{"fightpower": 7, "score": 1, "name": "A"}], "selfRanking": 3})", 7, 1, "A", 0, 3},
        {EnumRankType::AllianceDailyActiveRanking,
         R"({"ra": [{"n": "Bo", "rank": 7, "score": "42"}], "sr": 2, "score:long": 5000000000})", 42, 7, "Bo",
         5'000'000'000, 2},
        {EnumRankType::MonthRank1,
         R"({"serverRanking": [{"name": "outer", "rank": 3, "ainfo": {"rank": 9, "name": "inner", "score:double": 12.5}}]})",
         12.5, 3, "inner", 0, 0},
    };
    for (const Case& each : cases) {
        const RankKind& kind = *RankAttrHelper::Find(each.type);
        // Replaces the server's answer to this command. The handler outlives the turn of the loop,
        // but each refers to an element of cases, which lasts until the test ends.
        Server->Handle(kind.Command,
                       [&](DevPlayer&, const SFSObject&) { return DevValue(SFSObject::FromJson(each.reply)); });
        Ref<RankListModel> got;
        Systems().Rank()->DataProvider->RequestDetailRanking(each.type,
                                                             [&](const Ref<RankListModel>& list) { got = list; });
        WaitUntil([&] { return got != nullptr; });
        ASSERT_EQ(got->RankingList.size(), 1u) << kind.Command;
        EXPECT_EQ(got->RankingList[0]->Score, each.score) << kind.Command;
        EXPECT_EQ(got->RankingList[0]->Ranking, each.place) << kind.Command;
        EXPECT_EQ(got->RankingList[0]->Name, each.name) << kind.Command;
        EXPECT_EQ(got->MyValue, each.ownScore) << kind.Command;
        EXPECT_EQ(got->MyRanking, each.ownPlace) << kind.Command;
    }
}

TEST_F(RanksTest, ALeagueSectionMovesHimAndItsSeasonPays) {
    // Sections are whole weeks, counted by dividing the milliseconds by the length of a week.
    // Smaller numbers are sections that have ended.
    const int64_t now = Server->Now() / (7 * 86'400'000);  // the section's number
    DevValue& league = Player().Kept["leagueSection"];
    const auto stageAfter = [&](int64_t section) {
        // Only the number and the points are overwritten. The stage stays from the call before, so
        // the three expectations build on each other and can't be reordered: 5, then 4, then 3.
        league.Merge({{"number", section}, {"points", int64_t{0}}});  // the last of his group
        Player().Raise("score.earned", {{"rule", "47101"}, {"points", 10}});
        return league["stage"].Int();
    };
    league["stage"] = 5;
    EXPECT_EQ(stageAfter(now - 1), 5) << "not at once";
    EXPECT_EQ(stageAfter(now - 1), 4);
    // Four sections back can't lie in the running season, wherever in it this week falls. So this
    // call moves him down and also closes a season, whose mail is checked next.
    EXPECT_EQ(stageAfter(now - 4), 3);  // a season has four sections: this one was in the season before
    EXPECT_TRUE(std::as_const(Player().Kept)["mails"].Find("contents", "newrank_mail_desc3|0|3"));
}

TEST_F(RanksTest, TheLeagueTellsWhoMoves) {
    // His current server now differs from his own. The Sid expected below is that of his own
    // server, so 9001 must not show up in the league.
    Me().ServerId = 9001;  // he is on a battlefield
    const auto league = Make<LeagueRankViewModel>();
    const DevValue end = {{"count_down", Player().Now() + 3'600'000}, {"count_down_end", Player().Now() + 7'200'000}};
    league->ParseFrom(Player().Stored("league.rank.info").With(end).ToObject());
    std::vector<int32_t> changes;
    for (const auto& place : league->CellModelList) changes.push_back(place->UserInfoModel->StageChange);
    // Of the six places the first two move up a stage, the middle two stay and the last two move
    // down.
    EXPECT_THAT(changes, testing::ElementsAre(1, 1, 0, 0, -1, -1));
    EXPECT_EQ(league->SelfLeagueRankInfo->UserInfoModel->Uid, DevServer::OwnUid);  // nobody holds his place
    EXPECT_EQ(league->SelfLeagueRankInfo->UserInfoModel->Sid, User().SelfServerId);
    EXPECT_EQ(league->SelfLeagueRankInfo->UserInfoModel->Score, 3200);
    EXPECT_EQ(league->SelfLeagueRankInfo->UserInfoModel->StageChange, 0);

    // None has no row in the table of kinds, so the page brings no ranking of its own and only
    // serves as the frame for the league's view.
    Ref<RankListView> page = Systems().Rank()->ShowRankListView(EnumRankType::None);
    const auto view = page->AddSubitemToNode<LeagueRankView>();
    view->SetData(league);
    Run(1);
    Look("league");
    Tap("Player");
    EXPECT_TRUE(Sees("View profile"));
    Tap("btn_Close");
    Press("Stages and rules");
    Look("league-rules");
    Tap("Stage3/m_btn");
    Look("league-rewards");
}

TEST_F(RanksTest, TheQuizIsAnsweredOnceADay) {
    ShowQuestionnaireView();
    Look("quiz-start");
    Press("Start");
    Look("quiz-question");
    Press("Gold");
    EXPECT_TRUE(Sees("Not quite."));
    Look("quiz-wrong");
    Press("An alliance");  // too late
    // The first answer counts even when it is wrong. Pressing another one afterwards must send
    // nothing, so the count stays at 1.
    EXPECT_EQ(AllSent("rule.transfer.answer").size(), 1u);
    Tap("mLike");
    EXPECT_TRUE(Sees("You have rated this."));
    Tap("mRightArrow");
    Press("To the hospital");
    // One wrong and one right answer make 10 points; with three questions a day, 30 is the most.
    EXPECT_TRUE(Sees("Points today: 10 of 30"));
    Look("quiz-right");

    Relogin();
    ShowQuestionnaireView();
    // After the new login this can only come from what the server kept, and it counts both
    // answers, the wrong one included.
    WaitUntil([] { return Sees("Answered: 2 of 3"); });
    Skip(86400);
    WaitUntil([] { return Sees("Start"); });
    Press("Start");
    EXPECT_TRUE(Sees("Answered: 0 of 3"));
    Tap("mBg");
    Look("quiz-ranking");

    // Nobody looks at midnight, and yet the next day begins with its first question.
    PressBack();
    Press("Gold");
    Tap("mRightArrow");
    CloseWindows();
    QuestionnaireController& quiz = Systems().Player()->QuestionnaireController;
    // One question is answered and the arrow has led on, so the index stands at the second. This
    // is the state that must not survive the night.
    EXPECT_EQ(quiz.mCurIdx, 1);
    Skip(86400);
    // No window is open to notice the new day, so this request has to bring the fresh questions
    // and also set the index back to 0.
    quiz.GetQuestions([] {});
    WaitUntil([&] { return quiz.QuestionnaireModel.AnsweredQuestionCount() == 0; });
    EXPECT_EQ(quiz.mCurIdx, 0);
}

}  // namespace
