// Bosses that an alliance summons. Each is a formation of parts, which are ordinary tiles.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/war/AllianceBossCtrl.h"
#include "config/combat/MonsterTables.h"
#include "config/general/AllianceTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace AllianceBosses {

// Places a summoned boss on the world map as one tile per part, takes the blows that land on those
// tiles, and clears them when the main part falls. CreateBoss and PlaceListedBosses both go
// through PutBoss, which empties the ground, puts the parts and then notes on the main tile how
// many other parts live. StrikeBoss lowers one part's health and renews that note, which
// PastGuards reads to weaken later hits. Parts don't store their formation: it is worked out again
// from the part's id in "t1" and the table's offsets. The attacks left today are in
// "alliance_boss" under "lat".
constexpr int64_t lifeMs = DateTime::Day;

// Throws when the part or its monster isn't in the tables. An unknown alliance is no error: "asn"
// then stays empty. The part starts with full health, as "mchp" and "mmhp" are equal.
DevValue PartOfBoss(DevServer& server, int32_t id, int64_t point, const std::string& alliance) {
    const auto part = Alliance_Big_BossConfig::GetDataById(id);
    const auto monster = part ? Alliance_Big_Boss_MonsterConfig::GetDataById(part->Monsterid) : nullptr;
    if (!monster) throw DevError("server_march_target");
    const DevValue* owner = DevAlliances::Find(server, alliance);
    // In milliseconds. "rt" tells the same moment in whole seconds, which fit into 32 bits where
    // milliseconds would not.
    const int64_t until = server.Now() + lifeMs;
    return {{"t", EnumTileType::AllianceBigBoss},
            {"i", point},
            {"id", point},
            {"t1", std::to_string(id)},
            {"mchp", monster->Maxhp},
            {"mmhp", monster->Maxhp},
            {"ai", alliance},
            {"asn", owner ? (*owner)["abbr"] : DevValue()},
            {"until", until},
            {"rt", static_cast<int32_t>(until / 1000)}};
}

// The places of a formation's parts, when one of them is at that place.
std::vector<std::pair<int32_t, int64_t>> PartsAround(const Alliance_Big_BossConfigLine& origin, int64_t point) {
    const RapidVector2Int place = DevWorld::PlaceOf(point);
    std::vector<std::pair<int32_t, int64_t>> parts;
    // The table's X and Y count within the formation, so only their difference from the origin
    // matters. With the origin at (2, 2) in the table and at (100, 50) on the map, a part at (3,
    // 1) stands at (101, 49). The origin itself is in the result, with offset zero.
    for (const Alliance_Big_BossConfigLine& part : Alliance_Big_BossConfig::DataList())
        if (part.Bossid == origin.Bossid)
            parts.emplace_back(part.Id,
                               DevWorld::PointOf(place + RapidVector2Int{part.X - origin.X, part.Y - origin.Y}));
    return parts;
}

// The other parts of a boss guard the leader of a pack, or shield the colossus.
constexpr const char *guarded = "8", *shielded = "19";

// The living parts that guard or shield the main one, under the number of that buff.
DevValue BuffsOf(DevWorld& world, const Alliance_Big_BossConfigLine& main, int64_t point) {
    // Counts from the tiles as they are on the map now, so a caller must put a changed tile back
    // before it asks. The main part itself is left out.
    int32_t alive = 0;
    for (const auto& [id, place] : PartsAround(main, point))
        alive += id != main.Id && world.TileAt(place)["mchp"].Int() > 0;
    const auto monster = Alliance_Big_Boss_MonsterConfig::GetDataById(main.Monsterid);
    const std::string_view buffs = monster ? monster->Buffid : "";
    // A Buffid that ends with "19" puts the count under "19", any other under "8". Without a
    // Buffid the key is still there, but with an empty value.
    return {{buffs.ends_with(shielded) ? shielded : guarded, buffs.empty() ? DevValue() : DevValue(alive)}};
}

