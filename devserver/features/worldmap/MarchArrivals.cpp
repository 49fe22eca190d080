// What a march does when it arrives.

#include "devserver/features/activities/battles/SinglePVPHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/MarchParts.h"

// ---- who is there ----

std::vector<DevValue*> DevMarches::HelpersIn(DevPlayer& lordOfKingdom, int64_t point) {
    // The pointers lead into the kingdom's own march list, so what a caller changes through them
    // changes the marches themselves. A helper still on the way or going home is left out, because
    // only the occupying state counts.
    std::vector<DevValue*> helpers;
    for (DevValue& march : GroundOf(lordOfKingdom)["marches"])
        if (march["dp"].Long() == point && MethodOf(march) == EnumMarchMethodType::MethodYuanSolider &&
            StateOf(march) == EnumMarchState::StateOccupy)
            helpers.push_back(&march);
    return helpers;
}

// Counts marches of every method, unlike HelpersIn and Holder, but leaves out one whose "st" is
// still to come: with "st" 5000 it joins the garrison once the server's clock reads 5000.
std::vector<DevValue*> DevMarches::GarrisonOf(DevWorld& world, int64_t point) {
    std::vector<DevValue*> garrison;
    for (DevValue& march : world.Marches())
        if (march["dp"].Long() == point && StateOf(march) == EnumMarchState::StateOccupy &&
            march["st"].Long() <= world.Server().Now())
            garrison.push_back(&march);
    return garrison;
}

// The first occupying march that was sent to battle. Null does not mean that nobody stands there:
// marches with another method may.
DevValue* DevMarches::Holder(DevWorld& world, int64_t point) {
    for (DevValue& march : world.Marches())
        if (march["dp"].Long() == point && StateOf(march) == EnumMarchState::StateOccupy &&
            MethodOf(march) == EnumMarchMethodType::MethodBattle)
            return &march;
    return nullptr;
}

// The order decides: a city's lord comes first, then the holder of a fort, then the "uid" in the
// tile's detail. At a fort the tile is not consulted, so a fort without a holder has no defender
// here.
DevPlayer* DevMarches::Defender(DevPlayer& lordOfKingdom, int64_t point) {
    const DevWorld world(lordOfKingdom);
    if (DevPlayer* lord = world.LordAt(point)) return lord;
    if (const DevValue* fort = DevForts::At(world, point)) return DevForts::HolderOf(world, *fort);
    const DevValue tile = world.TileAt(point);
    return tile["detail"].Has("uid") ? lordOfKingdom.Server.FindPlayer(tile["detail"]["uid"].Text()) : nullptr;
}

// Adds up the soldiers kept with the march, whatever their kind; a march without any gives 0.
int64_t DevMarches::SoldiersOf(const DevValue& march) {
    int64_t count = 0;
    for (const DevValue& kind : march["kept"]["soldiers"]) count += kind["count"].Long();
    return count;
}

