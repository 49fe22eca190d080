#include "devserver/features/progression/FestivalHandlers.h"

DevValue DevFestivals::WithRewards(const DevValue& ranking, const DevValue& rewards) {
    std::vector<DevValue> brought(rewards.begin(), rewards.end()), rows;
    for (const DevValue& holder : ranking) {
        const size_t place = rows.size();
        rows.push_back(holder.With(brought.at(std::min(place, brought.size() - 1)))
                           .With({{"rank", static_cast<int32_t>(place) + 1}}));
    }
    return DevValue::List(rows);
}

DevValue DevFestivals::PlaceIn(const DevValue& ranking, const std::string& uid) {
    int32_t rank = 0;
    for (const DevValue& holder : ranking) {
        const DevValue& info = holder[holder.Has("ainfo") ? "ainfo" : "user_info"];
        ++rank;
        if (!uid.empty() && info["uid"].Text() == uid) return {{"rank", rank}, {"score", info["score"].Long()}};
    }
    return {{"rank", 0}, {"score", int64_t{0}}};
}
