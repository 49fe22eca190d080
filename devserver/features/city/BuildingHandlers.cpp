// Buildings and seats. The files give a building its kind, seat and level; all else follows from these and the tables.

#include "devserver/features/city/BuildingHandlers.h"

#include <cmath>

#include "app/specs/RewardSpec.h"
#include "city/buildings/BuildingModel.h"
#include "city/buildings/BuildingUtils.h"
#include "city/queues/QueueModel.h"
#include "config/ConfigEnums.h"
#include "config/general/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "config/types/GameEffect.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/text/Format.h"
#include "engine/text/Join.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "player/config/ValueModels.h"

namespace {
namespace City {

using Kind = EnumBuildingType;
using enum EnumRewardType;

// The state that a building keeps in opType. Upgrade and Pack begin only from Resting, Unpack only
// from Packed, and the end of a job leads back to one of these two.
enum Operation { Resting = 0, Upgrading = 1, Packing = 3, Unpacking = 4, Packed = 5 };  // EnumServerOpType
// The "gold" field of a request. Create asks only whether it is AtOnce. Upgrade queues a job for
// ByResources and GoldForWhatLacks; with any other value the new level is there at once.
enum Payment { ByResources = 0, AtOnce = 1, GoldForWhatLacks = 2, ByItem = 4 };
// The wall's cap matters to the main building, which asks for a wall one level below its own new
// level: its level 35 asks for 30, not 34.
constexpr int32_t packSeconds = 30, flagSeconds = 3600, highestWall = 30;
constexpr int32_t rebuiltLevel = 41;  // once rebuilt: later levels need plans, and the factory works

// Throws for an itemId that the table lacks, so callers can use the row without a check. Create
// relies on this to refuse unknown kinds.
const BuildingConfigLine& RowOf(const DevValue& building) {
    auto row = BuildingConfig::GetDataById(building["itemId"].Int());
    if (!row) throw DevError("server_building_seat");
    return *row;
}

// ---- what follows from kind and level ----

// What a watchtower reveals about those who come: the texts of its levels, and the numbers by which the client knows
// it.
std::string InsightsAt(const BuildingConfigLine& tower, int32_t level) {
    // Texts that are not listed here are skipped, so a level may add nothing.
    static const std::map<int32_t, int32_t> numbersOfTexts = {
        {190011, 1}, {190012, 2}, {190013, 3}, {190014, 4}, {190018, 9}};
    std::string insights;
    for (int32_t reached = 0; reached < level; ++reached)
        for (const IntVec2& cell : tower.Information.GetLineAt(reached))
            if (const auto insight = numbersOfTexts.find(cell.v1); insight != numbersOfTexts.end())
                insights += (insights.empty() ? "" : ";") + std::to_string(insight->second);
    return insights;
}

// The values of a level, by its table alone.
std::vector<std::string> OwnParas(const BuildingConfigLine& row, int32_t level) {
    std::vector<std::string> paras;
    std::vector<IntVec2> line = row.Information.GetLineAt(level - 1);  // its level, these, and its power
    // Without the swap the loop below, which leaves out the last cell, would pass on the power and
    // drop the bonus.
    if (row.Type() == Kind::SAND_ARENA && line.size() == 3) std::swap(line[1], line[2]);  // its bonus comes last
    // Written as i + 1 < size, because size - 1 would wrap around for an empty line. Five cells
    // give three values, those of cells 1 to 3.
    for (size_t i = 1; i + 1 < line.size(); ++i) paras.push_back(std::to_string(line[i].v2));
    // Replaces whatever the table gave. At level 5 each flag has the value 14, so the second text
    // is "14;14;14".
    if (row.Type() == Kind::BATTLE_FLAG)  // three flags: their effects, values, seconds and prices
        paras = {"1929;1930;1931", Format("{0};{0};{0}", 9 + level), Format("{0};{0};{0}", flagSeconds),
                 Format("{0};1|{0};1|{0};1", ItemIds::WarHorn)};
    // Two zeros in front move the table's first value to the third place, para3.
    if (row.Type() == Kind::FORT) paras.insert(paras.begin(), 2, "0");  // its third is how much faster traps are built
    // Exactly six values leave here, padded with "0" or cut. ParasOf reads places 0, 4 and 5
    // without a check, and the next line writes place 0.
    paras.resize(6, "0");
    if (row.Type() == Kind::WATCH_TOWER) paras[0] = InsightsAt(row, level);
    return paras;
}

// 0: he has none of that kind.
int32_t HighestLevelOf(const DevPlayer& lord, const DevValue& itemId) {
    // The record keeps its old level while an upgrade runs, so that upgrade doesn't count yet.
    // Those in storage do count.
    int32_t level = 0;
    for (const DevValue& building : lord.Data["building"])
        if (building["itemId"] == itemId) level = std::max(level, building["level"].Int());
    return level;
}

// Help, allied troops and trade go by the Embassy's level.
std::vector<std::string> ParasOfEmbassy(DevPlayer& player) {
    // The Embassy's kind is called STABLE in the enum. Its row is looked up by kind, not by a
    // building, and with several of them the highest sets the values.
    const auto embassy = static_cast<int32_t>(Kind::STABLE);
    return OwnParas(*BuildingConfig::GetDataById(embassy), HighestLevelOf(player, embassy));
}

// The values that the client is sent: some buildings show those of the Embassy.
std::vector<std::string> ParasOf(DevPlayer& player, const BuildingConfigLine& row, int32_t level) {
    std::vector<std::string> paras = OwnParas(row, level);
    if (row.Type() != Kind::TAVERN && row.Type() != Kind::SMITHY) return paras;
    // These values depend on another building, so they go stale when the Embassy rises;
    // TellWhatFollowsEmbassy then sets them anew.
    std::vector<std::string> embassy = ParasOfEmbassy(player);
    // The Trading Post has no values of its own. Its upgrade reads capacity and tax from the first two, its details
    // from the last two, as the Embassy's.
    if (row.Type() == Kind::TAVERN) return {embassy[4], embassy[5], "0", "0", embassy[4], embassy[5]};
    embassy[0] = paras[0];  // the size of rallies is the Joint Command's own
    return embassy;
}

// The level is the one being built, not the one reached. Described therefore asks with level + 1.
bool IsFirstLesson(const BuildingConfigLine& row, int32_t level) { return row.Type() == Kind::MAIN && level == 2; }

// The price of a level, and its conditions.
DevValue Needs(const BuildingConfigLine& row, int32_t level) {
    // Grows with a power of the level and is cut down to a multiple of 5. For 100 at level 2 with
    // power 2.2: 459.48, a fifth of it is 91.9, cut to 91, so the price is 455.
    const auto grown = [&](double first, double power) {
        return static_cast<int32_t>(first * std::pow(level, power) / 5) * 5;
    };
    // The first level costs just what the table says and has its own condition; the formulas below
    // hold from level 2 on.
    if (level == 1)
        return {{"wood", row.Wood}, {"stone", row.Stone},
                {"iron", row.Iron}, {"food", row.Food},
                {"time", row.Time}, {"building", Format("{0};{1}", row.Building.v1, row.Building.v2)}};
    // The main building is the exception in both parts of the condition: whom it waits for, and at
    // which level.
    const bool isMain = row.Type() == Kind::MAIN;
    // The main building waits for the wall, all others for the main building.
    const auto awaited = static_cast<int32_t>(isMain ? Kind::WALL : Kind::MAIN);
    // Stone from level 11 and iron from level 16 are derived from the row's wood; its own stone
    // and iron count only for level 1. Plans start after rebuiltLevel: level 42 needs one, level
    // 43 two. Main level 20 waits for wall 19, any other building's level 20 for main level 20.
    return {{"wood", grown(row.Wood, 2.2)},
            {"food", IsFirstLesson(row, level) ? 0 : grown(row.Food, 2.2)},  // the towers have eaten it by then
            {"stone", level > 10 ? grown(row.Wood / 4.0, 2.2) : 0},
            {"iron", level > 15 ? grown(row.Wood / 10.0, 2.2) : 0},
            {"time", grown(row.Time, 2.4)},
            {"item", level > rebuiltLevel ? Format("{0};{1}", ItemIds::BuildingPlans, level - rebuiltLevel) : ""},
            {"building", Format("{0};{1}", awaited, isMain ? std::min(level - 1, highestWall) : level)}};
}

// The first lesson shows that the last minutes of an upgrade are free. They begin with its order: were all of it free,
// a button beside the one that the lesson points at would end it at once.
int32_t SecondsOfFirstLesson(DevPlayer& player) {
    // One second more than the free time, so that the upgrade isn't free from the start.
    const int32_t promised = player["dataConfig"]["freeSpdT"].Int() + 1;
    // Multiplied by the speed that BuildSeconds divides by, so that the promised time comes out
    // again. With 300 free seconds and 20 percent: 301 * 1.2 is cut to 361, and 361 / 1.2 is
    // rounded up to 301.
    return static_cast<int32_t>(promised * (1 + PercentOn(player, AttributeType::BuildSpeed) / 100));
}

// A building's record at a level. Its price and conditions are those of the next one.
DevValue Described(DevPlayer& player, const DevValue& building, int32_t level) {
    const BuildingConfigLine& row = RowOf(building);
    // Takes over only these three fields of the building. Its state and times aren't part of the
    // description; they survive because SetLevel merges it into the record.
    DevValue described = building.Only({"uuid", "itemId", "pos"}).With(Needs(row, level + 1));
    // The power table has one entry for each level, so its size is the highest level. Upgrade
    // compares with this field.
    described.Merge({{"level", level},
                     {"max_lv", static_cast<int32_t>(row.Power.size())},
                     {"pack_time", packSeconds},
                     {"unpack_time", packSeconds}});
    // Must come after Needs was merged in, whose "time" it replaces.
    if (IsFirstLesson(row, level + 1)) described["time"] = SecondsOfFirstLesson(player);
    described["nextLevelParas"] = Join(ParasOf(player, row, level + 1), ",");
    const std::vector<std::string> paras = ParasOf(player, row, level);
    // Fields are counted from 1: para1 to para6. Collect reads the output per hour from para1 and
    // the storage from para2.
    for (size_t i = 0; i < paras.size(); ++i) described[Format("para{0}", i + 1)] = paras[i];
    // Sent when the factory reaches its level; later levels leave its running production alone.
    if (row.Type() == Kind::MODEL_TABLE && level >= rebuiltLevel && !building.Has("produce_item"))
        described["produce_item"] = "1;2;3";
    return described;
}

// Merging keeps what the description doesn't name, such as opType, refreshTime, effectTime and a
// running production.
void SetLevel(DevPlayer& player, DevValue& building, int32_t level) {
    building.Merge(Described(player, building, level));
}

// Runs for a new player and at each login. It derives everything again from kind and level, so
// stored records follow the tables when these change.
void DescribeAll(DevPlayer& player, const DevValue&) {
    for (DevValue& building : player["building"]) {
        // Left as they are, since RowOf would throw for them and end the login.
        if (!BuildingConfig::GetDataById(building["itemId"].Int())) continue;
        SetLevel(player, building, building["level"].Int());
        // The output of two hours waits for him. "storedAt" matters only for those in storage (Unpack).
        if (!building.Has("refreshTime"))
            building.Merge({{"refreshTime", player.Now() - 2 * DateTime::Hour}, {"storedAt", player.Now()}});
    }
}

// The Embassy's new values are on the pages of these two, too.
void TellWhatFollowsEmbassy(DevPlayer& player, const DevValue& done) {
    // Called for every finished building, but the values of the others depend on nothing but their
    // own level.
    if (done["itemId"] != Kind::STABLE) return;
    DevValue changed = DevValue::List();
    for (DevValue& building : player["building"]) {
        if (building["itemId"] != Kind::TAVERN && building["itemId"] != Kind::SMITHY) continue;
        // Its level stays the same; only the values taken from the Embassy change.
        SetLevel(player, building, building["level"].Int());
        changed.Add(building);
        // A packing job bears the building's uuid, too, so the state is checked as well: only an
        // upgrade has a next level to describe.
        DevValue* job = player["queue"].Find("itemId", building["uuid"]);
        if (!job || building["opType"] != Upgrading) continue;
        // The client takes the next level's values from the job.
        (*job)["itemObj"].Merge(Described(player, building, (*job)["itemObj"]["level"].Int()));
        player.PushQueue(*job);
    }
    if (changed.Size() > 0) player.Push("resource.time.refresh", {{"refreshBuildings", changed}});
}

// ---- paying ----

// Speeds and outputs are raised in percent; prices are lowered by fractions and by amounts.
DevRewards PriceOf(DevPlayer& player, const DevValue& needs) {
    using enum GameEffect;
    // The needs may be the result of Needs or a building's record, which carries the price of its
    // next level under the same keys.
    auto reduced = [&](EnumRewardType type, const char* key, GameEffect share, GameEffect amount) {
        // Both effects are fractions and add up: 0.1 for all costs and 0.15 for wood save a
        // quarter.
        const auto saved = static_cast<float>(EffectOn(player, BUILDING_REDUCE_COST) + EffectOn(player, share));
        // The fraction is applied first and rounded up, then the fixed amount comes off. 1001 with
        // 0.25 saved and 50 off: 750.75, up to 751, leaves 701.
        const double price = std::ceil(static_cast<float>(needs[key].Long()) * (1 - saved)) - EffectOn(player, amount);
        // Large reductions would make the price negative, and paying would then add resources.
        return DevReward(type, std::max<int64_t>(static_cast<int64_t>(price), 0));
    };
    return {reduced(R_WOOD, "wood", BUILD_WOOD_REDUCE, BUILD_WOOD_REDUCE_ABS),
            reduced(R_STONE, "stone", BUILD_STONE_REDUCE, BUILD_STONE_REDUCE_ABS),
            reduced(R_IRON, "iron", BUILD_IRON_REDUCE, BUILD_IRON_REDUCE_ABS),
            reduced(R_FOOD, "food", BUILD_FOOD_REDUCE, BUILD_FOOD_REDUCE_ABS)};
}

// The client's price in gold replaces the missing resources. It is accepted, unless it is too low for them and for the
// least paid time.
void Pay(DevPlayer& player, DevRewards price, int64_t gold, double skippedSeconds = 0) {
    // What the client offers must cover both this and the missing resources, which the loop adds.
    // Only orders that are done at once pass any seconds.
    int64_t minGold = LeastGoldForTime(player, static_cast<int32_t>(skippedSeconds));
    for (DevReward& each : price) {
        // Goods can't be replaced by gold, so they never count as lacking and stay in the price in
        // full.
        const int64_t lacking = each.Type == R_GOODS ? 0 : each.Count - player.Count(each.Type);
        // Without gold the price stays whole, and Take has to deal with what is missing.
        if (gold < 1 || lacking < 1) continue;
        minGold += GoldForResource(player, RewardSpec::GetWorldResTypeByRewardType(each.Type), lacking);
        // With 300 of 500 wood and enough gold, 300 are taken as wood and the other 200 are
        // covered by the gold.
        each.Count -= lacking;
    }
    // Checked before anything is taken, so a refused price changes nothing.
    if (gold < minGold) throw DevError("server_building_price");
    price.emplace_back(R_GOLD, gold);
    player.Take(price);
    player.PushPurse();
}

// Each pair "kind;level" must be met by at least one building of that kind, at that level or
// above.
void CheckOtherBuildings(DevPlayer& player, const DevValue& needs) {
    for (auto [kind, level] : ParsePairs(needs["building"].Text())) {
        auto isEnough = [&](const DevValue& each) {
            return each["itemId"].Int() == kind && each["level"].Int() >= level;
        };
        if (std::ranges::none_of(player["building"], isEnough)) throw DevError("server_building_needs");
    }
}

// ---- building, upgrading, packing ----

DevValue& RestingBuilding(DevPlayer& player, const SFSObject& body) {
    // A reference into the player's own list: what callers write to it is kept.
    DevValue& building = player["building"].Get("uuid", body.GetUtfString("uuid"));
    if (building["opType"].Int() != Resting) throw DevError("server_building_busy");
    return building;
}

// The seat must exist, admit this kind and be free. Create calls this before the building is in
// the list, and Unpack while its pos is still -1, so neither finds itself there.
void CheckSeat(DevPlayer& player, int32_t pos, const DevValue& building) {
    auto seat = PositionConfig::GetDataByPosition(pos);
    if (!seat || !std::ranges::count(seat->Building, building["itemId"].Int()) || player["building"].Find("pos", pos))
        throw DevError("server_building_seat");
}

DevValue StartJob(DevPlayer& player, DevValue& queue, DevValue& building, Operation operation, int32_t level,
                  double seconds) {
    // Set before the job is made, so that its copy of the building shows the new state, too.
    building["opType"] = operation;
    // The job holds the building as it will be; the record keeps its present level. FinishUpgrade,
    // CancelUpgrade and IsSite read the level from this copy.
    const DevValue job = {{"itemId", building["uuid"]}, {"itemObj", building.With(Described(player, building, level))}};
    // The reply shows the gold that is left, so payment must come before this call.
    return player.StartQueue(queue, seconds, job).With({{"remainGold", player.Gold()}});
}

double BuildSeconds(DevPlayer& player, const DevValue& needs) {
    // A bonus in percent divides the time, rounded up to whole seconds: 1000 seconds with 30
    // percent take 770.
    return std::ceil(needs["time"].Double() / (1 + PercentOn(player, AttributeType::BuildSpeed) / 100));
}

DevValue Create(DevPlayer& player, const SFSObject& body) {
    DevValue site = {{"uuid", player.NewUuid()}, {"itemId", body.GetUtfString("itemId")}, {"pos", body.GetInt("pos")}};
    const DevValue needs = Needs(RowOf(site), 1);
    // Both checks, and the search for a free queue, come before Pay, so a failure there costs him
    // nothing.
    CheckSeat(player, body.GetInt("pos"), site);
    CheckOtherBuildings(player, needs);
    // Null: it stands at once.
    DevValue* queue = body.GetInt("gold") == AtOnce ? nullptr : &player.FreeQueue(EnumQueueType::BUILDING);
    Pay(player, PriceOf(player, needs), body.GetInt("show_gold"), queue ? 0 : BuildSeconds(player, needs));
    // The record is in the list at level 1 from the start of the work, which holds the seat. Only
    // the job tells that it isn't finished (IsSite).
    DevValue& building = player["building"].Add(Described(player, site, 1).With({{"refreshTime", player.Now()}}));
    player.Raise("building.created", building);
    // With a queue, FinishUpgrade raises this event when the job ends.
    if (!queue) {
        player.Raise("building.done", building);
        return building.With({{"remainGold", player.Gold()}});
    }
    StartJob(player, *queue, building, Upgrading, 1, BuildSeconds(player, needs));
    // Set to the end of the job. Until then Collect passes the building over, because the time
    // lies ahead.
    building["refreshTime"] = (*queue)["updateTime"];
    return queue->With({{"remainGold", player.Gold()}});
}

DevValue Upgrade(DevPlayer& player, const SFSObject& body) {
    DevValue& building = RestingBuilding(player, body);
    // The level that is ordered. The record already holds its price, time and conditions, so below
    // it is passed as the needs.
    const int32_t level = building["level"].Int() + 1, payment = body.GetInt("gold");
    if (level > building["max_lv"].Int()) throw DevError("server_building_highest");
    CheckOtherBuildings(player, building);
    DevValue* queue =  // null: it has the new level at once
        payment == ByResources || payment == GoldForWhatLacks ? &player.FreeQueue(EnumQueueType::BUILDING) : nullptr;
    // Plans are kept apart from the resources, because the queue records them for a refund.
    DevRewards price = PriceOf(player, building), plans;
    for (auto [id, count] : ParsePairs(building["item"].Text()))
        plans.push_back(DevReward::Goods(id, count - std::lround(EffectOn(player, GameEffect::DRAWING_EXPEND_REDUCE))));
    Append(price, plans);
    // The item stands for the whole price: neither resources nor plans nor gold are taken.
    if (payment == ByItem)
        player.Take({DevReward::Goods(ItemIds::InstantConstruction, 1)});
    else
        Pay(player, price, body.GetInt("show_gold"), queue ? 0 : BuildSeconds(player, building));
    if (queue) {
        (*queue)["paidItems"] = AsRecords(plans);
        // The level changes only when the job ends.
        return StartJob(player, *queue, building, Upgrading, level, BuildSeconds(player, building));
    }
    SetLevel(player, building, level);
    // Raised after the new level is set, since the listener reads the Embassy's level from the
    // list.
    player.Raise("building.done", building);
    return building.With({{"remainGold", player.Gold()},
                          {"up_item", payment == ByItem ? player.Item(ItemIds::InstantConstruction) : DevValue()}});
}

void TellOutputTime(DevPlayer& player, const DevValue& building) {
    player.Push("resource.time.refresh",
                {{"refreshBuildings", DevValue::List({building.Only({"uuid", "refreshTime"})})}});
}

// Called when a job of the building queue ends; the job's itemId is the building's uuid, not its
// kind.
DevValue FinishUpgrade(DevPlayer& player, DevValue& queue) {
    DevValue& building = player["building"].Get("uuid", queue["itemId"]);
    SetLevel(player, building, queue["itemObj"]["level"].Int());
    // Reset before the event, whose listener treats buildings still marked as upgrading
    // differently.
    building["opType"] = Resting;
    // Only a job from Create can end at level 1; upgrades start at level 2.
    if (building["level"].Int() == 1) {  // a new one produces from now on
        // Read again from the queue, so that output starts at the job's end even if that has moved
        // since Create.
        building["refreshTime"] = queue["updateTime"];
        TellOutputTime(player, building);
    }
    player.Raise("building.done", building);
    return {};
}

// Half of the resources are refunded, and all plans (DevPlayer::CancelQueue).
DevValue CancelUpgrade(DevPlayer& player, DevValue& queue) {
    DevValue& building = player["building"].Get("uuid", queue["itemId"]);
    const int32_t level = queue["itemObj"]["level"].Int();
    // Reckoned from the job's level, not from the record's price: a new building's record is at
    // level 1 already and shows the price of level 2. The effects are those of the moment.
    DevRewards refund = PriceOf(player, Needs(RowOf(building), level));
    // Whole numbers, rounded down: 751 gives 375.
    for (DevReward& each : refund) each.Count /= 2;
    player.Give(refund);
    building["opType"] = Resting;
    // Made before the removal below, after which the reference to the building must not be used.
    DevValue reply = {{"building", building}, {"resource", player.Resources()}};
    // A cancelled new building vanishes and frees its seat; a cancelled upgrade just leaves the
    // old level.
    if (level == 1) player["building"].RemoveWhere("uuid", queue["itemId"]);
    return reply;
}

DevValue Pack(DevPlayer& player, const SFSObject& body) {
    DevValue& building = RestingBuilding(player, body);
    if (!BuildingTypeGroups::IsInGroup(Kind{building["itemId"].Int()}, Recyclable))
        throw DevError("server_building_seat");
    // The job gets the building's present level, as nothing about it changes. Packing has its own
    // kind of queue, so it takes none from the builders.
    return StartJob(player, player.FreeQueue(EnumQueueType::BUILDING_PACK), building, Packing, building["level"].Int(),
                    packSeconds);
}

DevValue Unpack(DevPlayer& player, const SFSObject& body) {
    DevValue& building = player["building"].Get("uuid", body.GetUtfString("uuid"));
    // RestingBuilding won't do here: one in storage is Packed, not Resting.
    if (building["opType"].Int() != Packed) throw DevError("server_building_busy");
    CheckSeat(player, body.GetInt("pos"), building);
    DevValue& queue = player.FreeQueue(EnumQueueType::BUILDING_PACK);
    // Set before the job starts, so that the job shows the new seat, which from now on is taken.
    building["pos"] = body.GetInt("pos");
    // Moves the start of output by the time spent in storage. Last collected at 10:00, stored at
    // 10:30, unpacked from 12:00: the start becomes 11:30, and the half hour earned before is
    // still due.
    if (building.Has("storedAt")) building["refreshTime"] += player.Now() - building["storedAt"].Long();
    return StartJob(player, queue, building, Unpacking, building["level"].Int(), packSeconds);
}

// A finished packing and a cancelled unpacking end alike, and so do the other two. Nothing is produced in storage.
DevServer::QueueRule EndPacking(Operation thatStores) {
    // Captured by value, because the rule is called long after this function has returned.
    return [=](DevPlayer& player, DevValue& queue) -> DevValue {
        DevValue& building = player["building"].Get("uuid", queue["itemId"]);
        // The state tells which of the two jobs ended, and thatStores which of them leads to
        // storage when it ends this way.
        const bool isStored = building["opType"].Int() == thatStores;
        building["opType"] = isStored ? Packed : Resting;
        if (isStored) {
            // No seat has this number. It also gives up the seat that a cancelled unpacking had
            // taken.
            building["pos"] = -1;
            // A packing noticed late counts from its planned end, a cancelled unpacking, whose end
            // lies ahead, from now.
            building["storedAt"] = std::min(queue["updateTime"].Long(), player.Now());
        } else {
            // Unpack may have moved refreshTime, which the client needs for its own count.
            TellOutputTime(player, building);
        }
        return {};
    };
}

// ---- seats ----

void AddToList(DevValue& list, const char* separator, int32_t number) {
    // The first number gets no separator: 3 and then 7 give "3,7".
    list = Format("{0}{1}{2}", list.Text(), list.Text().empty() ? "" : separator, number);
}

DevValue OpenSeat(DevPlayer& player, const SFSObject& body) {
    auto row = Position_UnlockConfig::GetDataById(body.GetInt("pos"));
    // A reference to the player's own value, so AddToList changes what is stored. This list is
    // parted by commas, that of bought seats by semicolons.
    DevValue& opened = player["user"]["openedPos"];
    if (!row || row->Lv > player.MainLevel() || std::ranges::count(ParseNumbers(opened.Text(), ','), row->Id))
        throw DevError("server_building_seat");
    Pay(player, {{R_WOOD, row->Wood}, {R_FOOD, row->Food}}, body.GetInt("show_gold"));
    AddToList(opened, ",", row->Id);
    return player.Resources().With({{"gold", player.Gold()}});
}

DevValue BuySeat(DevPlayer& player, const SFSObject& body) {
    const int32_t pos = body.GetInt("pos");
    DevValue& bought = player["user"]["openedBuyPos"];
    if (!Need_Buy_TilesConfig::IsPositionNeedBuy(pos) || std::ranges::count(ParseNumbers(bought.Text(), ';'), pos))
        throw DevError("server_building_seat");
    // The number of permits comes from the player's data, not from the request.
    player.Take({DevReward::Goods(ItemIds::LandPermit, player["user"]["buyPosNeedToolNum"].Int())});
    AddToList(bought, ";", pos);
    return player.Item(ItemIds::LandPermit).Only({"count"});
}

// ---- output: effects raise it, and a boost adds the plain output once more ----

DevValue Collect(DevPlayer& player, Kind kind, const char* listKey, const char* amountKey) {
    using enum AttributeType;
    static const std::map<Kind, std::pair<EnumRewardType, AttributeType>> products = {
        {Kind::WOOD, {R_WOOD, WoodOutPut}},
        {Kind::STONE, {R_STONE, StoneOutPut}},
        {Kind::IRON, {R_IRON, IronOutPut}},
        {Kind::FOOD, {R_FOOD, FoodOutPut}},
        {Kind::SPRAY_PAINT_CAN, {R_ArmyCrystal, SprayPaintOutPut}}};
    // Needed because the kind may come straight from a request; "at" would throw for one without a
    // product.
    if (!products.contains(kind)) throw DevError("server_building_seat");
    const auto [resource, output] = products.at(kind);
    const double percent = 100 + PercentOn(player, output);
    DevValue outputs = DevValue::List();
    for (DevValue& building : player["building"]) {
        const int64_t since = building["refreshTime"].Long(), now = player.Now();
        // Also passes over new buildings, whose time lies ahead. std::clamp below needs this, as
        // its lower bound must not exceed the upper.
        if (building["itemId"] != kind || building["opType"].Int() == Packed || since >= now) continue;
        // From the last collection to the boost's end, but no later than now; 0 if the boost ended
        // before.
        const int64_t boosted = std::clamp(building["effectTime"].Long(), since, now) - since;
        // Milliseconds of plain output. Ten hours at 120 percent with four boosted: 12 + 4 = 16
        // hours.
        const int64_t worked = std::llround(static_cast<double>(now - since) * percent / 100) + boosted;
        // What raises the output raises the storage, too: the building's page says so.
        const double room = percent + (building["effectTime"].Long() > now ? 100 : 0);
        // Storage of 1000 at 120 percent holds 1200, and 2200 during a boost.
        const auto most = static_cast<int64_t>(building["para2"].Double() * room / 100);
        const int64_t amount = std::min(worked * building["para1"].Long() / DateTime::Hour, most);
        // Starts anew even when the storage was full, so what went beyond it is lost.
        building["refreshTime"] = now;
        player.Give({{resource, amount}});
        outputs.Add({{"uuid", building["uuid"]}, {amountKey, amount}});
    }
    return player.Resources().With({{listKey, outputs}});
}

DevValue Boost(DevPlayer& player, const SFSObject& body) {
    DevValue& building = player["building"].Get("uuid", body.GetUtfString("uuid"));
    DevValue& item = player.ItemByUuid(body.GetUtfString("goods"));
    const std::vector<int32_t> boosters = BuildingUtils::GetBoostItemIdByBuildingType(Kind{building["itemId"].Int()});
    if (!std::ranges::count(boosters, item["itemId"].Int())) throw DevError("item_use_error");
    player.Take({DevReward::Goods(item["itemId"].Int(), 1)});
    // A running boost is lengthened, an expired one starts from now: with 5 hours left it then
    // lasts 29.
    building["effectTime"] = std::max(building["effectTime"].Long(), player.Now()) + 24 * DateTime::Hour;
    building["eid"] = item["itemId"].Text();
    return {{"effectTime", building["effectTime"]}, {"goods", item}};
}

// ---- the factory ----

const Building_ProducerConfigLine& ProductOf(const DevValue& id) {
    auto product = Building_ProducerConfig::GetDataById(id.Int());
    if (!product) throw DevError("server_building_seat");
    return *product;
}

DevValue Produce(DevPlayer& player, const SFSObject& body) {
    DevValue& factory = player["building"].Get("uuid", body.GetUtfString("uuid"));
    const Building_ProducerConfigLine& product = ProductOf(body.GetUtfString("pro_id"));
    // Only a factory that was given its products can work, and only on one job at a time.
    if (!factory.Has("produce_item") || factory["r_q"]["queue"].Size() > 0) throw DevError("server_building_busy");
    DevRewards price;
    int64_t goldForTheRest = 0;
    for (auto [type, amount] : ParsePairs(product.Pro_Need)) {
        const EnumWorldResourceType resource{type};
        price.emplace_back(resource, amount);
        // Read from the new entry, because Count needs the reward type, while the table names a
        // world resource.
        goldForTheRest += GoldForResource(player, resource, amount - player.Count(price.back().Type));
    }
    // The client sends only its wish to pay in gold, so the amount is reckoned here. Without it
    // gold is 0 and nothing is replaced.
    Pay(player, price, body.GetBool("is_gold") ? goldForTheRest : 0);
    // Widened to 64 bits: 30 days are 2,592,000,000 milliseconds, too many for 32.
    const DevValue job = {{"mid", body.GetUtfString("pro_id")}, {"et", player.Now() + product.Pro_Sec * int64_t{1000}}};
    factory["r_q"] = {{"build_id", factory["uuid"]}, {"queue", DevValue::List({job})}};
    return player.Resources().With({{"build_q", factory["r_q"]}, {"gold", player.Gold()}});
}

DevValue TakeProduct(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player["building"].Get("uuid", body.GetUtfString("uuid"))["r_q"];
    // A copy, since the queue is emptied below before the product is looked up.
    const DevValue job = queue["queue"].At(0);
    // The client counts whole seconds, and is done up to a second earlier.
    if (const int64_t millisecondsLeft = job["et"].Long() - player.Now(); millisecondsLeft >= 1000) {
        if (!body.GetBool("is_gold")) throw DevError("server_building_busy");  // paid in vouchers, despite its name
        CdToycoinModel vouchers;
        vouchers.ParseFrom(player["dataConfig"]["cd_toycoin"].ToObject());
        const int32_t price =
            vouchers.GetToyCoinByTime(static_cast<int32_t>(millisecondsLeft / 1000), /*isInstant=*/true);
        // Taken before the queue is emptied, so a failed payment leaves the job in place.
        player.Take({{EnumRewardType::R_PrerechargePoints, price}});
    }
    queue["queue"] = DevValue::List();
    const Building_ProducerConfigLine& product = ProductOf(job["mid"]);
    return {{"build_q", queue},
            {"ra", player.Give({DevReward::Goods(product.Item_Id, product.Count)})},
            {"points", player.Count(EnumRewardType::R_PrerechargePoints)}};
}

// ---- flag and visits ----

DevValue RaiseFlag(DevPlayer& player, const SFSObject& body) {
    player.Take({DevReward::Goods(ItemIds::WarHorn, 1)});
    // Replaces any earlier flag. The duration is the one that OwnParas shows.
    return player.Kept["flag"] = {{"cur_flag", body.GetInt("flag")}, {"et", player.Now() + flagSeconds * 1000}};
}

// The file has the ground and the robot of neighbours, who have never chosen any.
void Decorate(DevValue& city, const DevPlayer& host) {
    const DevValue worn = WornDecorations(host);
    city["all_borders"] = worn;
    const DevValue* ground = worn.Find("type", EnumPersonalCategory::Home);
    if (!ground) return;
    city["skin_home"] = (*ground)["id"].Int();
    city["robot_id"] = host.Kept["robots"]["shown"];  // without one, the client shows the first
    city["birthday_info"] = host.Data["birthday_info"].Only({"st", "et"});
}

// All cities have the same plan, each with its lord's levels and decorations.
DevValue Visit(DevPlayer& player, const SFSObject& body) {
    // Null for an uid that is no player of this server; the city then stays as the file has it,
    // but for what SetLevel derives.
    const DevPlayer* host = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    DevValue city = player.Stored("get.user.visit.info");
    if (host) Decorate(city, *host);
    for (DevValue& building : city["building"]) {
        const int32_t level = host ? HighestLevelOf(*host, building["itemId"]) : 0;
        const int32_t maxLevel = host ? host->MainLevel() : INT32_MAX;
        // For a kind that the host lacks, the file's level is used, but none above his main
        // building: 25 in the file becomes 12 if that is at 12.
        SetLevel(player, building, level > 0 ? level : std::min(building["level"].Int(), maxLevel));
    }
    return city;
}

}  // namespace City
}  // namespace

