// A unit's position and movement in a battle, and how a player drags it.

#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "engine/time/Clock.h"
#include "foundation/utils/extensions/VectorExtension.h"
#include "scene/camera/CameraProperty.h"
#include "scene/input/SingleTouch.h"

namespace {
constexpr float minDistance = 0.001f;  // a shorter one isn't worth a step
}  // namespace

// ---- where it is ----

float RTSActiveEntity::Radius() const { return mRender ? mRender->Collider.Bound.Radius() : 0; }
// Without a model the bounds are default ones, so callers needn't test for it.
Bounds RTSActiveEntity::ColliderBounds() const { return mRender ? mRender->Collider.Bound.Bound() : Bounds(); }

// The collider's place may differ from Position, in height too, which is why SetMoveTarget takes
// only x and z from such a place.
Vector3 RTSActiveEntity::GetColliderPosition() const {
    Vector3 position;
    return mRender && mRender->TryGetColliderPosition(position) ? position : mOwnData->Position.Value();
}

// Takes the whole coordinates of the config; SetFloatPosition takes the fractional ones.
void RTSActiveEntity::SetPosition(float altitude) {
    const BattleUnitConfig& config = *mOwnData->UnitConfig;
    SetPosition({static_cast<float>(config.PosX), altitude, static_cast<float>(config.PosZ)});
}
void RTSActiveEntity::SetFloatPosition(float altitude) {
    const BattleUnitConfig& config = *mOwnData->UnitConfig;
    SetPosition({config.FPosX, altitude, config.FPosZ});
}

// It stays upright, also when it shoots at something higher.
void RTSActiveEntity::SetForward(const Vector3& forward) {
    if (mRender) mRender->SetForward(forward.Flat());
}

bool RTSActiveEntity::IsNowPositionOccupied() const {
    return BattleMap && BattleMap->IsOccupied(ColliderBounds(), *this);
}

// Limits x and z and leaves the height alone. On a map of 40 a unit of radius 1.5 gets the range 0
// to 37, so 50 becomes 37. If the unit is wider than the map, the upper limit is held at 0,
// because std::clamp needs a range that isn't reversed.
Vector3 RTSActiveEntity::InsideMap(Vector3 place) const {
    if (!BattleMap) return place;
    const float maxCoordinate = std::max(0.0f, static_cast<float>(BattleMap->BattleMapSize) - 2 * Radius());
    for (int axis : {0, 2}) place[axis] = std::clamp(place[axis], 0.0f, maxCoordinate);
    return place;
}

// Shifts the collider's box by the way from Position to the new place. This is right only while
// the model stands at Position, so a drag, which moves the model alone, asks CanStay instead.
bool RTSActiveEntity::CanGoTo(const Vector3& position) const {
    if (!BattleMap) return false;
    const Bounds box = ColliderBounds();
    const Vector3 offset = position - mOwnData->Position.Value();
    return !BattleMap->IsRangeBlocked(box.Min() + offset, box.Max() + offset, *this);
}

// Tests the box where the model is now, without any shift, so the model must be moved first. A box
// from -0.4 to 1.6 is tested as 0 to 1.6.
bool RTSActiveEntity::CanStay() const {
    if (!BattleMap) return false;
    const Bounds box = ColliderBounds();
    Vector3 min = box.Min(), max = box.Max();
    for (int axis : {0, 2}) {  // what hangs over the map's near edges doesn't count
        min[axis] = std::max(min[axis], 0.0f);
        max[axis] = std::max(max[axis], 0.0f);
    }
    return !BattleMap->IsRangeBlocked(min, max, *this);
}

// For a move the given position is tested and left as it is. Otherwise it is changed, for the
// caller, to lie within the map, and the answer is about the collider's present place.
bool RTSActiveEntity::IsPositionAvailable(Vector3& position, bool bMove) const {
    if (bMove) return CanGoTo(position);
    position = InsideMap(position);
    return CanStay();
}

