#pragma once
// Makes the standing objects of foundation/basic/Agent.h, with the game's window among them.

#include "engine/object/Node.h"

void StartAgent(Ptr<Node> root);
