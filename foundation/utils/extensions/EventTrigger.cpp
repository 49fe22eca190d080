/*
 * Routes a node's input to callbacks through hidden components, one class for each group of
 * related kinds. AddTrigger finds or creates the component for a kind and stores the callback in
 * its entries; the component's handlers then look it up by kind through Run. RemoveTrigger takes
 * the entry out and destroys a component that has none left.
 */
#include "foundation/utils/extensions/EventTrigger.h"

#include "engine/core/OrderedMap.h"

// One component for each kind of input, so that a node takes only the input that it has callbacks for.
namespace {

struct EventTrigger : Component {
    void Run(EventTriggerType type, PointerEvent* event = nullptr) {
        // A component also receives kinds nobody asked for: a PressTrigger made for PointerDown
        // gets PointerUp as well. Without an entry such input has no effect.
        if (const Callback<PointerEvent*>* function = entries.Find(type)) (*function)(event);
    }
    OrderedMap<EventTriggerType, Callback<PointerEvent*>> entries;
};

struct HoverTrigger final : EventTrigger, TakesHover {
    void OnPointerEnter(PointerEvent* event) override { Run(EventTriggerType::PointerEnter, event); }
    void OnPointerExit(PointerEvent* event) override { Run(EventTriggerType::PointerExit, event); }
};
struct PressTrigger final : EventTrigger, TakesPress {
    void OnPointerDown(PointerEvent* event) override { Run(EventTriggerType::PointerDown, event); }
    void OnPointerUp(PointerEvent* event) override { Run(EventTriggerType::PointerUp, event); }
};
struct ClickTrigger final : EventTrigger, TakesClick {
    void OnPointerClick(PointerEvent* event) override { Run(EventTriggerType::PointerClick, event); }
};
struct DragTrigger final : EventTrigger, TakesDrag {
    void OnDragBegin(PointerEvent* event) override { Run(EventTriggerType::BeginDrag, event); }
    void OnDrag(PointerEvent* event) override { Run(EventTriggerType::Drag, event); }
    void OnDragEnd(PointerEvent* event) override { Run(EventTriggerType::EndDrag, event); }
};
struct DropTrigger final : EventTrigger, TakesDrop {
    void OnDrop(PointerEvent* event) override { Run(EventTriggerType::Drop, event); }
};
struct ScrollTrigger final : EventTrigger, TakesScroll {
    void OnPointerScroll(PointerEvent* event) override { Run(EventTriggerType::Scroll, event); }
};
struct SelectionTrigger final : EventTrigger, TakesSelection {
    // Selection comes without a pointer, so callbacks for these three kinds get a null event and
    // mustn't dereference it.
    void OnSelect() override { Run(EventTriggerType::Select); }
    void OnDeselect() override { Run(EventTriggerType::Deselect); }
    void OnSubmit() override { Run(EventTriggerType::Submit); }
};

// Kinds that share a component must be the ones its handlers pass to Run; otherwise a callback
// would be stored where it is never looked up. The default is meant for Select, Deselect and
// Submit, so a new kind needs a case of its own.
Ptr<EventTrigger> TriggerFor(Ptr<Node> node, EventTriggerType type) {
    switch (type) {
        case EventTriggerType::PointerEnter:
        case EventTriggerType::PointerExit: return node->GetOrAdd<HoverTrigger>();
        case EventTriggerType::PointerDown:
        case EventTriggerType::PointerUp: return node->GetOrAdd<PressTrigger>();
        case EventTriggerType::PointerClick: return node->GetOrAdd<ClickTrigger>();
        case EventTriggerType::BeginDrag:
        case EventTriggerType::Drag:
        case EventTriggerType::EndDrag: return node->GetOrAdd<DragTrigger>();
        case EventTriggerType::Drop: return node->GetOrAdd<DropTrigger>();
        case EventTriggerType::Scroll: return node->GetOrAdd<ScrollTrigger>();
        default: return node->GetOrAdd<SelectionTrigger>();
    }
}

}  // namespace

void GameObjectExtension::AddTrigger(Ptr<Node> node, EventTriggerType type, const Callback<PointerEvent*>& function) {
    if (!node) return;
    auto& entries = TriggerFor(node, type)->entries;
    // A second callback for the same kind is dropped without notice. To replace one, call
    // RemoveTrigger first.
    if (!entries.Has(type)) entries.Set(type, function);
}

void GameObjectExtension::RemoveTrigger(Ptr<Node> node, EventTriggerType type) {
    if (!node) return;
    Ptr<EventTrigger> trigger = TriggerFor(node, type);  // if there was none, the new one goes again below
    trigger->entries.Remove(type);
    // Callbacks of the same group keep the component alive: with Drag and EndDrag set, removing
    // Drag leaves the DragTrigger in place, and removing EndDrag too destroys it.
    if (trigger->entries.IsEmpty()) Destroy(trigger);
}
