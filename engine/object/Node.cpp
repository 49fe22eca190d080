/*
 * Keeps nodes in a tree and tells their components what happens to it. A node stands in one list
 * at a time, its parent's children or the roots of a level, and Leave and Enter move it between
 * them. RefreshActive works out from the parent whether a node is active and passes a change down.
 * Hooks may change the tree during a walk, so the walks that run them copy the lists or hold what
 * they visit. Destroy marks a node, ends its components and, if it stands in a list, takes it out
 * and hands it to the stage.
 */
#include "engine/object/Node.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/object/StageState.h"

// ---- making ----

Node::Node(std::string name) : name(std::move(name)), instanceId(NextInstanceId()) {}
Node::~Node() = default;

Ref<Node> Node::Create(std::string name, Ptr<Node> parent) {
    Ref<Node> node = Make<Node>(std::move(name));
    node->Enter(parent.Raw(), SIZE_MAX);
    node->RefreshActive();  // layouts above hear of it from its first graphic
    return node;
}

Ref<Node> Node::CreateRect(std::string name, Ptr<Node> parent, Vector2 size) {
    Ref<Node> node = Create(std::move(name), parent);
    node->MakeRect();
    node->SetSize(size);
    return node;
}

// ---- tree ----

void Node::Leave() {
    if (!siblings) return;
    // The list may hold the last Ref to this node; erasing it would free the node in the middle of
    // the method.
    Ref<Node> held = this;
    siblings->erase(siblings->begin() + SiblingIndex());
    siblings = nullptr;
    // Told while parent is still set but the list no longer has the node, so the hooks above find
    // the children as they now are.
    TellUpwards(parent);
    parent = nullptr;
}

// Doesn't take the node out of an old list: it must be new or have gone through Leave. A dead
// parent counts as none, and an index past the end, such as SIZE_MAX, appends.
void Node::Enter(Node* newParent, size_t index) {
    if (newParent && !newParent->IsAlive()) newParent = nullptr;
    parent = newParent;
    siblings = newParent ? &newParent->children : &Stage::Get().levels.back().roots;
    siblings->insert(siblings->begin() + std::min(index, siblings->size()), Ref<Node>(this));
    TellUpwards(parent);
}

void Node::SetParent(Ptr<Node> newParent, bool keepWorldPlace) {
    // A parent inside this node's own tree would close a circle, and walks up through the parents
    // would never end.
    if (!IsAlive() || dying || (newParent != nullptr && newParent->IsUnder(this))) return;
    Vector3 worldPosition, worldScale;
    Quaternion worldRotation;
    // Read before Leave, as the world place depends on the parents above; it is written back after
    // Enter, relative to the new parent.
    if (keepWorldPlace) {
        worldPosition = Position();
        worldScale = Scale();
        worldRotation = Rotation();
    }
    Ref<Node> held = this;
    Ref<Node> oldParent = parent;
    Leave();
    Enter(newParent.Raw(), SIZE_MAX);
    if (keepWorldPlace) {
        SetPosition(worldPosition);
        SetRotation(worldRotation);
        SetWorldScale(worldScale);
    }
    MarkMoved();
    TellRect();
    RefreshActive();
    if (oldParent && oldParent != parent) oldParent->TellTree();
    TellTreeBelow();
    if (parent) parent->TellTree();
}

size_t Node::ChildCount() const {
    return std::count_if(children.begin(), children.end(), [](const Ref<Node>& child) { return !child->dying; });
}

// The index counts living children: of A, dying B and C, Child(1) is C. A dying child is still in
// the list while its last hooks run.
Ptr<Node> Node::Child(size_t index) const {
    for (const Ref<Node>& child : children) {
        if (child->dying) continue;
        if (index == 0) return child;
        --index;
    }
    return nullptr;
}

