// An entry of the alliance's log: its text, and where a press on it leads.

#include "alliance/core/AllianceCommon.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {
namespace LogLines {

using Event = AllianceEventInfo;
// What a writer below makes of an entry. Members left out of the braces stay empty, so a line may
// have no text, or no action when pressed.
struct Line {
    std::string text;
    Callback<> click;
};

std::string NameIn(const Event& event, size_t index) { return AsTyped(event.GetParam(index)); }
// Gives 0 for a parameter that is missing or no number, since GetParam supplies "0" for a missing
// one.
int32_t NumberIn(const Event& event, size_t index) { return NumberOrZero(event.GetParam(index)); }

// Here one parameter holds the whole place as a single 64-bit id, unlike the entries that send x
// and y apart.
RapidVector2Int PlaceIn(const Event& event, size_t index) {
    return WorldMapSpec::LocationIdToLogicPosition(NumberOrZero<int64_t>(event.GetParam(index)));
}

Callback<> GoTo(RapidVector2Int place) {
    // Copies the place, since the callback is kept in the entry and runs long after the writer has
    // returned.
    return [place] {
        UIManager::BackToUIMain();
        Systems().WorldMap()->EnterWorldWithCheck(Systems().WorldMap()->GetHomeServerId(), place.x, place.y);
    };
}

void GoHome() {
    UIManager::BackToUIMain();
    Systems().WorldMap()->EnterWorldWithCheck();
}
void ShowMembers() { Alliances::System().ShowAllianceMemberListView(AllianceMemberCtrl::GetOwnAllianceID()); }

// The parameters from index `from` on are x, y, and the tag and name of the enemy.
std::string CoordinatesIn(const Event& event, size_t from) {
    // With `from` 3, parameters "120" and "345" at 3 and 4 give "120,345".
    return event.GetParam(from) + "," + event.GetParam(from + 1);
}
std::string EnemyIn(const Event& event, size_t from) {
    // The tag and name follow the coordinates: with `from` 3 they are parameters 5 and 6.
    return AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(event.GetParam(from + 2), event.GetParam(from + 3)));
}

// Live servers may send these entries.
Line NoLine(const Event&) { return {}; }
// "{0} has joined the alliance."
Line JoinLine(const Event& event) { return {Lang::GetString(115228, NameIn(event, 1)), &ShowMembers}; }
// "{0} has left the alliance."
Line QuitLine(const Event& event) { return {Lang::GetString(115229, NameIn(event, 1)), &ShowMembers}; }
// "{0} could not hold off wave {1} of the siege."
Line SiegeLostLine(const Event& event) { return {Lang::GetString(133080, NameIn(event, 1), NameIn(event, 5))}; }

// Parameter 1 is the member, 2 the resource type, and the enemy's block starts at 3.
Line OccupationLine(const Event& event) {
    const std::string product = WorldMapSpec::GetResourceProductByType(EnumWorldResourceType{NumberIn(event, 2)});
    // "{3} has taken the {1} of {0} at {2}."
    return {Lang::GetString(115225, NameIn(event, 1), product, CoordinatesIn(event, 3), EnemyIn(event, 3)),
            GoTo({NumberIn(event, 3), NumberIn(event, 4)})};
}

// Has no resource type, so the enemy's block starts one earlier than for an occupation, at 2: the
// coordinates are 2 and 3, the tag and name 4 and 5.
Line PlunderLine(const Event& event) {
    // "{2} has plundered the city of {0} at {1}."
    return {Lang::GetString(115226, NameIn(event, 1), CoordinatesIn(event, 2), EnemyIn(event, 2)),
            GoTo({NumberIn(event, 2), NumberIn(event, 3)})};
}

// Of the old research, or of the new one.
std::string ScienceName(int32_t id) {
    // An id found in both tables gets its name from this one. The empty result for an unknown id
    // is what callers test for.
    if (const auto row = AlliancescienceConfig::GetDataById(id)) return Lang::GetString(row->Name);
    if (const auto row = Alliance_ScienceConfig::GetDataById(id)) return Lang::GetString(row->Name);
    return "";
}

