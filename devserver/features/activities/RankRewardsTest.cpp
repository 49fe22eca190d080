/*
 * Checks that events pay what their rankings, tasks and stages promise, and that rankings agree
 * with each other and with the game that is played. The tests write scores straight into the kept
 * data, then raise a server event or send a command and look at the mails, the gold or the reply.
 * The activities are set before the login in the tests that need them. Where mails or gold are
 * counted over several steps, the difference to the value before is what matters.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "engine/time/Clock.h"
#include "net/Command.h"

namespace {

class RankRewardsTest : public ServerTest {
protected:
    // Compares only the beginning, so that a mail whose contents go on with details of its event
    // is counted too.
    int32_t Mails(const char* contents = "event_rank_mail") {
        return static_cast<int32_t>(std::ranges::count_if(Player().Kept["mails"], [=](const DevValue& mail) {
            return mail["contents"].Text().starts_with(contents);
        }));
    }
    // The reply arrives while frames run, and the callback writes it into a local variable. So it
    // has to come within these three frames; without an answer the result stays empty.
    static DevValue Ask(const char* command) {
        DevValue reply;
        Command(command).Send([&](const SFSObject& answer) { reply = answer; });
        Frames(3);
        return reply;
    }
};

// Gives each event the same record, which has a score under every name that one of them may read,
// and counts the mails when it ends.
TEST_F(RankRewardsTest, WhatARankingShowsIsPaidWhenItsEventIsOver) {
    const std::set<int32_t> ranked{57015, 57043, 57051, 57063, 57101, 57110, 57116, 57117, 57129, 57140, 57165, 57181,
                                   57188, 57200, 57213, 57215, 57233, 57241, 57246, 57250, 58008, 58009, 59174, 59178};
    Server->Activities = ranked;
    Player().Raise("login");
    JoinAlliance();
    // Each event ranks him by one of these; a few keep their score in the places below.
    const DevValue fought{{"score", 1000},
                          {"damage", 1000},
                          {"points", 1000},
                          {"best", 1000},
                          {"balls", 1000},
                          {"cards", 1000},
                          {"openedBy", {{Player().GameUid, 1000}}},
                          {"deeds", {{"lost", 1000}}},
                          {"passed", DevValue::List({1})},
                          {"passes", {{"8", {{"time", 50}, {"star", 1}}}}},
                          {"records", DevValue::List({{{"use", 50}}, {{"use", 50}}, {{"use", 50}}})}};
    // These scores lie outside the records of the activities, so the Merge in the loop below
    // wouldn't set them.
    Player().Kept["robotBoss"]["damage"] = Player().Kept["strikeBack"]["points"] = int64_t{1000};
    for (const char* event : {"lord", "normal"}) Player().Kept["scores"][event]["total"] = int64_t{1000};
    Player().Kingdom()["newYearBoss"]["of"]["a1"]["71001"]["score"] = 1000;
    // The war's scores belong to a kingdom of its own, with the player's points under his uid.
    Server->Kingdom(9008)["war"].Merge(
        {{"points", {{Player().GameUid, 1000}}}, {"rounds", {{"1", {{"1", 1000}, {"2", 500}}}}}});

    const std::set<int32_t> ofBoth{57015, 57043, 57063, 57101,
                                   57110, 57233, 57246, 58008};  // players, and alliances or kingdoms; or two rankings
    for (const int32_t id : ranked) {
        Player().Kept["activities"][std::to_string(id)].Merge(fought);
        // Mails pile up over the loop, so each event is judged by what it adds: 16 events bring
        // one mail and 8 bring two, 32 in all.
        const int32_t before = Mails();
        Player().Raise("activity.over", {{"id", id}});
        EXPECT_EQ(Mails() - before, ofBoth.contains(id) ? 2 : 1) << id;
    }
    EXPECT_FALSE(Player().Kingdom()["newYearBoss"].Has("of")) << "the next event begins without score";
}

TEST_F(RankRewardsTest, SoIsWhatHeHasEarnedAndNotTaken) {
    constexpr int32_t guess = 57213;
    Server->Activities = {guess};
    Player().Raise("login");
    const DevValue task = *Player().Kept["activities"][std::to_string(guess)]["tasks"].begin();
    // A single deed with the goal as its count finishes the task. He doesn't take the reward, so
    // the end of the event has to send it.
    Player().Raise("deed", {{"kind", task["of"]}, {"count", task["goal"]}});
    Player().Raise("activity.over", {{"id", guess}});
    EXPECT_EQ(Mails("event_left_mail"), 1);
}

TEST_F(RankRewardsTest, StagesThatARoundPaysWhileHeIsOfflineComeByMail) {
    constexpr int32_t contest = 57014;
    const DevValue gold = DevValue::List({{{"type", 5}, {"value", 100}}}),
                   stages = DevValue::List({{{"score", 10}, {"reward", gold}}, {{"score", 20}, {"reward", gold}}});
    int64_t before = Player().Gold();
    // A score of 10 reaches the first stage and not the one at 20, so one reward of 100 gold is
    // due. He hasn't logged in yet, which is why it comes by mail.
    EXPECT_EQ(PayLadder(Player(), contest, stages, 10).Size(), 1);
    EXPECT_EQ(Mails("event_stages_mail"), 1);
    EXPECT_EQ(Player().Gold(), before) << "until he takes it from the mail";
    LogIn();
    // Read anew, so that only the gold of the second call counts. That call pays the same stage
    // again, now directly, since he is online.
    before = Player().Gold();
    PayLadder(Player(), contest, stages, 10);
    EXPECT_EQ(Player().Gold(), before + 100);
}

// Adds up the players' ranking by alliance and compares the sums with the alliances' ranking:
// members with 1000 and 700 must give their alliance 1700. Both lists may come from one command or
// from two.
TEST_F(RankRewardsTest, AnAlliancesScoreIsThatOfItsMembers) {
    constexpr struct {
        int32_t event;
        const char *players, *inReply, *alliances, *ofAlliances;  // commands, and where their replies have the ranking
        const char* within = "";
    } rankings[] = {
        {57019, "boss.activity.info", "lordRank", "boss.activity.info", "alRank"},
        {57046, "npc.coming.new.ranking", "rankReward", "npc.coming.new.ranking", "alRankReward"},
        {57043, "sand.arena.player.ranking.new", "totalRankReward", "sand.arena.alliance.ranking.new",
         "allianceRankReward"},
        {57100, "turkey.coming.self.rank", "rankReward", "turkey.coming.al.rank", "alRankReward"},
        {57110, "christmas.boss.rank", "totalRankReward", "christmas.boss.rank", "allianceRankReward"},
        {58008, "rts.war.game.rank", "totalRankReward", "rts.war.game.rank", "allianceRankReward"},
        {57015, "king.score.rank.new", "rankReward", "king.score.rank.new", "alRankReward"},
        {57101, "score.login", "totalRankReward", "score.login", "allianceRankReward", "scoreAct"},
    };
    for (const auto& ranking : rankings) Server->Activities.insert(ranking.event);
    JoinAlliance();
    LogIn();
    // The events read their score under different names, so each record gets all three.
    for (const auto& ranking : rankings)
        Player().Kept["activities"][std::to_string(ranking.event)].Merge(
            {{"score", 1000}, {"damage", 1000}, {"ms", 1000}});
    const auto ask = [](const char* command, const char* within) {
        const DevValue reply = Ask(command);
        // Most replies have the ranking at the top; an empty `within` leaves them as they are.
        return *within ? reply[within] : reply;
    };
    for (const auto& ranking : rankings) {
        SCOPED_TRACE(ranking.event);
        const DevValue players = ask(ranking.players, ranking.within)[ranking.inReply],
                       alliances = ask(ranking.alliances, ranking.within)[ranking.ofAlliances];
        std::map<std::string, int64_t> ofAlliances;
        for (const DevValue& row : players) {
            DevPlayer* lord = Server->FindPlayer(row["user_info"]["uid"].Text());
            // Rows that name no known player are passed over.
            if (lord) ofAlliances[(*lord)["user"]["allianceId"].Text()] += row["user_info"]["score"].Long();
        }
        // Makes sure that his own alliance has a sum, so that the comparison below isn't one of
        // zeros.
        EXPECT_GT(ofAlliances["a1"], 0);
        for (const DevValue& row : alliances)
            if (const DevValue& info = row["ainfo"]; info.Has("uid"))
                EXPECT_EQ(info["score"].Long(), ofAlliances[info["uid"].Text()]) << info["name"].Text();
    }
}

// What neighbours do in an event counts by the times of the game that is played.
TEST_F(RankRewardsTest, ALaterGameOnTheDeviceMeetsItsNeighboursAtTheBeginningOfEachEvent) {
    constexpr int32_t bounties = 57116, peakBattle = 57140, recharges = 57146, fourKings = 57167, festival = 57237;
    struct Ranking {
        const char *command, *inReply;
    };
    constexpr Ranking rankings[] = {{"rts.war.game.rank", "totalRankReward"},  // the strike-backs, which always run
                                    {"consume.act.self.rank", "member"},
                                    {"new.ladder.open.panel", "totalRankReward"},
                                    {"get.christmas.accumulate.recharge", "rank"}};
    using Scores = std::map<std::string, int64_t>;
    // Leaves out the player himself, whose score may differ from game to game. The list is either
    // the ranking itself or lies in it under "totalRankReward".
    const auto scoresOfNeighbours = [this](const DevValue& ranking) {
        Scores scores;
        for (const DevValue& row : ranking.Has("totalRankReward") ? ranking["totalRankReward"] : ranking) {
            const DevPlayer* lord = Server->FindPlayer(row["user_info"]["uid"].Text());
            if (lord && lord->IsNeighbour()) scores[lord->GameUid] = row["user_info"]["score"].Long();
        }
        return scores;
    };

    Server->Activities = {bounties, peakBattle, recharges, fourKings, festival};
    DevPlayer& first = Player();
    first.Raise("login");
    std::map<std::string, Scores> atTheBeginning;
    // Noted before any neighbour does something, as this is what the later game has to show again.
    for (const auto& [command, inReply] : rankings)
        atTheBeginning[command] = scoresOfNeighbours(Server->HandlerOf(command)(first, SFSObject())[inReply]);
    const std::string neighbour = "200004";
    // Gives a neighbour a recharge and 30 of "held" in the first game. If either counted in the
    // second one, the comparison of the scores would show it.
    first.Raise("recharge.points", {{"by", neighbour}, {"dollars", 4.99}});
    KeptOfActivity(first, peakBattle)["held"][neighbour] = 30;

    Server->HandlerOf("new_account")(first, SFSObject());
    // The events must not go by the clock alone: three days later the new game still has to find
    // them at their beginning.
    Clock::SetUtcMs(first.Now() + 3 * DayMs);  // in the first game, the war and the festival are over
    LogIn("100002");
    EXPECT_EQ(Player().GameUid, "100002");
    for (const auto& [command, inReply] : rankings)
        EXPECT_EQ(scoresOfNeighbours(Ask(command)[inReply]), atTheBeginning[command]) << command;
    // The war still has a camp for him, although it is over in the first game.
    EXPECT_GT(DevFourKings::CampOf(Player()), 0);
    // Joined before the neighbour is asked for his tent, which must then stand among the kingdom's
    // tiles.
    JoinAlliance();
    Player().Raise("tents.ask", {{"by", neighbour}});
    EXPECT_TRUE(Player().Kingdom()["tiles"].Find("owner_id", neighbour)) << "his tent";
}

}  // namespace
