#pragma once
// Ignores presses on things that the player hasn't seen yet. If his first press opens or closes a window, the second
// one falls on something that he hasn't read. So a press counts only if the control that it hits could be pressed a
// moment ago, and if the control that was at that place then is still there (it may have moved, as rows do). A button
// with another word than before is another button.

#include "engine/object/Node.h"

namespace PressMemory {
void Use();                        // switches it on: until then, every press counts
bool Counts(Vector2 screenPoint);  // a press there, now
void Renew(const Node& part);      // its buttons now do, or cost, something that he hasn't read yet
// The current press repeats the last one impatiently, at the same place: it mustn't undo what that has opened or
// chosen, even if a list has moved since.
bool IsSecond();
bool WouldBeSecond(Vector2 screenPoint);  // a press there, now

// ---- the event system's ----
void Keep();  // each frame, before its presses
void Pressed(Vector2 screenPoint, Ptr<Node> button);
void Ignored(Vector2 screenPoint);  // a press that didn't count
}  // namespace PressMemory

// Marks a node that covers nothing in the player's eyes: a press on it counts at once, and so does one on what lay
// below.
class SeenThrough : public Component {};
