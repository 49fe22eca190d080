/*
 * Keeps track of who holds the forts of a kingdom or battlefield, and builds the tiles and lists
 * by which players see them. What depends on a fort's type goes through one table, whose rows lead
 * to the functions of its event. SetHolder writes the new holder into the fort's record and
 * schedules "fort.fought"; when that call is due, EndFightForFort compares it with the record and
 * raises "fort.held" if the same holding still lasts. The records in the world's "forts" are the
 * shared state, and they are changed in place.
 */
#include "devserver/features/worldmap/DevForts.h"

#include "devserver/DevHandlers.h"
#include "devserver/features/activities/alliances/AllianceBattleHandlers.h"
#include "devserver/features/activities/alliances/BattleLeagueHandlers.h"
#include "devserver/features/activities/alliances/BigSmashHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/activities/battles/NationalWarHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/KingdomHandlers.h"

namespace {

// An event's kind of forts. `Tell` returns none while the fort isn't there.
struct FortKind {
    EnumTileType Type;
    DevValue (*Tell)(const DevWorld& world, const DevValue& fort);
    bool (*MayEnter)(DevPlayer& lord, const DevValue& fort);
    const char* MarkKey = nullptr;  // the list by which the mini-map marks them
    const char* ListKey = nullptr;  // the list of all of them, for players who enter the map
};
// Every type that occurs in a world's "forts" needs a row here. Marks and WholeLists look up each
// fort, so a single type without a row would make them throw for the whole kingdom. Rows that
// leave out a key have null there and are skipped by the list in question.
constexpr FortKind fortKinds[] = {
    {EnumTileType::Throne, DevKingdom::TellThrone, DevKingdom::MayEnterThrone},
    {EnumTileType::Trebuchet, DevKingdom::TellThrone, DevKingdom::MayEnterThrone},
    {EnumTileType::SmallThrone, DevKingdom::TellThrone, DevKingdom::MayEnterThrone, "sids"},
    {EnumTileType::CrossDefend, DevKingdom::TellBastion, DevKingdom::MayEnterBastion, "cd_ids"},
    {EnumTileType::AllianceCrossDefend, DevKingdom::TellBastion, DevKingdom::MayEnterBastion, "ad_ids"},
    {EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW, DevFourKings::TellFort, DevFourKings::MayEnterFort},
    {EnumTileType::FOUR_KINGDOMS_MINE_NEW, DevFourKings::TellFort, DevFourKings::MayEnterFort},
    {EnumTileType::ALLIANCE_ARENA_CENTER, DevAllianceBattle::TellFort, DevAllianceBattle::MayEnterFort,
     "alliance_arena_center"},
    {EnumTileType::ALLIANCE_ARENA_BASE, DevAllianceBattle::TellFort, DevAllianceBattle::MayEnterFort,
     "alliance_arena_base"},
    {EnumTileType::BATTLE_LEAGUE_BUILD, DevBattleLeague::TellFort, DevBattleLeague::MayEnterFort,
     "battle_league_bunker", "b_l_bunker"},
    {EnumTileType::BIG_SMASH_BUNKER, DevBigSmash::TellBunker, DevBigSmash::MayEnterBunker},
    {EnumTileType::NATIONAL_WAR_FLAG, DevNationalWar::TellFort, DevNationalWar::MayEnterFort},
    {EnumTileType::NATIONAL_WAR_MAIN_FLAG, DevNationalWar::TellFort, DevNationalWar::MayEnterFort, "main_points"},
    {EnumTileType::NATIONAL_WAR_BUILD, DevNationalWar::TellFort, DevNationalWar::MayEnterFort},
};

const FortKind& KindOf(const DevValue& fort) {
    const auto found = std::ranges::find(fortKinds, DevForts::TypeOf(fort), &FortKind::Type);
    if (found == std::end(fortKinds)) throw std::logic_error("no fort has the type " + fort["t"].Text());
    return *found;
}

DevValue FighterRecord(DevPlayer& lord) {
    return {{"uid", lord.GameUid},
            {"name", lord["user"]["name"]},
            {"abbr", lord["user"]["abbr"]},
            {"allianceId", lord["user"]["allianceId"]}};
}

// These numbers are stored as the "type" of a chronicle entry, so a new order would change what
// entries in saved games mean.
enum FightResult { Taken, Kept, KeptUntilTheEnd };

void AddToChronicle(DevValue& fort, const DevValue& fight) { DevReports::AddNewest(fort["fights"], fight.ToJson()); }

// The time of a fight is over. Whoever holds the fort has it, unless it was taken anew: then a later call decides.
void EndFightForFort(DevPlayer& lord, const DevValue& data) {
    // Games saved by older versions name no kingdom, and don't say since when.
    const int32_t kingdom = data.Has("kingdom") ? data["kingdom"].Int() : lord.KingdomId();
    // Built for the kingdom where the fight began, because the lord may be in another one by now.
    DevWorld world(lord.Server, kingdom);
    const DevValue* fort = DevForts::At(world, data["point"].Long());
    DevPlayer* holder = fort ? DevForts::HolderOf(world, *fort) : nullptr;
    if (!holder) return;
    // A holding is recognised by its start. If one lord took the fort at 1,000 and another at
    // 50,000, the first call still carries 1,000, differs from the record and does nothing; the
    // second lord's own call decides. Without a "since" in the call, a fight that still runs is
    // the sign of a newer holding.
    const bool wasTakenAnew =
        data.Has("since") ? (*fort)["since"] != data["since"] : DevForts::IsFoughtFor(world, *fort);
    if (wasTakenAnew) return;
    // After a war he may be on a battlefield: what lies at that point there isn't his.
    if (holder->KingdomId() == kingdom) holder->Raise("fort.held", data);
    // Sent even if no event was raised, since the contest is over for everybody who sees the tile.
    world.PushTile(data["point"].Long());
}

}  // namespace

