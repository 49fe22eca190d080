#pragma once
// A second camera that draws the same view into a picture, for fog: it follows the zoom and depth of the one that is seen.

#include "engine/object/Component.h"
#include "engine/world/Camera.h"

class RenderTextureCameraController : public Component {
public:
    float mSamplerFactor = 1;  // the picture's size, in parts of the screen's
    Ref<Camera> ObserverCamera, RTCamera;

    bool RTOnOff() const;
    void SetRTOnOff(bool on);

    void OnWake() override;
    void OnUpdate() override;
    void ListFields(Fields& f) override;
};
