#pragma once
// Marks in a template what closes a page within a view, or leads back in it. The back key presses that, as long as it is
// there, before it closes the view.

#include "engine/object/Component.h"

class BackKeyButton : public Component {
public:
    static bool PressIn(Ptr<Node> view);  // the foremost one; false: there is none
};
