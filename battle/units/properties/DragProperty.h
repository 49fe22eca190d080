#pragma once
// Notifies listeners when something in a battle is dragged. Only one unit can be dragged: the one that was tapped last.

#include "engine/core/SafeAction.h"

class CameraProperty;
class RTSActiveEntity;
class SceneEntity;
class SingleTouchInputHandlerProperty;

class DragProperty {
public:
    SafeAction<> OnDragStart;
    SafeAction<CameraProperty*> OnDraging;  // with the camera that shows it
    SafeAction<> OnDragEnd;
    SafeAction<RTSActiveEntity*> OnLegalMoving, OnMovingIllegalArea;  // whether it could stand there
    bool StartDrag = false;                                           // it is being dragged

    static SingleTouchInputHandlerProperty& TouchInputOf(const SceneEntity& entity);  // its scene's
    static void CaptureTouch(SceneEntity& dragged);  // and holds the camera, until the next call releases it
    static void ReleaseCamera(const SceneEntity& dragged);

    static void SetSelected(RTSActiveEntity* entity);
    static void ClearSelected() { SetSelected(nullptr); }
    static bool IsDragable(const RTSActiveEntity& entity);
    void Clear();  // also the selection
};