DevValue RaiseBuildingTo(DevPlayer& player, const DevValue& uuid, int32_t level) {
    DevValue& building = player["building"].Get("uuid", uuid);
    // Any upgrade under way is dropped first; its end would set the building back to the job's
    // level.
    for (DevValue& queue : player["queue"])
        if (queue["type"] == EnumQueueType::BUILDING && DevPlayer::IsBusy(queue) && queue["itemId"] == uuid)
            player.ClearQueue(queue);
    City::SetLevel(player, building, std::min(level, building["max_lv"].Int()));
    if (building["opType"] == City::Upgrading) building["opType"] = City::Resting;  // it may be packed
    player.Raise("building.done", building);
    return building;
}

DevValue& HighestBuilding(DevPlayer& player, int32_t itemId) {
    DevValue* highest = nullptr;
    // Among equals the first one stays, as only a higher level replaces it.
    for (DevValue& building : player["building"])
        if (building["itemId"].Int() == itemId && (!highest || building["level"].Int() > (*highest)["level"].Int()))
            highest = &building;
    if (!highest) throw DevError("server_no_such_thing");
    return *highest;
}

const DevValue* StandingBuilding(DevPlayer& player, EnumBuildingType type) {
    const DevValue* building = player["building"].Find("itemId", type);
    return building && !IsStored(*building) ? building : nullptr;
}

