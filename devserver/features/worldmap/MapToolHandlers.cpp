// The tools of the world map: noted places, the nearest target of a kind, the box for the day's hunts, and cities that
// move.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "config/combat/MonsterTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/alliances/ToySoldierHandlers.h"
#include "devserver/features/activities/battles/SinglePVPHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/WeatherHandlers.h"
#include "devserver/features/worldmap/WorldHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModels.h"

namespace {
namespace MapTools {

constexpr int32_t maxNotes = 100, citySide = WorldMapSpec::MAIN_CITY_TILE_SIZE;
constexpr int32_t searchReaches[] = {24, 72, 200};  // tiles

RapidVector2Int Home(DevPlayer& player) { return DevWorld::PlaceOf(PointOfCity(player)); }

// ---- noted places ----

DevValue AddNote(DevPlayer& player, const SFSObject& body) {
    DevValue& notes = player.Kept["favorites"];
    const int64_t point = body.EnsureGetLong("point");
    const int32_t server = body.EnsureGetInt("server");
    const auto isSame = [&](const DevValue& each) {
        return each["point"].Long() == point && each["server"].Int() == server;
    };
    notes.RemoveIf(isSame);  // it gets the new name and kind, even if there is no room for another
    if (notes.Size() >= maxNotes) throw DevError("server_too_many_notes");
    notes.Add({{"server", server},
               {"point", point},
               {"name", body.EnsureGetUtfString("name")},
               {"type", body.EnsureGetInt("type")},
               {"createTime", player.Now()}});
    return {{"point", point}, {"createTime", player.Now()}, {"state", 1}};
}

DevValue DeleteNotes(DevPlayer& player, const SFSObject& body) {
    std::vector<std::string> gone = body.EnsureGetUtfStringArray("points");
    if (body.EnsureGetInt("type") == 1)  // a single one
        gone = {Format("{0}#{1}", body.EnsureGetInt("server"), body.EnsureGetLong("point"))};
    player.Kept["favorites"].RemoveIf([&](const DevValue& each) {
        return std::ranges::count(gone, Format("{0}#{1}", each["server"].Int(), each["point"].Long())) > 0;
    });
    return DevValue::Object();
}

// ---- the nearest target ----

int32_t LevelOfTarget(const DevValue& tile) {
    if (const auto row = Field_Monster_FancyConfig::GetDataById(tile["t1"].Int())) return row->Level;
    if (const auto row = Largemoster_MapmailConfig::GetDataById(tile["t1"].Int())) return row->Level;
    return tile["l"].Int();
}

bool IsWanted(const DevValue& tile, const SFSObject& body) {
    const EnumTileType type{tile["t"].Int()};
    if (body.EnsureGetBool("cb") || body.EnsureGetInt("t") == static_cast<int32_t>(EnumTileType::ChristmasBoss))
        return type == EnumTileType::ChristmasBoss;
    // Targets of the weather have neither a level nor a family.
    if (type == EnumTileType::WEATHER_RAINDROP || type == EnumTileType::WEATHER_STONE)
        return tile["t"].Int() == body.EnsureGetInt("t");
    if (type != EnumTileType{body.EnsureGetInt("t")}) return false;
    constexpr int32_t beasts = 7;  // for them any level will do, as for a request for 0
    const int32_t level = body.EnsureGetInt("l"), family = body.EnsureGetInt("ft");
    if (level != 0 && family != beasts && LevelOfTarget(tile) != level) return false;
    if (type == EnumTileType::Resource) return tile["t1"].Int() == body.EnsureGetInt("rt") && !tile.Has("o");
    const auto row = Field_Monster_FancyConfig::GetDataById(tile["t1"].Int());
    return family == 0 || (row && row->Type == family);
}

bool IsAlreadyHisTarget(DevPlayer& player, int64_t point) {
    return std::ranges::any_of(DevWorld(player).Marches(), [&](const DevValue& march) {
        return march["ouid"].Text() == player.GameUid && march["dp"].Long() == point &&
               DevMarches::StateOf(march) != EnumMarchState::StateReturn;
    });
}

using IsWantedTile = std::function<bool(const DevValue& tile)>;

DevValue NearestOfAll(DevPlayer& player, const IsWantedTile& isWanted) {
    const DevWorld world(player);
    const RapidVector2Int home = Home(player);
    for (int32_t range : searchReaches) {
        DevValue nearest;
        int32_t shortest = INT32_MAX;
        for (const DevValue& tile : world.TilesAround(home, range)) {
            const RapidVector2Int offset = DevWorld::PlaceOf(tile["i"].Long()) - home;
            if (offset.sqrMagnitude() >= shortest || !isWanted(tile)) continue;
            shortest = offset.sqrMagnitude();
            nearest = tile;
        }
        if (nearest.Has("i")) return nearest;
    }
    return {};
}

// Chooses one to which his troops are already marching only if there is no other.
DevValue Nearest(DevPlayer& player, const IsWantedTile& isWanted) {
    const DevValue other = NearestOfAll(
        player, [&](const DevValue& tile) { return isWanted(tile) && !IsAlreadyHisTarget(player, tile["i"].Long()); });
    return other.Has("i") ? other : NearestOfAll(player, isWanted);
}

// Finds a giant of that level, or of the highest one below it: he may have beaten the strongest giant already.
DevValue GiantUpTo(DevPlayer& player, int32_t level) {
    for (; level > 0; --level) {
        const auto isOfLevel = [level](const DevValue& tile) { return DevMarches::GiantLevelOf(tile) == level; };
        if (const DevValue giant = Nearest(player, isOfLevel); giant.Has("i")) return giant;
    }
    return {};
}

DevValue FindTarget(DevPlayer& player, const SFSObject& body) {
    const EnumTileType type{body.EnsureGetInt("t")};
    // A battlefield has only what belongs to its war. "This works only in your own kingdom."
    if (std::as_const(GroundOf(player)).Has("status")) throw DevError("E17003");
    if (type == EnumTileType::WEATHER_RAINDROP || type == EnumTileType::WEATHER_STONE) DevWeather::ShowTargets(player);
    DevValue targets = DevValue::List();
    const bool isForGiant = type == EnumTileType::LargeMonster && !body.EnsureGetBool("cb");
    const DevValue tile = isForGiant && body.EnsureGetInt("l") > 0
                              ? GiantUpTo(player, body.EnsureGetInt("l"))
                              : Nearest(player, [&](const DevValue& each) { return IsWanted(each, body); });
    if (tile.Has("i")) targets.Add({{"id", tile["i"]}, {"type", tile["t"]}, {"level", LevelOfTarget(tile)}});
    return {{"find_monster", targets}};
}

DevValue FindBoss(DevPlayer& player, const SFSObject&) {
    const DevValue boss =
        Nearest(player, [](const DevValue& each) { return each["t"].Int() == int32_t(EnumTileType::WorldBoss); });
    return boss.Has("i") ? DevValue{{"pos", static_cast<int32_t>(boss["i"].Long())}} : DevValue::Object();
}

// ---- the box for the day's hunts ----

void BeginHuntingDay(DevPlayer& player) {
    if (player.Kept["huntsUntil"].Long() > player.Now()) return;
    player.Kept["huntsUntil"] = player.NextMidnight();
    player["monster_box_info"].Merge({{"curt", 0}, {"rs", false}});
}

DevValue TakeBox(DevPlayer& player, const SFSObject& body) {
    BeginHuntingDay(player);
    DevValue& box = player["monster_box_info"];
    const DevValue* wish = box["mr"].Find("item_id", body.EnsureGetUtfString("itd"));
    if (!wish || box["rs"].Bool() || box["curt"].Int() < box["ntt"].Int()) throw DevError("server_no_box");
    box["rs"] = true;
    return {{"ra", player.Give({DevReward::Goods((*wish)["item_id"].Int(), (*wish)["count"].Int())})}};
}

// ---- cities ----

// He leaves his place, allies in his city go home, and all who look there see it. Returns the place.
int64_t LeavePlace(DevPlayer& player) {
    const int64_t from = PointOfCity(player);
    if (from <= 0) return from;
    DevMarches::SendGuestsHome(player);
    DevWorld world(player);
    world.Push("push.world.mv", DevWorld::CityOf(player).With({{"t", 0}}));
    player["world"]["point"] = int64_t{0};
    world.Remove(from, /*push=*/false);  // a client whose line was lost asks later what has gone
    return from;
}

// Moves his city. Those who look there see it leave its place and arrive at the new one.
DevValue MoveTo(DevPlayer& player, int64_t point) {
    const bool losesShield = WorldMapSpec::IsTileInRelic(DevWorld::PlaceOf(point)) && DevMarches::HasShield(player);
    const int64_t from = LeavePlace(player);
    const std::vector<DevValue> tilesBefore = DevWorld(player).TilesAround(DevWorld::PlaceOf(point), citySide);
    player["world"]["point"] = point;
    DevWorld world(player);
    world.Push("push.world.mv", DevWorld::CityOf(player).With({{"t", 1}}));
    // Nothing new grows beside a city, but the fields to which he has moved stay. Only bandits behind its walls go.
    const auto isBare = [&](const DevValue& tile) {
        return EnumTileType{world.TileAt(tile["i"].Long())["t"].Int()} == EnumTileType::Empty;
    };
    for (const DevValue& tile : tilesBefore) {
        if (EnumTileType{tile["t"].Int()} == EnumTileType::Empty || !isBare(tile)) continue;
        world.Put(tile, /*push=*/false);
        if (isBare(tile)) world.PushTile(tile["i"].Long());
    }
    if (losesShield) DevMarches::EndShield(player);
    player.Raise("city.moved");
    return {{"srcPoint", from}, {"dstPoint", point}};
}

// Around the middle, but not in the black zone, where he would lose his shield without having been warned.
int64_t AnyFreePlace(DevPlayer& player) {
    const DevWorld world(player);
    const auto aroundTheMiddle = [last = world.LastTile()] { return Random::Range(last / 4, last * 2 / 3); };
    const int64_t point = world.FreeNear({aroundTheMiddle(), aroundTheMiddle()}, citySide);
    const bool isUnfit = WorldMapSpec::IsTileInRelic(DevWorld::PlaceOf(point)) ||
                         DevTerritory::IsDisturbed(world, player, point, citySide);
    return isUnfit ? AnyFreePlace(player) : point;
}

// Checks a place for his city, or for a monster that he summons.
void CheckPlace(DevPlayer& player, int64_t point, const DevPlayer* moving) {
    const DevWorld world(player);
    if (!world.IsClear(point, citySide, moving) || DevTerritory::IsDisturbed(world, player, point, citySide))
        throw DevError("server_no_place");
}

void CheckTroopsAreHome(DevPlayer& player) {
    // "Your city can't move while your troops are out."
    if (std::as_const(GroundOf(player))["marches"].Find("ouid", player.GameUid)) throw DevError("108744");
}

// Relocators to other kingdoms have a request of their own.
bool IsRelocator(int32_t item, bool hasChosenPlace) {
    using namespace ItemIds;
    constexpr int32_t toAPlace[] = {AdvancedRelocator, BeginnersRelocator, AllianceRelocator, ArenaRelocator,
                                    LeagueRelocator};
    return hasChosenPlace ? std::ranges::count(toAPlace, item) > 0 : item == RandomRelocator;
}

DevValue MoveCity(DevPlayer& player, const SFSObject& body) {
    const int64_t wish = body.EnsureGetLong("point");
    const int32_t item = player.ItemByUuid(body.EnsureGetUtfString("itemUUid"))["itemId"].Int();
    if (!IsRelocator(item, wish != 0)) throw DevError("102198");  // "You don't have enough of this item."
    CheckTroopsAreHome(player);
    const int64_t point = wish ? wish : AnyFreePlace(player);
    CheckPlace(player, point, &player);
    player.Take({DevReward::Goods(item, 1)});
    return MoveTo(player, point);
}

// Free once a day, if the whole place is in a small throne's range. The client counts these days from midnight UTC.
DevValue MoveFree(DevPlayer& player, const SFSObject& body) {
    DevValue& thrones = player["small_throne"];
    const int64_t point = body.EnsureGetLong("point");
    const int32_t halfRange = thrones["range"].Int() / 2;
    const bool isNear = std::ranges::any_of(thrones["sids"], [&](const DevValue& throne) {
        const RapidVector2Int offset = DevWorld::PlaceOf(point) - DevWorld::PlaceOf(throne.Long());
        return offset.x > -halfRange && offset.y > -halfRange && offset.x < halfRange && offset.y < halfRange;
    });
    if (!isNear) throw DevError("server_no_place");
    CheckTroopsAreHome(player);
    CheckPlace(player, point, &player);
    if (thrones["lastMoveCityTime"].Long() / DateTime::Day == player.Now() / DateTime::Day)
        throw DevError("server_moved_today");
    thrones["lastMoveCityTime"] = player.Now();
    return MoveTo(player, point);
}

DevValue Rebuild(DevPlayer& player, const SFSObject&) {
    if (PointOfCity(player) != 0) throw DevError("server_city_stands");
    MoveTo(player, AnyFreePlace(player));
    return player["world"].Only({"point", "cityDefValue", "lastCityDefTime"});
}

// His marches come home at once. The player is asked to build anew; neighbours do so by themselves.
void LeaveRuins(DevPlayer& player, const DevValue&) {
    DevWorld world(player);
    for (DevValue& march : world.Marches()) {
        if (march["ouid"] != player.GameUid) continue;
        if (DevMarches::StateOf(march) != EnumMarchState::StateReturn) DevMarches::Recall(player, march);
        DevMarches::DueAt(player, march, player.Now());
    }
    LeavePlace(player);
    player.Push("push.world.user.crash", DevValue::Object());
    if (player.IsNeighbour()) MoveTo(player, AnyFreePlace(player));
}

DevValue Summon(DevPlayer& player, const SFSObject& body) {
    const DevValue item = player.ItemByUuid(body.EnsureGetUtfString("uuid"));
    const int64_t point = body.EnsureGetLong("point");
    const int32_t monster = player.Server.Read({"goblins"})[item["itemId"].Text()].Int();
    if (!monster) throw DevError("server_no_place");
    CheckPlace(player, point, /*moving=*/nullptr);
    player.Take({DevReward::Goods(item["itemId"].Int(), 1)});
    DevWorld(player).Put(DevHunt::Monster(EnumTileType::LargeMonster, monster).With({{"i", point}}));
    return DevValue::Object();
}

// ---- the mini-map ----

// Whose cities stand on his map, without himself.
std::vector<DevPlayer*> MembersHere(DevPlayer& player, const DevValue* alliance) {
    if (!alliance) return {};
    std::vector<DevPlayer*> members = DevAlliances::Players(player.Server, *alliance);
    std::erase_if(members, [&](DevPlayer* each) {
        return each == &player || PointOfCity(*each) <= 0 || each->KingdomId() != player.KingdomId();
    });
    return members;
}

DevValue TellMarks(DevPlayer& player, const SFSObject&) {
    const DevValue none = DevValue::List({}, SFSType::LongArray);
    DevValue members = none, friends = none, territory = none, reply = DevValue::Object();
    for (DevPlayer* member : MembersHere(player, DevAlliances::Of(player))) {
        const int64_t point = PointOfCity(*member);
        members.Add(point);
        if (DevAlliances::Membership(*member)["rank"].Int() == AllianceLeaderRank) reply["pointId"] = point;
    }
    const std::string befriended = DevAlliances::FriendshipOf(player)["uuid"].Text();
    for (DevPlayer* member : MembersHere(player, DevAlliances::Find(player.Server, befriended)))
        friends.Add(PointOfCity(*member));
    for (const DevValue& building : std::as_const(GroundOf(player))["buildings"])
        if (DevTerritory::IsHolder(player, building) &&
            EnumTileType{building["type"].Int()} != EnumTileType::AllianceWeapon)
            territory.Add(building["point"].Long());
    return reply.With({{"memberPointId", members}, {"friend_memberPointId", friends}, {"territoryPointId", territory}})
        .Merge(DevForts::Marks(DevWorld(player)))
        .Merge(DevToyWar::Marks(player))
        .Merge(DevSinglePVP::Marks(player));
}

// ---- the search for a rich city, a few times a day ----

constexpr int32_t searchesADay = 5;

DevValue SearchesLeft(DevPlayer& player) {
    if (player.Kept["searchesUntil"].Long() <= player.Now()) {
        player.Kept["searchesUntil"] = player.NextMidnight();
        player.Kept["searches"] = searchesADay;
    }
    return {{"last_num", player.Kept["searches"]}, {"all_time", searchesADay}};
}

// A city without a shield. He may exclude all lords who have an alliance; his allies never count.
bool CanBePlundered(DevPlayer& player, DevPlayer& lord, bool mayBeAllied) {
    if (&lord == &player || PointOfCity(lord) <= 0 || DevMarches::HasShield(lord)) return false;
    const DevValue* alliance = DevAlliances::Of(lord);
    return !alliance || (mayBeAllied && alliance != DevAlliances::Of(player));
}

DevPlayer* RichestCity(DevPlayer& player, EnumRewardType good, const SFSObject& body) {
    const int64_t maxPower = body.EnsureGetLong("ft"), maxLevel = body.EnsureGetInt("mt");
    const bool mayBeAllied = body.EnsureGetInt("inv") == 1;
    DevPlayer* richest = nullptr;
    for (DevPlayer* lord : LordsOn(player.Server, player.KingdomId())) {
        if (!CanBePlundered(player, *lord, mayBeAllied)) continue;
        if (PublicInfo(*lord)["power"].Long() > maxPower || lord->MainLevel() > maxLevel) continue;
        if (!richest || lord->Count(good) > richest->Count(good)) richest = lord;
    }
    return richest;
}

DevValue SearchCity(DevPlayer& player, const SFSObject& body) {
    const int32_t item = body.EnsureGetInt("item_id"), type = body.EnsureGetInt("rt");
    if (item != ItemIds::SupplyRadar || SearchesLeft(player)["last_num"].Int() < 1 || type < 0 ||
        EnumRewardType{type} > EnumRewardType::R_FOOD)
        throw DevError("item_use_error");
    DevPlayer* found = RichestCity(player, EnumRewardType{type}, body);
    if (found) {
        player.Take({DevReward::Goods(item, 1)});
        player.Kept["searches"] -= 1;
        const RapidVector2Int place = Home(*found);
        DevMails::Deliver(
            player, Mail::EnumMailType::MAIL_SYSTEM,
            {{"title", "new_goods_201820"},  // "Find Resources"
             {"serverId", player.KingdomId()},
             // "{0} has {1} {2} and no shield: {3}"
             {"contents", Format("new_goods_201824|{0}|{1:N0}|{2}|[{3}:{4}]", (*found)["user"]["name"].Text(),
                                 found->Count(EnumRewardType{type}), type, place.x, place.y)}});
    }
    return SearchesLeft(player).With({{"sa", int32_t{found != nullptr}}, {"item", player.Item(item)}});
}

}  // namespace MapTools
}  // namespace

