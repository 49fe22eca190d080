#pragma once
// He can press only what he has seen: it lay there a fifth of a second ago, or has moved there since. The second press
// of an impatient finger must also hit what the first one hit, before any reply: it answers no question that the first
// one has opened, and pays for no further level. A press that doesn't count may still become a drag.

#include "engine/object/Node.h"

namespace PressMemory {
void Use();                        // switches it on: until then, every press counts
bool Counts(Vector2 screenPoint);  // a press there, now
void Keep();                       // the event system's, each frame before its presses
}  // namespace PressMemory

// Marks the picture of a waiting screen. It hides nothing, so it counts only where his finger was.
class SeenThrough : public Component {};

// Marks where a press only closes a window: what lies around it, and all of one that shows what he received. He has a
// second to read the window first: an impatient press that lands beside a question is no answer. Nor is a drag, which
// was meant for the scene.
class BesideWindow : public Component {};
