// The wounded: "hospital" has a row for each kind, and "hospital_virtual" those of the War of the Camps, who can be
// cured for its score, and of some battlefields. "dead" counts those who wait for a cure, "heal" those who are being
// cured. Prices follow from the kind's record in "army".

#include "city/queues/QueueModel.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "login/session/SessionSystem.h"

namespace {
namespace Hospital {

// Moves wounded soldiers from the two wards back to the army, for a price. The request's "virtual"
// chooses the ward, and CureOf checks the counts and works out price and time before anything is
// changed. BeginCure takes the price, starts the queue and moves the patients from "dead" to
// "heal"; the queue ends either in FinishCure, which makes them troops, or in CancelCure, which
// returns them to "dead" and refunds part. CureAtOnce needs no queue and goes from "dead" straight
// to the troops.
const char* WardKey(bool isVirtual) { return isVirtual ? "hospital_virtual" : "hospital"; }
DevValue& WardOf(DevPlayer& player, const SFSObject& body) { return player[WardKey(body.EnsureGetBool("virtual"))]; }
DevValue TellHospital(DevPlayer& player, const SFSObject& body) {
    return {{"hospital", WardOf(player, body)}, {"virtual", body.EnsureGetBool("virtual")}};
}

// The key names the resource both in the record of a kind of troops and among the player's
// resources.
constexpr std::pair<EnumWorldResourceType, const char*> prices[] = {{EnumWorldResourceType::Wood, "wood"},
                                                                    {EnumWorldResourceType::Food, "food"},
                                                                    {EnumWorldResourceType::Iron, "iron"},
                                                                    {EnumWorldResourceType::Stone, "stone"}};

// Leaves out effects: none of ours changes these prices. His page would count one (CureSoldierWoodCost and the like).
int64_t PriceOf(DevPlayer& player, const DevValue& row, const char* resource, int64_t count) {
    const DevValue& army = player["army"].Get("id", row["id"]);
    // Rounded down for one soldier before it is multiplied: at 55 wood and a "heal_res" of 50 one
    // costs 27, so ten cost 270 and not 275. Refund uses the same sum, so charge and refund can't
    // drift apart.
    return army[resource].Long() * army["heal_res"].Long() / 100 * count;
}

// As his page shows it, cures on these battlefields take only time.
bool IsFree(DevPlayer& player, const SFSObject& body) {
    using enum UserSession::EnumCrossServerState;
    const UserSession::EnumCrossServerState crossServerState{
        std::as_const(player.Data)["user"]["cross_server_status"].Int()};
    // The ordinary hospital has its price on these battlefields too.
    return body.EnsureGetBool("virtual") && (crossServerState == AllianceArena || crossServerState == BigSmash);
}

// What a request comes to, before it is paid. `patients` points into the player's ward, so no rows
// may be added to it or removed while a Cure is in use.
struct Cure {
    std::vector<std::pair<DevValue*, int32_t>> patients;  // rows with their counts
    DevRewards price;                                     // what he has of it
    int32_t goldForTheRest = 0, seconds = 0;
};

void AddPrice(DevPlayer& player, Cure& cure) {
    for (auto [type, key] : prices) {
        // Added up over all patients first, so that the shortage is that of the whole cure and is
        // turned into gold once per resource.
        int64_t cost = 0;
        for (auto [row, count] : cure.patients) cost += PriceOf(player, *row, key, count);
        const int64_t stock = player.Resources()[key].Long();
        // With a cost of 500 and a stock of 300, he pays the 300 and the gold for the other 200.
        cure.price.emplace_back(type, std::min(cost, stock));
        if (cost > stock) cure.goldForTheRest += GoldForResource(player, type, cost - stock);
    }
}

Cure CureOf(DevPlayer& player, const SFSObject& body) {
    Cure cure;
    int64_t milliseconds = 0;
    for (DevValue& row : WardOf(player, body)) {
        // The request carries a count under the id of each row in the ward, also where it is 0.
        const int32_t count = body.EnsureGetInt(row["id"].Text());
        if (count < 0 || count > row["dead"].Int()) throw DevError("server_hospital_count");
        // Rows with a count of 0 are left out, so an empty list means that he chose nobody.
        if (count > 0) cure.patients.emplace_back(&row, count);
        DevValue& army = player["army"].Get("id", row["id"]);
        // "heal_time" is in thousandths of the time of training.
        milliseconds += army["time"].Long() * army["heal_time"].Long() * count;
    }
    if (cure.patients.empty()) throw DevError("server_hospital_count");
    // With 60 seconds of training, a "heal_time" of 200 and 10 soldiers, `milliseconds` is 120000.
    // An effect of 50 percent makes the pace 1.5, so the cure takes 80 seconds.
    const double pace = 1 + PercentOn(player, AttributeType::CureSoldierTime) / 100;
    cure.seconds = std::max(static_cast<int32_t>(static_cast<double>(milliseconds) / 1000 / pace), 1);
    if (!IsFree(player, body)) AddPrice(player, cure);
    return cure;
}

DevValue BeginCure(DevPlayer& player, const SFSObject& body) {
    Cure cure = CureOf(player, body);
    // Gold for missing resources is taken only if he agreed to it.
    if (cure.goldForTheRest > 0 && !body.EnsureGetInt("isBuyRes")) throw DevError("server_hospital_price");
    DevValue& queue = player.FreeQueue(EnumQueueType::HOSPITAL);
    cure.price.emplace_back(EnumRewardType::R_GOLD, cure.goldForTheRest);
    player.Take(cure.price);
    // Whether it was free is kept with the queue, as he may have left the battlefield by the time
    // he cancels.
    player.StartQueue(queue, cure.seconds, {{"isFree", IsFree(player, body)}});
    // After StartQueue, as the rows take over the queue's end. "heal" is set and not added to,
    // which relies on nobody of that row being in a cure already.
    for (auto [row, count] : cure.patients)
        row->Merge({{"dead", (*row)["dead"].Int() - count}, {"heal", count}, {"finish", queue["updateTime"]}});
    return player.Resources().With({{"gold", player.Gold()},
                                    {"queue", queue},
                                    {"finish", queue["updateTime"]},
                                    {"virtual", body.EnsureGetBool("virtual")}});
}

void CountCured(DevPlayer& player, int64_t count) {
    player.Raise("deed", {{"kind", "cure"}, {"count", count}});
    AddToRecord(player, {{"armyCure", count}});
}

void PayAtOnce(DevPlayer& player, Cure& cure, const SFSObject& body) {
    // The score pays for everything: neither resources nor gold are taken then.
    if (body.EnsureGetBool("useScore")) {
        DevValue troops = DevValue::List();
        for (auto [row, count] : cure.patients) troops.Add({{"id", (*row)["id"]}, {"count", count}});
        DevFourKings::PayForCure(player, troops);
    } else {
        // The gold covers the missing resources and the whole time of the cure. CureOf leaves the
        // price empty where cures are free, but the time still costs.
        cure.price.emplace_back(EnumRewardType::R_GOLD, cure.goldForTheRest + GoldForTime(player, cure.seconds));
        player.Take(cure.price);
    }
}

DevValue CureAtOnce(DevPlayer& player, const SFSObject& body) {
    Cure cure = CureOf(player, body);
    // Paid first: if the payment is refused, the wounded and the troops are unchanged.
    PayAtOnce(player, cure, body);
    int64_t healed = 0;
    for (auto [row, count] : cure.patients) {
        (*row)["dead"] -= count;
        AddTroops(player, (*row)["id"].Int(), count);
        healed += count;
    }
    CountCured(player, healed);
    return TellHospital(player, body)
        .With({{"gold", player.Gold()}, {"resource", player.Resources()}, {"army", player["army"]}});
}

// Half of the price is refunded, as for training.
void Refund(DevPlayer& player, const DevValue& row) {
    // Counts from the full price, so the part he paid in gold comes back as resources: of 270
    // wood, 135. A row without patients gives 0.
    for (auto [type, key] : prices) player.Give({{type, PriceOf(player, row, key, row["heal"].Long()) / 2}});
}

// The patients join the troops.
DevValue FinishCure(DevPlayer& player, DevValue&) {
    int64_t count = 0;
    // Goes through both wards, as the queue doesn't tell which one its patients lie in.
    for (const bool isVirtual : {false, true})
        for (DevValue& row : player[WardKey(isVirtual)]) {
            AddTroops(player, row["id"].Int(), row["heal"].Int());
            count += row["heal"].Long();
            row.Merge({{"heal", 0}, {"finish", int64_t{0}}});
        }
    CountCured(player, count);
    return {};
}

// The patients are among the wounded again. The reply tells in which hospital.
DevValue CancelCure(DevPlayer& player, DevValue& queue) {
    bool wasVirtual = false;
    for (const bool isVirtual : {false, true})
        for (DevValue& row : player[WardKey(isVirtual)]) {
            wasVirtual |= isVirtual && row["heal"].Int() > 0;
            // Has to come before "heal" is set to 0, as the refund is counted from it.
            if (!queue["isFree"].Bool()) Refund(player, row);
            row["dead"] += row["heal"].Int();
            row.Merge({{"heal", 0}, {"finish", int64_t{0}}});
        }
    return {{"virtual", wasVirtual}};
}

DevValue CollectCured(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.GetUtfString("uuid"));
    // The client may ask a little early when its clock is ahead, so a small difference is allowed.
    // A queue that is no longer busy isn't finished again; then he just gets the present state.
    if (queue["updateTime"].Long() <= player.Now() + DevPlayer::ClocksDifferBy * 1000 && DevPlayer::IsBusy(queue)) {
        player.FinishQueue(queue);
        player.PushQueue(queue);
    }
    for (bool isVirtual : {false, true})
        player.Push("hospital.receive", {{"hospital", player[WardKey(isVirtual)]}, {"virtual", isVirtual}});
    return {{"army", player["army"]}};
}

// During the War of the Camps they stay, as the page then promises only what its end brings.
void LeaveField(DevPlayer& player, const DevValue& field) {
    if (!DevCrossings::HasFieldHospital(player.Server, field["kingdom"].Int()) || DevFourKings::CampOf(player) > 0)
        return;
    // Those who wait for a cure join the troops without a price. "heal" isn't touched, so a cure
    // under way goes on.
    for (DevValue& row : player["hospital_virtual"]) {
        AddTroops(player, row["id"].Int(), row["dead"].Int());
        row["dead"] = 0;
    }
    player.Push("hospital.receive", {{"hospital", player["hospital_virtual"]}, {"virtual", true}});
}

DevValue Dismiss(DevPlayer& player, const SFSObject& body) {
    // Only those who wait can be dismissed, not those being cured. The reference leads into the
    // ward, so the subtraction below changes it.
    DevValue& dead = WardOf(player, body).Get("id", body.GetUtfString("id"))["dead"];
    if (body.GetInt("num") < 1 || body.GetInt("num") > dead.Int()) throw DevError("server_hospital_count");
    dead -= body.GetInt("num");
    return TellHospital(player, body);
}

}  // namespace Hospital
}  // namespace

void AddHospitalHandlers(DevServer& server) {
    server.OnQueue(EnumQueueType::HOSPITAL, {Hospital::FinishCure, Hospital::CancelCure});
    server.Handle("hospital.cure", Hospital::BeginCure);
    server.Handle("hospital.cd", Hospital::CureAtOnce);
    server.Handle("hospital.cure.done", Hospital::CollectCured);
    server.Handle("hospital.fire", Hospital::Dismiss);
    server.On("field.left", Hospital::LeaveField);
}
