// The balloons. A game that was left is paid when he opens the page the next time, or by mail at the event's end.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t ballonId = 57188;

const DevValue& BallonRules(DevPlayer& player) { return player.Kingdom()["shootBallon"]; }

int32_t FreeGamesPlayed(DevPlayer& player) {
    return DevTasks::Today(player, ActivityState(player, ballonId))["games"].Int();
}

DevValue GradeOfBallons(DevPlayer& player, int32_t score) {
    DevValue reached;
    for (const DevValue& grade : BallonRules(player)["round_reward"])
        if (score >= grade["min_score"].Int() && grade["id"].Int() > reached["id"].Int()) reached = grade;
    return reached;
}

DevValue SettleBallons(DevPlayer& player, int32_t score) {
    const DevValue grade = GradeOfBallons(player, score);
    return {{"level", grade["id"]}, {"score", score}, {"ra", player.Give(FromRecords(grade["ra"]))}};
}

DevValue BallonPanel(DevPlayer& player, const SFSObject&) {
    DevValue panel = BallonRules(player).Only({"free_times", "round_time", "gold", "round_reward", "speed_stage"});
    panel.Merge({{"atc_times", FreeGamesPlayed(player)}, {"r_time", player.NextMidnight()}});
    DevValue& unpaidScore = ActivityState(player, ballonId)["left"];
    if (!unpaidScore.IsNone()) panel["settle_ret"] = SettleBallons(player, std::exchange(unpaidScore, {}).Int());
    return panel;
}

// "use_gold" says that the game is free.
DevValue StartBallons(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = BallonRules(player);
    const bool isFree = FreeGamesPlayed(player) < rules["free_times"].Int();
    if (isFree != body.GetBool("use_gold")) throw DevError(soldOutForNow);
    if (!isFree) player.Take({{EnumRewardType::R_GOLD, rules["gold"].Long()}});
    DevTasks::Today(player, ActivityState(player, ballonId))["games"] += 1;
    ActivityState(player, ballonId)["plays"] = true;
    return {{"atc_times", FreeGamesPlayed(player)}, {"round_gold", rules["gold"]}, {"gold", player.Gold()}};
}

// A game may last until after the event's end.
DevValue EndBallons(DevPlayer& player, const SFSObject& body) {
    const bool isLate = !IsActivityRunning(player, ballonId);
    return AsIfRunning(player, ballonId, [&]() -> DevValue {
        DevValue& state = ActivityState(player, ballonId);
        const int32_t score = body.GetInt("score");
        if (!std::exchange(state["plays"], false).Bool() || score < 0) throw DevError(claimedAlready);
        state["best"] = std::max(state["best"].Int(), score);
        if (body.GetBool("settle")) return SettleBallons(player, score);
        if (isLate)
            MailWhatIsLeft(player, ballonId, FromRecords(GradeOfBallons(player, score)["ra"]));
        else
            state["left"] = score;
        return DevValue::Object();
    });
}

DevRewards CollectUnpaidGame(DevPlayer& player) {
    const DevValue& unpaidScore = ActivityRecord(player, ballonId)["left"];
    return unpaidScore.IsNone() ? DevRewards() : FromRecords(GradeOfBallons(player, unpaidScore.Int())["ra"]);
}

int64_t BallonScore(DevPlayer& player) {
    if (!player.IsNeighbour()) return ActivityRecord(player, ballonId)["best"].Long();
    constexpr int64_t worst = 5, best = 30;  // in the seconds of a game
    return NeighbourBest(player, ballonId, worst, best);
}

}  // namespace

void AddShootBallonHandlers(DevServer& server) {
    server.Handle("shot.balloon.panel", BallonPanel);
    server.Handle("shot.balloon.start", StartBallons);
    server.Handle("shot.balloon.settle", EndBallons);
    MailWhatIsLeft(server, ballonId, CollectUnpaidGame);
    DevRankings::RankPlayers(server, ballonId, "shot.balloon.rank", [](DevPlayer& player) {
        return DevRankings::WithRewards(RankingOf(player, BallonScore), BallonRules(player)["rankRewards"]);
    });
    OnActivityLogin(server, ballonId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = FreeGamesPlayed(player) < BallonRules(player)["free_times"].Int();
    });
    PushAtMidnight(server, ballonId, "push.bulb",  // the free games of the new day
                   [](DevPlayer&) -> DevValue { return {{std::to_string(ballonId), true}}; });
}
