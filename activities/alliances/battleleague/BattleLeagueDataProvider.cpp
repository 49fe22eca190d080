/*
 * Turns what single bunkers report into the player's picture of the league's map. Each report
 * updates one area; if that changes whether it is ours, the own ground and the roads are worked
 * out anew from all areas and tiles are repainted where needed. Listeners are told after that.
 * Questions about neighbours, counts and places read the same state, while the stage of the battle
 * follows from the times that ParseFrom takes.
 */
#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"

#include "login/session/SessionSystem.h"
#include "worldmap/battleleague/BattleLeagueTile.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"

namespace {

constexpr uint32_t stoneGround = 76;
constexpr uint32_t mapsGround = 0;  // OverrideTile then shows the map's own again

RapidVector2Int PlaceOfArea(int64_t location) { return WorldMapSpec::LocationIdToLogicPosition(location); }

}  // namespace

// A bunker counts for a side only in PeaceTime; in another status it isn't ours, whoever owns it.
bool BattleLeagueDataProvider::Area::IsOurs() const {
    return Status == EnumBattleLeagueStatus::PeaceTime &&
           (Owner == EnumTileOwnerType::PlayerSelf || Owner == EnumTileOwnerType::PlayerAlliance);
}

int32_t BattleLeagueDataProvider::GetType() const {
    return static_cast<int32_t>(UserSession::EnumCrossServerState::BattleLeague);
}

void BattleLeagueDataProvider::ParseFrom(const SFSObject& data) {
    TakeTimesAndWidth(data);
    data.Take("min_x", mMinX).Take("max_x", mMaxX).Take("min_y", mMinY).Take("max_y", mMaxY);
    data.Take("march_limit", mMaxMarches);
    // Data without the key keeps the areas known so far; with it they are replaced.
    if (!data.ContainsKey("first_att_b")) return;
    mStartAttackAreas.clear();
    for (const SFSValue& index : data.GetData("first_att_b").Elements()) mStartAttackAreas.push_back(index.ToInt());
}

EnumBattleLeagueStatus BattleLeagueDataProvider::GetBattleLeagueState() const {
    using State = EnumBattleLeagueStatus;
    if (!User().IsBattleLeague() || (ReadyTime == 0 && EndTime == 0)) return State::NotOpen;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both limits belong to the earlier state: with ReadyTime 100 and EndTime 200, second 100 is
    // still ReadyTime, 101 to 200 are WarTime, and 201 is NotOpen.
    if (now <= ReadyTime) return State::ReadyTime;
    return now <= EndTime ? State::WarTime : State::NotOpen;
}

// ---- his side's ground ----

bool BattleLeagueDataProvider::IsOnLeftSide() const {
    // Doubling x avoids rounding half the width: on a map 101 wide, x 50 gives 100 < 101 and is
    // left, though 101 / 2 is 50, too.
    return PlaceOfArea(Systems().WorldMap()->DataRef().SelfLocationId()).x * 2 < WorldMapWidth;
}

bool BattleLeagueDataProvider::IsSelfAllianceRange(RapidVector2Int place) const {
    return mMinX < place.x && place.x < mMaxX && mMinY < place.y && place.y < mMaxY;  // without its border
}

bool BattleLeagueDataProvider::IsSelfAllianceOccupiedRange(RapidVector2Int place) const {
    return mOwnGround.contains(place);
}

// ---- the areas ----

void BattleLeagueDataProvider::Clear() {
    mAreas.Clear();
    mOwnGround.clear();
}

void BattleLeagueDataProvider::SetBattleLeagueConnectionData(const BattleLeagueTileModel& bunker) {
    // Must be asked before mAreas[...] makes the missing area. The old values, too, are compared
    // before the assignment below overwrites them.
    const bool isNew = !mAreas.Has(bunker.Index);
    Area& area = mAreas[bunker.Index];
    const bool wasOurs = area.IsOurs();
    const bool hasChanged = area.Status != bunker.BattleLeagueStatus.Value() || area.Owner != bunker.TileOwnerType;
    area = {bunker.LocationId, bunker.Range, bunker.BattleLeagueStatus.Value(), bunker.TileOwnerType,
            bunker.ConnectedList};
    // Ground before signal, so that whoever hears of the change finds the new ground. If an area
    // passes from himself to his alliance, listeners are told but nothing is redrawn, as both are
    // ours.
    if (isNew || wasOurs != area.IsOurs()) RedrawGround(isNew);
    if (isNew || hasChanged) LocationStatusChanged.OnNext(bunker.Index);
}

std::optional<int32_t> BattleLeagueDataProvider::GetIndex(int64_t location) const {
    for (const auto& [index, area] : mAreas)
        if (area.Location == location) return index;
    return {};
}

bool BattleLeagueDataProvider::IsNearbyTile(int32_t index) const {
    if (std::ranges::count(mStartAttackAreas, index)) return true;
    const Area* area = GetArea(index);
    return area && std::ranges::any_of(area->Neighbours, [this](int32_t other) {
               const Area* neighbour = GetArea(other);
               return neighbour && neighbour->IsOurs();
           });
}

