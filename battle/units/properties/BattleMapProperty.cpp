/*
 * Divides the ground into a square grid of cells, and answers from it what is blocked and where a
 * unit can stand. Each entity keeps pointers to the cells it claimed, so that its next claim of
 * that kind can release them first. The checks for blocked cells compare the holder's id, so a
 * unit's own claims don't stop it. OnInitialize has to run before anything is claimed. Free places
 * are searched in bands beside a box, or on circles around a target.
 */
#include "battle/units/properties/BattleMapProperty.h"

#include <algorithm>
#include <optional>
#include <span>
#include <unordered_set>

#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/RotationProperty.h"
#include "engine/math/Round.h"

namespace {

// Each sample is computed from the one before in single precision: the rounding matters.
template <class Visit>
void WalkBox(const Vector3& min, const Vector3& max, Visit&& visit) {
    // The maximum is excluded: from 0 to 1, a step of 0.5 would visit 0 and 0.5. A visitor that
    // returns false ends both loops.
    for (float x = min.x; x < max.x; x += BattleMapProperty::MAP_DENSITY)
        for (float z = min.z; z < max.z; z += BattleMapProperty::MAP_DENSITY)
            if (!visit(x, z)) return;
}
template <class Visit>
void WalkBox(const Bounds& box, Visit&& visit) {
    WalkBox(box.Min(), box.Max(), visit);
}

void EmptyAll(std::vector<MapGridProperty*>& grids) {
    for (MapGridProperty* grid : grids) grid->Empty();
    grids.clear();
}

}  // namespace

void BattleMapProperty::OnInitialize() {
    const int32_t row = std::max(Row(), 0);
    // Replacing the cells invalidates the pointers that entities keep to the ones they claimed. A
    // row of 0 or less leaves no cells, and GetGrid then finds none.
    mGrids.assign(static_cast<size_t>(row) * static_cast<size_t>(row), {});
}

// A place beyond the end of a row falls into the next row.
MapGridProperty* BattleMapProperty::GetGrid(float x, float z) {
    constexpr float ratio = GRID_RATIO, maxCoordinate = 1e6f;
    constexpr int32_t margin = 5;  // cells that lie before the ground
    // Tested before the casts, since converting a float beyond the range of int32_t is undefined.
    // The negated form also turns away NaN, for which each comparison is false.
    if (!(std::abs(x) < maxCoordinate && std::abs(z) < maxCoordinate)) return nullptr;  // nor what is no number
    // The cast drops the fraction toward zero. With ratio * x = 7.6 and ratio * z = 2.3 the column
    // is 12 and the row 7; for a Row() of 100 that is index 712.
    const int32_t column = static_cast<int32_t>(ratio * x) + margin, row = static_cast<int32_t>(ratio * z) + margin;
    const int64_t index = static_cast<int64_t>(Row()) * row + column;
    return index >= 0 && index < static_cast<int64_t>(mGrids.size()) ? &mGrids[static_cast<size_t>(index)] : nullptr;
}

bool BattleMapProperty::IsNodeAvailable(float x, float z) const {
    const MapGridProperty* grid = GetGrid(x, z);
    return grid && grid->State != EnumGridState::StaticBlock;
}

bool BattleMapProperty::LegalPositionOnMoving(const Vector3& position) const {
    const float size = static_cast<float>(BattleMapSize);
    return position.x > 0 && position.x < size && position.z > 0 && position.z < size;
}

// ---- claims ----

void BattleMapProperty::Claim(const Bounds& box, EnumGridState state, int32_t entity,
                              std::vector<MapGridProperty*>& grids) {
    WalkBox(box, [&](float x, float z) {
        if (MapGridProperty* grid = GetGrid(x, z)) {
            *grid = {state, entity};
            grids.push_back(grid);
        }
        return true;
    });
}

void BattleMapProperty::SetEntityStandingGrid(const Bounds& box, RTSActiveEntity& entity) {
    // Released before the new claim: the other way round, cells that lie in both boxes would be
    // emptied again.
    EmptyAll(entity.StandingGrids);
    Claim(box, EnumGridState::Occupied, entity.EntityID(), entity.StandingGrids);
}

void BattleMapProperty::SetStaticBlockGrid(const Bounds& box, RTSActiveEntity& entity) {
    // The block shares StandingGrids with a standing unit's claim, so setting either one releases
    // the other.
    EmptyAll(entity.StandingGrids);
    Claim(box, EnumGridState::StaticBlock, entity.EntityID(), entity.StandingGrids);
}

void BattleMapProperty::SetEntityMoveTo(const Bounds& box, RTSActiveEntity& entity) {
    for (MapGridProperty* grid : entity.MoveTargetGrids) grid->MoveTargetEmpty();
    entity.MoveTargetGrids.clear();
    Claim(box, EnumGridState::MoveTarget, entity.EntityID(), entity.MoveTargetGrids);
}

