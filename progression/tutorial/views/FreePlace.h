#pragma once
// For a button that may show itself over any page, such as a lesson's "Skip": it moves to where it covers least of what
// can be read or pressed. Its parent fills the screen.

#include "engine/object/Node.h"

void MoveToFreePlace(Ptr<Node> button);
