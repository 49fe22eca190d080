// What marches gather, plunder and bring to allies.

#include "config/general/KingdomTables.h"
#include "config/types/BuildingType.h"
#include "devserver/features/activities/hunts/MonsterHuntHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/MarchParts.h"

namespace Fights {

using namespace DevMarches;

namespace {

// One row for each kind of goods, so that weight, protection and speed are found in one place.
struct Good {
    EnumWorldResourceType type;
    const char *key, *weightKey;     // in the lord's resources, and in "resources_weight"
    const char* warehousePara = "";  // how much of it the warehouse protects
    GameEffect speedOfGathering = GameEffect::None_Effect;
};
// The order matters: plunder takes the first rows, so the four that can be plundered must stay in
// front.
constexpr Good goods[] = {{EnumWorldResourceType::Wood, "wood", "k1", "para1", GameEffect::WOOD_COLLECT_SPEED},
                          {EnumWorldResourceType::Stone, "stone", "k2", "para2", GameEffect::STONE_COLLECT_SPEED},
                          {EnumWorldResourceType::Iron, "iron", "k3", "para3", GameEffect::IRON_COLLECT_SPEED},
                          {EnumWorldResourceType::Food, "food", "k4", "para4", GameEffect::FOOD_COLLECT_SPEED},
                          {EnumWorldResourceType::Silver, "", "k5"},
                          {EnumWorldResourceType::Gold, "", "k6"}};
// Also the number of equal parts into which Plunder divides a march's load.
constexpr int64_t plunderedGoods = 4;  // the first ones of them

// Null for a type that isn't in the table.
const Good* GoodOf(EnumWorldResourceType type) {
    const auto good = std::ranges::find(goods, type, &Good::type);
    return good == std::end(goods) ? nullptr : good;
}

}  // namespace
}  // namespace Fights

// ---- what goods weigh, and how many can be taken ----

EnumWorldResourceType DevMarches::YieldOf(const DevValue& field) {
    constexpr int32_t somethingHidden = 100;  // is added to "t1" where he finds more
    // The remainder is the type in both cases: 104 and 4 both give 4.
    return static_cast<EnumWorldResourceType>(field["t1"].Int() % somethingHidden);
}

int64_t DevMarches::WeightOf(DevPlayer& lord, EnumWorldResourceType type) {
    const Fights::Good* good = Fights::GoodOf(type);
    // At least 1, also for unknown types, because callers divide by it.
    return good ? std::max<int64_t>(lord["dataConfig"]["resources_weight"][good->weightKey].Long(), 1) : 1;
}

// A tenth of what the warehouse doesn't protect. Of 50,000 with 10,000 protected and a bonus of 20
// percent, 12,000 are kept out and 38,000 / 10 = 3,800 can be taken. The type must be one from the
// table; Plunder passes the first four.
int64_t DevMarches::LootIn(DevPlayer& lord, EnumWorldResourceType type) {
    const Fights::Good* good = Fights::GoodOf(type);
    const DevValue* warehouse = lord["building"].Find("itemId", EnumBuildingType::CELLAR);
    const double protectedAmount = warehouse ? (*warehouse)[good->warehousePara].Double() *
                                                   (1 + EffectOn(lord, GameEffect::RESOURCE_PROTECT) / 100)
                                             : 0;
    // Set to zero if the warehouse protects more than he has.
    return std::max<int64_t>(lord.Resources()[good->key].Long() - static_cast<int64_t>(protectedAmount), 0) / 10;
}

double DevMarches::GatheringSpeed(DevPlayer& lord, const DevValue& march, EnumWorldResourceType type, double basic) {
    if (type == EnumWorldResourceType::Gold) return basic;  // "Gold can't be gathered faster"
    // The percentages are added up before they are applied: 20, 10 and 15 make 1.45 times the
    // basic speed, not 1.2 * 1.1 * 1.15.
    double faster = EffectOn(lord, GameEffect::COLLECT_SPEED);
    if (const DevValue* plane = PlaneWith(lord, march))
        faster += EffectOnItsTroops(lord, *plane, GameEffect::COLLECT_SPEED);
    const Fights::Good* good = Fights::GoodOf(type);
    if (good && good->speedOfGathering != GameEffect::None_Effect) faster += EffectOn(lord, good->speedOfGathering);
    return basic * (1 + faster / 100);
}

// Times are in milliseconds and the speed is per second: 90,500 ms at 2 give 181. It isn't capped
// at "q", so StopGathering doesn't use it once the time is up.
int64_t DevMarches::Gathered(const DevValue& work, int64_t now) {
    return static_cast<int64_t>(static_cast<double>(now - work["sdt"].Long()) / 1000 * work["spd"].Double());
}