namespace Fights {

using namespace DevMarches;

namespace {

// ---- scouts ----

// The effect of an item that promises: "Nobody can scout your city for 12 hours."
bool IsHiddenFromScouts(DevPlayer& lord) {
    constexpr const char* antiScout = "500102";
    // The effect is stored as the time when it ends, so one that has run out needs no removal to
    // stop counting.
    return std::as_const(lord.Data)["effectState"][antiScout].Long() > lord.Now();
}

// How many soldiers of each kind these marches have.
DevValue SoldiersByKind(const Team& marches) {
    // The first march with a kind supplies its entry, and later ones add their count to it.
    // Marches with 100 and 50 of one kind and 20 of another give two entries, 150 and 20.
    DevValue soldiers = DevValue::List();
    for (const DevValue* march : marches)
        for (const DevValue& kind : (*march)["kept"]["soldiers"]) {
            if (DevValue* counted = soldiers.Find("armyId", kind["armyId"]))
                (*counted)["count"] += kind["count"].Long();
            else
                soldiers.Add(kind);
        }
    return soldiers;
}

// There is no report about a place that has disappeared meanwhile.
void Scout(DevPlayer& lord, const DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    const bool isCity = world.LordAt(point);
    // For a city the team stays empty, so the report goes by its lord and lists no soldiers of
    // marches.
    const Team guards = isCity ? Team() : GarrisonOf(world, point);
    DevPlayer* leader = LeaderOf(lord.Server, guards);
    // Whoever leads the garrison goes before the owner of the place. A shield or hiding effect is
    // asked for at cities only.
    DevPlayer* target = leader ? leader : Defender(lord, point);
    if (isCity && (HasShield(*target) || IsHiddenFromScouts(*target))) return DevReports::TellShielded(lord, march);
    if (target && target != &lord) DevReports::TellScouting(lord, *target, march, SoldiersByKind(guards));
    // With nobody there, the place is reported as empty only if its tile still has the type for
    // which the scout set out.
    if (!target && world.TileAt(point)["t"] == march["tType"]) DevReports::TellEmptyPlace(lord, march);
}

// ---- all others ----

// What it does depends on what is there now: the target may have disappeared on the way.
void AttackOrOccupy(DevPlayer& lord, const DevValue& march, const DevValue& tile, DevPlayer* resident) {
    // The order of the checks matters. A changed target is ruled out first, a resident's city goes
    // before whatever the tile holds, and a hunt with its own Arrive goes before the general one
    // for tiles with "mchp". What fits no case finds nothing.
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    const Team team = TeamOf(world, march);
    // ActOnArrival has set this time for the arriving march alone; here the rest of its team gets
    // it too.
    for (DevValue* member : team) (*member)["et"] = lord.Now();
    const EnumTileType type{tile["t"].Int()}, targetType{march["tType"].Int()};
    const bool isForCamp = IsGround(type) && IsGround(targetType);  // another camp may have come or gone
    if (type != targetType && !isForCamp) return FindNothing(lord.Server, team);
    if (resident) return AttackCity(lord, team, *resident);
    if (type == EnumTileType::AllianceBigBoss) return HuntAllianceBoss(lord, team, tile);
    if (const DevHunt* hunt = DevHunt::Of(tile); hunt && hunt->Arrive) return hunt->Arrive(lord, team, tile);
    if (tile.Has("mchp")) return Hunt(lord, team, tile);
    if (DevValue* building = DevTerritory::At(lord, point)) return EnterBuilding(lord, team, *building);
    if (DevValue* fort = DevForts::At(world, point)) return EnterFort(lord, team, *fort);
    if (type == EnumTileType::Resource || isForCamp) return TakeTile(lord, team);
    FindNothing(lord.Server, team);
}

void ActOnArrival(DevPlayer& lord, DevValue& march) {
    const DevWorld world(lord);
    // Tile and resident are looked up on arrival, not taken from the march, since both may have
    // changed on the way.
    const DevValue tile = world.TileAt(march["dp"].Long());
    DevPlayer* resident = world.LordAt(march["dp"].Long());
    // An alliance may have ended during the march, so help and trade are checked here again and
    // turn back if the city is gone or no longer an ally's.
    const bool isAtAlly = resident && AreAllies(lord, *resident);
    march["et"] = lord.Now();

    switch (MethodOf(march)) {
        case EnumMarchMethodType::MethodScout:
            lord.Raise("march.scouted", {{"point", march["dp"]}});
            AddToRecord(lord, {{"detectNum", 1}});
            Scout(lord, march);
            return TurnBack(lord, march, failPush);  // a win would tell the client that it holds a field
        case EnumMarchMethodType::MethodDeal:
            if (!isAtAlly) return TurnBack(lord, march, failPush);
            return HandOver(lord, march, *resident);
        case EnumMarchMethodType::MethodYuanSolider:
            if (!isAtAlly) return TurnBack(lord, march, failPush);
            return KeepThere(lord, march, {});
        case EnumMarchMethodType::MethodUnion:
            // Who joins a rally takes over the start and end times of the march named in "team",
            // so that he waits as long as it does.
            return KeepThere(lord, march, MarchById(lord, march["team"].Text()).Only({"st", "et"}));
        case EnumMarchMethodType::MethodSinglePVP: return DevSinglePVP::Explore(lord, march);
        case EnumMarchMethodType::MethodLightDarkTouchFieldMonster:
            lord.Raise("march.touched", {{"point", march["dp"]}});
            return TurnBack(lord, march, failPush);
        default: return AttackOrOccupy(lord, march, tile, resident);
    }
}

}  // namespace
}  // namespace Fights

void DevMarches::Arrive(DevPlayer& lord, DevValue& march) {
    // Kept apart from the march, because acting on the arrival may remove it from the list. From
    // here on it is looked up again by this id instead of through the reference.
    const DevValue uuid = march["uuid"];
    try {
        Fights::ActOnArrival(lord, march);
    } catch (const DevError&) {
        DevWorld world(lord);
        DevValue* sentInVain = world.Marches().Find("uuid", uuid);
        // If the march has already left this state, the action got far enough to decide what
        // becomes of it, and a refusal must not send it on a second time. Otherwise its whole team
        // is told that it found nothing, so that it isn't stuck at its target.
        if (sentInVain && StateOf(*sentInVain) == EnumMarchState::StateMarch)
            Fights::FindNothing(lord.Server, TeamOf(world, *sentInVain));
    }
    // Now it is spent. Who waits for his rally has his attack still before him.
    if (DevValue* arrived = DevWorld(lord).Marches().Find("uuid", uuid);
        arrived && MethodOf(*arrived) != EnumMarchMethodType::MethodUnion)
        (*arrived)["kept"].Remove("stamina");
}