// A straight path is checked at each step; one around buildings was checked when it was found.
bool RTSActiveEntity::AcceptPosition(const Vector3& position) {
    // A unit that holds no cells, is on a found path or has no model is let through untested.
    if (StandingGrids.empty() || !mPathFinding.bFinish() || !mRender) return true;
    if (CanGoTo(position)) return true;
    EntityState->AddState(BattleEntityStateType::PrepareFindPath);
    return false;
}

bool RTSActiveEntity::IsSoldier() const {
    return BattleEntityType == ::BattleEntityType::BattleSoldier || BattleEntityType == ::BattleEntityType::BattleEnemy;
}

// Follows each change of the position: counts the way, moves the model and then marks the map's
// cells.
void RTSActiveEntity::OnPositionSet(bool changed, const Vector3& position) {
    if (!changed) return;
    UnitData& data = *mOwnData;
    // The way is counted here and not in Move, so MoveStep has to be set before the position is.
    data.MoveLength.SetValue(data.MoveLength.Value() + data.MoveStep.Value());
    data.Position.Clean();
    if (!mRender) return;
    // Before the cells are marked, since ColliderBounds reads the model's collider and would give
    // the old place.
    mRender->SetPosition(position);
    if (!BattleMap) return;
    // Configured units block their cells, while soldiers of both sides only pass by. Other types
    // mark none here.
    if (BattleEntityType == ::BattleEntityType::ConfigUnit)
        BattleMap->SetStaticBlockGrid(ColliderBounds(), *this);
    else if (IsSoldier())
        BattleMap->SetPassbyGrid(ColliderBounds(), *this);
}

// The cells are emptied through the lists, so the lists may be cleared only afterwards. With no
// standing cells left, AcceptPosition no longer checks steps.
void RTSActiveEntity::LeaveGrids() {
    for (MapGridProperty* grid : StandingGrids) grid->Empty();
    for (MapGridProperty* grid : MoveTargetGrids) grid->MoveTargetEmpty();
    StandingGrids.clear();
    MoveTargetGrids.clear();
}

// ---- going ----

void RTSActiveEntity::SetMoveForward(const Vector3& forward) {
    // Steps follow this vector as it is, while the model is turned to its horizontal part only.
    mOwnData->MoveForward.SetValue(forward);
    SetForward(forward);
}

// It stays at its own altitude: most ways lead from collider to collider, and those have different heights.
void RTSActiveEntity::SetMoveTarget(const Vector3& position) {
    mOwnData->MoveTarget.SetValue({position.x, mOwnData->Position.Value().y, position.z});
}

// Sets a straight segment. From (1, 0, 1) to (4, 2, 5) the flat offset is (3, 0, 4), so the
// distance is 5 and the direction (0.6, 0, 0.8). The length already covered isn't reset here;
// StartMove does that.
void RTSActiveEntity::AimAt(const Vector3& position, const Vector3& from) {
    mPathFinding.ReturnAll();  // a skill may have interrupted it on a path that leads elsewhere
    const Vector3 offset = (position - from).Flat();
    mOwnData->MoveDistance.SetValue(offset.Length());
    SetMoveForward(offset.Normalized());
    SetMoveTarget(position);
}

// Tells the map where the collider will end up, then aims there. For a way of 0.001 or less there
// is no useful direction, so the unit keeps its facing; once StartMove has reset the length, Move
// finds nothing remaining and no path node, and reports the arrival.
void RTSActiveEntity::PrepareMoveTo(const Vector3& position, const Vector3& from) {
    const Vector3 offset = (position - from).Flat();
    Bounds box = ColliderBounds();
    box.center += offset;
    if (offset.Length() > minDistance) {
        if (BattleMap) BattleMap->SetEntityMoveTo(box, *this);
        return AimAt(position, from);
    }
    mPathFinding.ReturnAll();
    mOwnData->MoveDistance.SetValue(offset.Length());
    SetMoveTarget(position);
}

