#pragma once
// The ground of a battle as a grid, and who holds each cell: a building that blocks the way, or a soldier who stands
// there, passes by or is heading for it. Heights don't matter.
//
// A box is sampled in steps of half a unit from its lower corner, and each step counts for the cell that it falls into.
// Don't change these steps: the paths of units depend on them.

#include <vector>

#include "engine/core/Ref.h"
#include "scene/properties/motion/PathFindingProperty.h"

class RTSActiveEntity;

enum class EnumGridState : uint8_t { Empty = 0, StaticBlock = 1, Passby = 2, Occupied = 3, MoveTarget = 4 };

struct MapGridProperty {
    EnumGridState State = EnumGridState::Empty;
    int32_t RelativeEntity = 0;  // id of the unit that holds it; it may be gone

    bool IsOfOther(int32_t entity) const { return RelativeEntity != 0 && RelativeEntity != entity; }
    bool IsFreeFor(int32_t entity) const { return State == EnumGridState::Empty || RelativeEntity == entity; }
    void Empty() { *this = {}; }
    void MoveTargetEmpty() {
        if (State == EnumGridState::MoveTarget) Empty();
    }
};

class BattleMapProperty : public Counted, public IPathFindingMapInterface {
public:
    static constexpr int32_t DEFAULT_MAPSIZE = 45;
    static constexpr int32_t MAPSIZE_EXTENSION = 15;
    static constexpr float MAP_DENSITY = 0.5f;  // the length of a cell's side
    static constexpr int32_t GRID_RATIO = 2;

    int32_t BattleMapSize = DEFAULT_MAPSIZE;  // the side length of the ground on which units move
    void SetMapSize(int32_t size) { BattleMapSize = size; }
    void OnInitialize();  // all cells are empty

    MapGridProperty* GetGrid(float x, float z);  // none outside
    const MapGridProperty* GetGrid(float x, float z) const {
        return const_cast<BattleMapProperty*>(this)->GetGrid(x, z);
    }
    bool IsNodeAvailable(float x, float z) const override;      // no building stands there
    bool LegalPositionOnMoving(const Vector3& position) const;  // on the ground, whoever stands there

    // ---- claims: each gives up the cells that the unit held in the same way ----
    void SetEntityStandingGrid(const Bounds& box, RTSActiveEntity& entity);
    void SetStaticBlockGrid(const Bounds& box, RTSActiveEntity& entity);
    void SetPassbyGrid(const Bounds& box, RTSActiveEntity& entity);
    void SetEntityMoveTo(const Bounds& box, RTSActiveEntity& entity);

    // ---- who else is there: beyond the grid everything counts as held ----
    bool IsRangeBlocked(const Vector3& min, const Vector3& max, const RTSActiveEntity& entity) const;
    bool IsOccupied(const Bounds& box, const RTSActiveEntity& entity) const;
    bool CheckPosition(const RTSActiveEntity& entity, const Vector3& position) const;  // the unit could stand there
    // The units on the cells of the square around a place: ids, each once.
    std::vector<int32_t> HoldersAround(const Vector3& position, float radius) const;

    // ---- where a unit can stand beside a box, as seen from where it comes ----
    // Within 2 of the box, but not behind it. Nobody calls it yet.
    bool FindWalkablePosition(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from,
                              Vector3& moveTo) const;
    // On any side, within 15 steps of the length `moveScale`.
    bool FindAnyWalkablePosition(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from, float moveScale,
                                 Vector3& moveTo) const;
    // On a circle around its target, as near as possible to the side from which it comes. If no place is free, it gets
    // the nearest one anyway.
    Vector3 FindAttackableAndWalkablePositionInRadius(const RTSActiveEntity& entity, const Vector3& target,
                                                      float radius, float entityWidth, const Vector3& from) const;

private:
    int32_t Row() const { return GRID_RATIO * (BattleMapSize + MAPSIZE_EXTENSION); }
    void Claim(const Bounds& box, EnumGridState state, int32_t entity, std::vector<MapGridProperty*>& grids);
    bool IsHeld(const Vector3& min, const Vector3& max, EnumGridState state, int32_t entity) const;
    struct Band {  // beside the box
        int axis;  // along which it lies away from the box: 0 is x, 2 is z
        bool far;  // on the side of the higher coordinates
    };
    bool FindInBand(int32_t entity, const Bounds& box, Band band, int32_t lines, float stepLength,
                    Vector3& moveTo) const;
    bool FindBeside(const RTSActiveEntity& entity, const Bounds& box, const Vector3& from, int32_t lines,
                    float stepLength, bool allSides, Vector3& moveTo) const;

    std::vector<MapGridProperty> mGrids;
};
