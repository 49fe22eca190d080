#pragma once
// Darkens the screen except for a hole, and takes every touch. Touches on the step's target are passed on to it.

#include "engine/ui/Events.h"
#include "engine/ui/Graphic.h"
#include "engine/world/Camera.h"

namespace TD {

enum class GuideMaskShape { ROUND = 0, ELLIPSE = 1, DYNAMIC_ROUND = 2 };  // the last closes in on its target
enum class GuideMaskEventType {
    PointerDown = 0,
    PointerUp = 1,
    Submit = 2,  // never happens
    PointerClick = 3,
    BeginDrag = 4,
    Dragging = 5,
    EndDrag = 6
};

class GuideMask : public Graphic, public TakesPress, public TakesClick, public TakesDrag {
public:
    GuideMaskShape m_Shape = GuideMaskShape::ROUND;
    Vector2 _Center;  // in its own rectangle
    float _Radius = 1000, _Width = 100, _Height = 100;
    bool m_KeepShape = false;  // true: calls Apply in each frame; nobody sets it yet
    void Apply();

    bool _ClickGuide = true;  // false: a drag
    bool _2d_click = true;    // false: a target on the map
    Ref<Camera> _WorldCamera;
    Function<bool, Ptr<Node>, GuideMaskEventType> IsClickTargetCall;
    Callback<bool, GuideMaskEventType> ClickTargetCall;  // whether the target was met
    Callback<Vector2> _OnBeginDragCall, _OnDraggingCall, _OnEndDragCall;

    void OnUpdate() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;

private:
    template <class Contract>
    void PassEvent(PointerEvent* event, void (Contract::*handler)(PointerEvent*), GuideMaskEventType evtType);
    Ptr<Node> FindTarget(const PointerEvent& event, GuideMaskEventType evtType) const;
    Ptr<Node> FindInWindows(const PointerEvent& event, GuideMaskEventType evtType) const;
    Ptr<Node> FindOnMap(const PointerEvent& event, GuideMaskEventType evtType) const;

    Vector2 mHoleCentre, mHoleReach;
    float mClosing = 0;  // what is left of the way in, from 1 to 0
};

}  // namespace TD