bool IsStored(const DevValue& building) { return building["opType"] == City::Packed; }

bool IsSite(DevPlayer& player, const DevValue& building) {
    const DevValue* job = player["queue"].Find("itemId", building["uuid"]);
    // The record can't tell, being at level 1 both before and after the work. The job can: level 1
    // means a new building, 2 or more an upgrade.
    return building["opType"].Int() == City::Upgrading && job && (*job)["itemObj"]["level"].Int() == 1;
}

bool GivesPower(DevPlayer& player, const DevValue& building) {
    // A building keeps its power during upgrades and while it is being packed; it loses it in
    // storage and regains it only when unpacked.
    return !IsSite(player, building) && !IsStored(building) && building["opType"].Int() != City::Unpacking;
}

void AddBuildingHandlers(DevServer& server) {
    server.On("made", City::DescribeAll);
    server.On("login", City::DescribeAll);
    server.On("building.done", City::TellWhatFollowsEmbassy);
    // The first function is for a job that ends, the second for one that is cancelled.
    server.OnQueue(EnumQueueType::BUILDING, {City::FinishUpgrade, City::CancelUpgrade});
    // A finished job stores the building if it was being packed, a cancelled one if it was being
    // unpacked.
    server.OnQueue(EnumQueueType::BUILDING_PACK, {City::EndPacking(City::Packing), City::EndPacking(City::Unpacking)});

    server.Handle("build.create", City::Create);
    server.Handle("build.upgrade", City::Upgrade);
    server.Handle("build.pack.up", City::Pack);
    server.Handle("build.unpack", City::Unpack);
    server.Handle("tile.open", City::OpenSeat);
    server.Handle("buypos.unlock", City::BuySeat);
    server.Handle("building.addOutPut", City::Boost);
    server.Handle("building.produce.item", City::Produce);
    server.Handle("building.produce.item.complete", City::TakeProduct);
    server.Handle("choose.reichs.banner", City::RaiseFlag);
    server.Handle("get.user.visit.info", City::Visit);
    // The two collecting requests share one method and differ in the names that their replies use.
    server.Handle("build.collect.all", [](DevPlayer& player, const SFSObject& body) {
        return City::Collect(player, static_cast<EnumBuildingType>(body.GetInt("itemId")), "buildings", "o");
    });
    server.Handle("collect.spray", [](DevPlayer& player, const SFSObject&) {
        return City::Collect(player, EnumBuildingType::SPRAY_PAINT_CAN, "outputs", "out_put");
    });
    server.Handle("get.reichs.banner.info", [](DevPlayer& player, const SFSObject&) { return player.Kept["flag"]; });
}
