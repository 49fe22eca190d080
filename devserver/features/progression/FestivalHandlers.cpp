/*
 * Joins the rankings of events with their rewards, mails these at an event's end and looks up a
 * single holder's place. A ranking is a list of rows, best first, each with the holder under
 * "ainfo" for an alliance or "user_info" for a player. Nothing is sorted here: the order of the
 * rows alone decides the ranks.
 */
#include "devserver/features/progression/FestivalHandlers.h"

#include "devserver/features/social/MailHandlers.h"

DevValue DevFestivals::WithRewards(const DevValue& ranking, const DevValue& rewards) {
    std::vector<DevValue> brought(rewards.begin(), rewards.end()), rows;
    for (const DevValue& holder : ranking) {
        const size_t place = rows.size();
        // Places beyond the last reward get that last one: with three rewards, the fifth row has
        // place 4 and takes index 2. The rewards must not be empty if there are holders, as at()
        // would throw.
        rows.push_back(holder.With(brought.at(std::min(place, brought.size() - 1)))
                           .With({{"rank", static_cast<int32_t>(place) + 1}}));
    }
    return DevValue::List(rows);
}

void DevFestivals::PayRanks(DevServer& server, int32_t activityId,
                            std::function<DevValue(DevPlayer&)> rankingWithRewards) {
    // Captures by value, since the handler outlives this call.
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {
        if (event["id"].Int() != activityId) return;
        for (const DevValue& place : rankingWithRewards(player)) {
            const bool isAlliance = place.Has("ainfo");
            const DevValue& holder = place[isAlliance ? "ainfo" : "user_info"];
            const std::string own = isAlliance ? player["user"]["allianceId"].Text() : player.GameUid;
            // Each player is mailed only for his own row, or his alliance's, and a score of zero
            // earns nothing even if it is ranked.
            if (holder["uid"].Text() == own && holder["score"].Long() > 0 && place.Has("reward"))
                DevMails::Deliver(
                    player, Mail::EnumMailType::MAIL_SYSTEM,
                    {{"title", "event_rank_mail"}, {"contents", "event_rank_mail_text"}, {"ra", place["reward"]}});
        }
    });
}

// Ranks count from 1, so rank 0 tells that the uid isn't listed. An empty uid matches nobody.
DevValue DevFestivals::PlaceIn(const DevValue& ranking, const std::string& uid) {
    int32_t rank = 0;
    for (const DevValue& holder : ranking) {
        const DevValue& info = holder[holder.Has("ainfo") ? "ainfo" : "user_info"];
        ++rank;
        if (!uid.empty() && info["uid"].Text() == uid) return {{"rank", rank}, {"score", info["score"].Long()}};
    }
    return {{"rank", 0}, {"score", int64_t{0}}};
}
