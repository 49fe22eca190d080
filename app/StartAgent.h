#pragma once
// Creates the permanent objects of foundation/basic/Agent.h, such as the game's window.

#include "engine/object/Node.h"

void StartAgent(Ptr<Node> root);