// The unit takes all free cells, and in any case the one in its middle.
void BattleMapProperty::SetPassbyGrid(const Bounds& box, RTSActiveEntity& entity) {
    const int32_t id = entity.EntityID();
    std::vector<MapGridProperty*>& grids = entity.PassbyGrids;
    // Another unit may have claimed a cell since, for instance as its middle, so only those that
    // still carry this id as Passby are emptied.
    for (MapGridProperty* grid : grids)
        if (grid->State == EnumGridState::Passby && grid->RelativeEntity == id) grid->Empty();
    grids.clear();
    auto take = [&](MapGridProperty& grid) {
        grid = {EnumGridState::Passby, id};
        grids.push_back(&grid);
    };
    WalkBox(box, [&](float x, float z) {
        MapGridProperty* grid = GetGrid(x, z);
        if (grid && (grid->State == EnumGridState::Empty ||
                     (grid->State == EnumGridState::MoveTarget && grid->RelativeEntity == id)))
            take(*grid);
        return true;
    });
    const Vector3 middle = (box.Min() + box.Max()) * 0.5f;
    if (MapGridProperty* centre = GetGrid(middle.x, middle.z))
        take(*centre);
    else if (LegalPositionOnMoving(middle))  // a unit that has just landed may stand beside the map
        Log::Error("The middle of a unit holds no cell");
}

// ---- who else is there ----

bool BattleMapProperty::IsRangeBlocked(const Vector3& min, const Vector3& max, const RTSActiveEntity& entity) const {
    return IsHeld(min, max, EnumGridState::StaticBlock, entity.EntityID());
}
bool BattleMapProperty::IsOccupied(const Bounds& box, const RTSActiveEntity& entity) const {
    return IsHeld(box.Min(), box.Max(), EnumGridState::Occupied, entity.EntityID());
}

// Stops at the first hit. A sample without a cell counts as held, so a box that reaches off the
// grid is blocked; an empty box isn't.
bool BattleMapProperty::IsHeld(const Vector3& min, const Vector3& max, EnumGridState state, int32_t entity) const {
    bool isHeld = false;
    WalkBox(min, max, [&](float x, float z) {
        const MapGridProperty* grid = GetGrid(x, z);
        isHeld = !grid || (grid->State == state && grid->IsOfOther(entity));
        return !isHeld;
    });
    return isHeld;
}

bool BattleMapProperty::CheckPosition(const RTSActiveEntity& entity, const Vector3& position) const {
    // Cells exist in the margin beyond the ground as well, so GetGrid alone would let such places
    // through.
    if (!LegalPositionOnMoving(position)) return false;
    bool isFree = true;
    // One step to each side gives, rounding aside, 2 by 2 samples: one step back and the position
    // itself, since WalkBox leaves out the end.
    const Vector3 step{MAP_DENSITY, 0, MAP_DENSITY};
    WalkBox(position - step, position + step, [&](float x, float z) {
        const MapGridProperty* grid = GetGrid(x, z);
        isFree = !grid || !grid->IsOfOther(entity.EntityID());  // it has one: the cells reach beyond the ground
        return isFree;
    });
    return isFree;
}

std::vector<int32_t> BattleMapProperty::HoldersAround(const Vector3& position, float radius) const {
    std::vector<int32_t> holders;
    std::unordered_set<int32_t> added;
    const float halfWidth = 0.5f + radius;
    WalkBox(position - Vector3(halfWidth, 0, halfWidth), position + Vector3(halfWidth, 0, halfWidth),
            [&](float x, float z) {
                const MapGridProperty* grid = GetGrid(x, z);
                // A move target doesn't say that its holder is there yet, and a holder of many
                // cells is listed once.
                if (grid && grid->State != EnumGridState::Empty && grid->State != EnumGridState::MoveTarget &&
                    added.insert(grid->RelativeEntity).second)
                    holders.push_back(grid->RelativeEntity);
                return true;
            });
    return holders;
}

// ---- places beside a box ----

