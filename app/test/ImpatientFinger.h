#pragma once
// Simulates a player who presses again before he can see the effect of his last press.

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
