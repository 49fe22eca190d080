// Levels for sale: the main building or VIP rises to an entry's level at once. Players who have already reached that
// level get other rewards instead. Each entry can be bought once.
#include "config/types/BuildingType.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/progression/VipHandlers.h"
#include "engine/text/Parse.h"

namespace {

constexpr int32_t leapUpgradeId = 57217, mainBuildingId = static_cast<int32_t>(EnumBuildingType::MAIN);

bool IsLeapOfVip(const DevValue& entry) { return entry["t"].Int() == 1; }

int32_t LevelForLeap(DevPlayer& player, const DevValue& entry) {
    return IsLeapOfVip(entry) ? VipLevelOf(player) : player.MainLevel();
}

DevValue& LeapFor(DevPlayer& player, std::string_view key, const DevValue& value) {
    DevValue& entry = ActivityState(player, leapUpgradeId)["entries"].Get(key, value);
    if (entry["c_f"].Bool() || LevelForLeap(player, entry) < entry["min_lv"].Int()) throw DevError(soldOutForNow);
    return entry;
}

DevValue Leap(DevPlayer& player, DevValue& entry) {
    const int32_t level = entry["aim_lv"].Int();
    const bool isReached = LevelForLeap(player, entry) >= level;
    entry.Merge({{"c_f", true}, {"s_r", isReached}});  // bought, and whether for the other rewards
    if (isReached) return {{"rwd", player.Give(FromRecords(entry["rwd"]))}};
    if (IsLeapOfVip(entry)) return {{"t", 1}, {"v_p", RaiseVipTo(player, level)}};
    const DevValue building = RaiseBuildingTo(player, HighestBuilding(player, mainBuildingId)["uuid"], level);
    return {{"t", 0}, {"lv", building["level"]}, {"itemObj", building}};
}

DevValue LeapForItems(DevPlayer& player, const SFSObject& body) {
    DevValue& entry = LeapFor(player, "id", body.GetUtfString("id"));
    const auto prices = ParsePairs(entry["item"].Text());
    if (prices.empty()) throw DevError(soldOutForNow);
    const auto [item, count] = prices[0];
    player.Take({DevReward::Goods(item, count)});
    return Leap(player, entry).With({{"item_info", player.ItemLeft(item)}});
}

// ---- packs. One of them contains the items that others cost ----

DevValue OfferLeap(DevPlayer& player, const DevValue& pack) {
    if (ActivityState(player, leapUpgradeId)["entries"].Find("e_id", pack["id"])) LeapFor(player, "e_id", pack["id"]);
    return {};
}

DevValue DeliverLeap(DevPlayer& player, const DevValue& pack) {
    // LeapFor would refuse a pack that was ordered twice, though the second one brings the other rewards.
    if (DevValue* entry = ActivityState(player, leapUpgradeId)["entries"].Find("e_id", pack["id"]))
        player.Push("push.leap.upgrade.info.after.exchange", Leap(player, *entry));
    return {};
}

}  // namespace

void AddLeapUpgradeHandlers(DevServer& server) {
    server.Handle("leap.upgrade.panel.get", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"array", ActivityState(player, leapUpgradeId)["entries"]}};
    });
    server.Handle("leap.upgrade.pay.item", LeapForItems);
    server.Handle("leap.upgrade.pay.order.info", [](DevPlayer& player, const SFSObject& body) {
        LeapFor(player, "id", body.GetUtfString("id"));  // or it is refused before he pays
        return DevValue::Object();
    });
    server.OnPack(leapUpgradeId, {.Offer = OfferLeap, .Deliver = DeliverLeap});
}
