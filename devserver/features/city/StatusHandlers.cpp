// Statuses: their end times are in "effectState", their effects in "status". The booking of a daily shield is kept.
#include "devserver/features/city/StatusHandlers.h"

#include "devserver/DevHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace {

// Shows the shield over his city to everybody.
void ShowShield(DevPlayer& player, int32_t status) {
    using Shields = GameEffectGeneralProvider;
    if (status >= Shields::PLAYER_PROTECTED_TIME1 && status <= Shields::PLAYER_PROTECTED_TIME6)
        DevWorld::ShowCity(player);
}

}  // namespace

DevValue BeginStatus(DevPlayer& player, const StatusConfigLine& status) {
    DevValue effects;
    DevValue& running = player["effectState"];
    // A group's last two digits are the rank within it. Without a group, or with an overlap of 2, a status stands
    // beside all others.
    const bool standsBesideAll = status.Group == 0 || status.Overlap == 2;
    for (const StatusConfigLine& other : StatusConfig::DataList()) {
        const std::string id = std::to_string(other.Id);
        if (standsBesideAll || other.Group / 100 != status.Group / 100 || !running.Has(id)) continue;
        if (running[id].Long() > player.Now()) effects["oldStatus"] = id;
        running.Remove(id);
    }
    const std::string id = std::to_string(status.Id);
    running[id] = player.Now() + status.Time * int64_t{1000};
    player["status"].RemoveWhere("stateId", status.Id);
    for (const auto& [effect, value] : ParsePairs(status.Effect))
        effects["status"].Add(player["status"].Add({{"stateId", status.Id}, {"effNum", effect}, {"effVal", value}}));
    ShowShield(player, status.Id);
    player.Raise("status.began");
    return effects.With({{"effectState", {{"startTime", player.Now()}, {id, running[id]}}}});
}

double EffectOfStatuses(DevPlayer& player, GameEffect effect) {
    const DevValue& data = player.Data;
    double sum = 0;
    for (const DevValue& state : data["status"])
        if (state["effNum"] == effect && data["effectState"][state["stateId"].Text()].Long() > player.Now())
            sum += state["effVal"].Double();
    return sum;
}

namespace {
namespace Statuses {

constexpr int32_t dailyShield = GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1;  // of eight hours

DevValue TellStatuses(DevPlayer& player, const SFSObject&) {
    DevValue items = DevValue::List();
    for (const StatusConfigLine& row : StatusConfig::DataList()) {
        const int64_t end = std::as_const(player.Data)["effectState"][std::to_string(row.Id)].Long();
        if (row.Type2 && end > player.Now())
            items.Add({{"type2", row.Type2},
                       {"stateId", row.Id},
                       {"startTime", end - row.Time * int64_t{1000}},
                       {"endTime", end}});
    }
    return {{"statusItems", items}, {"order_shield", player.Kept["order_shield"].Only({"auto", "on", "time", "et"})}};
}

// How many milliseconds it is from one time of the day to another.
int64_t UntilTimeOfDay(int64_t from, int64_t to) {
    return ((to - from) % DateTime::Day + DateTime::Day) % DateTime::Day;
}

void AwaitNextShield(DevPlayer& player) {
    DevValue& booking = player.Kept["order_shield"];
    player.CancelLater(booking["call"].Text());
    if (!booking["on"].Bool()) return;
    const int64_t wait = UntilTimeOfDay(player.Now(), booking["time"].Long());
    booking["call"] = player.LaterAt(player.Now() + (wait > 0 ? wait : DateTime::Day), "shield.booked");
}

// A shield that lasts longer stays. If he was offline then, he gets the rest of its time at his login.
void RaiseShield(DevPlayer& player, const DevValue&) {
    const StatusConfigLine& shield = *StatusConfig::GetDataById(dailyShield);
    const int64_t since = UntilTimeOfDay(player.Kept["order_shield"]["time"].Long(), player.Now());
    const int64_t end = player.Now() - since + shield.Time * int64_t{1000};
    const auto outlastsIt = [&](const StatusConfigLine& other) {
        return other.Type2 == shield.Type2 &&
               std::as_const(player.Data)["effectState"][std::to_string(other.Id)].Long() >= end;
    };
    if (end > player.Now() && std::ranges::none_of(StatusConfig::DataList(), outlastsIt)) {
        BeginStatus(player, shield);
        player["effectState"][std::to_string(dailyShield)] = end;
        player.Push("status.push", {{"effectState", player["effectState"]}});
        ShowShield(player, dailyShield);  // again, now with its true end
    }
    AwaitNextShield(player);
}

// "auto": his client books the default time by itself, half an hour before midnight. He can still change that at once.
DevValue SetTime(DevPlayer& player, const SFSObject& body) {
    DevValue& booking = player.Kept["order_shield"];
    if (player.Now() < booking["et"].Long()) throw DevError("164633");  // "The time can be changed once in 12 hours."
    const int64_t time = body.GetBool("auto") ? player.NextMidnight() - DateTime::Hour / 2 : body.GetLong("time");
    booking.Merge({{"time", time}, {"auto", body.GetBool("auto")}, {"on", true}});
    AwaitNextShield(player);
    if (body.GetBool("auto")) return DevValue::Object();
    booking["et"] = player.Now() + 12 * DateTime::Hour;
    // He has chosen the present minute, which has begun already: it rises now, and not only tomorrow.
    if (time <= player.Now()) RaiseShield(player, {});
    return DevValue::Object();
}

// Once he has used the switch, no default turns it on again.
DevValue Switch(DevPlayer& player, const SFSObject& body) {
    player.Kept["order_shield"].Merge({{"on", body.GetBool("on")}, {"auto", false}});
    AwaitNextShield(player);
    return DevValue::Object();
}

}  // namespace Statuses
}  // namespace

void AddStatusHandlers(DevServer& server) {
    server.Handle("show.status.item", Statuses::TellStatuses);
    server.Handle("set.order.shield.time", Statuses::SetTime);
    server.Handle("set.order.shield.status", Statuses::Switch);
    server.On("shield.booked", Statuses::RaiseShield);
}
