/*
 * Connects dragging with the scene's touch input and camera, and remembers which single unit may
 * be dragged. That selection is shared by all instances, while the listeners belong to each one.
 */
#include "battle/units/properties/DragProperty.h"

#include "battle/units/RTSActiveEntity.h"
#include "engine/core/Slot.h"
#include "scene/camera/CameraProperty.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"

namespace {
// Held weakly, so being selected doesn't keep a unit alive.
Slot<Weak<RTSActiveEntity>> selected;
}

SingleTouchInputHandlerProperty& DragProperty::TouchInputOf(const SceneEntity& entity) {
    return *entity.SceneContext().Layer<UIViewLayer>()->Inputfilter().PressInputProperty;
}
void DragProperty::CaptureTouch(SceneEntity& dragged) {
    TouchInputOf(dragged).Capture(&dragged);
    if (Ptr<CameraProperty> camera = TouchInputOf(dragged).OperatingCamera()) camera->EnableMoving(false);
}
void DragProperty::ReleaseCamera(const SceneEntity& dragged) {
    if (Ptr<CameraProperty> camera = TouchInputOf(dragged).OperatingCamera()) camera->EnableMoving(true);
}

void DragProperty::SetSelected(RTSActiveEntity* entity) { *selected = entity; }
bool DragProperty::IsDragable(const RTSActiveEntity& entity) { return selected->Lock() == &entity; }

// Drops the shared selection too, even if another unit is the selected one at that moment.
void DragProperty::Clear() {
    OnDragStart.Clear();
    OnDraging.Clear();
    OnDragEnd.Clear();
    OnLegalMoving.Clear();
    OnMovingIllegalArea.Clear();
    StartDrag = false;
    ClearSelected();
}