// MoveTarget must hold the final goal on entry, for TakeNextPathNode replaces it with the first
// node of the path.
void RTSActiveEntity::StartFindPath() {
    const UnitData& data = *mOwnData;
    const Vector3 from = data.Position.Value(), to = data.MoveTarget.Value();
    if (InEntityState(BattleEntityStateType::MoveToPoint) || VectorExtension::Equal(from, to)) return;
    mPathFinding.FindPath(from, to);
    TakeNextPathNode();
    mLastMoveTime = Clock::RealTime();  // it may have waited for the path: no jump for that time
}

// Begins the next segment of the path; false means that no node is left. If the node is
// practically where the unit stands, the path is given up but the result is still true, and the
// next call returns false.
bool RTSActiveEntity::TakeNextPathNode() {
    const std::optional<Vector3> node = mPathFinding.ReturnFirst();
    if (!node) return false;
    UnitData& data = *mOwnData;
    const Vector3 offset = *node - data.Position.Value();
    // MoveLength counts within one segment, so it begins anew at each node.
    data.MoveLength.SetValue(0);
    data.MoveDistance.SetValue(offset.Length());
    if (data.MoveDistance.Value() < minDistance) {
        mPathFinding.ReturnAll();
    } else {
        SetMoveForward(offset.Normalized());
        SetMoveTarget(*node);
    }
    return true;
}

void RTSActiveEntity::StartMove(bool findPath) {
    if (findPath) StartFindPath();
    // The time before the start mustn't count as time on the way in the first Move.
    mLastMoveTime = Clock::RealTime();
    mOwnData->MoveLength.SetValue(0);
    // A rooted unit gets no move animation and keeps its cells taken.
    if (InEntityState(BattleEntityStateType::Rooted)) return mMoveState.SetRootedState(true);
    // Frees the cells but keeps their list: steps are checked only while it isn't empty.
    if (IsSoldier())
        for (MapGridProperty* grid : StandingGrids) grid->Empty();
    Animator->ReceiveCall(RTSAnimationState::Move, EnumAnimatorTriggerType::Move);
}

// Goes one step for the time since the last one. True means that it is still on its way, false
// that it has arrived, can't move on or is rooted.
bool RTSActiveEntity::Move() {
    const bool rooted = InEntityState(BattleEntityStateType::Rooted);
    mMoveState.SetRootedState(rooted);
    if (rooted) return false;
    UnitData& data = *mOwnData;
    const float remaining = data.MoveDistance.Value() - data.MoveLength.Value();
    // With the segment used up, or no direction, it turns to the next node. The step itself
    // follows in the next call.
    if (VectorExtension::Equal(data.MoveForward.Value(), Vector3::Zero) || remaining <= minDistance)
        return TakeNextPathNode();

    const double now = Clock::RealTime();
    const float passed = static_cast<float>(now - mLastMoveTime);
    // A second call at the same moment would give a step of 0, which the test below would take for
    // an arrival.
    if (Approximately(passed, 0)) return true;
    mLastMoveTime = now;
    // The ratios are added up, not multiplied: speed 2 with ratios 0.5 and 1.5 gives 2 * 3 = 6.
    const float speed =
        data.Speed.Value() * (1 + data.MoveSpeedChangeRatio.Value() + data.MoveSpeedChangeRatioEx.Value());
    // With 0.1 remaining, a step of 0.3 is cut to 0.1, so the unit doesn't overshoot.
    const float step = std::min(passed * speed, remaining);  // the last one ends where the segment does
    if (step <= minDistance && !mPathFinding.HasNode()) {
        // Without speed it counts as arrived.
        mPathFinding.ReturnAll();
        // Leaves nothing remaining and no step that a later change of position would add to the
        // length.
        data.MoveLength.SetValue(data.MoveDistance.Value());
        data.MoveStep.SetValue(0);
        return false;
    }
    // Set before the position, because OnPositionSet adds it to MoveLength.
    data.MoveStep.SetValue(step);
    SetPosition(data.Position.Value() + data.MoveForward.Value() * step);
    return true;
}