// Removes fields and monsters under a boss. Each part of a pack takes the place of what was there, but its leader also
// covers the tile between them.
void ClearGround(DevWorld& world, const Alliance_Big_Boss_PlaceConfigLine& formation, int64_t point) {
    static constexpr RapidVector2Int between[] = {{-1, -1}};
    const bool isPack = formation.Type == static_cast<int32_t>(EnumAllianceBossType::Pack);
    const RapidVector2Int main = DevWorld::PlaceOf(point);
    // For a pack this is the single tile diagonally next to the leader; other formations clear all
    // the offsets of a tile of size 3 around the main part.
    for (const RapidVector2Int cell : isPack ? std::span(between) : WorldMapSpec::GetTileOffsetBySize(3)) {
        const int64_t place = DevWorld::PointOf(main + cell);
        const auto type = EnumTileType{world.TileAt(place)["t"].Int()};
        // Tiles of other types stay as they are. The empty tile that replaces a field or monster
        // gets the same lifetime as a boss part, one day.
        if (type == EnumTileType::Resource || type == EnumTileType::FieldMonster)
            world.Put({{"t", EnumTileType::Empty}, {"i", place}, {"until", world.Server().Now() + lifeMs}});
    }
}

// The point is the place of the main part; the rest follow from the table. Nothing is pushed from
// here, so a caller whose client should see the boss at once must push the tiles itself, as
// CreateBoss does.
void PutBoss(DevPlayer& lordOfKingdom, int32_t formationId, int64_t point, const std::string& alliance) {
    const auto formation = Alliance_Big_Boss_PlaceConfig::GetDataById(formationId);
    const auto main = formation ? Alliance_Big_BossConfig::GetDataById(formation->Mainboss) : nullptr;
    // Refused before ClearGround, so an unknown formation leaves the map untouched.
    if (!main) throw DevError("server_march_target");
    DevWorld world(lordOfKingdom);
    ClearGround(world, *formation, point);
    for (const auto& [id, place] : PartsAround(*main, point))
        world.Put(PartOfBoss(lordOfKingdom.Server, id, place, alliance), /*push=*/false);
    // This has to follow the loop: BuffsOf counts living parts on the map, and would find none
    // before they are put. The main tile is then put a second time, now with the count.
    world.Put(world.TileAt(point).With({{"boss_buff", BuffsOf(world, *main, point)}}), /*push=*/false);
}

// The client names each part of the boss, and its place.
DevValue CreateBoss(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = DevAlliances::OwnWithRight(player, EnumAllianceAuthority::OpenAllianceBoss);
    DevCrossings::CheckIsHome(player);
    // One summons a day: "boss_until" is set to the next midnight below, even if the boss is
    // beaten earlier.
    if (alliance["boss_until"].Long() > player.Now()) throw DevError("server_boss_summoned");
    std::vector<int64_t> points;
    std::vector<int32_t> parts;
    // The two lists run in parallel: points[i] is the place of parts[i].
    body.Take("points", points).Take("pos", parts);
    // A part is the main one if the formation that it belongs to names it as Mainboss.
    const auto isMain = [](int32_t part) {
        const auto formation = DevTerritory::FormationOf(part);
        return formation && formation->Mainboss == part;
    };
    const auto main = std::ranges::find_if(parts, isMain);
    const auto index = static_cast<size_t>(main - parts.begin());
    // Covers two cases at once. If no part is a main one, index equals parts.size(); if the client
    // sent fewer points than parts, the main one may lack a place. With 5 parts, 3 points and the
    // main part at index 4, 4 >= 3 is refused.
    if (index >= std::min(points.size(), parts.size())) throw DevError("server_march_target");
    const auto formation = DevTerritory::FormationOf(*main);
    // An alliance without a level counts as level 1, so it can summon the first boss of each type.
    if (std::max(alliance["present_level"].Int(), 1) < DevTerritory::LevelForBoss(*formation))
        throw DevError("server_march_target");
    // Just the main part's point is used for placing. The client's other points merely choose the
    // tiles that the push below reports.
    PutBoss(player, formation->Id, points[index], alliance["uid"].Text());
    DevValue message{{"boss", DevValue::List()}};
    for (int64_t point : points) message["boss"].Add(DevWorld(player).TileAt(point));
    DevWorld(player).Push("push.create.alliance.boss", message);
    // Set last, so that a refusal further up doesn't use up the day's summons.
    alliance["boss_until"] = player.NextMidnight();
    return DevValue::Object();
}

