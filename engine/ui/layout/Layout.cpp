#include "engine/ui/layout/Layout.h"

#include <optional>
#include <unordered_map>

#include "engine/core/Slot.h"
#include "engine/ui/layout/RoomFitter.h"

// ---- what nodes ask for ----

namespace {

using SizeGetter = float (LayoutSizes::*)(int) const;

// Where a class has its LayoutSizes, if it has any. Kept because casts are slow, and each object is asked many times.
Slot<std::unordered_map<const ComponentType*, std::optional<std::ptrdiff_t>>> placesOfSizes;

const LayoutSizes* SizesOf(const Component& component) {
    const auto* start = reinterpret_cast<const char*>(&component);
    const auto [known, isNew] = placesOfSizes->try_emplace(&component.Type());
    if (isNew)
        if (const auto* sizes = dynamic_cast<const LayoutSizes*>(&component))
            known->second = reinterpret_cast<const char*>(sizes) - start;
    return known->second ? reinterpret_cast<const LayoutSizes*>(start + *known->second) : nullptr;
}

float LargestSize(Ptr<Node> node, int axis, SizeGetter getter) {
    float size = 0;
    int priority = INT_MIN;
    for (const Ref<Component>& each : node->Components()) {
        if (!each->IsEnabled()) continue;
        const LayoutSizes* sizes = SizesOf(*each);
        if (!sizes || sizes->LayoutPriority() < priority) continue;
        float candidate = (sizes->*getter)(axis);
        if (candidate < 0) continue;
        size = sizes->LayoutPriority() > priority ? candidate : std::max(size, candidate);
        priority = sizes->LayoutPriority();
    }
    return size;
}

}  // namespace

float Layout::MinSize(Ptr<Node> node, int axis) { return LargestSize(node, axis, &LayoutSizes::MinSize); }
float Layout::PreferredSize(Ptr<Node> node, int axis) {
    return std::max(LargestSize(node, axis, &LayoutSizes::PreferredSize), MinSize(node, axis));
}
float Layout::FlexibleSize(Ptr<Node> node, int axis) { return LargestSize(node, axis, &LayoutSizes::FlexibleSize); }

// ---- passes ----

namespace {

struct LayoutState {
    std::vector<Ref<Node>> dirty;
    Node* running = nullptr;  // the top of what is placed now
};
Slot<LayoutState> state;

bool HasController(const Node& node) {
    for (const Ref<Component>& each : node.Components())
        if (each->GetUiPart() == static_cast<uint8_t>(UiPart::Layout) && each->IsOn()) return true;
    return false;
}

// The highest of the groups that stand directly above one another.
Node* TopOf(Node* node) {
    for (Node* above = node->Parent().Raw(); above && HasController(*above); above = above->Parent().Raw())
        node = above;
    return node;
}

template <class Call>
void ForControllers(const Node& node, Call&& call) {
    for (size_t i = 0; i < node.Components().size(); ++i) {
        Ref<Component> each = node.Components()[i];
        if (each->GetUiPart() == static_cast<uint8_t>(UiPart::Layout) && each->IsOn())
            Guard("a layout", [&] { call(*static_cast<LayoutController*>(each.Raw())); });
    }
}

void Calculate(Node& node, int axis) {
    if (!node.IsActive() || !HasController(node)) return;
    for (const Ref<Node>& child : node.Children()) Calculate(*child, axis);
    ForControllers(node, [axis](LayoutController& each) { each.CalculateSizes(axis); });
}

// Fitters come first, as a group divides the size that they give its node. RoomFitter scales the result, so it comes
// last.
int OrderOf(const LayoutController& controller) {
    if (dynamic_cast<const RoomFitter*>(&controller)) return 2;
    return dynamic_cast<const LayoutGroup*>(&controller) ? 1 : 0;
}

void Place(Node& node, int axis) {
    if (!node.IsActive() || !HasController(node)) return;
    for (int order : {0, 1, 2})
        ForControllers(node, [&](LayoutController& each) {
            if (OrderOf(each) == order) each.PlaceChildren(axis);
        });
    for (const Ref<Node>& child : node.Children()) Place(*child, axis);
}

}  // namespace

void Layout::MarkDirty(Ptr<Node> node) {
    if (!node || !node->IsActiveInTree()) return;
    Node* top = TopOf(node.Raw());
    if (top == state->running || !HasController(*top)) return;  // what runs now places it anyway
    Ref<Node> dirty = top;
    if (std::find(state->dirty.begin(), state->dirty.end(), dirty) == state->dirty.end()) state->dirty.push_back(dirty);
}

namespace {

void LayOut(Node& node) {
    state->running = &node;
    for (int axis = 0; axis < 2; ++axis) {
        Calculate(node, axis);
        Place(node, axis);
    }
    state->running = nullptr;
}

// Only those below a node; none: all. Placing one may change the size of another, which is then placed too. The limit
// is for two that disturb each other.
void RunDirty(Ptr<Node> below) {
    constexpr int maxRounds = 8;
    for (int round = 0; round < maxRounds && !state->dirty.empty(); ++round)
        for (const Ref<Node>& node : std::exchange(state->dirty, {})) {
            if (!node || !node->IsActiveInTree()) continue;
            if (below == nullptr || node->IsUnder(below))
                LayOut(*node);
            else
                state->dirty.push_back(node);
        }
}

}  // namespace

void Layout::Rebuild(Ptr<Node> node) {
    if (!node || state->running) return;
    Ref<Node> held = node;
    LayOut(*node);
    RunDirty(node);
}

void Layout::RebuildDirty() {
    if (!state->running) RunDirty(nullptr);
}

bool Layout::IsRunning() { return state->running != nullptr; }

// ---- element ----

void LayoutElement::Change(float& size, float value) {
    if (std::exchange(size, value) != value) Layout::MarkDirty(GetNode());
}

void LayoutElement::SetIgnored(bool ignore) {
    if (std::exchange(ignored, ignore) != ignore) Layout::MarkDirty(GetNode());
}

void LayoutElement::ListFields(Fields& f) {
    f("min", min)("preferred", preferred)("flexible", flexible)("ignored", ignored);
}
