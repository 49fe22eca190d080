// Training, promoting, drilling and dismissing. Collected troops raise "troops.trained" {"id", "num"}.
#include "devserver/features/city/TroopHandlers.h"

#include <cmath>

#include "city/troops/ArmyController.h"
#include "city/troops/TroopClass.h"
#include "config/general/BuildingTables.h"
#include "devserver/DevServer.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace {
namespace Troops {

// Every id goes through here before its row is used, also those that come straight from a request,
// so an unknown one ends as a refusal and the callers need no check of their own.
const ArmsConfigLine& RowOf(int32_t id) {
    const auto row = ArmsConfig::GetDataById(id);
    if (!row) throw DevError("server_no_such_thing");
    return *row;
}

// Null means that the row is no soldier but a defence. The rest of the code relies on that: it
// decides between "army" and "fort", between the queues, and between the buildings that open and
// speed up the order.
const TroopClass* ClassOf(const ArmsConfigLine& row) { return TroopClass::Of(static_cast<ArmyType>(row.Arm)); }

// The values come from the level, apart from the upkeep, the class and the skills. A soldier of
// level 3 without drills has a step of 2: wood 100, food 120, iron 20, time 40, attack 22, defence
// 20 and health 36. Its stone would be 16 - 24 = -8 and is raised to 0; stone is first needed at
// level 5, where it is 8.
DevValue UsualValues(const ArmsConfigLine& row) {
    // The index of the class picks the entry, so the order here must match the indices of
    // TroopClass, and a fifth class would need a fifth load. The contracts are numbered by the
    // same index.
    constexpr int32_t loads[] = {40, 20, 15, 90}, firstContract = 211982;
    constexpr int32_t assaultDrill = 830101, armourDrill = 830102, survivalDrill = 830103;
    const TroopClass* kind = ClassOf(row);
    const int32_t step = row.Level - 1;
    const std::vector<int32_t> skills = ParseNumbers(row.Arm_Skill);  // elite troops have them without a drill
    const auto drilled = [&skills](int32_t value, int32_t drill) {    // a drill adds ten percent
        // Whole numbers, with halves rounded up: 15 becomes (165 + 5) / 10 = 17, and 22 becomes
        // 247 / 10 = 24.
        return std::ranges::count(skills, drill) > 0 ? (value * 11 + 5) / 10 : value;
    };
    // "free" starts at 0 only for a new record: TroopRecord lays what the player already has over
    // these values.
    DevValue values{{"free", 0},
                    {"upkeep", row.Upkeep},
                    {"load", kind ? loads[kind->Index()] + 5 * step : 0},
                    {"wood", 40 + 30 * step},
                    {"food", 60 + 30 * step},
                    {"iron", 10 * step},
                    {"stone", std::max(0, 8 * step - 24)},
                    {"time", 20 + 10 * step},
                    {"heal_res", 40},    // percent of the resources that training takes
                    {"heal_time", 100},  // thousandths of its time
                    {"attack", drilled(10 + 6 * step, assaultDrill)},
                    {"defen", drilled(10 + 5 * step, armourDrill)},
                    {"health", drilled(20 + 8 * step, survivalDrill)}};
    // Allied troops of an event need a contract of their class each.
    if (kind && row.IsLinkageArmy()) values["item"] = Format("{0};1", firstContract + kind->Index());
    return values;
}

// Drilled troops open with the kind that they were before ("Extend_Id").
bool IsOpen(DevPlayer& player, const ArmsConfigLine& row) {
    const int32_t id = row.Extend_Id > 0 ? row.Extend_Id : row.Id;
    const TroopClass* kind = ClassOf(row);
    // Soldiers depend on the barracks of their class, defences on the workshop.
    const EnumBuildingType type = kind ? kind->Barracks : EnumBuildingType::FORT;
    const DevValue* building = StandingBuilding(player, type);
    if (!building) return false;
    // The kind of level 11 isn't in the list of the building. An effect unlocks it, though the
    // barracks must stand all the same.
    if (kind && id == kind->Level11Id)
        return std::as_const(player.Data)["effect"][std::to_string(int32_t(kind->Level11Unlock))].Int() > 0;
    // Each entry of Open_Arms is a pair: first the level that the building needs, then the id of
    // the troops.
    return std::ranges::any_of(BuildingConfig::GetDataById(int32_t(type))->Open_Arms, [&](const IntArray& opened) {
        return opened.GetValue(1) == id && opened.GetValue(0) <= (*building)["level"].Int();
    });
}

void CheckOpen(DevPlayer& player, const ArmsConfigLine& row) {
    if (!IsOpen(player, row)) throw DevError("server_troops_locked");
}

// Only "free" counts, so troops on a march can't be promoted, drilled or dismissed. The callers
// ask this before they subtract, which keeps "free" from falling below zero. Drilling sends its
// number under another key.
int32_t CountAtHome(const DevValue& troops, const SFSObject& body, std::string_view key = "num") {
    const int32_t count = CountAsked(body, key);
    if (count > troops["free"].Int()) throw DevError("server_troops_count");
    return count;
}

// The two gains divide one after the other and aren't added up: 1000 seconds with 25 building
// levels and an effect of 25 percent are 1000 / 1.25 / 1.25 = 640, not 1000 / 1.5.
int32_t SecondsAfterEffects(DevPlayer& player, const ArmsConfigLine& row, double seconds) {
    // Each level of his Military Tents, or of the workshop for traps, makes it a percent faster.
    const EnumBuildingType type = ClassOf(row) ? EnumBuildingType::BARRACK : EnumBuildingType::FORT;
    // All buildings of the type add up, so two of levels 10 and 12 make 22 percent. One that is
    // stored away adds nothing.
    int32_t levels = 0;
    for (const DevValue& building : player["building"])
        if (building["itemId"] == type && !IsStored(building)) levels += building["level"].Int();
    const double faster = PercentOn(player, ArmySpec::GetTrainTimeEffectKey(row.Arm));
    return Truncate32(seconds / (1 + levels / 100.0) / (1 + faster / 100));
}

// One resource that an order can cost. The key has to be the same in a troop record, in
// PriceOfPromotion, in the player's resources and in the "paid" of a queue, as all of them are
// read with it.
struct Price {
    EnumWorldResourceType type;
    const char* key;
    GameEffect freeBy = GameEffect::None_Effect;  // while he has this, training soldiers costs none of it
};
// StartOrder and Cancel both walk this list, so a resource added here is charged and refunded
// alike. The last entry has no effect that makes it free.
constexpr Price prices[] = {{EnumWorldResourceType::Wood, "wood", GameEffect::CHRISTMAS_GIFT_CARD_WOOD},
                            {EnumWorldResourceType::Food, "food", GameEffect::CHRISTMAS_GIFT_CARD_FOOD},
                            {EnumWorldResourceType::Iron, "iron", GameEffect::CHRISTMAS_GIFT_CARD_IRON},
                            {EnumWorldResourceType::Stone, "stone", GameEffect::CHRISTMAS_GIFT_CARD_STONE},
                            {EnumWorldResourceType::PromotionReel, "scroll"}};

// The type of the queue tells training from the rest, so the gift effects spare neither defences
// nor promotions. 50 soldiers at 100 wood cost 5000, or 0 while the wood effect runs. The product
// is formed in 64 bits, as the count may be large.
int64_t CostOf(DevPlayer& player, const Price& price, const DevValue& each, const DevValue& queue, int32_t count) {
    const bool isTraining = queue["type"] != EnumQueueType::WAR_FORT && queue["type"] != EnumQueueType::SOLDIER_UPGRADE;
    const bool isFree = isTraining && price.freeBy != GameEffect::None_Effect && EffectOn(player, price.freeBy) > 0;
    return isFree ? 0 : each[price.key].Long() * count;
}

// The id is that of the troops before the promotion. The keys are those of a troop record, so
// StartOrder and CostOf can take either as the price of one. A kind without a row can't be
// promoted and counts as locked.
DevValue PriceOfPromotion(int32_t id) {
    const auto row = SoldierpromotionConfig::GetDataById(id);
    if (!row) throw DevError("server_troops_locked");
    return {{"wood", row->Wood},   {"food", row->Food},     {"iron", row->Iron},
            {"stone", row->Stone}, {"scroll", row->Scroll}, {"time", row->Time}};
}

// What Train and Promote hand to StartOrder, the common way for all orders with a queue.
struct TroopOrder {
    DevValue each;  // the price and the time of one
    // The product is the kind that comes out; for a promotion that is the next level, not the
    // troops that go in.
    int32_t product = 0, count = 0;
    bool mayBuy = false;  // gold replaces missing resources
    bool isInstant = false;
};

// Takes the price of all, with gold for missing resources and, if it is instant, for the time; then starts the queue.
void StartOrder(DevPlayer& player, DevValue& queue, const TroopOrder& order) {
    // The items are also kept in a list of their own, because the queue records them apart from
    // the resources.
    DevRewards price, items;
    DevValue paidResources = DevValue::Object();
    int64_t gold = 0;  // the count has no limit, so a sum of prices may be huge
    // For each resource he pays what he has, and the gap becomes gold: with a cost of 500 and a
    // stock of 300, he gives 300 and the gold for 200.
    for (const Price& kind : prices) {
        const int64_t cost = CostOf(player, kind, order.each, queue, order.count),
                      stock = player.Resources()[kind.key].Long();
        // The full cost is noted, including the share that gold covers, as Cancel works out its
        // refund from it.
        paidResources[kind.key] = cost;
        if (cost > 0) price.emplace_back(kind.type, std::min(cost, stock));
        if (cost > stock) gold += GoldForResource(player, kind.type, cost - stock);
    }
    // An instant order costs gold anyway and needs no further consent. The check stands before
    // Take, so a refused order has cost nothing.
    if (gold > 0 && !order.mayBuy && !order.isInstant) throw DevError("server_troops_price");
    // Gold doesn't replace items: the whole number is charged. It is multiplied in 64 bits for the
    // sake of large counts.
    for (auto [item, number] : ParsePairs<int32_t>(order.each["item"].Text()))
        items.push_back(DevReward::Goods(item, int64_t{number} * order.count));
    Append(price, items);
    // The time is that of the whole order: 100 troops at 40 seconds make 4000 before the effects.
    // The product decides which effects apply.
    const int32_t seconds =
        SecondsAfterEffects(player, RowOf(order.product), order.each["time"].Double() * order.count);
    // The gold for the time is reckoned from the shortened seconds, so faster training also makes
    // an instant order cheaper.
    price.emplace_back(EnumRewardType::R_GOLD, gold + (order.isInstant ? GoldForTime(player, seconds) : 0));
    // Payment comes before the queue, so that no queue runs if Take refuses.
    player.Take(price);
    const std::string id = std::to_string(order.product);
    // An instant order goes through the queue, too, with no time left. Its troops arrive only with
    // Collect, like all others.
    player.StartQueue(queue, order.isInstant ? 0 : seconds,
                      {{"itemId", id},
                       {"num", order.count},
                       {"itemObj", {{"itemId", id}}},
                       {"paid", paidResources},
                       {"paidItems", AsRecords(items)}});
}

// To be called after the order, since it tells what is left of the resources and the gold.
DevValue ReplyToOrder(DevPlayer& player, const DevValue& queue) {
    return player.Resources().With({{"gold", player.Gold()}, {"queue", queue}});
}

// Makes the handler for both soldiers and defences; the row of the troops decides which queue and
// which list are used.
DevServer::Handler Train(bool isInstant) {
    return [=](DevPlayer& player, const SFSObject& body) -> DevValue {
        const ArmsConfigLine& row = RowOf(body.EnsureGetInt("id"));
        CheckOpen(player, row);
        // The queue is chosen before the price, because CostOf reads its type to tell whether the
        // effects apply.
        DevValue& queue = player.FreeQueue(ClassOf(row) ? ClassOf(row)->Queue : EnumQueueType::WAR_FORT);
        DevValue& troops = TroopRecord(player, row.Id);
        // The troop record itself serves as the price list, as it holds the costs, the time and
        // the items of one.
        StartOrder(player, queue, {troops, row.Id, CountAsked(body), body.EnsureGetBool("gold"), isInstant});
        // Noted only once the order has been paid and started. Collect and Cancel set it back to
        // 0.
        troops["train"] = CountAsked(body);
        DevValue reply = ReplyToOrder(player, queue);
        // The reply also tells how many he has left of each item that the order took.
        for (auto [item, number] : ParsePairs<int32_t>(troops["item"].Text()))
            reply["items"].Add({{"item_id", std::to_string(item)}, {"item_count", player.Item(item)["count"]}});
        return reply;
    };
}

// The power of all his troops, at home, in the shelter and on the way. The wounded count once they are healed.
int64_t PowerOfAll(DevPlayer& player, const char* list) {
    // Troops in the shelter are in neither "free" nor "march", so they are added from their own
    // list.
    const DevValue& sheltered = std::as_const(player.Kept)["shelter"]["army"];
    double power = 0;
    for (const DevValue& troops : player[list]) {
        const DevValue* hidden = sheltered.Find("army_id", troops["id"]);
        const int32_t count = troops["free"].Int() + troops["march"].Int() + (hidden ? (*hidden)["num"].Int() : 0);
        if (const auto row = ArmsConfig::GetDataById(troops["id"].Int())) power += double{row->Power} * count;
    }
    // Rounded once, over the whole sum. AddTroopPower rounds at each change, so the two may drift
    // apart by a little until the next recount.
    return std::llround(power);
}

// Works the power out from the records instead of adjusting it. The parts are stored first, then
// the total. The second parameter is there so that it can serve as an event handler.
void CountPower(DevPlayer& player, const DevValue&) {
    player["playerInfo"].Merge({{"armyPower", PowerOfAll(player, "army")}, {"fortPower", PowerOfAll(player, "fort")}});
    player["playerInfo"]["power"] = TotalPower(player);
}

// They become others at once: he is told of his power when those count.
void TakeForChange(DevPlayer& player, DevValue& troops, int32_t count) {
    troops["free"] -= count;
    CountPower(player, {});
}

// The next level of a kind has the next id.
DevServer::Handler Promote(bool isInstant) {
    // The request names the troops to promote, and everything about the result uses id + 1. The
    // price, the lock and the count are checked before StartOrder takes anything.
    return [=](DevPlayer& player, const SFSObject& body) -> DevValue {
        const int32_t id = body.EnsureGetInt("id");
        const DevValue price = PriceOfPromotion(id);
        // The higher level has to be open, not the one that he already has.
        CheckOpen(player, RowOf(id + 1));
        DevValue& troops = TroopRecord(player, id);
        const int32_t count = CountAtHome(troops, body);
        DevValue& queue = player.FreeQueue(EnumQueueType::SOLDIER_UPGRADE);
        StartOrder(player, queue, {price, id + 1, count, body.EnsureGetBool("gold"), isInstant});
        // In both cases the troops leave "free" at once, so they can't be sent out or promoted
        // twice while the queue runs.
        if (isInstant)
            TakeForChange(player, troops, count);
        else
            AddTroops(player, id, -count);
        // The number stands in the record of the new kind, which is where Collect and Cancel look
        // for it by the "itemId" of the queue.
        TroopRecord(player, id + 1)["upgrade"] = count;
        return ReplyToOrder(player, queue).With({{"free", troops["free"]}});
    };
}

// The only way by which ordered troops reach "free", for training, defences and promotions,
// instant or not. The type of the queue tells which of them it was.
DevValue Collect(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.GetUtfString("uuid"));
    if (!DevPlayer::IsBusy(queue))  // already collected: he asks again, as the reply was lost
        return {{"free", TroopRecord(player, body.EnsureGetInt("id"))["free"]}, {"addNum", 0}};
    // The client may see the end a little earlier than the server, so a request within the
    // tolerated difference is accepted.
    if (queue["updateTime"].Long() > player.Now() + DevPlayer::ClocksDifferBy * 1000)
        throw DevError("server_queue_not_done");
    DevValue& troops = TroopRecord(player, queue["itemId"].Int());
    // What the queue says is read out before ClearQueue, as the event below still needs it.
    const int32_t count = queue["num"].Int();
    const bool isPromotion = queue["type"] == EnumQueueType::SOLDIER_UPGRADE;
    const bool areDefences = queue["type"] == EnumQueueType::WAR_FORT;
    AddTroops(player, troops["id"].Int(), count);
    troops[isPromotion ? "upgrade" : "train"] = 0;
    player.ClearQueue(queue);
    // Only newly trained soldiers raise the event; promotions and defences don't.
    if (!isPromotion && !areDefences) player.Raise("troops.trained", {{"id", troops["id"]}, {"num", count}});
    return {{"free", troops["free"]}, {"addNum", 0}};  // "addNum": what heroes on guard add for free
}

