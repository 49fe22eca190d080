// Rewards for watched videos: some a day, with a pause between them. The client offers none (RewardAds::ShowEntrance),
// so all kinds bring the same here: none shortens a queue or draws a hero.

#include "config/types/ItemIds.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t rewardAdId = 59187, adKinds = 4, adsADay = 3;
constexpr int64_t adPauseMs = 600'000;

DevValue& AdsToday(DevPlayer& player, int32_t kind) {
    if (kind < 0 || kind >= adKinds) throw DevError("blog_activity_not_open");
    return DevTasks::Today(player, ActivityState(player, rewardAdId))["ads"][std::to_string(kind)];
}

// The counts and the pauses by their kinds (EnumAdType).
DevValue TellAds(DevPlayer& player) {
    constexpr const char* names[adKinds] = {"r", "q", "h", "d"};
    DevValue adsLeft;
    for (int32_t kind = 0; kind < adKinds; ++kind) {
        const DevValue& watched = AdsToday(player, kind);
        adsLeft[names[kind] + std::string("_c")] = adsADay - watched["count"].Int();
        adsLeft[names[kind] + std::string("_cd")] = static_cast<int32_t>(watched["next"].Long() / 1000);
    }
    return {{"is_eo", false}, {"u", adsLeft}, {"c", {{"min", 5}, {"max", 15}}}};  // minutes that a video saves
}

void CheckAd(DevPlayer& player, int32_t kind) {
    const DevValue& watched = AdsToday(player, kind);
    // "There is no video for you just now."
    if (watched["count"].Int() >= adsADay || watched["next"].Long() > player.Now()) throw DevError("jiliguanggao05");
}

DevValue RewardAd(DevPlayer& player, const SFSObject& body) {
    CheckAd(player, body.GetInt("i"));
    DevValue& watched = AdsToday(player, body.GetInt("i"));
    watched = {{"count", watched["count"].Int() + 1}, {"next", player.NowForCountdown() + adPauseMs}};
    const DevValue rewards = player.Give({DevReward::Goods(ItemIds::SpeedUp5Minutes, 2)});
    return TellAds(player).With({{"rwd", rewards}});
}

}  // namespace

void AddRewardAdHandlers(DevServer& server) {
    server.Handle("incentive.advertising.watch.ad", [](DevPlayer& player, const SFSObject& body) {
        CheckAd(player, body.GetInt("i"));
        return DevValue::Object();
    });
    server.Handle("incentive.advertising.after.watched.ad", RewardAd);
    OnActivityLogin(server, rewardAdId,
                    [](DevPlayer& player, DevValue& element, DevValue&) { element.Merge(TellAds(player)); });
}