std::vector<int32_t> BattleLeagueDataProvider::GetCurConnection(int32_t index) const {
    const Area* area = GetArea(index);
    // All or nothing: one unknown neighbour empties the whole list, so callers may look up each
    // index without a check. The neighbours themselves needn't be ours.
    if (!area || !area->IsOurs() || !AreAllAreasKnown()) return {};
    // False only if the server names a neighbour that it hasn't sent.
    const bool areAllKnown = std::ranges::all_of(area->Neighbours, [this](int32_t other) { return GetArea(other); });
    return areAllKnown ? area->Neighbours : std::vector<int32_t>();
}

std::pair<int32_t, int32_t> BattleLeagueDataProvider::GetItemCount() const {
    int32_t own = 0, enemy = 0;
    for (const auto& [index, area] : mAreas) {
        if (area.IsOurs()) ++own;
        if (area.Status == EnumBattleLeagueStatus::PeaceTime && area.Owner == EnumTileOwnerType::PlayerOther) ++enemy;
    }
    return {own, enemy};
}

// ---- roads ----

// Nothing is painted until all areas have come. The first time all roads are painted, as the ground may be a new one;
// later only those that changed.
void BattleLeagueDataProvider::RedrawGround(bool isNew) {
    if (!AreAllAreasKnown()) return;
    mOwnGround.clear();
    for (const auto& [index, area] : mAreas)
        if (area.IsOurs()) AddOwnGround(area);
    const std::set<Road> roads = OwnRoads();
    // Removal comes first: a tile shared by an old and a new road must end up as road.
    for (const Road& road : mRoads)
        if (!roads.contains(road)) DrawRoad(road, /*isThere=*/false);
    for (const Road& road : roads)
        if (isNew || !mRoads.contains(road)) DrawRoad(road, /*isThere=*/true);
    mRoads = roads;
}

std::set<BattleLeagueDataProvider::Road> BattleLeagueDataProvider::OwnRoads() const {
    std::set<Road> roads;
    // If two own areas name each other, sorting their locations makes 5 to 9 and 9 to 5 one road.
    for (const auto& [index, area] : mAreas)
        for (int32_t neighbour : GetCurConnection(index))
            roads.insert(std::minmax(area.Location, GetArea(neighbour)->Location));
    return roads;
}

// Own ground reaches one tile further on the low sides: a city at that edge has its other tiles there.
void BattleLeagueDataProvider::AddOwnGround(const Area& area) {
    // A Range of 7 gives a reach of 4, so x runs from -4 to 3: the area's own -3 to 3 and one
    // more.
    const int32_t reach = area.Range / 2 + 1;
    for (int32_t x = -reach; x < reach; ++x)
        for (int32_t y = -reach; y < reach; ++y) mOwnGround.insert(PlaceOfArea(area.Location) + RapidVector2Int{x, y});
}

// Neighbours lie in one row or column; a road runs from border to border.
void BattleLeagueDataProvider::DrawRoad(const Road& road, bool isThere) const {
    const auto& [from, to] = road;
    const RapidVector2Int start = PlaceOfArea(from), end = PlaceOfArea(to);
    const std::optional<int32_t> index = GetIndex(from);
    // The first area's border serves for both ends. Bunkers at x 10 and 30 with a Range of 7 have
    // a border of 3: x 13 to 27 is painted, while the loop from y + 3 to y - 3 does nothing.
    const int32_t border = index ? GetArea(*index)->Range / 2 : 0;
    const auto paint = [&](RapidVector2Int place) {
        const uint32_t ground = isThere ? stoneGround : GroundWithoutRoad(place);
        Systems().WorldMap()->TileOverrideController().OverrideTile(place, ground);
    };
    const auto [left, right] = std::minmax(start.x, end.x);
    for (int32_t x = left + border; x <= right - border; ++x) paint({x, start.y});
    const auto [low, high] = std::minmax(start.y, end.y);
    for (int32_t y = low + border; y <= high - border; ++y) paint({start.x, y});
}

uint32_t BattleLeagueDataProvider::GroundWithoutRoad(RapidVector2Int place) const {
    for (const auto& [index, area] : mAreas) {
        // Counts from the area's low corner. A road's ends lie on the outermost tiles of its
        // areas: x 13 at a centre of 10 gives 13 - 10 + 3 = 6, below 7, and gets the area's tile
        // back. x 14 gives 7 and is outside.
        const RapidVector2Int inside = place - PlaceOfArea(area.Location) + RapidVector2Int{area.Range, area.Range} / 2;
        if (std::min(inside.x, inside.y) >= 0 && std::max(inside.x, inside.y) < area.Range)
            return TileOverrideInfo{.Range = area.Range}.GidAt(inside.x, inside.y);
    }
    return mapsGround;
}