// Returns half of the resources that they have cost, and the troops that were to be promoted.
DevValue Cancel(DevPlayer& player, DevValue& queue) {
    const int32_t id = queue["itemId"].Int(), count = queue["num"].Int();
    const bool isPromotion = queue["type"] == EnumQueueType::SOLDIER_UPGRADE;
    // For a promotion this is the record of the higher level; the troops themselves go back to the
    // level below it.
    DevValue& ordered = TroopRecord(player, id);
    ordered[isPromotion ? "upgrade" : "train"] = 0;
    // Needed only for a queue that has no "paid". A training order finds its price in the record.
    const DevValue price = isPromotion ? PriceOfPromotion(id - 1) : ordered;
    DevRewards refund;
    for (const Price& kind : prices) {
        const bool isKnown = queue.Has("paid");  // not in queues of older versions
        // The noted cost is preferred, because an effect that made the training free may have
        // begun or ended since.
        const int64_t cost = isKnown ? queue["paid"][kind.key].Long() : CostOf(player, kind, price, queue, count);
        // An odd cost loses its half: 5001 gives back 2500. What gold had replaced comes back as
        // the resource.
        refund.emplace_back(kind.type, cost / 2);
    }
    player.Give(refund);
    if (!isPromotion) return {};
    // The troops return in full, unlike the resources, and their power with them.
    const DevValue& troops = AddTroops(player, id - 1, count);
    player.Push("army.info", {{"soldiers", DevValue::List({troops})}});
    return {};
}

