#pragma once
// Walks over a node's descendants, finds children by name and path, and creates them. The node itself is never visited;
// children come in their order, each before its own. Calls for a missing node do nothing; only CreateChild makes a
// child all the same, at the top.

#include <optional>

#include "engine/object/Node.h"

enum class PrimitiveShape;

namespace GameObjectExtension {

// ---- walks ----
void ChildrenForeach(Ptr<Node> thiz, const Callback<Ref<Node>>& action, bool recursively = true);
void AdvancedChildrenForeach(Ptr<Node> thiz, const Function<bool, Ref<Node>>& action);  // goes below those it accepts
RefList<Node> SearchChildren(Ptr<Node> thiz, const Function<bool, Ref<Node>>& filter);
using Searcher = Function<bool, Ref<Node>, bool&>;  // whether it matches, and whether to go on below it
RefList<Node> AdvancedSearchChildren(Ptr<Node> thiz, const Searcher& searcher);
// The first component of a class on each.
template <class T>
RefList<T> SearchChildrenByType(Ptr<Node> thiz) {
    RefList<T> found;
    ChildrenForeach(thiz, [&](const Ref<Node>& child) {
        if (Ptr<T> component = child->Get<T>(); component != nullptr) found.push_back(component);
    });
    return found;
}

// ---- paths ----
// The names from below the root down to the node; empty for a node at the top. The top node is never part of it.
std::string GetPath(Ptr<Node> thiz, Ptr<Node> root, char divider = '/');
// The node itself if the path is its name or empty. Else a descendant of that name, or at that path from any of them.
// Else what is found at the path from the nodes above, the nearest first.
Ptr<Node> FindChildByPath(Ptr<Node> thiz, const std::string& strPath);
template <class T>
Ptr<T> GetComponentByPath(Ptr<Node> thiz, const std::string& strPath, bool bAdd = false) {
    Ptr<Node> found = FindChildByPath(thiz, strPath);
    if (!found) return nullptr;
    return bAdd ? found->GetOrAdd<T>() : found->Get<T>();
}

// ---- making and destroying. Without a name they get a numbered one ----
bool SetParent(Ptr<Node> thiz, Ptr<Node> goParent);  // at the parent's place; false when either is missing
Ref<Node> CreateChild(Ptr<Node> thiz, const std::string& strName = "");
Ref<Node> CreateChildPrimitive(Ptr<Node> thiz, PrimitiveShape type, const std::string& strName = "");
std::string CarrierName();
template <class T>
Ptr<T> CreateChildCarrier(Ptr<Node> thiz, const std::string& strName = "") {
    return CreateChild(thiz, strName.empty() ? CarrierName() : strName)->Add<T>();
}
// Active, at the top of the level, in the world's middle. An empty name is used as it is.
Ref<Node> Clone(Ptr<Node> thiz, const std::optional<std::string>& nameOfClone = {});
void DestroyChildrenGO(Ptr<Node> thiz);
void DestroyChildrenByName(Ptr<Node> thiz, const std::string& name);

// ---- settings ----
void SetLayer(Ptr<Node> thiz, int32_t layer);  // with everything below
void SetLayer(Ptr<Node> thiz, const std::string& layerName);
void SetInteractable(Ptr<Node> UIGO, bool interactable);
void SetChildrenActive(Ptr<Node> parent, const std::string& path, bool active);
void ResetTransform(Ptr<Node> obj);
void ReverseChildren(Ptr<Node> obj);  // direct ones

}  // namespace GameObjectExtension
