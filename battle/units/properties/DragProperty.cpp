#include "battle/units/properties/DragProperty.h"

#include "battle/units/RTSActiveEntity.h"
#include "engine/core/Slot.h"

namespace {
Slot<Weak<RTSActiveEntity>> selected;
}

void DragProperty::SetSelected(RTSActiveEntity* entity) { *selected = entity; }
bool DragProperty::IsDragable(const RTSActiveEntity& entity) { return selected->Lock() == &entity; }

void DragProperty::Clear() {
    OnDragStart.Clear();
    OnDraging.Clear();
    OnDragEnd.Clear();
    OnLegalMoving.Clear();
    OnMovingIllegalArea.Clear();
    StartDrag = false;
    ClearSelected();
}