// Takes the cells under the collider as standing cells; StartMove had freed a soldier's old ones.
void RTSActiveEntity::StopMove() {
    if (!mRender) return;
    if (BattleMap) BattleMap->SetEntityStandingGrid(ColliderBounds(), *this);
    mLastMoveTime = 0;
    mPathFinding.ReturnAll();
    Animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Move);
    mMoveState.Stop();
}

// ---- arranging a map ----

namespace {

// Halves go to the even number in the default rounding mode: 2.5 becomes 2 and 3.5 becomes 4.
Vector3 WholeCell(const Vector3& position, float y) {
    return {std::nearbyint(position.x), y, std::nearbyint(position.z)};
}
}  // namespace

void RTSActiveEntity::SetDrag(const Callback<RTSActiveEntity*>& legalMoving,
                              const Callback<RTSActiveEntity*>& illegalMoving) {
    Drag.OnDragStart.AddListener({this, &RTSActiveEntity::OnDragStart});
    Drag.OnDraging.AddListener({this, &RTSActiveEntity::OnDraging});
    Drag.OnDragEnd.AddListener({this, &RTSActiveEntity::OnDragEnd});
    Drag.OnLegalMoving.AddListener(legalMoving);
    Drag.OnMovingIllegalArea.AddListener(illegalMoving);
}

void RTSActiveEntity::OnDragStart() {
    // Registered even if the unit can't be dragged now; only the capture and the flag depend on
    // that.
    DragProperty::TouchInputOf(*this).RegisterRTSManageTouchable(this);
    if (!Drag.IsDragable(*this)) return;
    DragProperty::CaptureTouch(*this);
    Drag.StartDrag = true;
}

// Moves only the model. Position keeps the old place, to which the unit returns if it is dropped
// where it can't stay.
void RTSActiveEntity::OnDraging(CameraProperty* camera) {
    if (!Drag.IsDragable(*this) || !mRender) return;
    mRender->SetPosition(InsideMap(WholeCell(camera->GetScreenPosition(), mOwnData->Position.Value().y)));
    // After the model has been moved, since CanStay looks at its collider.
    const bool canStay = CanStay();
    BattleLayer()->PreparationData().ManagerAvailable = canStay;
    if (canStay)
        Drag.OnLegalMoving.Invoke(this);
    else
        Drag.OnMovingIllegalArea.Invoke(this);
}

// Only lets the touch go; the unit is put down in OnTouchCaptureReleased, so each way of ending a
// drag has the same result.
void RTSActiveEntity::OnDragEnd() { DragProperty::TouchInputOf(*this).ReleaseCapture(this); }

// Also called if a second finger or another scene ends the drag. If it can't stay there, it returns to its old
// position.
void RTSActiveEntity::OnTouchCaptureReleased() {
    DragProperty::ReleaseCamera(*this);
    // Taken and cleared in one step, so that a release without a drag, or a second one, doesn't
    // put the unit down again.
    const bool wasDragged = std::exchange(Drag.StartDrag, false);
    if (!wasDragged || !mRender || !mRender->Target()) return;
    // Whatever the last place was, the unit ends on a permitted one: the new or the old.
    BattleLayer()->PreparationData().ManagerAvailable = true;
    const Vector3 place = WholeCell(mRender->Target()->Position(), mOwnData->Position.Value().y);
    if (CanStay()) SetPosition(InsideMap(place));
    // Needed in both cases. A refused drop leaves Position unchanged, and so does a drop on the
    // old place, so nothing else would bring the model back.
    mRender->SetPosition(mOwnData->Position.Value());
    Drag.OnLegalMoving.Invoke(this);
}
