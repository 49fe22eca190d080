/*
 * Draws a dark surface around a hole and decides what becomes of each touch on it. Apply copies
 * the public shape fields into the hole that is drawn, so changes to them show only after it is
 * called. The pointer handlers all lead to PassEvent, which drops events that don't suit the step,
 * looks for the target in the windows or on the map, reports the result and hands the event on to
 * a target in a window.
 */
#include "towerdefence/game/guide/GuideMask.h"

#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "towerdefence/game/ui/Tool.h"

namespace TD {

// ---- the hole ----

void GuideMask::Apply() {
    // The reach is half of each axis: a width of 100 and a height of 60 give 50 and 30.
    const Vector2 reach = m_Shape == GuideMaskShape::ELLIPSE ? Vector2{_Width, _Height} / 2 : Vector2{_Radius, _Radius};
    // An unchanged hole costs no new mesh, which matters when m_KeepShape calls this in every
    // frame.
    if (_Center == mHoleCentre && reach == mHoleReach) return;
    // Must be compared before mHoleCentre is overwritten. Only a jump farther than the radius
    // starts the closing again, so a target that drifts a little is followed without it.
    if (m_Shape == GuideMaskShape::DYNAMIC_ROUND && Distance(_Center, mHoleCentre) > _Radius) mClosing = 1;
    mHoleCentre = _Center;
    mHoleReach = reach;
    SetVerticesDirty();
}

void GuideMask::OnUpdate() {
    constexpr float closingSeconds = 0.4f;
    if (m_KeepShape) Apply();
    if (mClosing <= 0) return;
    // A frame of 0.1 seconds takes off a quarter, so the closing lasts 0.4 seconds at any frame
    // rate.
    mClosing = std::max(0.0f, mClosing - static_cast<float>(Clock::FrameTime()) / closingSeconds);
    SetVerticesDirty();
}

// Three rings: the clear edge of the hole, the end of its soft rim, and one beyond the screen.
void GuideMask::OnPopulateMesh(MeshBuilder& mesh) {
    constexpr int sides = 48;
    constexpr float rim = 10, closingDistance = 600;
    // The distance of the hole from the origin is added, so that the outer ring still passes the
    // far corners when the hole lies near an edge.
    const float beyond = GetNode()->Size().Length() + mHoleCentre.Length();
    for (int side = 0; side < sides; ++side) {
        const float angle = 2 * Pi * static_cast<float>(side) / sides;
        const Vector2 outwards{std::cos(angle), std::sin(angle)},
            edge = mHoleCentre + outwards * mHoleReach + outwards * (mClosing * mClosing * closingDistance);
        mesh.AddVertex(edge, GetColor().WithAlpha(0), {});
        mesh.AddVertex(edge + outwards * rim, GetColor(), {});
        mesh.AddVertex(edge + outwards * beyond, GetColor(), {});
        for (int ring = 0; ring < 2; ++ring) {
            // Each side adds three vertices, so ring r of side s has the index 3s + r. The
            // remainder joins side 47 to side 0 again. No triangle covers the inside of the first
            // ring, which leaves the hole open.
            const int corner = side * 3 + ring, nextCorner = (side + 1) % sides * 3 + ring;
            mesh.AddTriangle(corner, nextCorner, nextCorner + 1);
            mesh.AddTriangle(corner, nextCorner + 1, corner + 1);
        }
    }
}

// ---- touches ----

Ptr<Node> GuideMask::FindTarget(const PointerEvent& event, GuideMaskEventType evtType) const {
    if (_2d_click) return FindInWindows(event, evtType);
    return _ClickGuide ? FindOnMap(event, evtType) : nullptr;
}

Ptr<Node> GuideMask::FindInWindows(const PointerEvent& event, GuideMaskEventType evtType) const {
    for (const Ref<Graphic>& graphic : Canvas::GraphicsAt(event.Position))
        if (graphic != this && IsClickTargetCall(graphic->GetNode(), evtType)) return graphic->GetNode();
    return nullptr;
}

Ptr<Node> GuideMask::FindOnMap(const PointerEvent& event, GuideMaskEventType evtType) const {
    // The map is searched where the press began, not where the finger is now.
    for (const RayHit& hit : Tool::ScreenHitWorldObjs(event.PressPosition, _WorldCamera))
        if (IsClickTargetCall(hit.collider->GetNode(), evtType)) return hit.collider->GetNode();
    return nullptr;
}

template <class Contract>
void GuideMask::PassEvent(PointerEvent* event, void (Contract::*handler)(PointerEvent*), GuideMaskEventType evtType) {
    using enum GuideMaskEventType;
    // A press counts as part of a drag, so a step that asks for a click lets only the release and
    // the click through.
    const bool isOfClick = evtType == PointerUp || evtType == PointerClick;  // the others belong to a drag
    if (!event || _ClickGuide != isOfClick) return;
    // Found before the calls below, and held by a Ref, since they may change the step's fields or
    // remove the node.
    const Ref<Node> target = FindTarget(*event, evtType);
    const bool isOnScreen = _2d_click;  // the calls may begin the next step
    // On the map, a drag begins with the press.
    if (!isOnScreen && evtType == PointerDown) _OnBeginDragCall(event->Position);
    if (!isOnScreen && evtType == Dragging) _OnDraggingCall(event->Position);
    if (!isOnScreen && evtType == EndDrag) _OnEndDragCall(event->Position);
    ClickTargetCall(target != nullptr, evtType);
    // Only targets in windows get the event itself; for the map, the calls above are all that
    // happens.
    if (isOnScreen && target)
        EventSystem::Send<Contract>(EventSystem::FindTaker<Contract>(target),
                                    [&](Contract& taker) { (taker.*handler)(event); });
}

void GuideMask::OnPointerDown(PointerEvent* event) {
    PassEvent(event, &TakesPress::OnPointerDown, GuideMaskEventType::PointerDown);
}
void GuideMask::OnPointerUp(PointerEvent* event) {
    PassEvent(event, &TakesPress::OnPointerUp, GuideMaskEventType::PointerUp);
}
void GuideMask::OnPointerClick(PointerEvent* event) {
    PassEvent(event, &TakesClick::OnPointerClick, GuideMaskEventType::PointerClick);
}
void GuideMask::OnDragBegin(PointerEvent* event) {
    PassEvent(event, &TakesDrag::OnDragBegin, GuideMaskEventType::BeginDrag);
}
void GuideMask::OnDrag(PointerEvent* event) { PassEvent(event, &TakesDrag::OnDrag, GuideMaskEventType::Dragging); }
void GuideMask::OnDragEnd(PointerEvent* event) { PassEvent(event, &TakesDrag::OnDragEnd, GuideMaskEventType::EndDrag); }

}  // namespace TD