DevValue Drill(DevPlayer& player, const SFSObject& body) {
    const int32_t item = GoodsOfStack(player, body).Id;
    // The recipe follows from the troops and the item. The client also names the result that it
    // expects, and if the two differ, nothing is taken.
    const ArmyController::Recipe recipe = ArmyController::GetTrainSkillGoodCount(body.GetUtfString("army_id"), item);
    if (recipe.Count < 1 || recipe.TrainArmyId != body.GetUtfString("train_army_id"))
        throw DevError("server_troops_locked");
    DevValue& troops = TroopRecord(player, body.EnsureGetInt("army_id"));
    const int32_t count = CountAtHome(troops, body, "count");
    // The recipe's count is for one soldier: 3 for each of 200 makes 600.
    player.Take({DevReward::Goods(item, int64_t{recipe.Count} * count)});
    // Drilling has no queue: the old kind goes and the new one arrives within the same request.
    TakeForChange(player, troops, count);
    return {{"train", AddTroops(player, body.EnsureGetInt("train_army_id"), count)}};
}

// The number is checked against those at home and then added with a minus, which lowers his power,
// too.
DevValue Dismiss(DevPlayer& player, const SFSObject& body) {
    DevValue& troops = TroopRecord(player, body.EnsureGetInt("id"));
    return AddTroops(player, troops["id"].Int(), -CountAtHome(troops, body)).Only({"free"});
}

