// VIP: points raise the level, and what it grants counts for the time that the player activates.
#include "devserver/features/progression/VipHandlers.h"

#include "city/queues/QueueModel.h"
#include "devserver/DevHandlers.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "progression/vip/VipSpec.h"

namespace {
namespace VipRules {

const std::vector<VipConfigLine>& Levels(DevPlayer& player) {
    return player["item_switch"]["vip_new_switch"].Bool() ? VipnewConfig::DataList() : VipConfig::DataList();
}

bool IsActive(DevPlayer& player) { return player["vip"]["vipEndTime"].Long() > player.Now(); }

// The boxes for super levels follow the others.
DevValue& BoxOfLevel(DevPlayer& player, int32_t level) {
    DevValue& vip = player["vip"];
    const int32_t usual = vip["vip_exchange"].Size();
    return level <= usual ? vip["vip_exchange"].At(level - 1) : vip["super_vip_exchange"].At(level - 1 - usual);
}

int32_t LevelOfBox(DevPlayer& player, const DevValue& packId) {
    int32_t level = 0;
    for (const char* boxes : {"vip_exchange", "super_vip_exchange"})
        for (const DevValue& box : player["vip"][boxes]) {
            ++level;
            if (box["id"] == packId) return level;
        }
    throw DevError("server_no_such_thing");
}

// The second builder and researcher work as long as VIP is active.
void OpenQueues(DevPlayer& player) {
    const VipConfigLine& level = Levels(player).at(VipLevelOf(player) - 1);
    if (!IsActive(player)) return;
    for (const auto& [type, isGranted] :
         {std::pair{EnumQueueType::BUILDING, level.Building_Queue}, {EnumQueueType::SCIENCE, level.Science_Queue}}) {
        if (!isGranted) continue;
        DevValue& queue = player.Queue(type, 2);
        queue["endTime"] = std::max(queue["endTime"].Long(), player["vip"]["vipEndTime"].Long());
        player.PushQueue(queue);
    }
}

// Each day's first login brings points.
void GivePointsOfTheDay(DevPlayer& player) {
    DevValue &vip = player["vip"], &nextDay = player.Kept["vip_next_day"];
    player["pre_level"] = VipLevelOf(player);  // the client tells him if the day's points have raised it
    if (nextDay.Long() > player.Now()) return;
    if (nextDay.Long() > 0) {
        vip["score"] += vip["nextDayScore"].Long();
        // For tasks. They tell him when they are complete, so he must be there first.
        player.Later(0, "deed", {{"kind", "vipPoints"}, {"count", vip["nextDayScore"]}});
        OpenQueues(player);  // his level may have risen
        // In a row. They are only sent: no page shows them.
        vip["loginDays"] = player.Now() - nextDay.Long() < DateTime::Day ? vip["loginDays"].Int() + 1 : 1;
    }
    nextDay = player.NextMidnight();
}

// Each level has one gift, which never comes again.
DevValue TakeGift(DevPlayer& player, const SFSObject& body) {
    const int32_t level = body.GetInt("level");
    DevValue& box = BoxOfLevel(player, level);
    if (!IsActive(player) || VipLevelOf(player) < level || box["r_st"].Int() > 0 || box["rwd"].Size() == 0)
        throw DevError("101278");  // "You have claimed this already. Come back..."
    box["r_st"] = 1;
    return {{"rwd", player.Give(FromRecords(box["rwd"]))}, {"vip", player["vip"]}};
}

}  // namespace VipRules
}  // namespace

int32_t VipLevelOf(DevPlayer& player) {
    return VipSpec::GetVipLevel(player["vip"]["score"].Long(), VipRules::Levels(player));
}

// Leaves out the first lightning strike, as the client does.
double EffectOfVip(DevPlayer& player, GameEffect effect) {
    if (!VipRules::IsActive(player) || effect == GameEffect::VIP_LIGHTING_STRIKE_0) return 0;
    for (const auto& [id, value] : ParsePairs(VipRules::Levels(player).at(VipLevelOf(player) - 1).Effect))
        if (GameEffect{id} == effect) return value;
    return 0;
}

int64_t RaiseVipTo(DevPlayer& player, int32_t level) {
    const auto& levels = VipRules::Levels(player);
    const int64_t needed = levels.at(std::clamp<int32_t>(level, 1, levels.size()) - 1).Point,
                  held = player["vip"]["score"].Long();
    if (needed > held) AddVipPoints(player, needed - held);
    return player["vip"]["score"].Long();
}

DevValue AddVipPoints(DevPlayer& player, int64_t points) {
    player["vip"]["score"] += points;
    player.Raise("deed", {{"kind", "vipPoints"}, {"count", points}});
    VipRules::OpenQueues(player);
    return {{"vip", player["vip"]}};
}

DevValue AddVipTime(DevPlayer& player, int64_t seconds) {
    DevValue& end = player["vip"]["vipEndTime"];
    end = std::max(end.Long(), player.Now()) + seconds * 1000;
    VipRules::OpenQueues(player);
    return {{"vip", player["vip"]}};
}

void RefuseVipBox(DevPlayer& player, const DevValue& packId) {
    const int32_t level = VipRules::LevelOfBox(player, packId);
    if (VipLevelOf(player) < level || VipRules::BoxOfLevel(player, level)["bs"].Int() > 0)
        throw DevError("E100020");  // "This is sold out for now."
}

void OpenVipBox(DevPlayer& player, const DevValue& packId) {
    VipRules::BoxOfLevel(player, VipRules::LevelOfBox(player, packId))["bs"] = 1;
}

void AddVipHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) { VipRules::GivePointsOfTheDay(player); });
    server.Handle("super.vip.reward", VipRules::TakeGift);
}