// The lines of a band run along one side of the box, and are longer than it at both ends by the band's depth. The one
// beside the box comes first.
bool BattleMapProperty::FindInBand(int32_t entity, const Bounds& box, Band band, int32_t lines, float stepLength,
                                   Vector3& moveTo) const {
    const int across = band.axis, along = 2 - band.axis;
    // With a box from 9 to 11 on both axes, 2 lines and a step of 1, the far band has lines at 12
    // and 13, each running from 7 to 13. The near band mirrors it: lines at 8 and 7, from 13 down
    // to 7.
    const float sign = band.far ? 1 : -1, step = sign * stepLength, depth = static_cast<float>(lines) * step;
    const Vector3 near = box.center + box.extents * sign, opposite = box.center - box.extents * sign;
    const float lastLine = near[across] + depth, lineEnd = near[along] + depth;
    // Multiplying by the sign lets one comparison serve both directions: counting down, 8 is
    // within a limit of 7, as -8 <= -7.
    const auto isWithin = [sign](float value, float limit) { return sign * value <= sign * limit; };
    Vector3 place;
    for (place[across] = near[across] + step; isWithin(place[across], lastLine); place[across] += step)
        for (place[along] = opposite[along] - depth; isWithin(place[along], lineEnd); place[along] += step) {
            const MapGridProperty* grid = GetGrid(place.x, place.z);
            if (!grid || !grid->IsFreeFor(entity)) continue;
            moveTo.x = place.x;
            moveTo.z = place.z;
            return true;
        }
    return false;
}

// The side toward `from` comes first, and the one away from it last.
bool BattleMapProperty::FindBeside(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from, int32_t lines,
                                   float stepLength, bool allSides, Vector3& moveTo) const {
    // Gives the height of `from`, as FindInBand writes only x and z, and is the answer if no place
    // is found.
    moveTo = from;
    const Vector3 toBox = box.Min() - from;
    const int axis = std::abs(toBox.x) >= std::abs(toBox.z) ? 0 : 2, other = 2 - axis;  // the longer distance decides
    const Band toward{axis, toBox[axis] < 0}, beside{other, toBox[other] < 0};
    // From (0, 0, 0) to a box whose minimum is (10, 0, 4), x decides: its near side comes first,
    // then the near z side, the far z side, and the far x side if all are allowed.
    const Band bands[] = {toward, beside, {other, !beside.far}, {axis, !toward.far}};
    for (const Band& band : std::span(bands).first(allSides ? 4 : 3))
        if (FindInBand(entity.EntityID(), box, band, lines, stepLength, moveTo)) return true;
    return false;
}

bool BattleMapProperty::FindWalkablePosition(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from,
                                             Vector3& moveTo) const {
    return FindBeside(entity, box, from, /*lines=*/2, /*stepLength=*/1, /*allSides=*/false, moveTo);
}
bool BattleMapProperty::FindAnyWalkablePosition(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from,
                                                float moveScale, Vector3& moveTo) const {
    return FindBeside(entity, box, from, /*lines=*/15, moveScale, /*allSides=*/true, moveTo);
}

// ---- places on a circle ----

namespace {

struct Circle {
    Vector3 center;
    float radius;
    Vector3 At(int32_t degree) const { return center + RotationProperty::Forward(degree) * radius; }
};

// The free place that is nearest to a bearing, up to 45 degrees to each side of it.
std::optional<Vector3> FindOnArc(const BattleMapProperty& map, const RTSActiveEntity& entity, const Circle& circle,
                                 int32_t bearing, int32_t stepDegrees) {
    constexpr int32_t widestDegrees = 45;
    if (const Vector3 ahead = circle.At(bearing); map.CheckPosition(entity, ahead)) return ahead;
    // With a bearing of 90 and a step of 20 the order is 90, 110, 70, 130, 50. The step has to be
    // at least 1, or the loop wouldn't advance.
    for (int32_t turn = stepDegrees; turn <= widestDegrees; turn += stepDegrees)
        for (int32_t degree : {bearing + turn, bearing - turn})
            if (const Vector3 place = circle.At(degree); map.CheckPosition(entity, place)) return place;
    return {};
}

}  // namespace

Vector3 BattleMapProperty::FindAttackableAndWalkablePositionInRadius(const RTSActiveEntity& entity,
                                                                     const Vector3& target, float radius,
                                                                     float entityWidth, const Vector3& from) const {
    const Circle outer{target, std::max(1.0f, radius - 1)}, inner{target, outer.radius - 1};
    // The cap stops the step from shrinking beyond a radius of about 57. At a radius of 9 the
    // circle is about 56.5 long, and a width of 1 makes steps of 6 degrees.
    const float circumference = std::min(359.0f, outer.radius * 6.28319f);
    const int32_t widthInDegrees = std::max(1, Truncate32(entityWidth * 360 / circumference));
    // Measured from the target toward `from`, so the search starts on the side that the unit comes
    // from.
    const int32_t bearing = RotationProperty::DegreeOf((from - target).Normalized());
    std::optional<Vector3> place = FindOnArc(*this, entity, outer, bearing, widthInDegrees);
    if (!place && inner.radius > 0) place = FindOnArc(*this, entity, inner, bearing, widthInDegrees);
    // If neither arc has a free place, the one straight ahead is returned although its check
    // failed, so the caller can't take the result as free.
    return place.value_or(outer.At(bearing));
}
