#pragma once
// Marks the button in a template that closes a page within a view, or goes back in it. The back key presses it, if it
// is visible, before it closes the view. A view that covers the screen and has no such button carries the mark itself:
// the key then does nothing.

#include "engine/object/Component.h"

class BackKeyButton : public Component {
public:
    static bool PressIn(Ptr<Node> view);  // the foremost one; false: there is none
};