// What the pack's guards let through to its leader: his window says how much they hold off, and counts them.
int64_t PastGuards(const DevValue& part, int64_t hit) {
    // Value is expected to be negative in the table, hence the minus. Were it -20, three living
    // guards would hold off 60 percent, and a hit of 1000 would do 400. From 100 percent on
    // nothing gets through. A part that has no count under "8" takes the whole hit.
    const auto buff = Alliance_Big_Boss_BuffConfig::GetDataById(NumberOrZero(guarded));
    const int32_t heldOff = buff ? -buff->Value * part["boss_buff"][guarded].Int() : 0;
    return hit * std::clamp(100 - heldOff, 0, 100) / 100;
}

// Puts those that the files list on the map, once.
void PlaceListedBosses(DevPlayer& lordOfKingdom) {
    // The exchange empties the list before the first boss is placed, so the next login finds
    // nothing to place.
    for (const DevValue& boss : std::exchange(GroundOf(lordOfKingdom)["bosses"], DevValue()))
        PutBoss(lordOfKingdom, boss["formation"].Int(), DevWorld::PointOf({boss["x"].Int(), boss["y"].Int()}),
                boss["alliance"].Text());
}

// Resets his attacks on the alliance's boss.
void BeginDay(DevPlayer& player) {
    constexpr int32_t attacksADay = 5;
    // Runs at login as well as at midnight. While the noted day lasts it changes nothing, so
    // logging in again doesn't refill the attacks.
    if (player.Kept["bossDayUntil"].Long() > player.Now()) return;
    player.Kept["bossDayUntil"] = player.NextMidnight();
    player["alliance_boss"]["lat"] = attacksADay;
}

}  // namespace AllianceBosses
}  // namespace

// Null if the part is unknown, or if its Bossid has no formation.
Ptr<const Alliance_Big_Boss_PlaceConfigLine> DevTerritory::FormationOf(int32_t partId) {
    const auto part = Alliance_Big_BossConfig::GetDataById(partId);
    return part ? Alliance_Big_Boss_PlaceConfig::GetDataById(part->Bossid) : nullptr;
}

int32_t DevTerritory::LevelForBoss(const Alliance_Big_Boss_PlaceConfigLine& boss) {
    constexpr int32_t levels[] = {1, 2, 4};
    // The rank of a boss among those of its type comes from the order of the ids, not from a
    // field. The first needs level 1, the second level 2, the third and all later ones level 4.
    const auto isEasier = [&](const auto& other) { return other.Type == boss.Type && other.Id < boss.Id; };
    const auto easier = std::ranges::count_if(Alliance_Big_Boss_PlaceConfig::DataList(), isEasier);
    return levels[std::min(easier, std::ssize(levels) - 1)];
}

void DevTerritory::CheckBlow(DevPlayer& lord, const DevValue& part) {
    // A guard with no health left stays on the map as a tile, so it must be refused here.
    if (part["mchp"].Long() < 1 || part["ai"] != lord["user"]["allianceId"]) throw DevError("server_march_target");
    // An attack is taken off in StrikeBoss, when the blow lands, so marches still under way have
    // to be counted against what is left. With 2 attacks left and 2 marches coming, another is
    // refused.
    const int32_t coming = DevMarches::CountUnderWay(lord, EnumTileType::AllianceBigBoss);
    // Neighbours have no limit.
    if (!lord.IsNeighbour() && lord["alliance_boss"]["lat"].Int() <= coming)
        throw DevError("E40025");  // "You have no attacks left."
}