// ---- upkeep ----

// Food per hour, as his pages say it.
double UpkeepOf(DevPlayer& player) {
    double food = 0;
    // Troops on the march eat as well as those at home. Defences have no class and eat nothing.
    // 1000 soldiers with an upkeep of 2 and a gain of 25 percent need 2000 / 1.25 = 1600 an hour.
    for (const DevValue& troops : player["army"]) {
        const TroopClass* kind = ClassOf(RowOf(troops["id"].Int()));
        if (!kind) continue;
        food += (troops["free"].Double() + troops["march"].Double()) * troops["upkeep"].Double() /
                (1 + PercentOn(player, kind->Upkeep) / 100);
    }
    return food;
}

// They eat every ten minutes, also while he is away, as long as there is food.
void Eat(DevPlayer& player) {
    constexpr int64_t pause = 10 * DateTime::Minute;
    DevValue& until = player.Kept["fedUntil"];
    // The first call only starts the clock, so no time before it is charged.
    if (until.IsNone()) until = player.Now();
    // Only whole pauses count: after 25 minutes he pays for 20. A clock that was set back gives 0,
    // not a negative time.
    const int64_t time = std::max<int64_t>(player.Now() - until.Long(), 0) / pause * pause;
    // The whole time is charged at the present upkeep: 20 minutes at 1600 an hour make 533.
    const int64_t food = std::llround(UpkeepOf(player) * static_cast<double>(time) / DateTime::Hour);
    // If the store is too small it is emptied, and the rest is forgiven.
    player.Take({{EnumRewardType::R_FOOD, std::min(food, player.Count(EnumRewardType::R_FOOD))}});
    // Moves on by the time that was paid, not to the present, so the 5 minutes left over count
    // towards the next meal.
    until += time;
    // Both the login and the timer come here. Without this, each login would start one more chain
    // of meals.
    player.CancelLater(player.Kept["nextMeal"].Text());
    player.Kept["nextMeal"] = player.LaterAt(until.Long() + pause, "troops.hungry");
}

}  // namespace Troops
}  // namespace

