#pragma once
// Shifts its object from where it started, by an offset that an animation drives. None of our templates has one.

#include "engine/object/Component.h"
#include "engine/object/Fields.h"
#include "engine/object/Node.h"

class MoveAnimComponent : public Component {
public:
    float x = 0, y = 0, z = 0;

    void OnStart() override { mOriginalPosition = GetNode()->Position(); }
    void OnUpdate() override { GetNode()->SetPosition(mOriginalPosition + Vector3{x, y, z}); }
    void ListFields(Fields& f) override {
        f("x", x);
        f("y", y);
        f("z", z);
    }

private:
    Vector3 mOriginalPosition;
};
