#pragma once
// What lies over the battles of the short campaign's room, which play by themselves.

#include "engine/core/Ref.h"

class Node;
class UIContainer;

namespace RTSPlug {
bool CheckAnimationScene();  // one of them is shown: without their sounds
void AddMainView(UIContainer& view, Ptr<Node> parent);
}  // namespace RTSPlug