std::vector<Ref<Node>> Node::Children() const {
    std::vector<Ref<Node>> copy;
    copy.reserve(children.size());
    for (const Ref<Node>& child : children)
        if (!child->dying) copy.push_back(child);
    return copy;
}

Ptr<Node> Node::Root() {
    Node* root = this;
    while (root->parent) root = root->parent;
    return root;
}

size_t Node::SiblingIndex() const {
    if (!siblings) return 0;
    return std::find(siblings->begin(), siblings->end(), this) - siblings->begin();
}

void Node::SetSiblingIndex(size_t index) {
    if (!siblings) return;
    auto from = siblings->begin() + SiblingIndex();
    auto to = siblings->begin() + std::min(index, siblings->size() - 1);
    // The index is the place after the move. In A B C D, moving A to 2 gives B C A D, and moving D
    // to 1 gives A D B C; the others keep their order.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    TellUpwards(parent);
    if (parent) parent->TellTree();
}

bool Node::IsUnder(Ptr<Node> ancestor) const {
    for (const Node* each = this; each; each = each->parent)
        if (each == ancestor.Raw()) return true;
    return false;
}

// ---- searches ----

Ptr<Node> Node::Find(std::string_view path) const {
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (const Ref<Node>& child : children) {
        if (child->dying || child->name != first) continue;
        if (slash == std::string_view::npos) return child;
        // Goes on after a miss below: with two children named Top, "Top/Label" is also found in
        // the second.
        if (Ptr<Node> found = child->Find(path.substr(slash + 1)); found != nullptr) return found;
    }
    return nullptr;
}

std::vector<Ref<Node>> Node::FindAll(std::string_view path) const {
    size_t slash = path.rfind('/');
    const Node* from = this;
    if (slash != std::string_view::npos) {
        from = Find(path.substr(0, slash)).Raw();
        path = path.substr(slash + 1);
    }
    std::vector<Ref<Node>> found;
    if (from)
        for (const Ref<Node>& child : from->children)
            if (!child->dying && child->name == path) found.push_back(child);
    return found;
}

Ptr<Node> Node::FindDeep(std::string_view childName) {
    if (name == childName) return this;
    for (const Ref<Node>& child : children)
        if (!child->dying)
            if (Ptr<Node> found = child->FindDeep(childName); found != nullptr) return found;
    return nullptr;
}

// For Label in Top in Window, Path(Window) is "Top/Label", which Window's Find takes. If `below`
// isn't above this node, the names go up to the root.
std::string Node::Path(Ptr<Node> below) const {
    std::string path = name;
    for (const Node* each = parent; each && each != below.Raw(); each = each->parent) path = each->name + "/" + path;
    return path;
}

// ---- components ----

Ptr<Component> Node::AddComponent(const ComponentType& type) {
    if (!IsAlive()) throw NoneError("a component is added to a destroyed node");
    Ref<Component> component = type.make();
    component->type = &type;
    component->node = this;
    // Destroying a component leaves its bits in the mask, so the mask tells what may be there; the
    // walks below ask each component's type as well.
    hooks |= type.hooks;
    components.push_back(component);
    component->Refresh();
    return component;
}

void Node::SetActive(bool activate) {
    if (active == activate) return;
    active = activate;
    RefreshActive();
    if (parent) parent->TellTree();  // layouts leave out what is inactive
}

void Node::RefreshActive() {
    // A root that stands in no list is a template's: it never becomes active.
    bool now = active && !dying && (parent ? parent->activeInTree : siblings != nullptr);
    // What is below depends on this node through activeInTree alone, so no change here means none
    // further down. The flag is set before the children are visited, because they read it.
    if (now == activeInTree) return;
    activeInTree = now;
    Ref<Node> held = this;
    for (const Ref<Component>& component : std::vector(components)) {
        component->Refresh();
        if (!now) component->StopAllRoutines();
    }
    for (const Ref<Node>& child : std::vector(children)) child->RefreshActive();
}

