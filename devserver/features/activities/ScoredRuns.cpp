#include "devserver/features/activities/ScoredRuns.h"

#include "devserver/features/activities/FestivalHandlers.h"

DevValue PastRun(int64_t time, const DevValue& ranking, const char* infoKey) {
    constexpr int32_t best = 3;
    DevValue winners = DevValue::List();
    for (const DevValue& place : ranking)
        if (const DevValue& info = place[infoKey]; winners.Size() < best)
            winners.Add(info.Only({"name", "abbr"}).With({{"rank", winners.Size() + 1}, {"damage", info["score"]}}));
    return {{"time", time}, {"rankList", winners}};
}

DevValue PastRuns(const DevValue& ranking, const char* infoKey, const std::vector<int64_t>& ends) {
    DevValue history = DevValue::List();
    for (const int64_t end : ends) {
        DevValue run = DevValue::List();
        for (const DevValue& place : ranking) {
            const DevValue& info = place[infoKey];
            if (info["name"].Text().empty() || info["uid"].Text() == DevServer::OwnUid)
                continue;  // a place may be free
            const int64_t percent = 100 - (history.Size() * 11 + run.Size() * 17) % 50;
            run.Add({{infoKey, info.With({{"score", info["score"].Long() * percent / 100}})}});
        }
        history.Add(PastRun(end, BestFirst(run, infoKey), infoKey));
    }
    return history;
}

namespace {

std::vector<int64_t> PastEnds(DevPlayer& player, int32_t activityId) {
    std::vector<int64_t> ends;
    for (const ActivityRun& run : RotaOf(player, std::to_string(activityId)))
        if (run.end <= player.Now()) ends.push_back(run.end);
    return ends;
}

}  // namespace

// ---- points ----

int64_t ScoredRun::ScoreOf(DevPlayer& player) const {
    if (player.GameUid == DevServer::OwnUid) return ActivityRecord(player, ActivityId)["score"].Long();
    return NeighbourScore(player, PowerPerPoint);
}

void ScoredRun::Earn(DevPlayer& player, int64_t points) const {
    if (IsActivityRunning(player, ActivityId)) ActivityState(player, ActivityId)["score"] += points;
}

DevValue ScoredRun::Players(DevPlayer& player) const {
    return DevFestivals::WithRewards(RankingOf(player, [this](DevPlayer& each) { return ScoreOf(each); }),
                                     RulesOf(player)["ranks"]);
}

DevValue ScoredRun::Alliances(DevPlayer& player) const {
    return DevFestivals::WithRewards(AllianceRankingOf(player, [this](DevPlayer& each) { return ScoreOf(each); }),
                                     RulesOf(player)["ranks"]);
}

DevValue ScoredRun::PastPlayers(DevPlayer& player) const {
    return PastRuns(Players(player), "user_info", PastEnds(player, ActivityId));
}
DevValue ScoredRun::PastAlliances(DevPlayer& player) const {
    return PastRuns(Alliances(player), "ainfo", PastEnds(player, ActivityId));
}

// ---- the end ----

void ScoredRun::PayAtItsEnd(DevServer& server) const {
    const std::string ended = std::string(Rules) + ".ended";
    OnActivityLogin(server, ActivityId, [ended](DevPlayer& player, DevValue& element, DevValue& state) {
        if (state["waits"].Bool()) return;
        state["waits"] = true;
        player.Later(static_cast<double>(element["endTime"].Long() - player.Now()) / 1000, ended);
    });
    server.On(ended, [run = *this](DevPlayer& player, const DevValue&) {
        const int64_t score = run.ScoreOf(player);
        player.Push(run.CompletePush,
                    {{run.ScoreKey, score}, {"phase", PayLadder(player, run.RulesOf(player)["stages"], score)}});
    });
    DevFestivals::PayRanks(server, ActivityId, [run = *this](DevPlayer& player) { return run.Players(player); });
    DevFestivals::PayRanks(server, ActivityId, [run = *this](DevPlayer& player) { return run.Alliances(player); });
}

// ---- the store. What he has bought of each of the goods is kept while the event runs ----

DevValue ScoredRun::TellStore(DevPlayer& player, const char* neededKey) const {
    const DevValue& bought = std::as_const(ActivityState(player, ActivityId))["bought"];
    DevValue rows = DevValue::List();
    for (const DevValue& row : RulesOf(player)["store"]) {
        DevValue goods = row["goods"];
        for (DevValue& each : goods)
            if (each.Has("limit")) each["limit"] -= bought[each["id"].Text()].Long();
        rows.Add({{neededKey, row["needs"].Int()}, {"reward", goods}});
    }
    return rows;
}

DevValue ScoredRun::Buy(DevPlayer& player, const SFSObject& body, EnumRewardType coin, int64_t progress) const {
    const std::string id = body.GetUtfString("itemId");
    const int32_t count = body.GetInt("num");
    DevValue& bought = ActivityState(player, ActivityId)["bought"][id];
    if (count < 1) throw DevError("item_use_error");
    for (const DevValue& row : RulesOf(player)["store"]) {
        const DevValue* goods = row["goods"].Find("id", id);
        if (!goods) continue;
        if (row["needs"].Long() > progress) throw DevError("event_store_locked");
        if (goods->Has("limit") && (*goods)["limit"].Long() - bought.Long() < count) throw DevError("server_sold_out");
        player.Take({{coin, (*goods)["coin"].Long() * count}});
        bought = bought.Long() + count;
        return {{"reward", player.Give({DevReward::Goods(DevValue(id).Int(), count)})}};
    }
    throw DevError("item_not_fond");
}