Line ScienceLine(const Event& event) {
    const std::string name = ScienceName(NumberIn(event, 2));
    // Unknown research leaves the text empty rather than printing a sentence with a gap in it.
    return {name.empty() ? "" : Lang::GetString(115227, NameIn(event, 1), name),  // "{0} has researched {1}."
            [] { ToastOf(Lang::ComingSoon); }};
}

Line NoticeLine(const Event&) {
    // Read from the alliance's record and not from the entry's parameters, so the line is only as
    // new as the last MakeDisplayContent.
    const std::string& announce = Alliances::Mine().Announce;
    return {announce.empty() ? Lang::GetString(115087) : AsTyped(announce), [] {  // "There is no announcement yet."
                // Asked when the entry is pressed, so a right gained or lost since the line was
                // written counts.
                if (Alliances::May(EnumAllianceAuthority::ChangeAnnouncement))
                    Alliances::System().ShowAllianceAnnounceEditorView();
            }};
}

// What is built: the parameters are the player, the tile's type, and its number or kind; for a super weapon also its
// level and place.
std::optional<EnumTileType> TileIn(const Event& event) {
    EnumTileType tile{};
    // Refuses text that can't be parsed as well as numbers that no tile type bears. The callers
    // then return an empty line.
    if (!ParseEnum(event.GetParam(1), tile) || !IsNamed(tile)) return {};
    return tile;
}

std::string WeaponName(const Event& event) {
    // Weapons are looked up by the same ids as research. An unknown id still gets a general name,
    // so the sentence stays whole.
    const std::string name = ScienceName(NumberIn(event, 2));
    return name.empty() ? Lang::GetString(Lang::SuperWeapon) : name;
}

std::string BuildingName(const Event& event, EnumTileType tile) {
    const std::string detail = event.GetParam(2);
    switch (tile) {
        case EnumTileType::AllianceArea: return Lang::GetString(Lang::FortressOf, detail);
        case EnumTileType::Tower: return Lang::GetString(115406, detail);  // "Alliance Tower {0}"
        case EnumTileType::WareHouse: return Lang::GetString(115364);      // "Alliance Warehouse"
        case EnumTileType::SuperMine:
            // NumberIn would turn unreadable text into 0 and so name the mine after resource type
            // 0. This check gives no name instead.
            if (!ParseNumber<int32_t>(detail)) return "";
            return AreaMineSpec::GetSuperMineNameByType(EnumWorldResourceType{NumberIn(event, 2)});
        default: return "";
    }
}

Line UpgradeLine(const Event& event) {
    const auto tile = TileIn(event);
    if (!tile) return {};
    return {Lang::GetString("territory_push_event", NameIn(event, 0), BuildingName(event, *tile)), &GoHome};
}

Line RemovalLine(const Event& event) {
    const auto tile = TileIn(event);
    if (!tile) return {};
    // Weapons have no case in BuildingName, which would return an empty name for them.
    const std::string name = tile == EnumTileType::AllianceWeapon ? WeaponName(event) : BuildingName(event, *tile);
    return {Lang::GetString(115401, NameIn(event, 0), name), &GoHome};  // "{0} has taken down the {1}."
}

// Parameter 0 is the player, 2 the weapon's id, 3 its level and 4 its place. The arguments below
// follow the numbers in the text and not this order.
Line WeaponPlacementLine(const Event& event) {
    const RapidVector2Int place = PlaceIn(event, 4);
    // "{4} has placed a level {2} {3} at {0}:{1}."
    return {Lang::GetString(1610911, place.x, place.y, event.GetParam(3), WeaponName(event), NameIn(event, 0)),
            GoTo(place)};
}

Line PlacementLine(const Event& event) {
    const auto tile = TileIn(event);
    if (!tile) return {};
    // Branches off before the common sentence, because a weapon's entry also carries a level and a
    // place to go to, while other buildings just lead home.
    if (tile == EnumTileType::AllianceWeapon) return WeaponPlacementLine(event);
    // "{0} has placed the {1}."
    return {Lang::GetString(115402, NameIn(event, 0), BuildingName(event, *tile)), &GoHome};
}

