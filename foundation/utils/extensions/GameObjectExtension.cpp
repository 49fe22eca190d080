#include "foundation/utils/extensions/GameObjectExtension.h"

#include <algorithm>

#include "engine/object/Stage.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/config/TypedIDGenerator.h"
#include "foundation/utils/extensions/TransfromExtension.h"

namespace {

std::string NumberedName(const char* format) { return Format(format, TypedIDGenerator<Node>::NextID()); }

Ptr<Node> FindBelow(Ptr<Node> node, const std::string& path) {
    const bool isName = path.find('/') == path.npos;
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

void ChildrenForeach(Ptr<Node> thiz, const Callback<Ref<Node>>& action, bool recursively) {
    AdvancedChildrenForeach(thiz, [&](const Ref<Node>& child) {
        action(child);
        return recursively;
    });
}

void AdvancedChildrenForeach(Ptr<Node> thiz, const Function<bool, Ref<Node>>& action) {
    if (!thiz || !action) return;
    for (const Ref<Node>& child : thiz->Children())
        if (action(child)) AdvancedChildrenForeach(child, action);
}

RefList<Node> SearchChildren(Ptr<Node> thiz, const Function<bool, Ref<Node>>& filter) {
    RefList<Node> found;
    if (!filter) return found;
    ChildrenForeach(thiz, [&](const Ref<Node>& child) {
        if (filter(child)) found.push_back(child);
    });
    return found;
}

RefList<Node> AdvancedSearchChildren(Ptr<Node> thiz, const Searcher& searcher) {
    RefList<Node> found;
    AdvancedChildrenForeach(thiz, [&](const Ref<Node>& child) {
        bool goContinue = false;
        if (searcher(child, goContinue)) found.push_back(child);
        return goContinue;
    });
    return found;
}

// ---- paths ----

std::string GetPath(Ptr<Node> thiz, Ptr<Node> root, char divider) {
    if (!thiz || !thiz->Parent() || !root) return "";
    std::string path = thiz->Name();
    for (Ptr<Node> node = thiz->Parent(); node != root && node->Parent(); node = node->Parent())
        path = node->Name() + divider + path;
    return path;
}

Ptr<Node> FindChildByPath(Ptr<Node> thiz, const std::string& strPath) {
    if (!thiz || strPath.empty() || strPath == thiz->Name()) return thiz;
    if (Ptr<Node> found = FindBelow(thiz, strPath)) return found;
    for (Ptr<Node> node = thiz->Parent(); node; node = node->Parent())
        if (Ptr<Node> found = node->Find(strPath)) return found;
    return nullptr;
}

// ---- making and destroying ----

bool SetParent(Ptr<Node> thiz, Ptr<Node> goParent) {
    if (!thiz || !goParent) return false;
    thiz->SetParent(goParent);
    ResetTransform(thiz);
    return true;
}

Ref<Node> CreateChild(Ptr<Node> thiz, const std::string& strName) {
    Ref<Node> child = Node::Create(strName.empty() ? NumberedName("Create_{0:0000}") : strName);
    SetParent(child, thiz);
    return child;
}

Ref<Node> CreateChildPrimitive(Ptr<Node> thiz, PrimitiveShape type, const std::string& strName) {
    Ref<Node> child = CreateChild(thiz, strName);
    child->Add<MeshRenderer>()->SetShape(type);
    return child;
}

std::string CarrierName() { return NumberedName("Carrier{0:0000}"); }

Ref<Node> Clone(Ptr<Node> thiz, const std::optional<std::string>& nameOfClone) {
    if (!thiz) return nullptr;
    const std::string name = nameOfClone ? *nameOfClone : NumberedName("Clone_{0:0000}");
    Ref<Node> clone = thiz->Clone(nullptr, &name);
    clone->SetPosition({});
    clone->SetRotation({});
    clone->SetActive(true);
    return clone;
}

void DestroyChildrenGO(Ptr<Node> thiz) {
    ChildrenForeach(thiz, [](const Ref<Node>& child) { Destroy(child); }, /*recursively=*/false);
}

void DestroyChildrenByName(Ptr<Node> thiz, const std::string& name) {
    ChildrenForeach(
        thiz,
        [&](const Ref<Node>& child) {
            if (child->Name() == name) Destroy(child);
        },
        /*recursively=*/false);
}

// ---- settings ----

void SetLayer(Ptr<Node> thiz, int32_t layer) {
    if (thiz) thiz->SetLayerDeep(layer);
}
void SetLayer(Ptr<Node> thiz, const std::string& layerName) { SetLayer(thiz, Layers::Index(layerName)); }

void SetInteractable(Ptr<Node> UIGO, bool interactable) {
    Ptr<Selectable> control = UIGO ? UIGO->Get<Selectable>() : nullptr;
    if (control) control->SetInteractable(interactable);
}

void SetChildrenActive(Ptr<Node> parent, const std::string& path, bool active) {
    Ptr<Node> child = parent ? parent->Find(path) : nullptr;
    if (child) child->SetActive(active);
}

void ResetTransform(Ptr<Node> obj) {
    if (obj) TransfromExtension::Reset(obj);
}

void ReverseChildren(Ptr<Node> obj) {
    if (!obj) return;
    for (const Ref<Node>& child : obj->Children()) child->SetSiblingIndex(0);
}

}  // namespace GameObjectExtension
