#pragma once
// Protects the player from presses that he didn't mean, because the screen changed just before his finger came down:
// - He must have seen what he presses: a fifth of a second ago, it lay there already, or elsewhere on the screen.
// - An impatient finger presses the same place twice within half a second. Then the second press counts only if it hits
//   what the first one hit, and no waiting screen has covered it since. So it can't answer a question that the first
//   one has opened, or pay for another level.
// A press that doesn't count does nothing, but may still become a drag.

#include "engine/object/Node.h"

namespace PressMemory {
void Use();                        // switches it on: until then, every press counts
bool Counts(Vector2 screenPoint);  // whether a press there, now, is meant
void RememberFrame();              // the event system's, each frame before its presses
}  // namespace PressMemory

// Marks the picture of a waiting screen. It hides nothing, so it counts only where his finger was.
class SeenThrough : public Component {};

// Marks where a press only closes a window: what lies around it, and all of one that shows what he received. Who sees
// it may close it at once. But a finger that was pressing already when it came, as at a button of the page, has a
// second to notice it. Nor does a drag close it, which was meant for the scene.
class BesideWindow : public Component {};
