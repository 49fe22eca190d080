// What alliances do together on the map: their ground and its effects, their boss, the leader's mark, and troops and
// heroes for each other. Their buildings are in TerritoryHandlers.cpp.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "alliance/war/AllianceBossDataSpec.h"
#include "config/combat/MonsterTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "engine/text/Format.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace AllianceWars {

using Body = const SFSObject&;
// Levels run from 1 to this one, for fortresses and mines alike: TellTerritory sends one range for
// each level, and Upgrade refuses a building that has reached it.
constexpr int32_t highestLevel = 5, leaderRank = AllianceLeaderRank;

EnumTileType TypeOf(const DevValue& building) { return EnumTileType{building["type"].Int()}; }

// ---- its ground ----

int32_t UpgradeCost(const DevValue& building) {
    // The price grows with the level that the building has now: from 3 to 4 it costs three times
    // the base price. Whatever isn't a fortress pays the price of a mine.
    const bool isFortress = TypeOf(building) == EnumTileType::AllianceArea;
    return building["level"].Int() * (isFortress ? DevTerritory::FortressSupplies : DevTerritory::MineSupplies);
}

DevValue TellTerritory(DevPlayer& player, Body) {
    DevAlliances::Own(player);
    DevValue buildings = DevValue::List(), ranges = DevValue::List({}, SFSType::IntArray);
    for (const DevValue& each : player.Kingdom()["buildings"])
        // An event's mine isn't the alliance's own of that kind.
        if (DevTerritory::IsHolder(player, each) && TypeOf(each) != EnumTileType::AllianceWeapon && !each.Has("tile"))
            buildings.Add(DevTerritory::AsSent(player.Server, each).With({{"up_supplies", UpgradeCost(each)}}));
    // In order of level, so the first entry is the range of a fortress of level 1. The ranges
    // don't depend on what the alliance has built.
    for (int32_t level = 1; level <= highestLevel; ++level)
        ranges.Add(DevTerritory::RangeOf({{"type", EnumTileType::AllianceArea}, {"level", level}}));
    DevValue reply{{"territory", buildings},
                   {"range", ranges},
                   // The level of the fortress that a mine's next level takes, and each resource's first one.
                   {"res_max_lv", DevValue::List({1, 1, 2, 3, 4}, SFSType::IntArray)},
                   {"unlock_res", DevTerritory::FortressForMine()}};
    // The price of each fortress in TerritoryConfig, by its number.
    for (const char* fortress : {"build_t1_s", "build_t2_s"}) reply[fortress] = DevTerritory::FortressSupplies;
    // Resources are numbered from 0 to 3, which gives the keys "build_r0_s" to "build_r3_s" and
    // "init_res_r0" to "init_res_r3". All four have the same price and the same first store.
    for (int32_t resource = 0; resource < 4; ++resource)
        reply.Merge({{Format("build_r{0}_s", resource), DevTerritory::MineSupplies},
                     {Format("init_res_r{0}", resource), DevTerritory::MineStore}});
    return reply;
}

