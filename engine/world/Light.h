#pragma once
// A light of the scene. It shines from its node's direction on what has no picture of its own.

#include "engine/object/Component.h"

class Light final : public Component {
public:
    float Intensity = 1;

    static Ptr<Light> Current();  // the first enabled one

    void ListFields(Fields& f) override { f("intensity", Intensity); }
    void OnEnable() override;
    void OnDisable() override;
};
