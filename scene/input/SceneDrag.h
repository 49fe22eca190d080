#pragma once
// On what floats over a scene: a press is for that, a drag moves the scene below.

#include "engine/ui/Events.h"

class SceneDrag : public Component, public TakesDrag {
public:
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override {}  // from then on the scene follows the finger by itself
};
