// Marches that stay where they arrive: at an ally's, in alliances' buildings and in forts.

#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/MarchParts.h"

namespace Fights {

using namespace DevMarches;

namespace {

// A rally's leader takes the others with him.
void RecallGarrison(DevServer& server, const Team& garrison) {
    // The state is asked for anew at each turn: once a leader has been recalled, those he takes
    // with him no longer stay here and must not be recalled again.
    for (DevValue* march : garrison)
        if (StateOf(*march) == EnumMarchState::StateOccupy) Recall(LordOf(server, *march), *march);
}

}  // namespace

DevPlayer* LeaderOf(DevServer& server, const Team& garrison) {
    return garrison.empty() ? nullptr : &LordOf(server, *garrison[0]);
}

void KeepThere(DevPlayer& lord, DevValue& march, const DevValue& times) {
    // State and times are set before the push, so that it sends the march as it now stands. Empty
    // times leave those that the march already has.
    march.Merge(times)["sType"] = EnumMarchState::StateOccupy;
    DevWorld(lord).PushMarch(winPush, march);
    TellOfWar(lord, march);
}

// ---- alliances' buildings: members guard, build or gather; others tear them down once the guards are beaten ----

namespace {

void WorkThere(DevPlayer& lord, DevValue& march, const DevValue& building) {
    const int64_t now = lord.Now();
    // Equal start and end are kept by marches that don't gather. In a built SuperMine the result
    // of Gather is merged over them.
    march.Merge({{"st", now}, {"et", now}});
    if (EnumTileType{building["type"].Int()} != EnumTileType::SuperMine || !building["built"].Bool()) return;
    const int64_t weight = WeightOf(lord, static_cast<EnumWorldResourceType>(building["resType"].Int()));
    // Each march gathers by its own load, not the team's. The division drops the rest: a load of
    // 1003 and a weight of 4 give 250. DueAt has to come after this merge, since it reads "et"
    // from the march.
    march.Merge(DevTerritory::Gather(lord, march, Side(lord.Server, {&march}).Load() / weight));
    DueAt(lord, march, march["et"].Long());
}

bool BeatGuards(DevPlayer& lord, const Team& team, const Team& garrison, DevPlayer& enemy, DevValue& building) {
    Side defenders(lord.Server, garrison);
    // This is a copy, so the fight starts from the number set there. It has to live until
    // FightAndTell returns, because the Side keeps a pointer to it.
    DevValue guards = DevTerritory::Guards;
    // A fortress has guards of its own, who fight for nobody but those who have built it.
    const bool areGuarded =
        DevTerritory::LordOfGuards(lord.Server, building) && DevTerritory::IsHolder(enemy, building);
    if (areGuarded) defenders.AddGuards(enemy, guards);
    if (!FightAndTell(team, enemy, defenders)) return false;
    // Reached only after the team's victory, and written only if the guards took part. After a
    // defeat the garrison stays where it is.
    if (areGuarded) building["guardsBack"] = lord.Now() + DevTerritory::GuardsRestMs;
    RecallGarrison(lord.Server, garrison);
    return true;
}

}  // namespace

void EnterBuilding(DevPlayer& lord, const Team& team, DevValue& building) {
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, building["point"].Long());
    DevPlayer* leader = LeaderOf(lord.Server, garrison);
    // Without a garrison the lord of the guards, if there is one, is the holder. If there is
    // neither, nobody resists and the team enters without a fight.
    DevPlayer* holder = leader ? leader : DevTerritory::LordOfGuards(lord.Server, building);
    const bool isEnemys = holder && !AreOnOneSide(lord, *holder);
    if (isEnemys && !BeatGuards(lord, team, garrison, *holder, building))
        return AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
    for (DevValue* march : team) {
        DevPlayer& member = LordOf(lord.Server, *march);
        // The times come first, because KeepThere already pushes the march.
        WorkThere(member, *march, building);
        KeepThere(member, *march, {});
    }
    DevTerritory::Refresh(lord, building);
}

// ---- forts ----

