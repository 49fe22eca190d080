// What the city has for the tower defence: tower bases, their chips, and the shop.
#include "config/combat/MiniGameTables.h"
#include "devserver/DevHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"

namespace {

// ---- bases: "building_ability" has each one's "b_uuid" and its towers, the "abilities" ----

DevValue& TowersOfBase(DevPlayer& player, const SFSObject& body) {
    // A reference into the player's data: what the handlers change in it is kept.
    return player["building_ability"].Get("b_uuid", body.GetUtfString("b_uuid"))["abilities"];
}

// As on the client, a limit that names a tower of no base doesn't count: nobody could reach it.
bool IsTowerUnlocked(DevPlayer& player, const T_TowerbeanConfigLine& row) {
    // Each pair is a tower's id and the star it must have: "1;2" asks for tower 1 at star 2. If
    // several bases have that tower, it must have the star in all of them.
    for (auto [id, star] : ParsePairs(row.Unlock))
        for (const DevValue& base : player["building_ability"])
            if (const DevValue* other = base["abilities"].Find("a_id", id); other && (*other)["star"].Int() < star)
                return false;
    return true;
}

// Chooses the one tower of a base that is active. All others are switched off in the same pass, so
// there are never two.
DevValue ActivateTower(DevPlayer& player, const SFSObject& body) {
    DevValue& towers = TowersOfBase(player, body);
    const DevValue& chosenTower = towers.Get("a_id", body.GetUtfString("a_id"));
    if (chosenTower["star"].Int() < 1) throw DevError("td_tower_locked");
    // Compares addresses and not contents, so just the entry found above matches.
    for (DevValue& tower : towers) tower["active"] = &tower == &chosenTower;
    return DevValue::Object();
}

// The price of reaching `star`, not of leaving it: for a tower at star 1, the caller asks for star
// 2.
DevRewards TowerStarPrice(int32_t towerId, int32_t star) {
    DevRewards price;
    for (const auto& row : Td_Building_Ability_Up_StarConfig::DataList())
        if (row.Ability_Id == towerId && row.Star == star)
            for (auto [id, count] : ParsePairs(row.Need_Item)) price.push_back(DevReward::Goods(id, count));
    return price;
}

DevValue RaiseTowerStar(DevPlayer& player, const SFSObject& body) {
    DevValue& towers = TowersOfBase(player, body);
    DevValue& tower = towers.Get("a_id", body.GetUtfString("a_id"));
    const auto row = T_TowerbeanConfig::GetDataById(tower["a_id"].Int());
    if (!row || !IsTowerUnlocked(player, *row)) throw DevError("td_tower_locked");
    if (tower["star"].Int() >= row->Max) throw DevError("td_tower_highest");
    const DevRewards price = TowerStarPrice(row->Id, tower["star"].Int() + 1);
    // Paid before the star is raised, so that a refusal for lack of items leaves the tower as it
    // was.
    player.Take(price);
    tower["star"] += 1;

    // The items as they are after the payment, so the client can show what is left.
    DevValue reply{{"items", DevValue::List()}};
    for (const DevReward& cost : price) reply["items"].Add(player.Item(cost.Id));
    // A tower that waited for stars gets its first. The reply has room for one.
    for (DevValue& other : towers) {
        // Passes over towers that have a star already, have no table row, have no limit, or whose
        // limit isn't met yet. The first one left gets its star; a second one has to wait for the
        // next raise in this base.
        const auto waiting = T_TowerbeanConfig::GetDataById(other["a_id"].Int());
        if (other["star"].Int() > 0 || !waiting || waiting->Unlock.empty() || !IsTowerUnlocked(player, *waiting))
            continue;
        other["star"] = 1;
        return reply.With({{"unlock", other}});
    }
    return reply;
}

// A base begins with its first tower. None for other buildings.
DevValue* EquipTowerBase(DevPlayer& player, const DevValue& building) {
    // Runs at each login for each building, so it must not undo progress: the uuid is set anew,
    // but towers that are there already stay as they are. The record is found by the building's
    // kind, "b_id".
    for (const auto& row : Td_Gun_BuildingConfig::DataList()) {
        if (row.Building != building["itemId"].Int()) continue;
        DevValue& base = player["building_ability"].Ensure("b_id", row.Building);
        base["b_uuid"] = building["uuid"];
        if (base.Has("abilities")) return &base;
        for (int32_t id : ParseNumbers(row.Gun)) {
            // Asked before the tower is added, so it is true just once: of towers 3, 4 and 5,
            // tower 3 starts active with star 1, and the others start with star 0.
            const bool isFirst = base["abilities"].Size() == 0;
            base["abilities"].Add({{"a_id", id}, {"star", isFirst ? 1 : 0}, {"active", isFirst}});
        }
        return &base;
    }
    return nullptr;
}

// ---- chips: "chip_array". The files' "towerchips" has their kinds ----

DevValue ChipOfKind(DevPlayer& player, int32_t specId) {
    // Joins what all kinds have in common with the data of this kind.
    DevValue chips = player.Server.Read({"towerchips"});
    return chips["all"].With(chips["kinds"].Get("specId", specId));
}

// Each chip gets its own uuid, by which the handlers below tell two of the same kind apart.
DevValue GiveChip(DevPlayer& player, const DevReward& reward) {
    return {{"value", player["chip_array"].Add(ChipOfKind(player, reward.Id).With({{"uuid", player.NewUuid()}}))}};
}

// The building's kind in the request must be that of the building with that uuid; otherwise no row
// matches and the slot counts as closed.
bool IsChipSlotOpen(DevPlayer& player, const SFSObject& body) {
    const DevValue& building = player["building"].Get("uuid", body.GetUtfString("building_uid"));
    // Places count from 1. A "pos" of 0 wraps around to the largest size_t, so the comparison with
    // the number of slots refuses it.
    const auto slot = static_cast<size_t>(body.GetInt("pos")) - 1;
    for (const auto& row : Td_Gun_BuildingConfig::DataList())
        if (row.Building == building["itemId"].Int() && row.Building == body.EnsureGetInt("building_id")) {
            const std::vector<int32_t> levels = ParseNumbers(row.Unlockchippos);
            // One level for each slot: with 1, 5 and 10, slot 2 opens when the building reaches
            // level 5.
            return slot < levels.size() && building["level"].Int() >= levels[slot];
        }
    return false;
}

// Puts a chip into a slot, or only empties the slot if "new_uuid" is empty. Everything is checked
// before the first change.
DevValue ReplaceTowerChip(DevPlayer& player, const SFSObject& body) {
    const int32_t type = body.EnsureGetInt("building_id"), pos = body.GetInt("pos");
    const std::string uid = body.GetUtfString("new_uuid");
    DevValue* coming = uid.empty() ? nullptr : &player["chip_array"].Get("uuid", uid);
    // A chip with a "pos" other than 0 sits in a slot already and can't be put into another. It
    // must also be made for this kind of building.
    const bool fits = !coming || ((*coming)["pos"].Int() == 0 &&
                                  std::ranges::count(ParseNumbers((*coming)["available_building"].Text()), type));
    if (!fits || !IsChipSlotOpen(player, body)) throw DevError("td_chip_refused");
    // The old chip leaves before the new one gets its place; in the reverse order, this loop would
    // throw out the new one, too.
    for (DevValue& chip : player["chip_array"])
        if (chip["building_id"].Int() == type && chip["pos"].Int() == pos) chip.Merge({{"building_id", 0}, {"pos", 0}});
    if (coming) coming->Merge({{"building_id", type}, {"pos", pos}});
    return DevValue::Object();
}

// Feeds chips to another one, which gains the sum of their "upgrade_exp": 30 and 50 add 80.
DevValue StrengthenTowerChip(DevPlayer& player, const SFSObject& body) {
    DevValue& chips = player["chip_array"];
    DevValue& chip = chips.Get("uuid", body.GetUtfString("uuid"));
    DevValue eaten = DevValue::List({}, SFSType::UtfStringArray);
    int64_t exp = 0;
    // This loop only checks and counts. No chip is removed until the whole list has passed, so one
    // bad entry costs him nothing.
    for (const std::string& uid : body.EnsureGetUtfStringArray("cost_uuid")) {
        const DevValue& food = chips.Get("uuid", uid);
        // A chip can't eat itself, nor one that sits in a slot, nor the same one twice, which
        // would count its experience double.
        if (&food == &chip || food["pos"].Int() != 0 || eaten.Contains(uid)) throw DevError("td_chip_refused");
        exp += food["upgrade_exp"].Long();
        eaten.Add(uid);
    }
    for (const DevValue& uid : eaten) chips.RemoveWhere("uuid", uid);
    chip["exp"] += exp;
    return {{"chipObj", chip}, {"cost_uuid", eaten}};
}

// ---- the shop. The files' "towershop" has its pools; he keeps "f_t" and "h_c" of each ----

DevReward TowerPrize(const DevValue& prize) {
    if (prize.Has("chip")) return {EnumRewardType::R_TowerDefenceChip, 1, prize["chip"].Int()};
    return DevReward::ById(prize["id"].Int(), prize["count"].Long());
}

// "f_t": the time of his next free draw; -1: never. "h_c" counts his draws, of which the "m_c"th brings a jackpot.
DevValue& TowerPoolState(DevPlayer& player, const DevValue& pool) {
    // Made when a pool is first seen. A pool with free draws starts at time 0, so the first is due
    // at once.
    DevValue& state = player.Kept["td"]["pools"].Ensure("id", pool["id"]);
    if (!state.Has("f_t")) state.Merge({{"f_t", int64_t{pool.Has("free_every") ? 0 : -1}}, {"h_c", 0}});
    return state;
}

DevValue ListTowerPools(DevPlayer& player, const SFSObject&) {
    const DevValue shop = player.Server.Read({"towershop"});
    DevValue pools = DevValue::List();
    for (const DevValue& pool : shop["pools"]) {
        DevValue& poolRecord =
            pools.Add(pool.Only({"type", "t", "c_t", "c_g", "m_c"}).With(TowerPoolState(player, pool)));
        // Jackpots come before the ordinary prizes. Chips are shown with the data of their kind
        // but no uuid, as nobody owns them yet.
        for (const char* list : {"jackpots", "prizes"})
            for (const DevValue& prize : pool[list])
                poolRecord["m_r"].Add(prize.Has("chip") ? DevValue{{"type", EnumRewardType::R_TowerDefenceChip},
                                                                   {"value", ChipOfKind(player, prize["chip"].Int())}}
                                                        : AsRecords({TowerPrize(prize)}).At(0));
    }
    return {{"b", pools}};
}

void UseFreeTowerDraw(DevPlayer& player, const DevValue& pool, DevValue& state) {
    // "free_every" has to be checked by itself: the -1 of a pool without free draws lies before
    // any time and would pass the second test.
    if (!pool.Has("free_every") || state["f_t"].Long() > player.Now()) throw DevError("td_lottery_not_free");
    state["f_t"] = player.NowForCountdown() + pool["free_every"].Long() * 1000;
}

// Returns the reply's data about the payment.
DevValue PayForTowerDraw(DevPlayer& player, const DevValue& pool) {
    // A pool costs either gold or items. For items, the reply also tells how many he has left;
    // only the first pair of "c_t" counts.
    if (pool.Has("c_g")) {
        player.Take({{EnumRewardType::R_GOLD, pool["c_g"].Long()}});
        return {};
    }
    const auto [id, count] = ParsePairs(pool["c_t"].Text()).at(0);
    player.Take({DevReward::Goods(id, count)});
    return {{"item_info", player.Item(id)}};
}

DevValue DrawFromTowerPool(DevPlayer& player, const SFSObject& body) {
    DevValue shop = player.Server.Read({"towershop"});
    DevValue& pool = shop["pools"].Get("id", body.GetInt("id"));
    DevValue& state = TowerPoolState(player, pool);
    // In the request, "c_t" is a number, and 0 asks for the free draw. In the pool, the same key
    // has the price.
    const bool isFree = body.GetInt("c_t") == 0;
    if (isFree) UseFreeTowerDraw(player, pool, state);
    // Either way of paying throws if it is refused, which happens before any draw is counted.
    const DevValue payment = isFree ? DevValue() : PayForTowerDraw(player, pool);

    DevRewards rewards;
    const int32_t target = pool["m_c"].Int();
    for (int32_t i = 0; i < pool["t"].Int(); ++i) {
        // The count stays at the target until the next draw sets it back to 1. With a target of
        // 10, a count of 3 and ten draws, it runs from 4 to 10 and then from 1 to 3, so the
        // seventh draw brings the jackpot.
        const int32_t draws = state["h_c"].Int() == target ? 1 : state["h_c"].Int() + 1;
        state["h_c"] = draws;
        DevValue& prizes = pool[draws == target ? "jackpots" : "prizes"];
        rewards.push_back(TowerPrize(prizes.At(Random::Range(0, prizes.Size()))));
    }
    return payment.With({{"rwd", player.Give(rewards)}, {"r_g", player.Gold()}, {"f_t", state["f_t"]}});
}

}  // namespace

void AddTowerBaseHandlers(DevServer& server) {
    server.Handle("building.ability.active", ActivateTower);
    server.Handle("building.ability.star.up", RaiseTowerStar);

    // Buildings that he already has get their bases at login, without a push. One built later is
    // pushed, if it is a tower base at all.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        for (const DevValue& building : player["building"]) EquipTowerBase(player, building);
    });
    server.On("building.created", [](DevPlayer& player, const DevValue& building) {
        if (const DevValue* base = EquipTowerBase(player, building)) player.Push("push.building.ability", *base);
    });

    // Through this, a chip among the rewards of player.Give, as from the shop's draws, ends up in
    // "chip_array".
    server.OnGive(EnumRewardType::R_TowerDefenceChip, GiveChip);
    server.Handle("chip.replace", ReplaceTowerChip);
    server.Handle("chip.strengthen", StrengthenTowerChip);
    server.Handle("td.lottery.panel", ListTowerPools);
    server.Handle("td.lottery.random", DrawFromTowerPool);
}
