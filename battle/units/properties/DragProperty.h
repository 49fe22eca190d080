#pragma once
// Who hears that something in a battle is dragged. Of all units one can be: the one that was tapped last.

#include "engine/core/SafeAction.h"

class CameraProperty;
class RTSActiveEntity;

class DragProperty {
public:
    SafeAction<> OnDragStart;
    SafeAction<CameraProperty*> OnDraging;  // with the camera under which it is dragged
    SafeAction<> OnDragEnd;
    SafeAction<RTSActiveEntity*> OnLegalMoving, OnMovingIllegalArea;  // whether it could stand there
    bool StartDrag = false;

    static void SetSelected(RTSActiveEntity* entity);
    static void ClearSelected() { SetSelected(nullptr); }
    static bool IsDragable(const RTSActiveEntity& entity);
    void Clear();  // the selection, too
};