// Passes on what FindPlayer gives for the stored uid, so callers must test the pointer and not the
// key.
DevPlayer* DevForts::HolderOf(const DevWorld& world, const DevValue& fort) {
    return fort.Has("holder") ? world.Server().FindPlayer(fort["holder"].Text()) : nullptr;
}

// The end itself no longer counts. A fort with "fight" 300 that is taken at 1,000,000 is contested
// up to 1,299,999; with "fight" 0 it never is, as "fightEnd" is then the moment of taking.
bool DevForts::IsFoughtFor(const DevWorld& world, const DevValue& fort) {
    return fort.Has("holder") && fort["fightEnd"].Long() > world.Server().Now();
}

// The pointer leads into the world's own list, so that changes through it reach the stored fort.
DevValue* DevForts::At(const DevWorld& world, int64_t point) {
    for (DevValue& fort : world.Kingdom()["forts"])
        if (PointOf(fort) == point && !TileOf(world, fort).IsNone()) return &fort;
    return nullptr;
}

DevValue DevForts::TileOf(const DevWorld& world, const DevValue& fort) {
    const DevValue details = KindOf(fort).Tell(world, fort);
    if (details.IsNone()) return {};
    DevValue tile{{"t", fort["t"]}, {"i", PointOf(fort)}};
    if (DevPlayer* holder = HolderOf(world, fort)) {
        tile.Merge(DevWorld::OwnerKeys(*holder)).Merge({{"oid", holder->GameUid}});
        // Only a holder from elsewhere gets a "sid": one from kingdom 2 in a fort of kingdom 1 has
        // "2", as text, and one from kingdom 1 has none.
        if (const int32_t home = DevCrossings::KingdomOf(*holder); home != world.Kingdom()["id"].Int())
            tile["sid"] = std::to_string(home);
    }
    // Merged last, so a key that the event tells replaces one of the same name set above.
    return tile.Merge(details);
}

DevValue DevForts::Marks(const DevWorld& world) {
    DevValue marks = DevValue::Object();
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (const char* list = KindOf(fort).MarkKey; list && !TileOf(world, fort).IsNone())
            marks[list].Add(PointOf(fort));
    return marks;
}

DevValue DevForts::WholeLists(const DevWorld& world) {
    DevValue lists = DevValue::Object();
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (const char* list = KindOf(fort).ListKey) lists[list].Add(TileOf(world, fort));
    // A world without such forts gives an empty object, without a lone "serverId".
    if (!lists.Keys().empty()) lists["serverId"] = world.Kingdom()["id"];
    return lists;
}

bool DevForts::MayEnter(DevPlayer& lord, const DevValue& fort) { return KindOf(fort).MayEnter(lord, fort); }

// The lord must be in the fort's kingdom, because the scheduled call names the kingdom that he is
// in at this moment.
void DevForts::SetHolder(DevPlayer& lord, DevValue& fort, bool isTaken) {
    const int32_t fight = std::as_const(fort)["fight"].Int();
    fort["holder"] = isTaken ? DevValue(lord.GameUid) : DevValue();
    // "fight" is in seconds and the times are in milliseconds; the 64-bit factor keeps the product
    // from overflowing. This must come before the call below, which takes its "since" from the
    // record.
    fort.Merge({{"since", lord.Now()}, {"fightEnd", lord.Now() + fight * int64_t{1000}}});
    if (isTaken && fight > 0)
        lord.Later(fight, "fort.fought",
                   {{"kingdom", lord.KingdomId()}, {"point", PointOf(fort)}, {"since", fort["since"]}});
    // Raised after the record is complete, so that whoever handles the event finds the new state.
    lord.Raise("fort.changed", {{"point", PointOf(fort)}});
    DevWorld(lord).PushTile(PointOf(fort));
}

// A scheduled "fort.fought" isn't cancelled, but it finds no holder and ends without effect.
void DevForts::Reset(DevValue& fort) {
    for (const char* key : {"holder", "since", "fightEnd", "fights"}) fort.Remove(key);
}

void DevForts::NoteFight(DevPlayer& attacker, DevPlayer* defender, DevValue& fort, bool hasWon, bool isRally) {
    // The result is told from the fort's side: Kept means that the attacker, who is still under
    // "att", has lost. The holder isn't changed here; that is left to SetHolder.
    DevValue fight{{"type", hasWon ? Taken : Kept},
                   {"time", attacker.Now()},
                   {"att", FighterRecord(attacker).With({{"team", isRally ? 1 : 0}})}};
    if (defender) fight["def"] = FighterRecord(*defender);
    AddToChronicle(fort, fight);
}

void DevForts::NoteVictory(DevPlayer& winner, DevValue& fort) {
    AddToChronicle(fort, {{"type", KeptUntilTheEnd}, {"time", winner.Now()}, {"att", FighterRecord(winner)}});
}

// The name must be the same as in SetHolder's call of Later, or the end of a fight would never
// reach EndFightForFort.
void AddFortHandlers(DevServer& server) { server.On("fort.fought", EndFightForFort); }
