// The defences of a city: the wall with its fire, and the shelter.

#include "devserver/features/city/DefenceHandlers.h"

#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "engine/time/DateTime.h"

namespace {
namespace Defences {

// "world_fire1": how many seconds a defeat adds (k2), what a repair restores (k3), and the gold for putting the fire
// out (k4); "world_fire2": what burns in an hour (k3). Its k1 is for cities with a "gridType", which live servers may
// send: none has one here.
int64_t Tuned(DevPlayer& player, const char* group, const char* key) { return player["dataConfig"][group][key].Long(); }

// The ground of another alliance feeds the fire.
int64_t BurntInAnHour(DevPlayer& player) {
    const double percent = 100 + EffectOn(player, GameEffect::CITY_DEF_SPD);
    return Tuned(player, "world_fire2", "k3") * static_cast<int64_t>(percent) / 100;
}

// The client adds what a new level brings as soon as it is reached. An effect that ends and begins again adds nothing.
void AddToGrownWall(DevPlayer& player, DevValue& defence) {
    const int64_t maxDefence = WholeWall(player);
    const DevValue lastMaxDefence = std::exchange(player.Kept["wholeWall"], maxDefence);
    const int64_t missing = std::max<int64_t>(maxDefence - defence.Long(), 0);
    if (!lastMaxDefence.IsNone()) defence += std::clamp<int64_t>(maxDefence - lastMaxDefence.Long(), 0, missing);
}

// Takes off what the fire has burnt since the last time.
DevValue& Burn(DevPlayer& player) {
    DevValue &world = player["world"], &burntUntil = player.Kept["burntUntil"];
    if (!world.Has("cityDefValue")) world["cityDefValue"] = static_cast<int32_t>(WholeWall(player));
    AddToGrownWall(player, world["cityDefValue"]);
    const int64_t burning = burntUntil.IsNone() ? 0 : std::min(world["ft"].Long(), player.Now()) - burntUntil.Long();
    const int64_t burnt = std::max<int64_t>(burning, 0) * BurntInAnHour(player) / DateTime::Hour;
    world["cityDefValue"] -= std::min(burnt, world["cityDefValue"].Long());
    burntUntil = player.Now();
    return world;
}

// Looks again when the fire ends, or before that when nothing is left of the wall.
void FollowFire(DevPlayer& player) {
    const DevValue& world = Burn(player);
    const int64_t untilBurntMs =
                      world["cityDefValue"].Long() * DateTime::Hour / std::max<int64_t>(BurntInAnHour(player), 1),
                  fire = world["ft"].Long() - player.Now();
    player.CancelLater(player.Kept["fireEnds"].Text());
    // + 1, as `untilBurntMs` was rounded down: a bit of the wall would still stand then.
    player.Kept["fireEnds"] =
        fire > 0 ? player.LaterAt(player.Now() + std::min(untilBurntMs, fire) + 1, "fire.ends") : "";
}

// A city falls with its wall. The next wall is whole again.
void EndFire(DevPlayer& player, const DevValue&) {
    DevValue& world = Burn(player);
    if (world["cityDefValue"].Int() > 0) {
        if (world["ft"].Long() > player.Now()) return FollowFire(player);  // it was repaired meanwhile
        // The client counts what a fire burns only while it burns.
        return player.Push("push.world.injured", world.Only({"cityDefValue", "ft"}));
    }
    world.Merge({{"cityDefValue", static_cast<int32_t>(WholeWall(player))}, {"ft", int64_t{0}}});
    player.Push("push.world.injured", world.Only({"cityDefValue", "ft"}));
    player.Raise("city.destroyed");
}

// A city that was taken burns for a while, and each further defeat adds the same time.
void CatchFire(DevPlayer& player, const DevValue& fight) {
    if (fight["won"].Bool() || fight["point"].Long() != PointOfCity(player)) return;
    DevValue& world = Burn(player);
    world["ft"] = std::max(world["ft"].Long(), player.Now()) + Tuned(player, "world_fire1", "k2") * 1000;
    FollowFire(player);
    player.Push("push.world.injured", world.Only({"cityDefValue", "ft"}));
    DevWorld::ShowCity(player);
}

// A city that has moved has its whole wall again, also if it still burns.
void RaiseWallAnew(DevPlayer& player, const DevValue&) {
    DevValue& world = Burn(player);
    world["cityDefValue"] = static_cast<int32_t>(WholeWall(player));
    player.Push("push.world.injured", world.Only({"cityDefValue"}));
}

DevValue Repair(DevPlayer& player, const SFSObject&) {
    const DevValue& world = player["world"];
    if (player.Now() <
        world["lastCityDefTime"].Long() + player["dataConfig"]["cityDefInterval"].Long() * DateTime::Minute)
        throw DevError("server_wall_cooldown");
    return RepairWall(player, Tuned(player, "world_fire1", "k3"));
}

DevValue PutOut(DevPlayer& player, const SFSObject&) {
    DevValue& world = Burn(player);
    if (world["ft"].Long() <= player.Now()) throw DevError("102344");  // "Nothing is burning."
    player.Take({{EnumRewardType::R_GOLD, Tuned(player, "world_fire1", "k4")}});
    world["ft"] = int64_t{0};
    DevWorld::ShowCity(player);
    return {{"remainGold", player.Gold()}, {"cityDef", world["cityDefValue"]}};
}

// Puts as many as he wishes into the shelter's stock, or takes them out. Returns by how much the stock has grown.
int64_t ChangeStock(DevValue& stock, const char* key, const DevValue& wish, bool stores) {
    const int64_t change = stores ? wish["num"].Long() : -wish["num"].Long();
    DevValue& stored = stock.Ensure(key, wish[key])["num"];
    if (wish["num"].Long() < 1 || stored.Long() + change < 0) throw DevError("server_shelter_count");
    stored = static_cast<int32_t>(stored.Long() + change);
    return change;
}

// The client is trusted with the capacity.
DevValue Shelter(DevPlayer& player, const SFSObject& body) {
    const bool stores = body.GetInt("type") == 0;
    DevValue shelter = player.Kept["shelter"], armies = player["army"];  // copies: a refusal changes nothing
    DevRewards resources;
    for (const DevValue& wish : DevValue(body.GetSFSArray("resource"))) {
        const int64_t change = ChangeStock(shelter["resource"], "t", wish, stores);
        resources.emplace_back(static_cast<EnumWorldResourceType>(wish["t"].Int()), std::abs(change));
    }
    for (const DevValue& wish : DevValue(body.GetSFSArray("army"))) {
        const int64_t change = ChangeStock(shelter["army"], "army_id", wish, stores);
        DevValue& atHome = armies.Get("id", wish["army_id"])["free"];
        atHome -= change;
        if (atHome.Long() < 0) throw DevError("server_shelter_count");
    }
    if (stores)
        player.Take(resources);
    else
        player.Give(resources);
    player["army"] = armies;
    player.Kept["shelter"] = shelter;
    return shelter.With({{"update_res", {{"resource", player.Resources()}}}});
}

}  // namespace Defences
}  // namespace

int64_t WholeWall(DevPlayer& lord) {
    const DevValue* wall = lord["building"].Find("itemId", EnumBuildingType::WALL);
    return wall ? (*wall)["para2"].Long() + static_cast<int64_t>(EffectOn(lord, GameEffect::CITY_DEF_VALUE)) : 0;
}

DevValue RepairWall(DevPlayer& player, int64_t defence) {
    DevValue& world = Defences::Burn(player);
    const int64_t damage = std::max<int64_t>(WholeWall(player) - world["cityDefValue"].Long(), 0);
    world["cityDefValue"] += std::min(defence, damage);
    world["lastCityDefTime"] = player.Now();
    return world.Only({"cityDefValue", "lastCityDefTime"});
}

void AddDefenceHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) { Defences::FollowFire(player); });
    server.On("march.fought", Defences::CatchFire);
    server.On("fire.ends", Defences::EndFire);
    server.On("city.moved", Defences::RaiseWallAnew);
    server.Handle("world.user.rcd", Defences::Repair);
    server.Handle("buy.citydef", Defences::PutOut);
    server.Handle("shelter.army.or.resource", Defences::Shelter);
    server.Handle("get.shelter.info", [](DevPlayer& player, const SFSObject&) { return player.Kept["shelter"]; });
}