Line MineCollapsedLine(const Event& event) {
    // "Alliance Sawmill", "Alliance Quarry", "Alliance Iron Mine", "Alliance Farm"
    static constexpr int32_t names[] = {115377, 115379, 115378, 115376};
    // Text that isn't an unsigned number, "-1" for instance, becomes 4, one past the last index,
    // and so gives an empty name below. "2" picks 115378, the iron mine.
    const size_t kind = ParseNumber<uint32_t>(event.GetParam(0)).value_or(std::size(names));
    // "The {0} is used up and has been taken down."
    return {Lang::GetString(164136, kind < std::size(names) ? Lang::GetString(names[kind]) : "")};
}

// The coordinates are used twice, as the raw text in the sentence and as numbers for the way
// there.
Line TurkeyCrashedLine(const Event& event) {
    // "{0} has brought down a giant turkey at {1}:{2}."
    return {Lang::GetString("164310_b", NameIn(event, 0), event.GetParam(1), event.GetParam(2)),
            GoTo({NumberIn(event, 1), NumberIn(event, 2)})};
}

Line RallyLine(const Event& event) {
    std::string names;
    // Everything from index 2 on is a name, however many there are: "Bo" and "Cy" at 2 and 3 give
    // "Bo,Cy". With fewer than three parameters the list is empty.
    for (size_t i = 2; i < event.Params.size(); ++i) names += (i > 2 ? "," : "") + NameIn(event, i);
    const RapidVector2Int place = PlaceIn(event, 1);
    return {Lang::GetString("AllianceAttackedMass", NameIn(event, 0), Format("({0},{1})", place.x, place.y), names),
            GoTo(place)};
}

// Only live servers log lost sieges.
using Type = EnumAllianceEvent;
// Ties each type to its icon and its writer. A new value of EnumAllianceEvent needs a row here:
// without one, IsKnownType refuses it and the log leaves such entries out.
constexpr struct Kind {
    Type type;
    const char* icon;
    Line (*write)(const Event&);
} kinds[] = {
    {Type::Occupy, "event_fail", OccupationLine},
    {Type::Plunder, "event_fail", PlunderLine},
    {Type::Science, "event_science", ScienceLine},
    {Type::Join, "event_add", JoinLine},
    {Type::Quit, "event_exit", QuitLine},
    {Type::Notice, "event_announce", NoticeLine},
    {Type::Instead, "event_announce", NoLine},
    {Type::MonsterSiegeDefWin, "tile_pop_icon21", NoLine},
    {Type::MonsterSiegeDefFail, "tile_pop_icon21", SiegeLostLine},
    {Type::PlaceBuilding, "event_announce", PlacementLine},
    {Type::RecycleBuilding, "event_announce", RemovalLine},
    {Type::TerritoryUpgrade, "event_announce", UpgradeLine},
    {Type::TerritoryResourceSelfCrash, "event_announce", MineCollapsedLine},
    {Type::TurkeyComingCrash, "event_announce", TurkeyCrashedLine},
    {Type::BattleTeam, "event_fail", RallyLine},
};

// Returns the end of the table for a type without a row. Only IsKnownType tests for that; Icon and
// MakeDisplayContent use the result directly and rely on EventType having a row.
const Kind* KindOf(Type type) { return std::ranges::find(kinds, type, &Kind::type); }

}  // namespace LogLines
}  // namespace

bool AllianceEventInfo::IsKnownType(int32_t type) {
    return LogLines::KindOf(EnumAllianceEvent{type}) != std::end(LogLines::kinds);
}

const char* AllianceEventInfo::Icon() const { return LogLines::KindOf(EventType)->icon; }

void AllianceEventInfo::ParseFrom(const SFSObject& data) {
    data.Take("ct", EventTimeMilisecond).Read("p", Params);
    // A number without a row isn't stored, so a fresh entry stays a Notice, and the lookups by
    // EventType find a row.
    if (IsKnownType(data.EnsureGetInt("t"))) data.Read("t", EventType);
    // Needs the type and the parameters, so it comes after both are read.
    MakeDisplayContent();
}

// May be called again at any time: text and callback are both replaced, so none of the former line
// remains. The announcement is renewed in this way.
void AllianceEventInfo::MakeDisplayContent() {
    const LogLines::Line line = LogLines::KindOf(EventType)->write(*this);
    DisplayContent = line.text;
    OnClickCallback = line.click;
}
