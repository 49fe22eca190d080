#pragma once
// A press means what the player saw. When his first press opens or closes a window, the second one falls on what lies
// there now, and he hasn't read that. So a press counts if what it hits could be pressed a moment ago, and if what could
// be pressed at that place then is still there: it may have moved, as rows do and all that follows a scene. A button that
// says another word than it did is another button.

#include "engine/object/Node.h"

namespace PressMemory {
void Use();                        // the program's choice: until then, every press counts
bool Counts(Vector2 screenPoint);  // a press there, now
void Renew(const Node& part);      // from now on its buttons do, or cost, what he hasn't read yet
// The press under way is a second, impatient one at the same place: what the first one has opened or chosen stays so, also
// where a list has moved since.
bool IsSecond();
bool WouldBeSecond(Vector2 screenPoint);  // a press there, now

// ---- the event system's ----
void Keep();  // each frame, before its presses
void Pressed(Vector2 screenPoint, Ptr<Node> button);
void Ignored(Vector2 screenPoint);  // a press that didn't count
}  // namespace PressMemory

// Its node covers nothing in the player's eyes. A press on it counts at once, and so does one on what lay beneath.
class SeenThrough : public Component {};