// The list follows from the class, and the id is stored as text.
DevValue& TroopRecord(DevPlayer& player, int32_t armyId) {
    const ArmsConfigLine& row = Troops::RowOf(armyId);
    DevValue& record = player[Troops::ClassOf(row) ? "army" : "fort"].Ensure("id", std::to_string(armyId));
    // A record without "attack" has only been begun. The usual values fill its gaps, and whatever
    // it already holds wins, such as its "free".
    if (!record.Has("attack")) record = Troops::UsualValues(row).With(record);
    return record;
}

// A negative count takes troops away. The number isn't checked here; that is left to the caller.
DevValue& AddTroops(DevPlayer& player, int32_t armyId, int32_t count) {
    DevValue& record = TroopRecord(player, armyId);
    record["free"] += count;
    AddTroopPower(player, armyId, count);
    return record;
}

void AddTroopPower(DevPlayer& player, int32_t armyId, int32_t count) {
    const ArmsConfigLine& row = Troops::RowOf(armyId);
    const char* part = Troops::ClassOf(row) ? "armyPower" : "fortPower";
    // The whole change is rounded, not each soldier: 3 troops with a power of 2.5 add 8.
    const int64_t power = player["playerInfo"][part].Long() + std::llround(double{row.Power} * count);
    // Rounding, or a part that was too low before, can't push the power below zero.
    SetPower(player, part, std::max<int64_t>(0, power));
}

