// The staging post: on each day he claims as many of its rewards as he may choose.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Shows the days with their rewards and lets him choose some of one day's. The state's "taken"
// maps a day's number to the ids of the rewards he chose, and such an entry makes the day Claimed.
// The board, the bulb and the claim all ask StateOfStagingDay. A day is claimed in one request, so
// rewards that he leaves out can't be fetched later.
constexpr int32_t stagingPostId = 57070;

enum StagingDay { Closed, Open, Claimed };  // as the client counts them

StagingDay StateOfStagingDay(DevPlayer& player, const DevValue& day) {
    if (ActivityState(player, stagingPostId)["taken"].Has(day["d"].Text())) return Claimed;
    // Days that have passed stay Open until he claims them.
    return day["d"].Long() <= DayOfRun(player, stagingPostId) ? Open : Closed;
}

bool HasStagingReward(DevPlayer& player) {
    const DevValue& days = ActivityState(player, stagingPostId)["days"];
    return std::ranges::any_of(days, [&](const DevValue& day) { return StateOfStagingDay(player, day) == Open; });
}

// What he took stays marked.
DevValue TellStagingPost(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, stagingPostId);
    DevValue days = state["days"];
    for (DevValue& day : days) {
        day["st"] = StateOfStagingDay(player, day);
        for (DevValue& reward : day["rwd"]) reward["light"] = state["taken"][day["d"].Text()].Contains(reward["id"]);
    }
    return {{"list", days}};
}

DevValue ClaimStagingPost(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, stagingPostId);
    const DevValue ids = body.GetData("ids");
    for (const DevValue& day : state["days"]) {
        DevRewards rewards;
        DevValue rewardIds = DevValue::List();
        for (const DevValue& reward : day["rwd"]) {
            if (!ids.Contains(reward["id"])) continue;
            rewards.emplace_back(EnumRewardType{reward["type"].Int()}, reward["item_count"].Long(),
                                 reward["item_id"].Int());
            rewardIds.Add(reward["id"]);
        }
        // The request names no day: it is found as the first that has one of the ids.
        if (rewards.empty()) continue;
        // The day must be open, the choice within its limit "rm", and each id found in it. If he
        // sends 1, 2 and 9 but the day has just 1 and 2, then 2 != 3 and nothing is given.
        if (StateOfStagingDay(player, day) != Open || std::ssize(rewards) > day["rm"].Int() ||
            rewardIds.Size() != ids.Size())
            throw DevError("quest_not_complete");
        state["taken"][day["d"].Text()] = rewardIds;
        return {{"rewards", player.Give(rewards)}};
    }
    // No day has any of the ids, as when he chose none.
    throw DevError("quest_not_complete");
}

}  // namespace

void AddStagingPostHandlers(DevServer& server) {
    server.Handle("daily.gift.info", TellStagingPost);
    server.Handle("daily.gift.reward", ClaimStagingPost);
    KeepBulb(server, stagingPostId, HasStagingReward);
}