namespace Fights {

// ---- plunder ----

// Each march takes as much as it can carry.
std::map<DevPlayer*, DevRewards> Plunder(const Team& team, DevPlayer& defender) {
    std::map<DevPlayer*, DevRewards> lootOfLords;
    for (DevValue* march : team) {
        // A load of 8,000 leaves 2,000 by weight for each good, or 400 pieces of one that weighs
        // 5. Room that one good doesn't fill isn't passed on to another.
        const int64_t room = Side(defender.Server, {march}).Load() / plunderedGoods;  // for each of them
        DevRewards loot;
        for (const auto& good : std::span(goods, plunderedGoods))
            loot.emplace_back(good.type, std::min(LootIn(defender, good.type), room / WeightOf(defender, good.type)));
        // Taken within the loop, so that the next march finds less. With 10,000 unprotected the
        // first can take 1,000, and the second a tenth of 9,000.
        defender.Take(loot);
        (*march)["kept"]["load"] = AsRecords(loot);
        lootOfLords[&LordOf(defender.Server, *march)] = loot;
    }
    // Once, after all marches have taken their part.
    defender.PushPurse();
    return lootOfLords;
}

// ---- fields and camps ----

bool IsGround(EnumTileType type) { return type == EnumTileType::Empty || type == EnumTileType::Camp; }

namespace {

// "Also found here", as the pop-ups of some fields say.
DevRewards HiddenIn(const DevValue& field) {
    // Looked up with the whole "t1", including the mark for hidden things that YieldOf strips off.
    const auto row = New_ResourceConfig::GetConfigLineFast(field["l"].Int(), field["t1"].Int());
    return row && row->Reward != 0 ? DevRewards{DevReward::Goods(row->Reward, 1)} : DevRewards();
}

// Returns what all may know of it: when it began, how much he can take, and how fast, with and without his boosts.
DevValue BeginGathering(DevPlayer& lord, DevValue& march, const DevValue& field) {
    constexpr int32_t gatheredPerLevel = 20;  // in a second, by weight
    // "st" must already be the time of arrival; Occupy sets it before it calls this.
    const int64_t start = march["st"].Long(), weight = WeightOf(lord, YieldOf(field));
    // In pieces, not by weight: what he can carry or what the field still holds, whichever is
    // less.
    const int64_t room = std::min(Side(lord.Server, {&march}).Load() / weight, field["detail"]["tq"].Long());
    // Level 5 and weight 4 give 5 * 20 / 4 = 25 in a second. The basic speed is kept too, so that
    // GatherFaster can work out a new one from it.
    const double basic = field["l"].Double() * gatheredPerLevel / static_cast<double>(weight),
                 speed = GatheringSpeed(lord, march, YieldOf(field), basic);
    const DevValue work{{"sdt", start}, {"q", static_cast<int32_t>(room)}, {"spd", speed}, {"spdBasic", basic}};
    // For 9,000 pieces at 25 in a second the end is 360,000 ms after the start.
    march.Merge(work)["et"] = start + static_cast<int64_t>(static_cast<double>(room) / speed * 1000);
    DueAt(lord, march, march["et"].Long());
    return work;
}

void Occupy(DevPlayer& lord, DevValue& march, DevValue tile) {
    DevWorld world(lord);
    const int64_t now = lord.Now();
    // A camp has no end of its own. For a field, BeginGathering replaces "et" below.
    march.Merge({{"sType", EnumMarchState::StateOccupy}, {"st", now}, {"et", now}});
    DevValue detail = DevWorld::LordDetail(lord);
    if (EnumTileType{tile["t"].Int()} == EnumTileType::Resource) {
        detail.Merge(BeginGathering(lord, march, tile));
    } else {
        // The tile is built anew and keeps nothing but its index. The march's target type follows,
        // so that both speak of a camp.
        tile = {{"t", EnumTileType::Camp}, {"i", tile["i"]}, {"l", 1}};
        march["tType"] = EnumTileType::Camp;
    }
    // Stored after the gathering has begun, so that the tile shows its start, amount and speed
    // together with the owner.
    world.Put(tile.Merge(DevWorld::OwnerKeys(lord)).Merge({{"detail", detail}}));
    world.PushMarch(winPush, march);
    TellOfWar(lord, march);
}

// The holder may have become an ally meanwhile. False: he keeps the place, and the team turns back.
bool DriveOut(DevPlayer& lord, const Team& team, DevValue& holder) {
    const DevWorld world(lord);
    const int64_t point = holder["dp"].Long();
    DevPlayer& enemy = LordOf(lord.Server, holder);
    // Checked before any fight, as the holder's side or a treaty can spare him.
    if (AreOnOneSide(lord, enemy) || DevTerritory::IsUnderTreaty(enemy, world.TileAt(point))) {
        AllTurnBack(lord.Server, team, failPush);
        return false;
    }
    if (!FightAndTell(team, enemy, {lord.Server, {&holder}})) {
        AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
        return false;
    }
    Recall(enemy, holder);
    // Read after the holder was recalled, so the log names the yield of what is there by then.
    // Nothing is logged for camps.
    if (const DevValue tile = world.TileAt(point); EnumTileType{tile["t"].Int()} == EnumTileType::Resource)
        LogLoss(enemy, *team[0], lord, EnumAllianceEvent::Occupy, {YieldOf(tile)});
    return true;
}

}  // namespace

void TakeTile(DevPlayer& lord, const Team& team) {
    DevWorld world(lord);
    const int64_t point = (*team[0])["dp"].Long();
    DevValue* holder = Holder(world, point);
    // Looked up before DriveOut sends the holder's march away; the report further down needs only
    // its lord.
    DevPlayer* former = holder ? &LordOf(lord.Server, *holder) : nullptr;
    // On false the team has been turned back already, so nothing is left to do.
    if (holder && !DriveOut(lord, team, *holder)) return;
    const DevValue tile = world.TileAt(point);
    const bool wasField = EnumTileType{(*team[0])["tType"].Int()} == EnumTileType::Resource;
    // Only this method of marching stays on the place; teams with another turn back even after a
    // victory. So does one that came for a field and finds something else there now.
    if (MethodOf(*team[0]) != EnumMarchMethodType::MethodBattle || (wasField && tile["t"] != (*team[0])["tType"]))
        return AllTurnBack(lord.Server, team, failPush);
    if (former) DevReports::TellOccupation(lord, *team[0], former);
    Occupy(lord, *team[0], tile);
}

namespace {

// A gatherer may find more there, beside what he gathers.
void GiveFinds(DevPlayer& lord, const DevValue& march, const DevValue& field, const DevReward& yield) {
    // The finds are credited at once. The yield is only reported here, because it travels home in
    // the march's load.
    DevRewards finds = DevMonsterHunt::FindsIn(lord, field["i"].Long());
    Append(finds, HiddenIn(field));
    lord.Give(finds);
    for (const DevReward& each : finds) lord.PushItem(each.Id, /*flash=*/true);
    DevReports::TellGathering(lord, march, field, {yield}, finds);
}

}  // namespace

// The march takes along what it has gathered, and leaves the rest to others.
void StopGathering(DevPlayer& lord, DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    DevValue field = world.TileAt(point);
    const bool isDone = lord.Now() >= march["et"].Long();
    // When the time is up he gets the planned amount exactly, free of rounding. If he leaves after
    // 100 seconds at 25, he has 2,500.
    const DevReward yield(YieldOf(field), isDone ? march["q"].Long() : Gathered(march, lord.Now()));
    const auto remaining = static_cast<int32_t>(field["detail"]["tq"].Long() - yield.Count);
    march["kept"]["load"] = AsRecords({yield});
    if (yield.Count > 0) {
        // Before "t1" is reset, since HiddenIn looks the find up by it. Who leaves with nothing
        // gathered leaves the hidden thing for the next.
        GiveFinds(lord, march, field, yield);
        field["t1"] = std::to_string(static_cast<int32_t>(YieldOf(field)));  // nothing is hidden there any more
    }
    lord.Raise("deed", {{"kind", "gathered"}, {"count", yield.Count}});
    lord.Raise("field.gathered", {{"point", point}, {"type", YieldOf(field)}, {"count", yield.Count}});
    // Counts only if he stayed to the end.
    if (isDone) DevTerritory::CountGathering(lord, point);
    // GatherFaster takes a march with "sdt" for one that still gathers, so these keys must go
    // before it is on its way home.
    for (const char* key : {"sdt", "q", "spd", "spdBasic"}) march.Remove(key);
    // The field is put back with a few keys and a new detail, so that nothing of his gathering
    // stays on it. An exhausted field is removed.
    if (remaining > 0)
        world.Put(field.Only({"t", "i", "t1", "l", "v"}).With({{"detail", {{"tq", remaining}}}}));
    else
        world.Remove(point);
}

// ---- gifts for an ally ----

namespace {

// In percent, by the level of his Embassy (the STABLE) and what lowers it. His page shows the same.
int64_t TradeTax(DevPlayer& lord) {
    constexpr int64_t withoutOne = 22;
    const DevValue* post = StandingBuilding(lord, EnumBuildingType::STABLE);
    const int64_t tax = post ? (*post)["para6"].Long() : 0;
    const auto lowered = static_cast<int64_t>(EffectOn(lord, GameEffect::ALLIANCE_TRADE_RATE_EFFECT));
    // A tax of 12 lowered by 5 is 7, and it never falls below 0. Without the building, or with no
    // tax set there, it is 22 and isn't lowered.
    return tax > 0 ? std::max<int64_t>(tax - lowered, 0) : withoutOne;
}

}  // namespace

void HandOver(DevPlayer& lord, DevValue& march, DevPlayer& ally) {
    // The load is emptied as it is read, so that the march doesn't carry the same goods home
    // again.
    DevRewards load = FromRecords(std::exchange(march["kept"]["load"], DevValue::List()));
    // The sender's tax counts, not the ally's: of 1,000 at 7 percent, 930 arrive. The report below
    // names what is left after it.
    for (DevReward& part : load) part.Count = part.Count * (100 - TradeTax(lord)) / 100;
    ally.Give(load);
    ally.PushPurse();
    DevReports::TellHelp(lord, ally, load);
    TurnBack(lord, march, winPush);
}

}  // namespace Fights
