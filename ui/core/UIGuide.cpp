/*
 * Keeps one shared map from a kind of control and a guide index to the controls registered under
 * them. A view's UIGuideIdentify learns its target nodes through AddIdentify. Check then enters a
 * control whose node is a target and notes the entry, and Clear takes out exactly what was noted.
 * The getters of UIGuideContainer read the same map.
 */
#include "ui/core/UIGuide.h"

#include <algorithm>
#include <map>

#include "engine/core/Slot.h"

namespace {

Slot<std::map<std::pair<UIGuideType, Idientify_Index_Enum>, std::vector<ButtonAndParents>>> container;
constexpr int namedAncestors = 5;  // from a button up to the row that a step names

// Returns a copy, so the caller can walk it while controls register or leave.
std::vector<ButtonAndParents> Find(UIGuideType type, Idientify_Index_Enum index) {
    auto found = container->find({type, index});
    return found == container->end() ? std::vector<ButtonAndParents>() : found->second;
}

void Register(UIGuideType type, Idientify_Index_Enum index, ButtonAndParents target) {
    std::vector<ButtonAndParents>& targets = container.Get()[{type, index}];
    // A control stands only once under an index, even if it is checked twice.
    if (std::ranges::find(targets, target.Btn, &ButtonAndParents::Btn) == targets.end())
        targets.push_back(std::move(target));
}

void UnRegister(UIGuideType type, Idientify_Index_Enum index, const Ref<Counted>& control) {
    if (!container.IsFilled()) return;  // at shutdown, a target may outlive the list
    auto found = container->find({type, index});
    if (found == container->end()) return;
    std::erase_if(found->second, [&](const ButtonAndParents& each) { return each.Btn == control; });
    if (found->second.empty()) container->erase(found);
}

}  // namespace

bool ButtonAndParents::EqualsName(std::string_view name) const {
    Ptr<Node> node = Root ? Root->Parent() : nullptr;
    // The parent is step 0 and the fifth node above is step 4. The control's own name doesn't
    // count, and without a Root the answer is false.
    for (int i = 0; i < namedAncestors && node != nullptr; ++i, node = node->Parent())
        if (node->Name() == name) return true;
    return false;
}

namespace UIGuideContainer {
std::vector<ButtonAndParents> GetUIButton(Idientify_Index_Enum index) { return Find(UIGuideType::Button, index); }
std::vector<ButtonAndParents> GetLongPress(Idientify_Index_Enum index) { return Find(UIGuideType::LongPress, index); }
std::vector<ButtonAndParents> GetPointer(Idientify_Index_Enum index) { return Find(UIGuideType::Pointer, index); }
}  // namespace UIGuideContainer

void UIGuideIdentify::AddIdentify(Ptr<Node> node, std::vector<Idientify_Index_Enum> indices) {
    if (node) mTargets[node->InstanceId()] = std::move(indices);
}

void UIGuideIdentify::Check(UIGuideType type, Ptr<Node> node, const Ref<Counted>& control) {
    auto target = mTargets.find(node->InstanceId());
    if (target == mTargets.end()) return;
    // A node marked with two indices puts its control into the map twice, once under each.
    for (Idientify_Index_Enum index : target->second) {
        Register(type, index, {control, node});
        mRegistered.push_back({type, index, control});
    }
}

void UIGuideIdentify::Clear() {
    // The list is emptied before the loop, so a second Clear, such as the destructor's, has
    // nothing left to remove.
    for (const Registered& each : std::exchange(mRegistered, {})) UnRegister(each.type, each.index, each.control);
    mTargets.clear();
}
