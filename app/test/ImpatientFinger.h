#pragma once
// A finger that doesn't wait until he can see what its last press has done.

#include "devserver/GameTest.h"
#include "engine/device/Input.h"

struct ImpatientFinger : GameTest {
    static void Press(Vector2 place, int times, int framesBetween = 2) {
        for (; times > 0; --times) {
            Input::FingerDown(place);
            Frames(2);
            Input::FingerUp(place);
            Frames(framesBetween);
        }
    }
};
