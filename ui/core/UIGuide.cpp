#include "ui/core/UIGuide.h"

#include <algorithm>
#include <map>

#include "engine/core/Slot.h"

namespace {
Slot<std::map<std::pair<UIGuideType, int32_t>, std::vector<UIGuideTarget>>> container;
constexpr int namedAncestors = 5;
}  // namespace

bool UIGuideTarget::EqualsName(std::string_view name) const {
    Ptr<Node> node = Root ? Root->Parent() : nullptr;
    for (int i = 0; i < namedAncestors && node.WasSet(); ++i, node = node->Parent())
        if (node->Name() == name) return true;
    return false;
}

std::vector<UIGuideTarget> UIGuideContainer::Find(UIGuideType type, int32_t index) {
    auto found = container->find({type, index});
    return found == container->end() ? std::vector<UIGuideTarget>() : found->second;
}

void UIGuideContainer::Register(UIGuideType type, int32_t index, UIGuideTarget target) {
    std::vector<UIGuideTarget>& targets = container.Get()[{type, index}];
    bool known =
        std::any_of(targets.begin(), targets.end(), [&](auto& each) { return each.Control == target.Control; });
    if (!known) targets.push_back(std::move(target));
}

void UIGuideContainer::UnRegister(UIGuideType type, int32_t index, const Ref<Counted>& control) {
    auto found = container->find({type, index});
    if (found == container->end()) return;
    std::erase_if(found->second, [&](const UIGuideTarget& each) { return each.Control == control; });
    if (found->second.empty()) container->erase(found);
}

void UIGuideIdentify::AddIdentify(Ptr<Node> node, std::vector<int32_t> indices) {
    if (node) targets[node->InstanceId()] = std::move(indices);
}

void UIGuideIdentify::Check(UIGuideType type, Ptr<Node> node, const Ref<Counted>& control) {
    auto target = targets.find(node->InstanceId());
    if (target == targets.end()) return;
    for (int32_t index : target->second) {
        UIGuideContainer::Register(type, index, {control, node});
        registered.push_back({type, index, control});
    }
}

// Exactly its own: other views may answer to the same index.
void UIGuideIdentify::Clear() {
    for (const Registered& each : std::exchange(registered, {}))
        UIGuideContainer::UnRegister(each.type, each.index, each.control);
    targets.clear();
}
