/*
 * Finds a player's running event, ranks players and alliances by a score that the caller supplies,
 * and restarts ended events at login. RunningActivity checks the times in the player's "activity"
 * list and hands back a reference into it, so callers can change the event itself. Both rankings
 * leave out scores of 0 or less and pass their rows to BestFirst, which sorts and numbers them.
 * The login handler moves the times in that same list.
 */
#include "devserver/features/progression/ActivityHandlers.h"

#include "devserver/features/alliance/AllianceHandlers.h"

namespace {

// Sorts its own copy by the "score" inside the record named by infoKey. Places count from 0, so
// the best has an "i" of 0.
DevValue BestFirst(DevValue ranking, const char* infoKey) {
    ranking.Sort(
        [=](const DevValue& a, const DevValue& b) { return a[infoKey]["score"].Long() > b[infoKey]["score"].Long(); });
    int32_t place = 0;
    for (DevValue& row : ranking) row["i"] = place++;
    return ranking;
}

}  // namespace

// Open from "startTime" itself up to but not including "endTime". An event without "endTime"
// doesn't end.
DevValue& RunningActivity(DevPlayer& player, int32_t activityId) {
    DevValue* activity = player["activity"].Find("id", activityId);
    if (!activity || player.Now() < (*activity)["startTime"].Long()) throw DevError("blog_activity_not_open");
    if (activity->Has("endTime") && player.Now() >= (*activity)["endTime"].Long()) throw DevError("E40047");
    return *activity;
}

DevValue RankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf) {
    DevValue ranking = DevValue::List();
    for (DevPlayer* each : player.Server.Players(player.KingdomId())) {
        const int64_t score = scoreOf(*each);
        if (score <= 0) continue;
        const DevValue user = (*each)["user"].Only({"name", "pic", "picVer", "abbr"});
        ranking.Add({{"user_info", user.With({{"uid", each->GameUid}, {"sid", each->KingdomId()}, {"score", score}})}});
    }
    return BestFirst(ranking, "user_info");
}

// Members without a score don't keep their alliance out: the sum decides.
DevValue AllianceRankingOf(DevPlayer& player, const std::function<int64_t(DevPlayer&)>& scoreOf) {
    DevValue ranking = DevValue::List();
    for (const DevValue& alliance : player.Kingdom()["alliances"]) {
        int64_t score = 0;
        for (DevPlayer* member : DevAlliances::Players(player.Server, alliance)) score += scoreOf(*member);
        if (score <= 0) continue;
        ranking.Add(
            {{"ainfo",
              alliance.Only({"uid", "icon", "abbr"}).With({{"name", alliance["alliancename"]}, {"score", score}})}});
    }
    return BestFirst(ranking, "ainfo");
}

void AddActivityHandlers(DevServer& server) {
    // What ended while he was away begins anew, so that a player who is remembered always finds events.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        for (DevValue& activity : player["activity"]) {
            // Read through a const view, which can't add a missing "endTime": RunningActivity
            // takes its presence as an end.
            const int64_t start = std::as_const(activity)["startTime"].Long(),
                          end = std::as_const(activity)["endTime"].Long();
            // Events without a length are left alone, and so are those still to end. The others
            // keep their length: 100 to 400 becomes 1000 to 1300 at a login at 1000.
            if (end <= start || end > player.Now()) continue;
            activity.Merge({{"startTime", player.Now()}, {"endTime", player.Now() + end - start}});
        }
    });
}