// The reply has the struck part's health in "chp" and, while the main part stands, the main tile's
// new state in "boss". It is empty if the tables don't know the part.
DevValue DevTerritory::StrikeBoss(DevPlayer& lord, const DevValue& struck, int64_t hit) {
    using namespace AllianceBosses;
    DevWorld world(lord);
    const int64_t point = struck["i"].Long();
    const auto part = Alliance_Big_BossConfig::GetDataById(struck["t1"].Int());
    const auto formation = DevTerritory::FormationOf(struck["t1"].Int());
    const auto main = formation ? Alliance_Big_BossConfig::GetDataById(formation->Mainboss) : nullptr;
    // A main part can be found only through the struck part's own line, so this test covers "part"
    // as well.
    if (!main) return {};
    const auto monster = Alliance_Big_Boss_MonsterConfig::GetDataById(part->Monsterid);
    // Such monsters lose one health a blow, however hard the hit: 5 health means 5 blows.
    const bool countsBlows = monster && monster->Hptype != 1;
    const int64_t healthLeft = struck["mchp"].Long() - (countsBlows ? 1 : PastGuards(struck, hit));
    const auto health = static_cast<int32_t>(std::max<int64_t>(healthLeft, 0));
    // Held at zero, as neighbours may strike without having attacks left.
    lord["alliance_boss"]["lat"] = std::max(lord["alliance_boss"]["lat"].Int() - 1, 0);
    lord.Push("push.attack.alliance.boss.times", lord["alliance_boss"].Only({"lat"}));
    // When the main part falls, the whole formation goes with it, including parts that still have
    // health. Another part that reaches zero stays as a dead tile that BuffsOf no longer counts.
    if (health == 0 && part == main) {
        for (const auto& [id, place] : PartsAround(*main, point)) world.Remove(place, /*push=*/false);
        lord.Raise("boss.beaten", {{"main", main->Id}, {"alliance", struck["ai"]}});
        return {{"chp", 0}};
    }
    // Must come before BuffsOf and the reading of the main tile: the struck part may be a guard
    // that just died, or the main part itself.
    world.Put(struck.With({{"mchp", health}}), /*push=*/false);
    // The way back from the struck part to the main one, by the same offsets as in PartsAround:
    // struck at (101, 49), with (3, 1) and (2, 2) in the table, gives (100, 50).
    const int64_t center =
        DevWorld::PointOf(DevWorld::PlaceOf(point) + RapidVector2Int{main->X - part->X, main->Y - part->Y});
    DevValue leader = world.TileAt(center).With({{"boss_buff", BuffsOf(world, *main, center)}});
    world.Put(leader, /*push=*/false);
    return {{"chp", health},
            {"boss", DevValue::List({DevValue{{"pt", EnumTileType::AllianceBigBoss},
                                              {"pid", center},
                                              {"chp", leader["mchp"]},
                                              {"boss_buff", leader["boss_buff"]}}})}};
}

DevRewards DevTerritory::RewardsOfABlow(int32_t partId) {
    const auto part = Alliance_Big_BossConfig::GetDataById(partId);
    const auto monster = part ? Alliance_Big_Boss_MonsterConfig::GetDataById(part->Monsterid) : nullptr;
    DevRewards rewards;
    // One piece of each goods id in the comma-separated list; an id listed twice is given twice.
    // An unknown part gives no rewards.
    if (monster)
        for (const int32_t goods : ParseNumbers(monster->Reward, ',')) rewards.push_back(DevReward::Goods(goods, 1));
    return rewards;
}

void AddAllianceBossHandlers(DevServer& server) {
    using namespace AllianceBosses;
    server.On("login", [](DevPlayer& player, const DevValue&) {
        BeginDay(player);
        PlaceListedBosses(player);
    });
    // Serves players for whom the day changes without a new login. Unlike at login, the new number
    // of attacks is pushed.
    AtEachMidnight(server, "boss", [](DevPlayer& player) {
        BeginDay(player);
        player.Push("push.attack.alliance.boss.times", player["alliance_boss"].Only({"lat"}));
    });
    server.Handle("create.alliance.boss", CreateBoss);
}