void AddTroopHandlers(DevServer& server) {
    using namespace Troops;
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // From the login on there is a record for each kind, even with no troops in it.
        for (const ArmsConfigLine& row : ArmsConfig::DataList()) TroopRecord(player, row.Id);
        Eat(player);
    });
    server.On("troops.hungry", [](DevPlayer& player, const DevValue&) {
        Eat(player);
        // No request of his caused this meal, so he has to be told what is left.
        player.PushPurse();
    });
    // A full recount at these two moments clears away what the single changes have drifted.
    for (const char* event : {"made", "login"}) server.On(event, CountPower);
    for (const char* name : {"army.add", "fort.build"}) server.Handle(name, Train(/*isInstant=*/false));
    for (const char* name : {"army.cd", "fort.cd"}) server.Handle(name, Train(/*isInstant=*/true));
    // One handler is enough for all three, as the queue knows what it was for.
    for (const char* name : {"army.complete", "fort.build.done", "army.upgrade.complete"}) server.Handle(name, Collect);
    for (const char* name : {"army.fire", "fort.destory"}) server.Handle(name, Dismiss);
    server.Handle("army.upgrade", Promote(/*isInstant=*/false));
    server.Handle("army.upgrade.cd", Promote(/*isInstant=*/true));
    server.Handle("army.special.train", Drill);
    // Each class has a training queue of its own; the two below belong to no class.
    for (const TroopClass& kind : TroopClass::All()) server.OnQueue(kind.Queue, {.Cancel = Cancel});
    for (EnumQueueType type : {EnumQueueType::WAR_FORT, EnumQueueType::SOLDIER_UPGRADE})
        server.OnQueue(type, {.Cancel = Cancel});
}
