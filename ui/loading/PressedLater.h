#pragma once
// Marks in a template a button that leads away from a scene. If he presses it while the waiting screen takes every
// touch, it is pressed as soon as that has gone.
//
//     mBtnCity = button @city PressedLater

#include "engine/object/Component.h"

class PressedLater : public Component {
public:
    void OnUpdate() override;

private:
    bool IsTouched() const;

    bool mIsBlocked = false, mIsPressed = false;
};
