#pragma once
// Walks over a node's descendants, finds children by name and path, and creates them. The node itself is never visited;
// children come in their order, each before its own. Calls for a missing node do nothing; only CreateChild makes a
// child all the same, at the top.

#include <optional>

#include "engine/object/Node.h"

enum class PrimitiveShape;

namespace GameObjectExtension {

// ---- walks ----
void ChildrenForeach(Ptr<Node> node, const Callback<Ref<Node>>& action, bool recursively = true);
void AdvancedChildrenForeach(Ptr<Node> node, const Function<bool, Ref<Node>>& action);  // goes below those it accepts
RefList<Node> SearchChildren(Ptr<Node> node, const Function<bool, Ref<Node>>& filter);
using Searcher = Function<bool, Ref<Node>, bool&>;  // whether it matches, and whether to go on below it
RefList<Node> AdvancedSearchChildren(Ptr<Node> node, const Searcher& searcher);
// The first component of a class on each.
template <class T>
RefList<T> SearchChildrenByType(Ptr<Node> node) {
    RefList<T> found;
    ChildrenForeach(node, [&](const Ref<Node>& child) {
        if (Ptr<T> component = child->Get<T>(); component != nullptr) found.push_back(component);
    });
    return found;
}

// ---- paths ----
// The names from below the root down to the node; empty for a node at the top. The top node is never part of it.
std::string GetPath(Ptr<Node> node, Ptr<Node> root, char divider = '/');
// The node itself if the path is its name or empty. Else a descendant of that name, or at that path from any of them.
// Else what is found at the path from the nodes above, the nearest first.
Ptr<Node> FindChildByPath(Ptr<Node> node, const std::string& path);
template <class T>
Ptr<T> GetComponentByPath(Ptr<Node> node, const std::string& path, bool addIfMissing = false) {
    Ptr<Node> found = FindChildByPath(node, path);
    if (!found) return nullptr;
    return addIfMissing ? found->GetOrAdd<T>() : found->Get<T>();
}

// ---- making and destroying. Without a name they get a numbered one ----
bool SetParent(Ptr<Node> node, Ptr<Node> parent);  // at the parent's place; false when either is missing
Ref<Node> CreateChild(Ptr<Node> parent, const std::string& name = "");
Ref<Node> CreateChildPrimitive(Ptr<Node> parent, PrimitiveShape type, const std::string& name = "");
std::string CarrierName();
template <class T>
Ptr<T> CreateChildCarrier(Ptr<Node> parent, const std::string& name = "") {
    return CreateChild(parent, name.empty() ? CarrierName() : name)->Add<T>();
}
// Active, at the top of the level, in the world's middle. An empty name is used as it is.
Ref<Node> Clone(Ptr<Node> node, const std::optional<std::string>& nameOfClone = {});
void DestroyChildrenGO(Ptr<Node> node);
void DestroyChildrenByName(Ptr<Node> node, const std::string& name);

// ---- settings ----
void SetLayer(Ptr<Node> node, int32_t layer);  // with everything below
void SetLayer(Ptr<Node> node, const std::string& layerName);
void SetInteractable(Ptr<Node> node, bool interactable);
void SetChildrenActive(Ptr<Node> parent, const std::string& path, bool active);
void ResetTransform(Ptr<Node> node);
void ReverseChildren(Ptr<Node> node);  // direct ones

}  // namespace GameObjectExtension