// Serves both upgrade commands: the type of the building at the point, not the command, decides
// which right is needed and which rules hold. The checks of holder, right and level come before
// anything is spent or changed.
DevValue Upgrade(DevPlayer& player, Body body) {
    DevValue* building = DevTerritory::At(player, body.EnsureGetLong("point"));
    if (!building || !DevTerritory::IsHolder(player, *building)) throw DevError("server_march_target");
    const bool isMine = TypeOf(*building) == EnumTileType::SuperMine;
    DevValue& alliance = DevAlliances::OwnWithRight(
        player, isMine ? EnumAllianceAuthority::PlaceSupplyDepot : EnumAllianceAuthority::PlaceCommand);
    const int32_t level = (*building)["level"].Int();
    // A mine can't get more than one level ahead of the alliance's best fortress: from 2 to 3 it
    // needs a fortress of level 2, which is also the third number in the "res_max_lv" of
    // TellTerritory. A fortress is bound by the highest level alone.
    if (level >= highestLevel || (isMine && DevTerritory::BestFortress(player) < level))
        throw DevError("server_march_target");
    // Must come before the level is raised, as UpgradeCost reads the level from the building.
    DevTerritory::Spend(player, alliance, UpgradeCost(*building));
    // The greatest defence follows from the level, so it is read before and after the change, and
    // only the difference is added. Damage thus stays: if the maximum goes from 1000 to 1500, a
    // building with 600 left gets 1100 and still lacks 400.
    const int32_t oldMaxDefence = DevTerritory::AsSent(player.Server, *building)["maxDef"].Int();
    (*building)["level"] = level + 1;
    (*building)["curDef"] += DevTerritory::AsSent(player.Server, *building)["maxDef"].Int() - oldMaxDefence;
    if (isMine) {
        using enum DevTerritory::MineEffect;
        // Only the growth of the bonus is added, as a share of the first store, so what was
        // already taken from the mine isn't filled up again. If the bonus goes from 0.1 to 0.3,
        // the mine gains a fifth of MineStore.
        const double addedStore = DevTerritory::MineBonus(Store, level + 1) - DevTerritory::MineBonus(Store, level);
        DevTerritory::Refresh(player, *building);  // what was gathered so far
        (*building)["tq"] += std::llround(DevTerritory::MineStore * addedStore);
    }
    // For a mine this is the second call: the one above ran before the store grew, this one works
    // with the new amount.
    DevTerritory::Refresh(player, *building);
    DevWorld(player).PushTile((*building)["point"].Long());  // with its new border
    DevTerritory::TellOfGround(player, *building);
    DevTerritory::Log(player, *building, EnumAllianceEvent::TerritoryUpgrade);
    return DevValue::Object();
}

// Prolongs the life of a weapon that the alliance holds, paid from the alliance's stock. Holder,
// rank and time left are checked before the price is taken.
DevValue Charge(DevPlayer& player, Body body) {
    DevValue* weapon = DevTerritory::At(player, body.EnsureGetLong("point"));
    if (!weapon || !DevTerritory::IsHolder(player, *weapon)) throw DevError("server_march_target");
    DevValue& alliance = DevAlliances::Own(player);
    // His client offers it by rank, too; the right to place weapons can be given to any.
    if (DevAlliances::Membership(player)["rank"].Int() < DevAlliances::OfficerRank)
        throw DevError("115286");  // "Only the two highest ranks can do this."
    // "endTime" is in seconds but the server's clock is in milliseconds, hence the division.
    // Charging is possible only once no more than ChargeHours hours are left.
    const int64_t secondsLeft = (*weapon)["endTime"].Long() - player.Now() / 1000;
    // Another member was faster: "That isn't possible right now. Please try again later."
    if (secondsLeft > DevTerritory::ChargeHours * 3600) throw DevError("165145");
    // The weapon's own item decides both the price and the time gained. That time is added to the
    // old end, not to now, so nothing of what is left gets lost: with 1 hour left, a cycle of 24
    // hours gives 25.
    const DevValue rules = DevTerritory::WeaponRules(player.Server, (*weapon)["itemId"]);
    DevTerritory::Spend(player, alliance, rules["deploy_supply"].Int(), rules["deploy_parts"].Int());
    (*weapon)["endTime"] += rules["life_cycle"].Int();
    DevTerritory::Refresh(player, *weapon);
    return DevValue::Object();
}

// The ground's effects on the city that stands on it.
DevValue EffectsOn(DevPlayer& player) {
    // Both keys are always present, at 0 unless set below. Callers merge this into the player's
    // data, where a missing key would leave an old effect standing. At most one becomes 1: the
    // good one under a fortress of his own alliance, the bad one under another's.
    DevValue effects{{"territory_positive_effect", 0}, {"territory_negative_effect", 0}};
    if (const DevValue* fortress = DevTerritory::FortressOver(player, PointOfCity(player)))
        effects[DevTerritory::IsHolder(player, *fortress) ? "territory_positive_effect" : "territory_negative_effect"] =
            1;
    return effects;
}

// Works the effects out anew instead of changing the old ones, so it can run after any event that
// may matter, even if nothing has changed. The stored data and the push get the same values.
void TellEffects(DevPlayer& player, const DevValue&) {
    const DevValue effects = EffectsOn(player);
    player.Data.Merge(effects);
    player.Push("push.territory.effect", effects);
}

// ---- its boss: one a day ----

using Formation = Alliance_Big_Boss_PlaceConfigLine;

