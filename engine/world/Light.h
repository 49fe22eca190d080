#pragma once
// A light of the scene. What it does to the picture is the renderer's affair; rules set and ask its strength.

#include "engine/object/Component.h"

class Light final : public Component {
public:
    float Intensity = 1;
    void ListFields(Fields& f) override { f("intensity", Intensity); }
};
