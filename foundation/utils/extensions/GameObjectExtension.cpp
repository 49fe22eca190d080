/*
 * Works on trees of nodes: walks them, finds nodes by name or path, creates, clones and destroys
 * them. The walks and filtered searches all end in AdvancedChildrenForeach, where the action's
 * answer decides whether a child's own children follow. Path lookup uses a recursion of its own,
 * FindBelow, because it has to stop at the first match. New nodes without a name draw a number
 * from one shared counter, and SetParent resets their transform once they hang below the parent.
 */
#include "foundation/utils/extensions/GameObjectExtension.h"

#include <algorithm>

#include "engine/object/Stage.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/config/TypedIDGenerator.h"
#include "foundation/utils/extensions/TransfromExtension.h"

namespace {

// All prefixes share this one sequence, so a carrier made right after Create_0002 is Carrier0003.
std::string NumberedName(const char* format) { return Format(format, TypedIDGenerator<Node>::NextID()); }

// Depth first: everything below the first child is tried before the second child, so a deep match
// there wins over a direct child further on.
Ptr<Node> FindBelow(Ptr<Node> node, const std::string& path) {
    const bool isName = path.find('/') == path.npos;
    // A path is resolved from this node before going deeper; a bare name is compared child by
    // child in the loop instead.
    if (!isName)
        if (Ptr<Node> found = node->Find(path)) return found;
    for (const Ref<Node>& child : node->Children()) {
        if (isName && child->Name() == path) return child;
        if (Ptr<Node> found = FindBelow(child, path)) return found;
    }
    return nullptr;
}

}  // namespace

namespace GameObjectExtension {

// ---- walks ----

void ChildrenForeach(Ptr<Node> node, const Callback<Ref<Node>>& action, bool recursively) {
    AdvancedChildrenForeach(node, [&](const Ref<Node>& child) {
        action(child);
        return recursively;
    });
}

void AdvancedChildrenForeach(Ptr<Node> node, const Function<bool, Ref<Node>>& action) {
    if (!node || !action) return;
    for (const Ref<Node>& child : node->Children())
        if (action(child)) AdvancedChildrenForeach(child, action);
}

RefList<Node> SearchChildren(Ptr<Node> node, const Function<bool, Ref<Node>>& filter) {
    RefList<Node> found;
    // The lambda below is never empty itself, so the walk's own check wouldn't notice an empty
    // filter.
    if (!filter) return found;
    ChildrenForeach(node, [&](const Ref<Node>& child) {
        if (filter(child)) found.push_back(child);
    });
    return found;
}

RefList<Node> AdvancedSearchChildren(Ptr<Node> node, const Searcher& searcher) {
    RefList<Node> found;
    AdvancedChildrenForeach(node, [&](const Ref<Node>& child) {
        // Starts as false for each child, so a searcher that doesn't set it keeps the walk out of
        // that child. Matching and going on are independent.
        bool goesOnBelow = false;
        if (searcher(child, goesOnBelow)) found.push_back(child);
        return goesOnBelow;
    });
    return found;
}

// ---- paths ----

std::string GetPath(Ptr<Node> node, Ptr<Node> root, char divider) {
    if (!node || !node->Parent() || !root) return "";
    std::string path = node->Name();
    // Ends at the root or at the top node, whichever comes first. With a root that isn't above the
    // node, the path therefore begins just below the top.
    for (Ptr<Node> above = node->Parent(); above != root && above->Parent(); above = above->Parent())
        path = above->Name() + divider + path;
    return path;
}

Ptr<Node> FindChildByPath(Ptr<Node> node, const std::string& path) {
    if (!node || path.empty() || path == node->Name()) return node;
    if (Ptr<Node> found = FindBelow(node, path)) return found;
    // Nothing below matched, so the path is tried from each ancestor in turn, without searching
    // through their other descendants.
    for (Ptr<Node> above = node->Parent(); above; above = above->Parent())
        if (Ptr<Node> found = above->Find(path)) return found;
    return nullptr;
}

// ---- making and destroying ----

bool SetParent(Ptr<Node> node, Ptr<Node> parent) {
    if (!node || !parent) return false;
    node->SetParent(parent);
    // Must follow the new parent, since the reset values are local and count from it.
    ResetTransform(node);
    return true;
}

Ref<Node> CreateChild(Ptr<Node> parent, const std::string& name) {
    Ref<Node> child = Node::Create(name.empty() ? NumberedName("Create_{0:0000}") : name);
    SetParent(child, parent);
    return child;
}

Ref<Node> CreateChildPrimitive(Ptr<Node> parent, PrimitiveShape type, const std::string& name) {
    Ref<Node> child = CreateChild(parent, name);
    child->Add<MeshRenderer>()->SetShape(type);
    return child;
}

std::string CarrierName() { return NumberedName("Carrier{0:0000}"); }

Ref<Node> Clone(Ptr<Node> node, const std::optional<std::string>& nameOfClone) {
    if (!node) return nullptr;
    // Only a missing name draws a number; an empty one is kept and leaves the counter alone.
    const std::string name = nameOfClone ? *nameOfClone : NumberedName("Clone_{0:0000}");
    Ref<Node> clone = node->Clone(nullptr, &name);
    clone->SetPosition({});
    clone->SetRotation({});
    clone->SetActive(true);
    return clone;
}

void DestroyChildrenGO(Ptr<Node> node) {
    // Doesn't go below a child that has just been given to Destroy.
    ChildrenForeach(node, [](const Ref<Node>& child) { Destroy(child); }, /*recursively=*/false);
}

void DestroyChildrenByName(Ptr<Node> node, const std::string& name) {
    ChildrenForeach(
        node,
        [&](const Ref<Node>& child) {
            if (child->Name() == name) Destroy(child);
        },
        /*recursively=*/false);
}

// ---- settings ----

void SetLayer(Ptr<Node> node, int32_t layer) {
    if (node) node->SetLayerDeep(layer);
}
void SetLayer(Ptr<Node> node, const std::string& layerName) { SetLayer(node, Layers::Index(layerName)); }

void SetInteractable(Ptr<Node> node, bool interactable) {
    Ptr<Selectable> control = node ? node->Get<Selectable>() : nullptr;
    if (control) control->SetInteractable(interactable);
}

void SetChildrenActive(Ptr<Node> parent, const std::string& path, bool active) {
    Ptr<Node> child = parent ? parent->Find(path) : nullptr;
    if (child) child->SetActive(active);
}

void ResetTransform(Ptr<Node> node) {
    // TransfromExtension::Reset uses the node unchecked, so the check has to be here.
    if (node) TransfromExtension::Reset(node);
}

void ReverseChildren(Ptr<Node> node) {
    if (!node) return;
    // Each child in turn moves to the front: ABC, BAC, CBA.
    for (const Ref<Node>& child : node->Children()) child->SetSiblingIndex(0);
}

}  // namespace GameObjectExtension