// Both parts grow with the level for the boss: level 3 gives 60 gold and 3 of the wood item.
// TellBoss announces the same list that RewardDefeat sends, so a change here reaches both.
DevRewards RewardsOfItsDefeat(const Formation& boss) {
    return {{EnumRewardType::R_GOLD, 20 * DevTerritory::LevelForBoss(boss)},
            DevReward::Goods(ItemIds::Wood10K, DevTerritory::LevelForBoss(boss))};
}

// The mail goes to all players of the alliance named in the event, not just to the one for whom it
// was raised; he only gives access to the server. If the formation or the alliance can't be found,
// nobody gets a mail.
void RewardDefeat(DevPlayer& player, const DevValue& beaten) {
    const auto boss = DevTerritory::FormationOf(beaten["main"].Int());
    const DevValue* alliance = DevAlliances::Find(player.Server, beaten["alliance"].Text());
    if (!boss || !alliance) return;
    for (DevPlayer* member : DevAlliances::Players(player.Server, *alliance))
        DevMails::Deliver(*member, Mail::EnumMailType::MAIL_SYSTEM,
                          {{"title", "allianceboss_title"},
                           {"contents", "119405"},  // "The boss is beaten."
                           {"ra", AsRecords(RewardsOfItsDefeat(*boss))}});
}

// Where the alliance's boss stands: its main part. The others are tiles of their own.
DevValue PlacedBosses(DevPlayer& player, const DevValue& alliance) {
    // The parameter is the alliance's uid, not its record, since that is what a tile keeps in
    // "ai".
    DevValue placed = DevValue::List();
    for (const DevValue& tile : player.Kingdom()["tiles"]) {
        // A tile whose time is over may still be in the list, so the type alone isn't enough.
        const bool isItsBoss = EnumTileType{tile["t"].Int()} == EnumTileType::AllianceBigBoss &&
                               tile["until"].Long() > player.Now() && tile["ai"] == alliance;
        const int32_t part = tile["t1"].Int();
        // The formation is looked up only for tiles that passed the test above. A part counts if
        // it is the main one of its own formation, so a boss made of several tiles gives a single
        // entry.
        const auto formation = isItsBoss ? DevTerritory::FormationOf(part) : nullptr;
        if (formation && formation->Mainboss == part) placed.Add({{"pos", part}, {"pid", tile["i"]}});
    }
    return placed;
}

// The reply has the difficulties of the kind that he looks at; the list of all kinds asks for none.
DevValue TellBoss(DevPlayer& player, Body body) {
    const DevValue* alliance = DevAlliances::Of(player);
    if (!alliance) return DevValue::Object();
    const DevValue placed = PlacedBosses(player, (*alliance)["uid"]);
    DevValue tiers = DevValue::List();
    // A request without a kind, that is 0, is answered with the difficulties of kind 1.
    const int32_t kind = std::max(body.EnsureGetInt("type"), 1);
    for (const Formation& boss : Alliance_Big_Boss_PlaceConfig::DataList())
        if (boss.Type == kind)
            tiers.Add({{"un_lv", DevTerritory::LevelForBoss(boss)},
                       {"pos", boss.Mainboss},
                       {"al_ra", AsRecords(RewardsOfItsDefeat(boss))},
                       {"ra", AsRecords(DevTerritory::RewardsOfABlow(boss.Mainboss))}});
    // Together with the placed bosses this gives three states. Not called and none placed: "lct"
    // is 1 and "kill" 0. One stands on the map: both are 0. Called today but none stands any more:
    // "lct" is 0 and "kill" 1.
    const bool wasCalled = (*alliance)["boss_until"].Long() > player.Now();
    return {{"reward_cfg", tiers},
            {"boss_info", placed},
            {"lct", wasCalled || placed.Size() > 0 ? 0 : 1},
            {"kill", wasCalled && placed.Size() == 0 ? 1 : 0},
            {"refresh_time", player.NextMidnight()},
            {"power_level", std::max((*alliance)["present_level"].Int(), 1)}};
}

// ---- gathering ----

