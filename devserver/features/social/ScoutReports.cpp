/*
 * Writes the mails that follow a scouting: what the scout has seen, and the warning to the lord
 * whom he has scouted. TellScouting compares the main levels once and hands the result down as
 * `isRough`, so the troop counts of one report are either all exact or all rounded. A city shows
 * its troops, fort, stocks and research, while any other place shows just the guards that the
 * caller passes in. Shielded and undefended places use the same type of mail, but only the scout
 * gets one.
 */
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/social/ReportParts.h"
#include "engine/text/Format.h"

namespace DevReports {

using Mail::EnumMailType;

namespace {

// A scout who is less developed than his target sees only approximate numbers.
int32_t CountSeen(int64_t count, bool isRough) {
    // Rounds to the nearest hundred, but never down to nothing: 149 becomes 100, 150 becomes 200,
    // and 20, which would round to 0, is raised to 100.
    constexpr int64_t step = 100;
    return AsInt32(isRough ? std::max((count + step / 2) / step * step, step) : count);
}

// `idKey` and `countKey` are those of `troops`, and `listKey` is the report's.
DevValue TroopsSeen(const DevValue& troops, const char* idKey, const char* countKey, const char* listKey,
                    bool isRough) {
    DevValue kinds = DevValue::List();
    int64_t total = 0;
    for (const DevValue& kind : troops) {
        // Kinds without soldiers must go before the rounding, which would turn their 0 into 100.
        if (kind[countKey].Long() <= 0) continue;
        const int32_t shownCount = CountSeen(kind[countKey].Long(), isRough);
        // The total adds up the numbers shown, so it agrees with the list. Two kinds of 149 each
        // are seen as 100 and give a total of 200, although 298 would round to 300.
        total += shownCount;
        kinds.Add({{"id", kind[idKey].Text()}, {"num", shownCount}, {"about", isRough}});
    }
    return {{"total", AsInt32(total)}, {"about", isRough}, {listKey, kinds}};
}

DevValue GuardsSeen(const DevValue& soldiers, bool isRough) {
    return {{"defence", TroopsSeen(soldiers, "armyId", "count", "arms", isRough)}};
}

// Only the troops and the fort become approximate. The wall, the stocks and the research are exact
// even for a scout who is less developed.
DevValue CitySeen(DevPlayer& target, bool isRough) {
    const int32_t maxDefence = AsInt32(WholeWall(target));
    // A city for which no value of the wall is kept counts as undamaged, so both numbers are then
    // the maximum.
    const DevValue& defence = std::as_const(target.Data)["world"]["cityDefValue"];
    DevValue stocks{{"cityDefValue", defence.IsNone() ? maxDefence : defence.Int()}, {"cityDefMax", maxDefence}};
    // As much as an attack can take.
    for (const auto& [type, key] : {std::pair(EnumWorldResourceType::Wood, "wood"),
                                    {EnumWorldResourceType::Food, "food"},
                                    {EnumWorldResourceType::Iron, "iron"},
                                    {EnumWorldResourceType::Stone, "stone"}})
        stocks[key] = AsInt32(DevMarches::LootIn(target, type));
    return {{"defence", TroopsSeen(target["army"], "id", "free", "arms", isRough)},
            {"fort", TroopsSeen(target["fort"], "id", "free", "forts", isRough)},
            {"resource", stocks},
            {"science", ResearchOf(target)}};
}

// An alliance's building has its alliance's name and a number, whoever guards it. None: another place.
DevValue BuildingAt(DevPlayer& scout, const DevValue& march) {
    // Without a building the result is empty, which adds nothing to a report and which
    // TellEmptyPlace uses to tell the two cases apart.
    const DevValue* building = DevTerritory::At(scout, march["dp"].Long());
    if (!building) return {};
    const DevValue record = DevTerritory::AsSent(scout.Server, *building);
    return record.Only({"count", "level"})
        .With({{"abbr", record["allianceAbbr"]}, {"defence_npc", record["alreadyNpcSoldier"]}});
}

// The title is the type of the scouted tile as a number, and the contents are values joined by
// bars. A scout named Ann whose city is at point 7, and who looked at a tile of type 2, gives
// "Ann|2|0|7".
void WarnOfScout(DevPlayer& target, DevPlayer& scout, const DevValue& march) {
    const DevValue spy = PersonRecord(scout);
    DevMails::Deliver(target, EnumMailType::MAIL_DETECTED,
                      spy.Only({"pic", "picVer"})
                          .With({{"title", std::to_string(march["tType"].Int())},
                                 {"fromUid", scout.GameUid},
                                 {"fromUser", spy["name"]},
                                 {"serverId", scout.KingdomId()},
                                 // The third part isn't read.
                                 {"contents", Format("{0}|{1}|0|{2}", spy["name"].Text(), march["tType"].Int(),
                                                     PointOfCity(scout))}}));
}

}  // namespace

// Research that has no level yet is left out, so a missing id means level 0.
DevValue ResearchOf(DevPlayer& lord) {
    const DevValue& levels = std::as_const(lord.Kept)["science"];
    DevValue research = DevValue::List();
    for (const std::string& id : levels.Keys())
        if (const int32_t level = levels[id].Int(); level > 0) research.Add({{"id", id}, {"level", level}});
    return research;
}

// The target must be the lord who owns the city or guards the place. `soldiers` matters only if
// the tile isn't a city, as a city's troops are read from the target himself. Numbers are rough
// only if the target's main level is higher: at 10 against 10 they are exact.
void TellScouting(DevPlayer& scout, DevPlayer& target, const DevValue& march, const DevValue& soldiers) {
    const bool isCity = EnumTileType{march["tType"].Int()} == EnumTileType::City,
               isRough = target.MainLevel() > scout.MainLevel();
    const DevValue person = PersonRecord(target);
    // The building is added last, so that its alliance's name stands in the report instead of that
    // of the lord who guards it.
    const DevValue brief = PlaceOf(scout, march)
                               .With({{"name", person["name"]},
                                      {"fromUid", target.GameUid},
                                      {"abbr", person["alliance"]},
                                      {"user", person.With({{"abbr", person["alliance"]}})}})
                               .With(person.Only({"pic", "picVer"}))
                               .With(BuildingAt(scout, march));
    DevMails::Deliver(scout, EnumMailType::MAIL_DETECT_REPORT, brief,
                      isCity ? CitySeen(target, isRough) : GuardsSeen(soldiers, isRough));
    WarnOfScout(target, scout, march);
}

void TellShielded(DevPlayer& scout, const DevValue& march) {
    // "This place is shielded: your scouts could see nothing."
    DevMails::Deliver(scout, EnumMailType::MAIL_DETECT_REPORT,
                      PlaceOf(scout, march).With({{"contents", "114005"}, {"itemIdFlag", 1}}));
}

void TellEmptyPlace(DevPlayer& scout, const DevValue& march) {
    const DevValue building = BuildingAt(scout, march);
    DevValue brief = PlaceOf(scout, march).With({{"noDef", 1}});
    if (building.IsNone()) {
        const bool isThrone = EnumTileType{march["tType"].Int()} == EnumTileType::Throne;
        brief["title"] = isThrone ? "105708" : "105527";  // "The throne", "Scouted place"
    } else {
        // The building's name and number go both into the report itself and into its "user", each
        // with the mark that nobody defends it.
        brief.Merge(building)["user"] = building.Only({"abbr", "count"}).With({{"noDef", 1}});
    }
    // An empty list of soldiers still gives a "defence" with a total of 0, so the mail has the
    // same form as one about a guarded place.
    DevMails::Deliver(scout, EnumMailType::MAIL_DETECT_REPORT, brief, GuardsSeen({}, /*isRough=*/false));
}

}  // namespace DevReports
