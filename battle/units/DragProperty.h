#pragma once
// Who hears that something in a battle is dragged.

#include "engine/core/SafeAction.h"

class CameraProperty;

class DragProperty {
public:
    SafeAction<> OnDragStart;
    SafeAction<CameraProperty*> OnDraging;  // with the camera under which it is dragged
    SafeAction<> OnDragEnd;
};