// Those on other maps lose the mark that they had: there is only one.
DevValue MarkPlace(DevPlayer& player, Body body) {
    DevValue& alliance = DevAlliances::Own(player);
    // "Your rank doesn't allow that."
    if (DevAlliances::Membership(player)["rank"].Int() != leaderRank) throw DevError("115272");
    // The place arrives as a 32-bit number and is widened, so that a real mark and the empty one
    // below hold numbers of the same type.
    const DevValue marks{{"leaderPoint", PointOfCity(player)},
                         {"rallyPoint", int64_t{body.EnsureGetInt("rallyPoint")}}};
    // Zero for both points means that there is no mark; MoveMark tests for it in the same way.
    const DevValue none{{"leaderPoint", int64_t{0}}, {"rallyPoint", int64_t{0}}};
    alliance.Merge(marks)["markedOn"] = player.KingdomId();
    // The alliance keeps one mark and the kingdom it is on. Members are told according to their
    // own kingdom: those elsewhere get the empty mark, which clears an earlier one on their map.
    for (DevPlayer* member : DevAlliances::Players(player.Server, alliance))
        member->Push("push.rally.point", member->KingdomId() == player.KingdomId() ? marks : none);
    return DevValue::Object();
}

// The line to the marked place begins at the leader's city.
void MoveMark(DevPlayer& player, const DevValue&) {
    // Runs whenever a city moves, but only the leader's move matters, and only while there is a
    // mark. The marked place itself stays as it is.
    DevValue* alliance = DevAlliances::Of(player);
    if (!alliance || DevAlliances::Membership(player)["rank"].Int() != leaderRank ||
        DevAlliances::RecordOf(player)["rallyPoint"].Long() <= 0)  // none on this map
        return;
    (*alliance)["leaderPoint"] = PointOfCity(player);
    DevAlliances::PushUpdate(player.Server, *alliance);
}

// Beside its leader, or another member if he leads it himself or the leader's city isn't on this map.
DevValue FindPlaceNearAlliance(DevPlayer& player, Body) {
    // The new city needs a free square of two by two tiles. The search around one member's city
    // ends at a distance of 30; then the next member's city is tried.
    constexpr int32_t citySide = 2, farthest = 30;
    const DevWorld world(player);
    const auto isFree = [&](RapidVector2Int place) { return world.IsFree(DevWorld::PointOf(place), citySide); };
    std::vector<DevPlayer*> members = DevAlliances::Players(player.Server, DevAlliances::Own(player));
    // Puts the leader first and keeps the others in their order, so the loop below tries his city
    // before any other.
    std::ranges::stable_partition(
        members, [](DevPlayer* each) { return DevAlliances::Membership(*each)["rank"].Int() == leaderRank; });
    for (DevPlayer* member : members) {
        // Passes over the player himself, members without a city on the map, and those in another
        // kingdom, whose points would mean nothing here.
        if (member == &player || PointOfCity(*member) <= 0 || member->KingdomId() != player.KingdomId()) continue;
        const RapidVector2Int city = DevWorld::PlaceOf(PointOfCity(*member));
        if (const auto place = DevHunt::NearestPlace(city, citySide, farthest, isFree))
            return {{"targetPoint", DevWorld::PointOf(*place)}};
    }
    // Point 0 tells that no member's city has room near it.
    return {{"targetPoint", int64_t{0}}};
}

// ---- troops for each other ----

DevValue ListGuests(DevPlayer& player, Body) {
    // The same marches give both the total of soldiers and the list, so the two can't disagree.
    const std::vector<DevValue*> guests = DevMarches::HelpersIn(player, PointOfCity(player));
    DevValue list = DevValue::List();
    for (const DevValue* march : guests) list.Add(DevMarches::TroopOf(player.Server, *march));
    return {{"forces", DevMarches::SoldiersOfAll(guests)}, {"list", list}};
}

// Asks about a point, which needn't be the player's own city. If no lord lives there, the room is
// 0.
DevValue TellRoom(DevPlayer& player, Body body) {
    const int64_t point = body.EnsureGetLong("point");
    DevPlayer* host = DevWorld(player).LordAt(point);
    return {{"forces", DevMarches::SoldiersOfAll(DevMarches::HelpersIn(player, point))},
            {"max", host ? DevMarches::RoomForAllies(*host) : 0}};
}

// ---- heroes for each other: "requests", and from when on he can lend again ----

constexpr int64_t lendingPauseMinutes = 120;

// Before the first request there is no list yet, so an empty one is sent in its place. "cd" is in
// minutes, while "time" is a moment in milliseconds.
DevValue TellRequests(DevPlayer& player, Body) {
    const DevValue& lending = player.Kept["lending"];
    return {{"list", lending["requests"].IsList() ? lending["requests"] : DevValue::List()},
            {"cd", lendingPauseMinutes},
            {"time", lending["until"].Long()}};
}

