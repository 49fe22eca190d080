// The buildings of alliances: fortresses, super mines and super weapons.

#include "devserver/features/alliance/TerritoryHandlers.h"

#include "alliance/cooperation/AllianceScienceModel.h"
#include "alliance/core/AllianceAuthorityMgr.h"
#include "alliance/core/AllianceEventDataProvider.h"
#include "config/general/AllianceTables.h"
#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/territory/influence/AreaTileModelComponent.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

namespace {
namespace Territories {

using enum EnumAreaState;
using DevMarches::SoldiersOf;

// One soldier builds, repairs or destroys one point in a minute. 10'000 soldiers do a sixth of a
// point in a millisecond, so 5'000 points take them 30 seconds.
constexpr double workOfASoldier = 1.0 / 60'000;  // on a wall, in a millisecond
constexpr int32_t maxGarrison = 50'000;          // soldiers: once so many are there, the client sends no more
// The price is in gold. The wait belongs to the building, so it holds for the whole alliance and
// not only for the member who paid.
constexpr int32_t repairCost = 200, repairMinutes = 30;
constexpr int32_t defenceOfALevel = 5'000;     // twice as much for a fortress
// Taken from the alliance's supplies when its leader withdraws it, see Cancel.
constexpr int32_t withdrawalSupplies = 1'000;  // of a fortress
constexpr double secondsToRetry = 30;          // while a lord is away from his own kingdom, where the buildings stand

EnumTileType TypeOf(const DevValue& building) { return EnumTileType{building["type"].Int()}; }
// This reads a building's "stat". For a march, DevMarches::StateOf must be written out: both take
// a DevValue, so the wrong one would compile and read the wrong key.
EnumAreaState StateOf(const DevValue& building) { return EnumAreaState{building["stat"].Int()}; }
int32_t MaxDefence(const DevValue& building) {
    // A level below 1 counts as 1. At level 3 a fortress has 30'000 and a mine or a weapon 15'000.
    const int32_t ofALevel = TypeOf(building) == EnumTileType::AllianceArea ? 2 * defenceOfALevel : defenceOfALevel;
    return ofALevel * std::max(building["level"].Int(), 1);
}

int32_t DistanceTo(const DevValue& building, int64_t point) {  // as squares count it
    // The larger of the two offsets counts, so all places within a distance form a square: 3 to
    // the side and 5 up is a distance of 5.
    const RapidVector2Int offset = DevWorld::PlaceOf(building["point"].Long()) - DevWorld::PlaceOf(point);
    return std::max(std::abs(offset.x), std::abs(offset.y));
}

// Super weapons, by their "itemId".
enum WeaponKind {
    // CreateWeapon stores the client's "item_id" as "itemId", which the functions below compare
    // with these. A weapon that isn't listed here can be placed, but has strength 1 and no effect
    // on its ground.
    PeaceTreaty = 774100,
    FireSupport = 774200,
    SpaceWarp = 774300,
    Camouflage = 774400,
    Disturbance = 774500
};

// How strong the weapon's effect is, in percent, as in its description.
int32_t StrengthOf(const DevValue& weapon) {
    const int32_t researched = std::max(weapon["researched"].Int(), 1);  // the level that it was placed with
    switch (weapon["itemId"].Int()) {
        // Placed at level 3, it gives 30 percent.
        case FireSupport: return 10 * researched;
        case SpaceWarp: return 20 * researched;
        default: return 1;  // it has an effect or none
    }
}

// What each kind of weapon does to its ground: "effect;value".
std::string EffectsOf(const DevValue& weapon) {
    // The client gets this text in "tef", and ActsOn reads the same one, so what is shown and what
    // works can't differ.
    const int32_t strength = StrengthOf(weapon);
    switch (weapon["itemId"].Int()) {
        case PeaceTreaty: return "1851;1";
        case FireSupport: return "1852;" + std::to_string(strength);
        // At level 2 the strength is 40, so the text is "1826;4000". The server itself reckons
        // with the 40, see EffectOfWeapons.
        case SpaceWarp: return "1826;" + std::to_string(100 * strength);  // in hundredths of a percent
        case Camouflage: return "1855;1";
        case Disturbance: return "1920;1";
        default: return "";
    }
}

// Whether that is a fortress's ground, or a super weapon reaches it.
bool Covers(const DevValue& building, int64_t point) {
    // RangeOf means two things. For a fortress it is the width of its square, so half of it is the
    // reach: a width of 5 reaches 2 to each side of the middle. For a weapon it is the reach
    // already.
    const int32_t range = DevTerritory::RangeOf(building);
    return DistanceTo(building, point) <= (TypeOf(building) == EnumTileType::AllianceArea ? range / 2 : range);
}

bool ActsOn(const DevValue& building, int64_t point, GameEffect effect) {
    // A fortress covers ground as well, but that has nothing to do with a weapon's effect.
    if (TypeOf(building) != EnumTileType::AllianceWeapon || !Covers(building, point)) return false;
    const auto effects = ParsePairs(EffectsOf(building));
    // Of the pair only the number of the effect is compared. An unknown weapon has an empty text
    // and so no pair, which is why this is checked before the first is read.
    return !effects.empty() && GameEffect{effects[0].first} == effect;
}

const DevValue& AllianceOf(DevServer& server, const DevValue& building) {
    // Lets callers read the name or the sign of an alliance that no longer exists and get empty
    // values. It is static because a reference to it is returned.
    static const DevValue none;
    const DevValue* alliance = DevAlliances::Find(server, building["alliance"].Text());
    return alliance ? *alliance : none;
}

// A number that changes evenly while alliances build, repair, destroy or gather there: `building[key]` is what it was
// at "startTime", the result is what it is now.
int32_t CurrentValue(const DevValue& building, const char* key, int32_t max, int64_t now) {
    // A start in the future counts as no time, so the number never runs backwards.
    const int64_t elapsed = std::max<int64_t>(now - building["startTime"].Long(), 0);
    // Rounded, as a march leaves a mine at the very moment when it is used up.
    const int64_t change = std::llround(building["buildingSpd"].Double() * static_cast<double>(elapsed));
    // Gathering in a mine has the state Astate_Destroy, too, so its store falls by the same rule.
    const bool falls = StateOf(building) == Astate_Destroy;
    // Whoever stores the result must also set "startTime" to the same moment. Otherwise the time
    // until now would be counted again at the next call.
    return static_cast<int32_t>(std::clamp<int64_t>(building[key].Long() + (falls ? -change : change), 0, max));
}

// One that isn't built yet has a defence to build, but nothing to gather.
bool IsWorkingMine(const DevValue& building) {
    return TypeOf(building) == EnumTileType::SuperMine && building["built"].Bool();
}

// ---- in the client's form ----

DevValue TileOf(DevServer& server, const DevValue& building) {
    const DevValue& alliance = AllianceOf(server, building);
    // An event's mine is a SuperMine in its record, but appears on the map as the tile that the
    // event asked for.
    DevValue tile{{"t", building[building.Has("tile") ? "tile" : "type"]},
                  {"i", building["point"]},
                  {"id", building["point"]},
                  {"taid", building["alliance"]},
                  {"tabbr", alliance["abbr"]},
                  {"ticon", alliance["icon"]},
                  {"tlv", building["level"]}};
    if (building.Has("tile"))  // an event's mine has no garrison beside it
        tile["detail"] = DevTerritory::AsSent(server, building);
    else
        tile["detail"] = {{"alreadySoldier", building["alreadySoldier"].Int()},
                          {"maxSoldier", maxGarrison},
                          {"territory", DevTerritory::AsSent(server, building)}};
    // The client reads a mine from keys of its own, with the times in seconds, where the record
    // has milliseconds. Fortresses and weapons share the keys further below.
    if (TypeOf(building) == EnumTileType::SuperMine)
        return tile.Merge({{"truid", building["uid"]},
                           {"o", building["gatherer"].Text()},
                           {"tres", building["resType"].Int()},
                           {"trstat", building["stat"]},
                           {"trdef", building["curDef"]},
                           {"trdefmax", MaxDefence(building)},
                           {"trstime", building["startTime"].Long() / 1000},
                           {"trutime", building["updateTime"].Long() / 1000}});
    // What differs between the two comes after this: a weapon has its end, reach and effect, a
    // fortress its number, range and founding.
    tile.Merge({{"tuid", building["uid"]}, {"tstat", building["stat"]}});
    if (TypeOf(building) == EnumTileType::AllianceWeapon)
        return tile.Merge({{"tsid", building["itemId"]},
                           {"tet", static_cast<int32_t>(building["endTime"].Long())},
                           {"trd", DevTerritory::RangeOf(building)},
                           {"tef", EffectsOf(building)},
                           {"al_sc_para2", StrengthOf(building)}});
    return tile.Merge({{"tcount", building["count"]},
                       {"trange", DevTerritory::RangeOf(building)},
                       {"3dst", static_cast<int32_t>(building["founded"].Long())}});
}

const char* PushPrefix(const DevValue& building) {
    // The event is added to this, which makes for example "push.territory.super.weapon.update".
    switch (TypeOf(building)) {
        case EnumTileType::SuperMine: return "push.territory.resource.";
        case EnumTileType::AllianceWeapon: return "push.territory.super.weapon.";
        default: return "push.territory.";
    }
}

void PushChange(DevPlayer& lordOfKingdom, const DevValue& building, const char* event) {
    DevWorld world(lordOfKingdom);
    // The map gets the tile silently, as the push in the next line already tells the client of the
    // change.
    world.Put(TileOf(lordOfKingdom.Server, building), /*push=*/false);
    world.Push(std::string(PushPrefix(building)) + event, DevTerritory::AsSent(lordOfKingdom.Server, building));
}

// ---- its troops ----

// Without those of a rally that still gathers there. They have the same state, but set out at their "st".
std::vector<DevValue*> TroopsAt(DevPlayer& lordOfKingdom, int64_t point) {
    std::vector<DevValue*> troops;
    // Friends and enemies are returned alike; callers ask IsHolder who is who. Marches against a
    // city are left out, as they have nothing to do with a building.
    for (DevValue& march : GroundOf(lordOfKingdom)["marches"])
        if (march["dp"].Long() == point && DevMarches::StateOf(march) == EnumMarchState::StateOccupy &&
            march["tType"] != DevValue(EnumTileType::City) && march["st"].Long() <= lordOfKingdom.Now())
            troops.push_back(&march);
    return troops;
}

// ---- its state, by who is there ----

struct Standing {
    // Taken once by TakeStock and then handed from step to step of a Refresh, so that all of them
    // decide by the same moment and the same troops. The pointers lead into the kingdom's list of
    // marches, so it isn't meant to be kept.
    int64_t now = 0;
    std::vector<DevValue*> troops;
    int64_t soldiers = 0;
    double gathered = 0;  // in a second
    bool isMine = false, isWorkingMine = false;
    bool isAttacked = false;  // by enemies who are in it
    bool isBuilt = false, isWhole = false;
};

// Says who is there, and brings the building's defence, or what is left in a mine, up to date.
Standing TakeStock(DevPlayer& lordOfKingdom, DevValue& building, const DevValue* leaving) {
    Standing standing{lordOfKingdom.Now(), TroopsAt(lordOfKingdom, building["point"].Long())};
    // A march that is about to leave is still in the list and still has the state of one that is
    // there, so its caller names it. If none is named, nothing is removed.
    std::erase(standing.troops, leaving);
    for (const DevValue* march : standing.troops) {
        standing.soldiers += SoldiersOf(*march);
        // One march of another alliance is enough.
        standing.isAttacked |= !DevTerritory::IsHolder(DevMarches::LordOf(lordOfKingdom.Server, *march), building);
        standing.gathered += (*march)["spd"].Double();
    }
    standing.isMine = TypeOf(building) == EnumTileType::SuperMine;
    // Read before "built" can change below. A mine that is finished in this very call still has
    // its defence settled, not its store, and StateBy finds it built but with nobody gathering.
    standing.isWorkingMine = IsWorkingMine(building);
    const int32_t maxDefence = MaxDefence(building);
    // Uses the old state, speed and start, so it has to come before PlanWork overwrites them. The
    // store's maximum is what it held before, so it can only shrink: 10'000 at 5 in a second is
    // 9'700 after a minute.
    if (standing.isWorkingMine)
        building["tq"] = CurrentValue(building, "tq", building["tq"].Int(), standing.now);
    else
        building["curDef"] = CurrentValue(building, "curDef", maxDefence, standing.now);
    standing.isWhole = building["curDef"].Int() >= maxDefence;
    // Stays true for good. A fortress that loses defence later is damaged and can be repaired; it
    // doesn't go back to being unbuilt.
    if (standing.isWhole && !building["built"].Bool()) building["built"] = true;
    standing.isBuilt = building["built"].Bool();
    return standing;
}

// The order of the checks decides. A working mine comes first, as there Astate_Destroy means that
// its store falls, whoever gathers. Enemies come before building and repairing, so nobody does
// either while they are inside. A fortress with 4'000 of 10'000 is damaged when empty and being
// repaired when its own soldiers are there.
EnumAreaState StateBy(const Standing& standing) {
    if (standing.isWorkingMine) return standing.gathered > 0 ? Astate_Destroy : Astate_UnGarrison;
    if (standing.isAttacked) return Astate_Destroy;
    if (!standing.isBuilt) return standing.soldiers > 0 ? Astate_Building : Astate_BeforeBuild;
    if (standing.isMine) return Astate_UnGarrison;
    if (!standing.isWhole) return standing.soldiers > 0 ? Astate_FixIng : Astate_Damaged;
    return standing.soldiers > 0 ? Astate_Garrison : Astate_UnGarrison;
}

void ShowHolder(DevPlayer& lordOfKingdom, DevValue& building, const std::vector<DevValue*>& troops) {
    if (TypeOf(building) == EnumTileType::SuperMine) {
        // A mine has the sign of who came first to gather: those who have built it may still be there.
        const auto first = std::ranges::find_if(troops, [](const DevValue* march) { return march->Has("sdt"); });
        // Only gatherers have "sdt". If there are none, the empty text removes the last one's
        // name.
        building["gatherer"] =
            first == troops.end() ? "" : DevMarches::LordOf(lordOfKingdom.Server, **first)["user"]["name"].Text();
        return;
    }
    // The owner is whose troops hold it: allies there aren't scouted, and to drive enemies out costs a shield.
    const DevValue lord = troops.empty() ? DevValue() : DevMarches::LordOf(lordOfKingdom.Server, *troops[0])["user"];
    // The first of the troops stands for all of them. When nobody is there, both texts are empty,
    // so the last owner doesn't remain.
    building["owner"] = {{"name", lord["name"].Text()}, {"allianceId", lord["allianceId"].Text()}};
}

// How much is built, repaired, destroyed or gathered in a millisecond.
double SpeedOf(EnumAreaState state, const Standing& standing) {
    // In the other states nothing changes with time, and a speed of 0 tells PlanWork that no end
    // is to be awaited.
    if (state != Astate_Building && state != Astate_FixIng && state != Astate_Destroy) return 0;
    // A mine's number is for a second and is divided to match; the soldiers' work is for a
    // millisecond already.
    return standing.isWorkingMine ? standing.gathered / 1000 : static_cast<double>(standing.soldiers) * workOfASoldier;
}

// How much there is to build, repair, destroy or gather.
double WorkLeft(const DevValue& building, EnumAreaState state, const Standing& standing) {
    if (standing.isWorkingMine) return building["tq"].Double();
    const int32_t defence = building["curDef"].Int();
    // Enemies work down to 0, the alliance up to the maximum.
    return state == Astate_Destroy ? defence : MaxDefence(building) - defence;
}

void PlanWork(DevValue& building, const Standing& standing) {
    // The state depends on the standing, the speed on the state, and the end on both, so they are
    // worked out in this order.
    const EnumAreaState state = StateBy(standing);
    const double speed = SpeedOf(state, standing), work = WorkLeft(building, state, standing);
    // A new fortress has 100 of 10'000. With 10'000 soldiers the other 9'900 take about 59.4
    // seconds. It is rounded up, so that the timer doesn't come before the work is done. 0 means
    // that no end is in sight.
    int64_t workEnd = speed > 0 ? standing.now + static_cast<int64_t>(std::ceil(work / speed)) : 0;
    // Without this, an empty mine that the last gatherer has left would have no speed, so no end
    // either, and would remain on the map. With it, the timer is due at once and OnDue removes the
    // mine.
    if (standing.isWorkingMine && building["tq"].Int() == 0) workEnd = standing.now;  // it is used up
    // "startTime" and the speed belong to the value that TakeStock has just stored, and from now
    // on CurrentValue reckons from these.
    building.Merge({{"stat", state},
                    {"startTime", standing.now},
                    {"updateTime", workEnd},
                    {"buildingSpd", speed},
                    {"alreadySoldier", static_cast<int32_t>(standing.soldiers)}});
    // The marches carry the building's times and state as well, so these have to be renewed
    // together.
    for (DevValue* march : standing.troops)
        march->Merge(
            {{"territoryStartTime", standing.now}, {"territoryUpdateTime", workEnd}, {"territoryStat", state}});
}

// Of two times of which 0 means never.
int64_t EarlierOf(int64_t one, int64_t other) {
    // Gives 3 for 3 and 5, 5 for 0 and 5, and 0 only if both are 0.
    return one > 0 && other > 0 ? std::min(one, other) : std::max(one, other);
}

void AwaitNextChange(DevPlayer& lordOfKingdom, DevValue& building, const Standing& standing) {
    // Each building has one timer at most. The old one may be with another lord than the new one,
    // so "timerOf" says where to cancel it.
    if (DevPlayer* timerOwner = lordOfKingdom.Server.FindPlayer(building["timerOf"].Text()))
        timerOwner->CancelLater(building["timer"].Text());
    // Otherwise, when nothing is left to await, the number of a cancelled timer would stay in the
    // record.
    building.Remove("timer");
    // "endTime" is in seconds and "updateTime" in milliseconds.
    const int64_t weaponEnd = building["endTime"].Long() * 1000;  // 0: it isn't a super weapon
    const int64_t nextChange = EarlierOf(building["updateTime"].Long(), weaponEnd);
    if (nextChange <= 0) return;
    // When it is due, its owner must still be in this kingdom. Whoever has troops there can't leave it meanwhile.
    DevPlayer& timerOwner =
        standing.troops.empty() ? lordOfKingdom : DevMarches::LordOf(lordOfKingdom.Server, *standing.troops.front());
    building["timerOf"] = timerOwner.GameUid;
    // Only the uid goes with the timer. OnDue looks the building up again, as it may have changed
    // or be gone by then.
    building["timer"] = timerOwner.LaterAt(nextChange, "territory.due", building.Only({"uid"}));
}

// ---- its end ----

// His alliance's pages show how many weapons stand, and whether another can be placed.
void TellOfWeapons(DevServer& server, const DevValue& building) {
    if (TypeOf(building) != EnumTileType::AllianceWeapon) return;
    // The alliance may have been dissolved, which is one of the reasons why its weapons fall.
    if (DevValue* alliance = DevAlliances::Find(server, building["alliance"].Text()))
        DevAlliances::PushUpdate(server, *alliance);
}

// The common end of all buildings, whether destroyed, used up, run out or withdrawn. It cancels no
// timer: one that comes later finds no building, and OnDue lets it pass.
void Raze(DevPlayer& lordOfKingdom, const DevValue building) {  // a copy, as it is taken off the list here
    const int64_t point = building["point"].Long();
    // All troops go home, friends and enemies alike. This comes before the building is taken off
    // the list, as long as it can still be found at its place.
    for (DevValue* march : TroopsAt(lordOfKingdom, point)) {
        DevPlayer& lord = DevMarches::LordOf(lordOfKingdom.Server, *march);
        DevMarches::LeaveTile(lord, *march);  // with what it has gathered
        DevMarches::TurnBack(lord, *march, "push.world.march.retreat");
    }
    GroundOf(lordOfKingdom)["buildings"].RemoveWhere("uid", building["uid"]);
    DevWorld world(lordOfKingdom);
    world.Push(std::string(PushPrefix(building)) + "cancel", DevTerritory::AsSent(lordOfKingdom.Server, building));
    // Silent, as the "cancel" just sent has told the client already.
    world.Remove(point, /*push=*/false);
    TellOfWeapons(lordOfKingdom.Server, building);
    // After the removal, so that the lords whose cities stood on this ground no longer find the
    // fortress when they look again.
    DevTerritory::TellOfGround(lordOfKingdom, building);
}

void RazeAllOf(DevPlayer& player, const DevValue& dissolved) {
    // Away from home, GroundOf would give him another kingdom's buildings. The same event comes
    // again after a while, until he is back.
    if (DevCrossings::IsAway(player)) return void(player.Later(secondsToRetry, "alliance.dissolved", dissolved));
    // A copy, as Raze takes buildings off the real list while this loop runs.
    const DevValue buildings = GroundOf(player)["buildings"];
    for (const DevValue& building : buildings)
        if (building["alliance"] == dissolved["uid"]) Raze(player, building);
}

void OnDue(DevPlayer& player, const DevValue& due) {
    // Not found means either that the building is gone, and then nothing is left to do, or that
    // the lord is in another kingdom, and then it is tried again later.
    DevValue* building = GroundOf(player)["buildings"].Find("uid", due["uid"]);
    if (!building) {
        if (DevCrossings::IsAway(player)) player.Later(secondsToRetry, "territory.due", due);
        return;
    }
    const int64_t end = (*building)["endTime"].Long();
    // Comes before Refresh, which would only plan the work of a weapon that is about to vanish.
    if (end > 0 && end * 1000 <= player.Now()) return Raze(player, *building);  // a super weapon's time is over
    // This and the next line must be read before Refresh, which replaces the state. Afterwards it
    // could no longer be told whether enemies had brought the defence to 0 or a mine had been
    // emptied.
    const bool wasWorkingMine = IsWorkingMine(*building);
    const bool wasAttacked = StateOf(*building) == Astate_Destroy && !wasWorkingMine;
    DevTerritory::Refresh(player, *building);
    const bool isUsedUp = wasWorkingMine && (*building)["tq"].Int() == 0;
    // The log is written while the record still exists. A dissolved alliance gets none, but its
    // mine goes all the same.
    if (DevValue* alliance = DevAlliances::Find(player.Server, (*building)["alliance"].Text()); alliance && isUsedUp)
        DevAlliances::Log(player.Server, *alliance, EnumAllianceEvent::TerritoryResourceSelfCrash,
                          {(*building)["resType"]});
    // A defence of 0 alone isn't enough; enemies must have been at work there.
    if (isUsedUp || (wasAttacked && (*building)["curDef"].Int() == 0)) Raze(player, *building);
}

// ---- commands ----

DevValue& BuildingIn(DevPlayer& player, const SFSObject& body) {
    DevValue* building = DevTerritory::At(player, body.EnsureGetLong("point"));
    // The uid is optional. If it is sent, it must match, so that an order given on an old page
    // doesn't hit another building that has since been placed there.
    if (!building || (body.ContainsKey("uid") && (*building)["uid"].Text() != body.EnsureGetUtfString("uid")))
        throw DevError("server_march_target");
    return *building;
}

// The oldest fortress that claims a place, also while it is still being built.
const DevValue* ClaimantOf(DevPlayer& lordOfKingdom, int64_t point, bool onlyBuilt = false) {
    // Grounds can overlap, and then the one founded first has the claim. Founding times are in
    // whole seconds; if two are equal, the one that stands first in the list keeps it.
    const DevValue* oldest = nullptr;
    for (const DevValue& each : GroundOf(lordOfKingdom)["buildings"]) {
        const bool claims =
            TypeOf(each) == EnumTileType::AllianceArea && (each["built"].Bool() || !onlyBuilt) && Covers(each, point);
        if (claims && (!oldest || each["founded"].Long() < (*oldest)["founded"].Long())) oldest = &each;
    }
    return oldest;
}

// The client checks the ground, too, but allies build at the same time.
void CheckGround(DevPlayer& player, EnumTileType type, int64_t point, bool mustBeOwn) {
    const RapidVector2Int place = DevWorld::PlaceOf(point);
    // Each tile that the building would cover is checked, not only its point, so it can't stand
    // half on foreign ground.
    for (const RapidVector2Int offset : WorldMapSpec::GetTileOffsetBySize(WorldMapSpec::GetTileLength(type))) {
        // Fortresses that are still being built count here, so a place is taken from the moment
        // one is begun.
        const DevValue* fortress = ClaimantOf(player, DevWorld::PointOf(place + offset));
        const bool isOwn = fortress && DevTerritory::IsHolder(player, *fortress);
        // Mines and some weapons need the alliance's own ground everywhere. A new fortress needs
        // ground that nobody claims, so it can't stand on that of its own alliance either.
        const bool isAllowed = mustBeOwn ? isOwn : !fortress;
        if (!isAllowed) throw DevError("108733");  // "Nobody can camp on this ground."
    }
}

EnumAllianceAuthority RightToPlace(EnumTileType type) {
    if (type == EnumTileType::SuperMine) return EnumAllianceAuthority::PlaceSupplyDepot;
    if (type == EnumTileType::AllianceWeapon) return EnumAllianceAuthority::ResearchSuperWeapon;
    return EnumAllianceAuthority::PlaceCommand;
}

DevValue& Build(DevPlayer& player, EnumTileType type, int64_t point, DevValue details, int32_t supplies,
                int32_t parts) {
    // The steps that can refuse come first, and the record is added only after all of them.
    DevValue& alliance = DevAlliances::OwnWithRight(player, RightToPlace(type));
    DevCrossings::CheckIsHome(player);
    // "Nobody can camp on this ground."
    if (!DevWorld(player).IsClear(point, WorldMapSpec::GetTileLength(type))) throw DevError("108733");
    // The last of the checks, as it also takes the payment: an order refused for another reason
    // costs nothing.
    DevTerritory::Spend(player, alliance, supplies, parts);
    // It begins with some defence: without any, the first enemies there would raze it at once.
    const DevValue record{{"uid", player.NewUuid()},       {"type", type}, {"point", point},
                          {"alliance", alliance["uid"]},   {"level", 1},   {"curDef", 100},
                          {"founded", player.Now() / 1000}};
    // The details are laid over the record, so they can replace its defaults. A weapon starts with
    // its own "curDef" instead of the 100.
    DevValue& building = GroundOf(player)["buildings"].Add(record.With(details));
    // Gives the new record its state, times and timer, and puts it on the map.
    DevTerritory::Refresh(player, building);
    DevTerritory::Log(player, building, EnumAllianceEvent::PlaceBuilding);
    return building;
}

DevValue Create(DevPlayer& player, const SFSObject& body) {
    // Only fortresses of the player's own alliance count; other alliances have numbers of their
    // own.
    const auto isNumberTaken = [&](int32_t number) {
        return std::ranges::any_of(GroundOf(player)["buildings"], [&](const DevValue& each) {
            return TypeOf(each) == EnumTileType::AllianceArea && each["count"].Int() == number &&
                   DevTerritory::IsHolder(player, each);
        });
    };
    // The lowest free number is taken. With fortresses 1 and 3 standing, the next is 2, so that
    // the gap left by a lost one is closed first.
    int32_t count = 1;
    while (isNumberTaken(count)) ++count;
    // The table has one entry for each fortress that an alliance may have, so its length is the
    // limit.
    if (count > std::ssize(TerritoryConfig::DataList())) throw DevError("server_march_target");
    CheckGround(player, EnumTileType::AllianceArea, body.EnsureGetLong("point"), /*mustBeOwn=*/false);
    const DevValue& fortress = Build(player, EnumTileType::AllianceArea, body.EnsureGetLong("point"),
                                     {{"count", count}}, DevTerritory::FortressSupplies, 0);
    // The event for the new fortress needs "tid" beside the usual tile, and comes after the update
    // that Refresh has sent.
    DevWorld(player).Push("push.territory.create",
                          DevWorld::AsSent(TileOf(player.Server, fortress)).With({{"tid", fortress["point"]}}));
    return DevValue::Object();
}

DevValue CreateMine(DevPlayer& player, const SFSObject& body) {
    const int32_t resource = body.EnsureGetInt("resType");
    const bool hasMine = std::ranges::any_of(GroundOf(player)["buildings"], [&](const DevValue& each) {
        // Mines of events are marked by "tile" and don't use up the alliance's one place.
        return TypeOf(each) == EnumTileType::SuperMine && !each.Has("tile") && DevTerritory::IsHolder(player, each);
    });
    // An alliance has one mine at a time, of any kind, and another member was faster.
    if (hasMine || DevTerritory::BestFortress(player) < DevTerritory::FortressForMine().At(resource).Int())
        throw DevError("server_march_target");
    CheckGround(player, EnumTileType::SuperMine, body.EnsureGetLong("point"), /*mustBeOwn=*/true);
    // The store is full from the start, but isn't touched before the mine is built: until then its
    // soldiers work on its defence.
    const DevValue& mine =
        Build(player, EnumTileType::SuperMine, body.EnsureGetLong("point"),
              {{"resType", resource}, {"tq", DevTerritory::MineStore}}, DevTerritory::MineSupplies, 0);
    DevWorld(player).Push("push.territory.resource.create", {{"tid", mine["point"]}});
    return DevValue::Object();
}

DevValue CreateWeapon(DevPlayer& player, const SFSObject& body) {
    const int32_t kind = body.EnsureGetInt("item_id");
    if (!Alliance_ScienceConfig::GetDataById(kind)) throw DevError("server_march_target");
    const auto isSame = [&](const DevValue& each) {
        return each["itemId"].Int() == kind && DevTerritory::IsHolder(player, each);
    };
    // The level of the research is also the number of such weapons that may stand at once: at
    // level 2 a third is refused, and without research even the first.
    const int32_t researched = std::as_const(DevAlliances::Own(player))["levels"][std::to_string(kind)].Int();
    if (std::ranges::count_if(GroundOf(player)["buildings"], isSame) >= researched)
        throw DevError("server_march_target");
    const DevValue rules = DevTerritory::WeaponRules(player.Server, kind);
    // Other kinds may be placed on foreign or free ground, as long as Build finds the place clear.
    if (WeaponEffectType{rules["effect_type"].Int()} == WeaponEffectType::OwnTerritoryArea)
        CheckGround(player, EnumTileType::AllianceWeapon, body.EnsureGetLong("point"), /*mustBeOwn=*/true);
    // In seconds, like "founded". AwaitNextChange turns it into milliseconds for the timer.
    const int64_t end = player.Now() / 1000 + rules["life_cycle"].Int();
    // A weapon needs no building. It starts as built and with the whole defence of its one level,
    // so it works at once.
    const DevValue& weapon = Build(player, EnumTileType::AllianceWeapon, body.EnsureGetLong("point"),
                                   {{"itemId", kind},
                                    {"researched", researched},
                                    {"endTime", end},
                                    {"built", true},
                                    {"curDef", defenceOfALevel},
                                    {"radius", rules["radius"]}},
                                   rules["deploy_supply"].Int(), rules["deploy_parts"].Int());
    DevWorld(player).PushTile(weapon["point"].Long());  // first, as only this tells the client whose it is by name
    DevWorld(player).Push("push.territory.super.weapon.create", DevTerritory::AsSent(player.Server, weapon));
    TellOfWeapons(player.Server, weapon);
    return DevValue::Object();
}

DevValue Cancel(DevPlayer& player, const SFSObject& body) {
    // A reference into the kingdom's list. It is no longer valid after Raze, which is why the
    // payment and the log come before that.
    const DevValue& building = BuildingIn(player, body);
    const bool isFortress = TypeOf(building) == EnumTileType::AllianceArea;
    const int32_t minRank = isFortress ? AllianceLeaderRank : DevAlliances::OfficerRank;
    // "Only the leader can withdraw the fortress.", "Only the two highest ranks can do this."
    if (!DevTerritory::IsHolder(player, building) || DevAlliances::Membership(player)["rank"].Int() < minRank)
        throw DevError(isFortress ? "115492" : "115286");
    // Only the fortress costs something to withdraw. If the supplies don't suffice, this refuses,
    // and the fortress stays.
    if (isFortress)
        DevTerritory::Spend(player, DevAlliances::OwnWithRight(player, EnumAllianceAuthority::PlaceCommand),
                            withdrawalSupplies);
    DevTerritory::Log(player, building, EnumAllianceEvent::RecycleBuilding);
    Raze(player, building);
    return DevValue::Object();
}

DevValue TellDetail(DevPlayer& player, const SFSObject& body) {
    const DevValue& building = BuildingIn(player, body);
    DevValue detail = DevTerritory::AsSent(player.Server, building).With({{"army", DevValue::List()}});
    // Whoever is in the building is listed, enemies as well.
    for (const DevValue* march : TroopsAt(player, building["point"].Long()))
        detail["army"].Add(DevMarches::TroopOf(player.Server, *march));
    return detail;
}

DevValue Repair(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t repaired = 1'000;
    DevValue& building = BuildingIn(player, body);
    if (!DevTerritory::IsHolder(player, building)) throw DevError("server_march_target");
    // The stored "curDef" is that of "startTime". What counts is the defence now, which the
    // garrison may have restored in the meantime.
    const int32_t maxDefence = MaxDefence(building),
                  defence = CurrentValue(building, "curDef", maxDefence, player.Now());
    // Another member, or the garrison, was faster.
    if (building["repairTime"].Long() > player.Now() || defence >= maxDefence) throw DevError("server_wall_cooldown");
    player.Take({{EnumRewardType::R_GOLD, repairCost}});
    player.PushPurse();
    // This may go beyond the maximum. A fortress at 9'500 of 10'000 gets 10'500 here, and Refresh
    // brings it back to 10'000.
    building["curDef"] = defence + repaired;
    // "startTime" must move together with the defence; otherwise Refresh would add the garrison's
    // work since the old start once more.
    building.Merge({{"startTime", player.Now()}, {"repairTime", player.Now() + repairMinutes * 60'000}});
    DevTerritory::Refresh(player, building);
    return DevTerritory::AsSent(player.Server, building);
}

// Puts those that the files list on the map, once.
void PlaceListedBuildings(DevPlayer& lordOfKingdom, const DevValue&) {
    for (DevValue& building : GroundOf(lordOfKingdom)["buildings"]) {
        // A listed building has only "x" and "y" at first. Having a "point" marks it as placed, so
        // later logins pass it over and don't disturb its work.
        if (building.Has("point")) continue;
        building["point"] = DevWorld::PointOf({building["x"].Int(), building["y"].Int()});
        DevTerritory::Refresh(lordOfKingdom, building);
    }
}

}  // namespace Territories
}  // namespace

// ---- for other features ----

DevValue* DevTerritory::At(DevPlayer& lordOfKingdom, int64_t point) {
    // Only the building's own point finds it, not the other tiles that it covers. Null if there is
    // none.
    return GroundOf(lordOfKingdom)["buildings"].Find("point", point);
}

DevValue DevTerritory::WeaponRules(DevServer& server, const DevValue& itemId) {
    return server.Read({"allianceWork", "research", itemId.Text(), "weapon"});
}

void DevTerritory::Spend(DevPlayer& player, DevValue& alliance, int32_t supplies, int32_t parts) {
    // "Your alliance doesn't have enough supplies."
    if (alliance["supplies"].Long() < supplies || alliance["science_parts"].Long() < parts) throw DevError("11533");
    alliance["supplies"] -= supplies;
    if (parts > 0) alliance["science_parts"] -= parts;
    DevAlliances::PushUpdate(player.Server, alliance);
}

void DevTerritory::Log(DevPlayer& player, const DevValue& building, EnumAllianceEvent event) {
    const EnumTileType type = Territories::TypeOf(building);
    // The number that tells a building from others of its type: a weapon's kind, a fortress's
    // number or a mine's resource. The client gets it in the third place of the entry.
    const char* key = "itemId";
    if (type == EnumTileType::AllianceArea) key = "count";
    if (type == EnumTileType::SuperMine) key = "resType";
    DevAlliances::Log(player, event,
                      {player["user"]["name"], type, building[key], building["level"], building["point"]});
}

int32_t DevTerritory::RangeOf(const DevValue& building) {
    using namespace Territories;
    // The width of its ground, with the fortress in the middle: 5 at level 1, 7 at level 2. It is
    // always odd, so half of it rounded down reaches equally far to each side.
    if (TypeOf(building) == EnumTileType::AllianceArea) return 3 + 2 * building["level"].Int();
    return std::max(building["radius"].Int(), 2);  // for a super weapon
}

DevValue DevTerritory::AsSent(DevServer& server, const DevValue& building) {
    using namespace Territories;
    const DevValue& alliance = AllianceOf(server, building);
    // Only these keys leave the server as they are. What it keeps for itself, such as the timer
    // and its owner, stays behind.
    DevValue body = building.Only({"uid", "type", "level", "count", "resType", "stat", "curDef", "startTime",
                                   "updateTime", "buildingSpd", "alreadySoldier", "tq", "repairTime", "owner"});
    // These have other names in the record, or are worked out when they are sent.
    body.Merge({{"pointId", building["point"]},
                {"allianceId", building["alliance"]},
                {"allianceName", alliance["alliancename"]},
                {"allianceAbbr", alliance["abbr"]},
                {"maxDef", MaxDefence(building)},
                {"maxSoldier", maxGarrison},
                {"3dst", static_cast<int32_t>(building["founded"].Long())}});
    // The guards are there in full or not at all, so the client gets either their whole number or
    // 0.
    if (TypeOf(building) == EnumTileType::AllianceArea)
        body.Merge({{"alreadyNpcSoldier", LordOfGuards(server, building) ? Guards : 0},
                    {"maxNpcSoldier", Guards},
                    {"npcRecoverTime", building["guardsBack"].Long()},
                    {"recycle_supplies", withdrawalSupplies},
                    {"repairCd", repairMinutes},
                    {"repairValue", repairCost}});
    if (TypeOf(building) == EnumTileType::SuperMine) body["o"] = building["gatherer"].Text();
    if (TypeOf(building) == EnumTileType::AllianceWeapon)  // for which the client reads some of it under other keys
        body.Merge({{"tid", building["point"]},
                    {"tlv", building["level"]},
                    {"taid", building["alliance"]},
                    {"tsid", building["itemId"]},
                    {"tuid", building["uid"]},
                    {"tstat", building["stat"]},
                    {"tet", building["endTime"].Long()},
                    {"trd", RangeOf(building)},
                    {"tef", EffectsOf(building)},
                    {"al_sc_para2", StrengthOf(building)}});
    return body;
}

const DevValue* DevTerritory::FortressOver(DevPlayer& lordOfKingdom, int64_t point) {
    // While it is being built, a fortress keeps others from the ground, see CheckGround, but gives
    // its alliance nothing yet.
    return Territories::ClaimantOf(lordOfKingdom, point, /*onlyBuilt=*/true);
}

void DevTerritory::TellOfGround(DevPlayer& lordOfKingdom, const DevValue& fortress) {
    // Only a fortress has ground that matters to the cities on it.
    if (Territories::TypeOf(fortress) != EnumTileType::AllianceArea) return;
    // Cities off the ground aren't affected, so their lords aren't troubled with the event.
    for (DevPlayer* lord : LordsOn(lordOfKingdom.Server, lordOfKingdom.KingdomId()))
        if (Territories::Covers(fortress, PointOfCity(*lord))) lord->Raise("ground.changed");
}

int32_t DevTerritory::EffectOfWeapons(DevPlayer& lord, int64_t point, GameEffect effect) {
    int32_t sum = 0;
    // The weapons of his alliance that reach the place add up: two of 10 and 30 percent give 40.
    // Those of others don't help him.
    for (const DevValue& each : GroundOf(lord)["buildings"])
        if (IsHolder(lord, each) && Territories::ActsOn(each, point, effect)) sum += Territories::StrengthOf(each);
    return sum;
}

bool DevTerritory::IsUnderTreaty(DevPlayer& holder, const DevValue& field) {
    // The strength of this weapon is just 1, so the sum says how many cover the field, and one is
    // enough. Other tiles than resource fields aren't protected by it.
    return EnumTileType{field["t"].Int()} == EnumTileType::Resource &&
           EffectOfWeapons(holder, field["i"].Long(), GameEffect::SUPER_WEAPON_PEACE) > 0;
}

bool DevTerritory::IsDisturbed(const DevWorld& world, DevPlayer& lord, int64_t point, int32_t side) {
    constexpr GameEffect disturbance = WorldMapAllianceWeaponInfluenceController::SpaceDisturbance;
    const RapidVector2Int place = DevWorld::PlaceOf(point);
    return std::ranges::any_of(std::as_const(world.Kingdom())["buildings"], [&](const DevValue& each) {
        // A weapon doesn't disturb the alliance that has placed it. For the others, one tile of
        // the whole square within its reach is enough.
        return !IsHolder(lord, each) &&
               std::ranges::any_of(WorldMapSpec::GetTileOffsetBySize(side), [&](RapidVector2Int cell) {
                   return Territories::ActsOn(each, DevWorld::PointOf(place + cell), disturbance);
               });
    });
}

double DevTerritory::MarchSpeedTo(DevPlayer& lord, int64_t point) {
    using enum GameEffect;
    const DevValue* fortress = FortressOver(lord, point);
    const bool isOwnGround = fortress && IsHolder(lord, *fortress);
    // In percent. The weapons count wherever they reach, the alliance's research only on the
    // ground of its own finished fortress.
    return EffectOfWeapons(lord, point, ADD_MARCH_SPEED) +
           (isOwnGround ? DevAlliances::ResearchedEffect(lord.Server, DevAlliances::Own(lord), ADD_MARCH_SPEED) : 0);
}

bool DevTerritory::IsHolder(DevPlayer& lord, const DevValue& building) {
    const std::string alliance = lord["user"]["allianceId"].Text();
    // Without the first check, a lord who has no alliance would hold each building whose own
    // alliance is empty.
    return !alliance.empty() && alliance == building["alliance"].Text();
}

DevPlayer* DevTerritory::LordOfGuards(DevServer& server, const DevValue& building) {
    // "guardsBack" is when they return after a defeat. A fortress that has never lost them has
    // none, which reads as 0, so they are there.
    const bool areThere =
        Territories::TypeOf(building) == EnumTileType::AllianceArea && building["guardsBack"].Long() <= server.Now();
    if (!areThere) return nullptr;
    // The guards need a lord to fight under, and the first member of the alliance lends his name.
    // If it has no members, or no longer exists, there are no guards.
    const std::vector<DevPlayer*> lords = DevAlliances::Players(server, Territories::AllianceOf(server, building));
    return lords.empty() ? nullptr : lords.front();
}

// To be called whenever troops come or go, or the building is changed by hand. It settles what has
// happened since the last time and plans from now on. A march that is just leaving is passed
// along, as it is still in the list.
void DevTerritory::Refresh(DevPlayer& lordOfKingdom, DevValue& building, const DevValue* leaving) {
    using namespace Territories;
    // Has to be read first, as TakeStock may set it.
    const bool wasBuilt = building["built"].Bool();
    const Standing standing = TakeStock(lordOfKingdom, building, leaving);
    ShowHolder(lordOfKingdom, building, standing.troops);
    // After TakeStock, which needs the old speed and start, and before AwaitNextChange, which
    // reads the end that is planned here.
    PlanWork(building, standing);
    AwaitNextChange(lordOfKingdom, building, standing);
    PushChange(lordOfKingdom, building, "update");
    // Only from this moment does its ground count as the alliance's, so the cities on it are told
    // once, and not at each change.
    if (!wasBuilt && standing.isBuilt) TellOfGround(lordOfKingdom, building);
}

int32_t DevTerritory::BestFortress(DevPlayer& player) {
    // 0 if the alliance has no finished fortress, so a mine that asks for any level at all is
    // refused then.
    int32_t best = 0;
    for (const DevValue& each : player.Kingdom()["buildings"])
        if (Territories::TypeOf(each) == EnumTileType::AllianceArea && each["built"].Bool() && IsHolder(player, each))
            best = std::max(best, each["level"].Int());
    return best;
}

void DevTerritory::PlaceEventMine(DevPlayer& player, EnumTileType tile, int64_t point, int32_t resource) {
    FortressForMine().At(resource);  // refused if there are no such mines
    // It costs nothing and needs no fortress's ground, but the place must be clear and the player
    // must have the right to place a mine. As it is built from the start, troops can gather there
    // at once.
    Territories::Build(player, EnumTileType::SuperMine, point,
                       {{"resType", resource},
                        {"tq", MineStore},
                        {"tile", tile},
                        {"built", true},
                        {"curDef", Territories::defenceOfALevel}},
                       0, 0);
    // Refresh has put the tile on the map without sending it, so it is sent here.
    DevWorld(player).PushTile(point);
}

void AddTerritoryHandlers(DevServer& server) {
    using namespace Territories;
    server.Handle("territory.create", Create);
    server.Handle("territory.resource.create", CreateMine);
    server.Handle("territory.super.weapon.create", CreateWeapon);
    server.Handle("territory.detail", TellDetail);
    server.Handle("territory.def.repair", Repair);
    // One handler serves all three, as Cancel finds out from the record what kind of building it
    // is.
    for (const char* command : {"territory.cancel", "territory.resource.cancel", "territory.super.weapon.cancel"})
        server.Handle(command, Cancel);
    server.On("login", PlaceListedBuildings);
    server.On("alliance.dissolved", RazeAllOf);
    // His troops may hold one: if it is his new alliance's, they guard it from now on.
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        // Troops of a foreign alliance in a building show in this state, so the other buildings
        // can't change by his joining. Refresh asks again who is a holder, and enemies become a
        // garrison. A mine where someone gathers is only brought up to date.
        for (DevValue& building : GroundOf(player)["buildings"])
            if (StateOf(building) == Astate_Destroy) DevTerritory::Refresh(player, building);
    });
    server.On("territory.due", OnDue);
}
