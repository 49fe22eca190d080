#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class Node;
class UIContainer;

namespace RTSPlug {
inline bool CheckAnimationScene() { return Unbuilt(); }  // one of its battles plays by itself, without their sounds
// What lies over such a battle: RTSPlugMainView, or for a newcomer its guided form.
inline void AddMainView(UIContainer& view, Ptr<Node> parent) { Unbuilt(); }
}  // namespace RTSPlug