// Lending only ends the request: he keeps his heroes, and the battles of neighbours aren't fought.
DevValue Lend(DevPlayer& player, Body body) {
    DevValue& lending = player.Kept["lending"];
    if (lending["until"].Long() > player.Now()) throw DevError("rts_war_game_help_cd");
    // The results of this lookup and the next aren't used, and the hero list stays unchanged. Both
    // come before the request is removed and the pause begins.
    for (const std::string& uuid : body.EnsureGetUtfStringArray("uuid")) player["herolist"].Get("uuid", uuid);
    lending["requests"].Get("uid", body.EnsureGetUtfString("uid"));
    lending["requests"].RemoveWhere("uid", body.EnsureGetUtfString("uid"));
    // 120 minutes are 7,200,000 milliseconds, the unit of the server's clock.
    lending["until"] = player.Now() + lendingPauseMinutes * 60'000;
    return DevValue::Object();
}

// One more member asks the player to lend him heroes.
void AskForHeroes(DevPlayer& player, const DevValue&) {
    // Adds at most one request for each call: the first neighbour among the members who has none
    // open asks, and the loop ends with him. If all of them have asked already, nothing happens.
    DevValue* alliance = DevAlliances::Of(player);
    if (!alliance) return;
    for (DevPlayer* member : DevAlliances::Players(player.Server, *alliance)) {
        if (!member->IsNeighbour() || player.Kept["lending"]["requests"].Find("uid", member->GameUid)) continue;
        // The "uid" is the key of a request: the search above uses it to avoid a second one from
        // the same member, and lending or declining removes the request by it.
        const DevValue request = PublicInfo(*member)
                                     .Only({"name", "abbr", "pic", "picVer"})
                                     .With({{"uid", member->GameUid}, {"msg", "rts_war_game_request_default"}});
        player.Kept["lending"]["requests"].Add(request);
        NoteVisit(*member, player.Now());
        return player.Push("push.rts.war.game.request", request);
    }
}

}  // namespace AllianceWars
}  // namespace

// Connects the functions above with the commands of the client and with events that other features
// raise. Some serve several names, such as Upgrade and TellEffects.
void AddAllianceWarHandlers(DevServer& server) {
    using namespace AllianceWars;
    server.Handle("territory.check", TellTerritory);
    server.Handle("territory.upgrade", Upgrade);
    server.Handle("territory.resource.upgrade", Upgrade);
    server.Handle("recharge.super.weapon", Charge);
    server.Handle("get.alliance.boss.info", TellBoss);
    server.On("boss.beaten", RewardDefeat);
    server.Handle("leader.rally.point", MarkPlace);
    server.On("city.moved", MoveMark);
    server.Handle("al.point.find", FindPlaceNearAlliance);
    server.Handle("al.ref.list", ListGuests);
    server.Handle("al.ref.cnt", TellRoom);
    server.Handle("rts.war.game.assist.info", TellRequests);
    server.Handle("rts.war.game.assist.hero", Lend);
    // Declining removes the request as lending does, but starts no pause.
    server.Handle("rts.war.game.remove.assist", [](DevPlayer& player, Body body) {
        player.Kept["lending"]["requests"].RemoveWhere("uid", body.EnsureGetUtfString("uid"));
        return DevValue::Object();
    });
    // At login the effects only go into the player's data, without the push that TellEffects adds.
    server.On("login", [](DevPlayer& player, const DevValue&) { player.Data.Merge(EffectsOn(player)); });
    for (const char* event : {"city.moved", "ground.changed", "alliance.joined", "alliance.left"})
        server.On(event, TellEffects);
    // The first request comes 90 seconds after joining, later ones at midnight. If he has left by
    // then, AskForHeroes finds no alliance and does nothing.
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) { player.Later(90, "alliance.lends"); });
    // This drops the open requests together with the pause, as both are kept in the same record.
    server.On("alliance.left", [](DevPlayer& player, const DevValue&) { player.Kept.Remove("lending"); });
    server.On("alliance.lends", AskForHeroes);
    AtEachMidnight(server, "lending", [](DevPlayer& player) { AskForHeroes(player, {}); });
}
