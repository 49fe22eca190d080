#pragma once
// A second camera that renders the same view into a texture, for fog. It follows the zoom and depth of the main camera.
// No camera has one yet, and for templates it would first have to be listed in app/ContentTypes.cpp.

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