void Node::SetLayer(int newLayer) {
    if (newLayer < 0 || newLayer > 31) {
        Log::Error("{0}: there is no layer {1}", name, newLayer);
        return;
    }
    layer = static_cast<int8_t>(newLayer);
}

void Node::SetLayerDeep(int newLayer) {
    SetLayer(newLayer);
    for (const Ref<Node>& child : children) child->SetLayerDeep(newLayer);
}

// ---- what components hear of the tree ----

// The node's children have changed, which concerns only the node itself.
void Node::TellTree() {
    if (!(hooks & ComponentType::TreeChanged)) return;
    for (const Ref<Component>& component : std::vector(components))
        if (component->type->hooks & ComponentType::TreeChanged)
            Guard("a change of the tree", [&] { component->OnTreeChanged(); });
}

// The node's parent has changed, which concerns everything below, too.
void Node::TellTreeBelow() {
    TellTree();
    for (const Ref<Node>& child : std::vector(children)) child->TellTreeBelow();
}

// Walks its components by index, like TellRect and MarkMoved: these run too often to copy the list each time.
void Node::TellUpwards(Node* from) {
    for (Node* each = from; each; each = each->parent) {
        if (!(each->hooks & ComponentType::BelowChanged)) continue;
        for (size_t i = 0; i < each->components.size(); ++i) {
            Ref<Component> component = each->components[i];
            if (component->type->hooks & ComponentType::BelowChanged)
                Guard("a change of the tree below", [&] { component->OnBelowChanged(); });
        }
    }
}

// ---- the end ----

void Node::EndComponents() {
    for (const Ref<Component>& component : std::vector(components)) {
        // A component that never woke gets no OnDestroy. It counts as alive until its own hook has
        // returned; the node itself is marked after everything below it.
        if (component->IsAlive() && component->woken) Guard("a component's end", [&] { component->OnDestroy(); });
        component->GetCounter()->SetDestroyed();
    }
    for (const Ref<Node>& child : std::vector(children)) child->EndComponents();
    GetCounter()->SetDestroyed();
}

// Whoever still holds a component finds this node, empty.
void Node::TakeApart() {
    model = nullptr;
    for (const Ref<Component>& component : components) {
        component->CutReferences();
        // This Ref keeps the node in memory as long as the component is. Clearing the list below
        // drops the Refs the other way, so the two don't keep each other alive.
        component->grave = Ref<Node>(this);
    }
    components.clear();
    // parent and siblings are plain pointers into this node and must be cleared before it may be
    // freed, as someone may still hold a child.
    for (const Ref<Node>& child : std::exchange(children, {})) {
        child->parent = nullptr;
        child->siblings = nullptr;
        child->TakeApart();
    }
}

void Destroy(Ptr<Node> node) {
    if (!node || node->dying) return;
    Ref<Node> held = node;
    Ref<Node> parent = node->parent;
    // Set first: it stops a second call from a hook and makes RefreshActive find the node
    // inactive, which stops the routines of an active tree before OnDestroy runs.
    node->dying = true;
    if (!node->siblings) {  // the tree of a template: no hook of it ever ran
        node->EndComponents();
        node->TakeApart();
        return;
    }
    node->RefreshActive();
    node->EndComponents();
    node->Leave();
    Stage::Get().deadNodes.push_back(held);
    if (parent) parent->TellTree();
}

void Destroy(Ptr<Component> component) {
    if (!component) return;
    Ref<Component> held = component;
    Node* node = component->node;
    if (node && node->dying) return;
    component->enabled = false;
    component->Refresh();
    component->StopAllRoutines();
    if (component->woken) Guard("a component's end", [&] { component->OnDestroy(); });
    component->GetCounter()->SetDestroyed();
    // Cut after OnDestroy, so that the hook can still reach its node.
    component->node = nullptr;
    if (node) std::erase(node->components, held);
    Stage::Get().deadComponents.push_back(held);
}
