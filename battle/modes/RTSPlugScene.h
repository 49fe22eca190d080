#pragma once
// The views over the short campaign's battles, which play by themselves.

#include "engine/core/Ref.h"

class Node;
class UIContainer;

namespace RTSPlug {
bool IsInRoom();  // true while such a battle is shown: its sounds are muted
void AddMainView(UIContainer& view, Ptr<Node> parent);
}  // namespace RTSPlug