void AddMapToolHandlers(DevServer& server) {
    using namespace MapTools;
    server.Handle("world.favo.get",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"favo", player.Kept["favorites"]}}; });
    server.Handle("world.favo.add", AddNote);
    server.Handle("world.favo.del", DeleteNotes);
    server.Handle("monster.find", FindTarget);
    server.Handle("get.boss.pos", FindBoss);
    server.Handle("monster.box.reward", TakeBox);
    server.Handle("world.mv", MoveCity);
    server.Handle("world.mv.strongholdRange", MoveFree);
    server.Handle("world.user.rcr", Rebuild);
    server.Handle("summon.large.monster", Summon);
    server.Handle("world.al.leader.pt", TellMarks);
    server.Handle("get.search.resource.good.status",
                  [](DevPlayer& player, const SFSObject&) { return SearchesLeft(player); });
    server.Handle("search.most.resource.no.protect", SearchCity);
    server.On("login", [](DevPlayer& player, const DevValue&) { BeginHuntingDay(player); });
    // After a hunt he is told today's count, also if the monster still lives.
    server.On("march.fought", [](DevPlayer& player, const DevValue&) { BeginHuntingDay(player); });
    server.On("city.destroyed", LeaveRuins);
    server.On("deed", [](DevPlayer& player, const DevValue& deed) {
        if (deed["kind"].Text() != "monster") return;
        BeginHuntingDay(player);
        player["monster_box_info"]["curt"] += deed["count"].Int();
    });
}