namespace {

// Without a garrison there is no fight, and the team has won.
bool BeatGarrison(DevPlayer& lord, const Team& team, const Team& garrison, DevValue& fort) {
    DevPlayer* defender = LeaderOf(lord.Server, garrison);
    const bool hasWon = !defender || FightAndTell(team, *defender, {lord.Server, garrison});
    // Both outcomes are noted, and the defender is null if nobody was there.
    DevForts::NoteFight(lord, defender, fort, hasWon, /*isRally=*/team.size() > 1);
    if (hasWon) RecallGarrison(lord.Server, garrison);
    return hasWon;
}

}  // namespace

void EnterFort(DevPlayer& lord, const Team& team, DevValue& fort) {
    if (!DevForts::MayEnter(lord, fort)) return AllTurnBack(lord.Server, team, failPush);
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, DevForts::PointOf(fort));
    DevPlayer* leader = LeaderOf(lord.Server, garrison);
    DevPlayer* keeper = leader ? leader : DevForts::HolderOf(world, fort);  // thrones are kept without guards, too
    const bool isOwnSide = keeper && AreOnOneSide(lord, *keeper);
    // BeatGarrison looks only at the garrison, so an enemy keeper without troops here loses the
    // fort without a fight. A fort of the lord's own side is only reinforced and keeps its holder.
    if (!isOwnSide && !BeatGarrison(lord, team, garrison, fort))
        return AllTurnBack(lord.Server, team, failPush, {{"fight", 1}});
    const int64_t now = lord.Now();
    for (DevValue* march : team) KeepThere(LordOf(lord.Server, *march), *march, {{"st", now}, {"et", now}});
    if (isOwnSide) return;
    const EnumTileType type = DevForts::TypeOf(fort);
    if (type == EnumTileType::Throne || type == EnumTileType::Trebuchet)
        DevReports::TellOccupation(lord, *team[0], keeper);
    DevForts::SetHolder(lord, fort, /*isTaken=*/true);
}

namespace {

// If an ally's troops stay, he holds the fort from then on. Nothing changes if the march is still on its way there.
void LeaveFort(DevPlayer& lord, const DevValue& march, DevValue& fort) {
    DevWorld world(lord);
    const Team garrison = GarrisonOf(world, DevForts::PointOf(fort));
    if (fort["holder"].Text() != lord.GameUid || std::ranges::count(garrison, &march) == 0) return;
    // A rally's leader has his own uuid as "team", and his whole team goes with him, so none of
    // them may inherit. If A leads B away while C has a separate march here, C becomes the holder;
    // without C the fort is left with SetHolder.
    const Team leaving = march["team"] == march["uuid"] ? TeamOf(world, march) : Team();
    for (const DevValue* other : garrison) {
        if (other == &march || std::ranges::count(leaving, other)) continue;
        fort["holder"] = (*other)["ouid"];
        LordOf(lord.Server, *other).Raise("fort.inherited", {{"point", DevForts::PointOf(fort)}});
        return world.PushTile(DevForts::PointOf(fort));
    }
    DevForts::SetHolder(lord, fort, /*isTaken=*/false);
}

}  // namespace
}  // namespace Fights

// ---- when they go ----

void DevMarches::LeaveTile(DevPlayer& lord, DevValue& march) {
    DevWorld world(lord);
    const int64_t point = march["dp"].Long();
    if (DevValue* building = DevTerritory::At(lord, point); building && StateOf(march) == EnumMarchState::StateOccupy)
        return DevTerritory::Leave(lord, march, *building);
    if (DevValue* fort = DevForts::At(world, point)) return Fights::LeaveFort(lord, march, *fort);
    // Only the march that holds a tile may clear it. One that turns back before it has arrived
    // must leave another's field or camp alone.
    if (Holder(world, point) != &march) return;
    if (march.Has("sdt")) return Fights::StopGathering(lord, march);
    world.Remove(point);
}

void DevMarches::SendGuestsHome(DevPlayer& host) {
    DevWorld world(host);
    // Each guest is recalled in the name of his own lord; the host only gives the place.
    for (DevValue* guest : GarrisonOf(world, PointOfCity(host))) Recall(LordOf(host.Server, *guest), *guest);
}
