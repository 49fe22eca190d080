#pragma once
// For controls that float over a scene: they take presses, but a drag moves the scene.

#include "engine/ui/Events.h"

class SceneDrag : public Component, public TakesDrag {
public:
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override {}  // from then on the scene follows the finger by itself
};
