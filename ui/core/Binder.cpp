// How a view finds its parts in its template.

#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "ui/core/UIButton.h"
#include "ui/core/UIObject.h"
#include "ui/style/StyledButton.h"

namespace {

bool OnlyKeepsAPlace(Node& node) {
    return node.ChildCount() == 0 && !MayGrow(&node) &&
           node.Components().size() == (node.Get<LayoutElement>() != nullptr ? 1u : 0u);
}

bool HasPart(const Node& node, const BoundPart& part) { return !part.type || part.isOn(node); }

Ptr<Node> NodeAt(Ptr<Node> root, std::string_view path) { return path.empty() ? root : root->Find(path); }

bool IsButton(Ptr<Node> node) {
    return node != nullptr && (node->Get<Button>() != nullptr || node->Get<IUIButton>() != nullptr);
}

// The node to be pressed. In a template that isn't drawn yet, a missing button grows; an image or a text keeps its
// look.
Ptr<Node> BindButton(Ptr<Node> root, std::string_view path) {
    const Ptr<Node> node = NodeAt(root, path);
    if (IsButton(node)) return node;
    if (node != nullptr && node->Get<Graphic>() != nullptr)
        Bind<Button>(root, path);
    else
        Bind<StyledButton>(root, path);
    return NodeAt(root, path);
}

}  // namespace

Ptr<Node> Binder::Find(std::string_view path, const BoundPart& part) {
    Ptr<Node> node = BindNode(mRoot, path, part);
    if (node != nullptr && HasPart(*node, part)) return node;
    LogMissing(path, part.type ? TypeName(*part.type->info) : "node");
    return nullptr;
}

RefList<Node> Binder::FindAll(std::string_view path, size_t count, const BoundPart& part) {
    RefList<Node> nodes;
    if (path.find("{0}") != path.npos) {
        for (size_t i = 1; i <= count; ++i) nodes.push_back(Find(Format(path, i), part));
        return nodes;
    }
    for (const Ref<Node>& node : BindNodes(mRoot, path, count, part)) {
        BindNode(node, "", part);  // adds the component where the template leaves it open
        if (HasPart(*node, part)) nodes.push_back(node);
    }
    if (nodes.size() < count) LogMissing(path, Format("{0} of {1}", nodes.size() + 1, count));
    return nodes;
}

void Binder::LogMissing(std::string_view path, const std::string& kind) const {
    if (!mOptional)
        Log::Error("{0} misses \"{1}\" ({2}) in its template {3}", mOwner.Name(), path, kind, mRoot->Name());
}

// An item with a template of its own creates it if the node is an empty placeholder. Otherwise it uses the node itself.
void Binder::AddItem(Ref<UIObject> item, Ptr<Node> node) {
    const bool makesItsOwn = node != mRoot && OnlyKeepsAPlace(*node) && !item->AssetPath().empty();
    if (makesItsOwn)
        item->SetParent(node);
    else
        item->SetRoot(node);
    if (!item->Initialize()) return;
    if (makesItsOwn) {
        item->ResetTransform();
        item->SetActive(node->IsActive());  // from now on the item controls its visibility
        node->SetActive(true);
    }
    Ptr<UIItem> subitem = Cast<UIItem>(item);
    if (auto* container = dynamic_cast<UIContainer*>(&mOwner); container && subitem != nullptr)
        container->AddSubitem(subitem, item->Root()->Parent());
}

UIContainer& Binder::Container() const {
    auto* container = dynamic_cast<UIContainer*>(&mOwner);
    if (!container) throw std::logic_error(mOwner.Name() + " binds a click but is no container");
    return *container;
}

void Binder::NoteClicks(const RefList<Node>& nodes, const Callback<int>& click) {
    for (int i = 0; i < std::ssize(nodes); ++i)
        if (nodes[i] != nullptr) Container().mClicks.push_back({nodes[i], [click, i] { click(i); }, nullptr});
}

void Binder::NoteClick(std::string_view path, Callback<> click, Ref<UIButton>* button) {
    const Ptr<Node> node = BindButton(mRoot, path);
    if (node == nullptr) return LogMissing(path, "button");
    Container().mClicks.push_back({node, std::move(click), button});
}
