/*
 * Joins rankings with their rewards, shows them to the client and mails each holder his prize when
 * the event is over. An event supplies a function that returns its ranking with rewards;
 * RankPlayers and RankAlliances call it for each request and once more for the payment, so what he
 * is shown and what he is paid come from the same rows. A row with "ainfo" is an alliance's, one
 * without it a player's.
 */
#include "devserver/features/activities/DevRankings.h"

#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Before the event starts he may look, too: at a ranking without scores.
void RefuseAfterEnd(DevPlayer& player, int32_t activityId) {
    // RunningActivity is called only for its refusal. An event more than a day ahead is refused,
    // too.
    if (!IsActivityAhead(player, activityId)) RunningActivity(player, activityId);
}

// Or by his alliance.
bool IsHeldBy(DevPlayer& player, const DevValue& place) {
    const bool isAlliance = place.Has("ainfo");
    const DevValue& holder = place[isAlliance ? "ainfo" : "user_info"];
    const std::string ownUid = isAlliance ? player["user"]["allianceId"].Text() : player.GameUid;
    // A holder without a point gets no prize, even if his row has one.
    return holder["uid"].Text() == ownUid && holder["score"].Long() > 0;
}

}  // namespace

DevValue DevRankings::WithRewards(const DevValue& ranking, const DevValue& rewards) {
    const std::vector<DevValue> prizes(rewards.begin(), rewards.end());
    std::vector<DevValue> rows(ranking.begin(), ranking.end());
    // With 2 holders and 3 rewards, a third row shows the reward and rank that are still free.
    // With 5 holders, the fourth and fifth get the third reward. `rewards` may be empty only if
    // the ranking is, too: otherwise prizes.at throws.
    rows.resize(std::max(rows.size(), prizes.size()), DevValue::Object());
    for (size_t place = 0; place < rows.size(); ++place)
        rows[place] = rows[place]
                          .With(prizes.at(std::min(place, prizes.size() - 1)))
                          .With({{"rank", static_cast<int32_t>(place) + 1}});
    return DevValue::List(rows);
}

DevValue DevRankings::WithRangeRewards(const DevValue& ranking, const DevValue& ranges) {
    DevValue rows = ranking;
    int32_t rank = 0;
    for (DevValue& row : rows) {
        ++rank;
        row["rank"] = rank;
        // Both ends belong to the range. If ranges overlap, the last one counts. A row outside
        // them gets no "reward" here, so PayPlace passes over it.
        for (const DevValue& range : ranges)
            if (range["min"].Int() <= rank && rank <= range["max"].Int()) row["reward"] = range["reward"];
    }
    return rows;
}

void DevRankings::PayPlace(DevPlayer& player, int32_t activityId, const DevValue& ranked, const std::string& mail) {
    int32_t rank = 0;
    for (const DevValue& place : ranked) {
        // Rows without a "rank" are counted on from the one before. This must come before the
        // `continue`, as others' rows count, too. An alliance in third place gets
        // "event_rank_mail_alliance|3".
        rank = place.Has("rank") ? place["rank"].Int() : rank + 1;
        if (!place.Has("reward") || !IsHeldBy(player, place)) continue;
        // Behind the text's key follow the values in it.
        const std::string text = mail + (place.Has("ainfo") ? "_alliance|" : "|") + std::to_string(rank);
        MailRewards(player, ActivityName(activityId), text, place["reward"]);
    }
}

void DevRankings::PayRanks(DevServer& server, int32_t activityId, Ranked ranked, const std::string& mail) {
    // Raised for whichever event ends, hence the comparison. The captures are copies, as the
    // handler outlives this call.
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {
        if (event["id"].Int() == activityId) PayPlace(player, activityId, ranked(player), mail);
    });
}

void DevRankings::RankPlayers(DevServer& server, int32_t activityId, const char* command, Ranked ranked) {
    server.Handle(command, [=](DevPlayer& player, const SFSObject&) -> DevValue {
        RefuseAfterEnd(player, activityId);
        const DevValue rows = ranked(player);
        return {{"self_score", PlaceIn(rows, player.GameUid)["score"]}, {"totalRankReward", rows}};
    });
    PayRanks(server, activityId, ranked);
}

void DevRankings::RankAlliances(DevServer& server, int32_t activityId, const char* command, Ranked ranked) {
    server.Handle(command, [=](DevPlayer& player, const SFSObject&) -> DevValue {
        RefuseAfterEnd(player, activityId);
        const DevValue rows = ranked(player), own = PlaceIn(rows, player["user"]["allianceId"].Text());
        return {{"ar", own["rank"]}, {"ap", own["score"]}, {"allianceRankReward", rows}};
    });
    PayRanks(server, activityId, ranked);
}

// Counts by position and ignores a row's own "rank", so the rows must be in order and without gaps
// from the first place on.
DevValue DevRankings::PlaceIn(const DevValue& ranking, const std::string& uid) {
    int32_t rank = 0;
    for (const DevValue& holder : ranking) {
        const DevValue& info = holder[holder.Has("ainfo") ? "ainfo" : "user_info"];
        ++rank;
        // An empty uid, as without an alliance, is never found; it could otherwise match a row
        // that nobody holds.
        if (!uid.empty() && info["uid"].Text() == uid) return {{"rank", rank}, {"score", info["score"].Long()}};
    }
    return {{"rank", 0}, {"score", int64_t{0}}};
}
