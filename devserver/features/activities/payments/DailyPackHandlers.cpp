// The daily packs and the daily special. What he bought and claimed is forgotten at midnight.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"

namespace {

constexpr int32_t dailyGiftId = 57093, dailySpecialId = 57095;

DevValue& PacksToday(DevPlayer& player, int32_t event) { return DevTasks::Today(player, ActivityState(player, event)); }

// ---- the daily packs: 0 not bought, 1 to be claimed, 2 claimed ----

DevValue& GiftToday(DevPlayer& player, std::string_view key, const DevValue& value) {
    const DevValue& row = ActivityState(player, dailyGiftId)["da"].Get(key, value);
    return PacksToday(player, dailyGiftId)[row["id"].Text()];
}

// How often he has paid for the gift again before he claimed it: a phone's store may report two orders.
DevValue& PaidAgain(DevPlayer& player, const DevValue& id) {
    return PacksToday(player, dailyGiftId)["again"][id.Text()];
}

DevValue DailyGiftPanel(DevPlayer& player, const SFSObject&) {
    DevValue rows = ActivityState(player, dailyGiftId)["da"];
    for (DevValue& row : rows) row["s"] = GiftToday(player, "id", row["id"]).Int();
    return {{"ic", false}, {"da", rows}};  // "ic": the prices are in yuan
}

DevValue ClaimDailyGift(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("id");
    DevValue& status = GiftToday(player, "id", id);
    if (status.Int() != 1) throw DevError(claimedAlready);
    status = 2;
    const int32_t times = 1 + std::exchange(PaidAgain(player, id), 0).Int();
    const DevRewards gift = FromRecords(ActivityState(player, dailyGiftId)["da"].Get("id", id)["ra"]);
    return {{"ra", player.Give(Multiplied(gift, times))}};
}

DevValue OfferDailyGift(DevPlayer& player, const DevValue& pack) {
    if (GiftToday(player, "eid", pack["id"]).Int() != 0) throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverDailyGift(DevPlayer& player, const DevValue& pack) {
    const DevValue& row = ActivityState(player, dailyGiftId)["da"].Get("eid", pack["id"]);
    DevValue& status = GiftToday(player, "eid", pack["id"]);
    if (pack["late"].Bool())  // paid after the event's end: he can't claim it any more
        MailWhatIsLeft(player, dailyGiftId, FromRecords(row["ra"]));
    else if (status.Int() == 1)
        PaidAgain(player, row["id"]) += 1;
    else
        status = 1;
    return {};
}

// ---- the daily special: purchases by pack ----

// Every client asks after its login, whether the event runs or not.
DevValue DailySpecialPanel(DevPlayer& player, const SFSObject&) {
    if (!IsActivityRunning(player, dailySpecialId)) return DevValue::Object();
    const DevValue& special = ActivityState(player, dailySpecialId);
    const DevValue& today = PacksToday(player, dailySpecialId);
    DevValue packs = special["einfo"];
    for (DevValue& pack : packs) pack["t"] = today[pack["eid"].Text()].Int();
    return {{"r", special["r"]}, {"einfo", packs}, {"is_r", today["is_r"].Bool()}};
}

DevValue OpenDailyBox(DevPlayer& player, const SFSObject&) {
    DevValue& isOpened = PacksToday(player, dailySpecialId)["is_r"];
    if (isOpened.Bool()) throw DevError(claimedAlready);
    isOpened = true;
    return {{"reward", player.Give(FromRecords(ActivityState(player, dailySpecialId)["r"]))}};
}

DevValue OfferDailySpecial(DevPlayer& player, const DevValue& pack) {
    const DevValue& offered = ActivityState(player, dailySpecialId)["einfo"].Get("eid", pack["id"]);
    if (PacksToday(player, dailySpecialId)[pack["id"].Text()].Int() >= offered["ct"].Int())
        throw DevError(soldOutForNow);
    return {};
}

DevValue DeliverDailySpecial(DevPlayer& player, const DevValue& pack) {
    DevValue& bought = PacksToday(player, dailySpecialId)[pack["id"].Text()];
    bought += 1;
    return {};
}

}  // namespace

void AddDailyPackHandlers(DevServer& server) {
    server.Handle("get.daily.pack.info", DailyGiftPanel);
    server.Handle("get.daily.pack.reward", ClaimDailyGift);
    server.OnPack(dailyGiftId, {.Offer = OfferDailyGift, .Deliver = DeliverDailyGift});
    OnActivityLogin(server, dailyGiftId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        const DevValue& today = state["today"];
        element["bulb"] =
            today["until"].Long() > player.Now() &&
            std::ranges::any_of(state["da"], [&](const DevValue& row) { return today[row["id"].Text()].Int() == 1; });
    });
    PushAtMidnight(server, dailyGiftId, "push.bulb",  // unclaimed gifts are gone
                   [](DevPlayer&) -> DevValue { return {{std::to_string(dailyGiftId), false}}; });

    server.Handle("user.daily.special.open", DailySpecialPanel);
    server.Handle("user.daily.special.reward", OpenDailyBox);
    server.OnPack(dailySpecialId, {.Offer = OfferDailySpecial, .Deliver = DeliverDailySpecial});
    PushAtMidnight(server, dailySpecialId, "push.bulb",  // the next free box
                   [](DevPlayer&) -> DevValue { return {{std::to_string(dailySpecialId), true}}; });
}
