#pragma once
// Callbacks for what happens to a node under the pointer. There is one for each kind: the first stays until it is
// removed.

#include "engine/ui/Events.h"

enum class EventTriggerType {
    PointerEnter,
    PointerExit,
    PointerDown,
    PointerUp,
    PointerClick,
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Scroll,
    Select,
    Deselect,
    Submit
};

namespace GameObjectExtension {
void AddTrigger(Ptr<Node> node, EventTriggerType type, const Callback<PointerEvent*>& function);
void RemoveTrigger(Ptr<Node> node, EventTriggerType type);
}  // namespace GameObjectExtension
