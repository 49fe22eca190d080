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
    Ref<Node> keptAlive = this;
    siblings->erase(siblings->begin() + SiblingIndex());
    siblings = nullptr;
    TellUpwards(parent);
    parent = nullptr;
}

void Node::Enter(Node* newParent, size_t index) {
    if (newParent && !newParent->IsAlive()) newParent = nullptr;
    parent = newParent;
    siblings = newParent ? &newParent->children : &Stage::Get().levels.back().roots;
    siblings->insert(siblings->begin() + std::min(index, siblings->size()), Ref<Node>(this));
    TellUpwards(parent);
}

void Node::SetParent(Ptr<Node> newParent, bool keepWorldPlace) {
    if (!IsAlive() || dying || (newParent != nullptr && newParent->IsUnder(this))) return;
    Vector3 worldPosition, worldScale;
    Quaternion worldRotation;
    if (keepWorldPlace) {
        worldPosition = Position();
        worldScale = Scale();
        worldRotation = Rotation();
    }
    Ref<Node> keptAlive = this;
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
    if (now == activeInTree) return;
    activeInTree = now;
    Ref<Node> keptAlive = this;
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

// ---- cloning ----

Ref<Node> Node::Clone(Ptr<Node> newParent, const std::string* newName) const {
    Ref<Node> copy = CopyTree();
    copy->CopyFields(*this);
    ForgetTwins();
    copy->name = newName ? *newName : name + "(Clone)";
    copy->Enter(newParent.Raw(), SIZE_MAX);
    copy->RefreshActive();
    if (copy->parent) copy->parent->TellTree();
    return copy;
}

Ref<Node> Node::CopyTree() const {
    Ref<Node> copy = Make<Node>(name);
    twin = copy.Raw();
    copy->tag = tag;
    copy->layer = layer;
    copy->active = active;
    copy->position = position;
    copy->rotation = rotation;
    copy->scale = scale;
    copy->hooks = hooks;
    if (rect) copy->rect = std::make_unique<RectData>(*rect);
    copy->model = growth != Growth::None ? Ref<Node>(const_cast<Node*>(this)) : model;
    copy->components.reserve(components.size());
    for (const Ref<Component>& component : components) {
        Ref<Component> made = component->type->make();
        made->type = component->type;
        made->node = copy.Raw();
        made->enabled = component->enabled;
        copy->components.push_back(std::move(made));
    }
    copy->children.reserve(children.size());
    for (const Ref<Node>& child : children) {
        if (child->dying) continue;
        Ref<Node> childCopy = child->CopyTree();
        childCopy->parent = copy.Raw();
        childCopy->siblings = &copy->children;
        copy->children.push_back(std::move(childCopy));
    }
    return copy;
}

Counted* Node::TwinOf(Counted* object) {
    if (Node* node = dynamic_cast<Node*>(object)) return node->twin ? node->twin : object;
    Component* component = dynamic_cast<Component*>(object);
    if (!component || !component->node || !component->node->twin) return object;
    Node* node = component->node;
    for (size_t i = 0; i < node->components.size(); ++i)
        if (node->components[i] == component) return node->twin->components[i].Raw();
    return object;
}

void Node::ForgetTwins() const {
    twin = nullptr;
    for (const Ref<Node>& child : children) child.Raw()->ForgetTwins();
}

namespace {

// A reference becomes what `twinOf` gives for it.
void CopyField(const FieldType& type, void* to, const void* from, Counted* (*twinOf)(Counted*)) {
    switch (type.kind) {
        case FieldType::Kind::Listeners: return;
        case FieldType::Kind::Reference: type.setReference(to, twinOf(type.getReference(from))); return;
        case FieldType::Kind::Record: {
            FieldList source, target;
            type.list(const_cast<void*>(from), source);
            type.list(to, target);
            for (size_t i = 0; i < source.fields.size(); ++i)
                CopyField(*source.fields[i].type, target.fields[i].member, source.fields[i].member, twinOf);
            return;
        }
        case FieldType::Kind::List:
            if (type.element->kind == FieldType::Kind::Reference || type.element->kind == FieldType::Kind::Record) {
                size_t count = type.count(from);
                type.resize(to, count);
                for (size_t i = 0; i < count; ++i)
                    CopyField(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i), twinOf);
                return;
            }
            [[fallthrough]];
        default: type.copy(to, from);
    }
}

}  // namespace

void Node::CopyFields(const Node& original) {
    static FieldList source, target;  // their memory is used again; nothing below them clones
    for (size_t i = 0; i < components.size(); ++i) {
        source.fields.clear();
        target.fields.clear();
        original.components[i]->ListFields(source);
        components[i]->ListFields(target);
        for (size_t f = 0; f < source.fields.size(); ++f)
            CopyField(*source.fields[f].type, target.fields[f].member, source.fields[f].member, TwinOf);
    }
    auto copy = children.begin();
    for (const Ref<Node>& child : original.children) {
        if (child->dying) continue;
        (*copy)->CopyFields(*child.Raw());
        ++copy;
    }
}

// ---- place ----

void Node::MarkMoved() {
    if (isToWorldStale) return;  // then all below are, too
    isToWorldStale = true;
    if (hooks & ComponentType::Moved)
        for (size_t i = 0; i < components.size(); ++i) {
            Component* component = components[i].Raw();
            if (component->type->hooks & ComponentType::Moved) Guard("a move", [&] { component->OnMoved(); });
        }
    for (const Ref<Node>& child : children) child->MarkMoved();
}

Vector3 Node::LocalPosition() const {
    if (!rect) return position;
    Vector2 corner = rect->position + ParentAnchor();
    return {corner.x, corner.y, position.z};
}

void Node::SetLocalPosition(const Vector3& place) {
    if (rect) rect->position = place.XY() - ParentAnchor();
    position = place;  // of which a rectangle uses only z
    MarkMoved();
}

void Node::SetLocalRotation(const Quaternion& turn) {
    rotation = turn;
    MarkMoved();
}

void Node::SetLocalScale(const Vector3& newScale) {
    scale = newScale;
    MarkMoved();
}

const Matrix& Node::ToWorld() const {
    if (isToWorldStale) {
        toWorld = Matrix::Placed(LocalPosition(), rotation, scale);
        if (parent) toWorld = parent->ToWorld() * toWorld;
        isToWorldStale = false;
    }
    return toWorld;
}

Vector3 Node::Position() const { return ToWorld().Column(3); }
void Node::SetPosition(const Vector3& place) { SetLocalPosition(parent ? parent->LocalPoint(place) : place); }
Quaternion Node::Rotation() const { return parent ? parent->Rotation() * rotation : rotation; }
void Node::SetRotation(const Quaternion& turn) {
    SetLocalRotation(parent ? parent->Rotation().Inverse() * turn : turn);
}
Vector3 Node::Scale() const { return parent ? parent->Scale() * scale : scale; }

void Node::SetWorldScale(const Vector3& worldScale) {
    const Vector3 above = parent ? parent->Scale() : Vector3::One;
    auto quotient = [](float dividend, float divisor) { return divisor == 0 ? 0 : dividend / divisor; };
    SetLocalScale({quotient(worldScale.x, above.x), quotient(worldScale.y, above.y), quotient(worldScale.z, above.z)});
}

void Node::SetForward(const Vector3& direction) {
    if (direction == Vector3::Zero) return;
    SetRotation(Quaternion::LookRotation(direction));
}

void Node::LookAt(const Vector3& point) { SetForward(point - Position()); }

void Node::TurnAbout(const Vector3& ownAxis, float degrees) {
    SetLocalRotation(rotation * Quaternion::AngleAxis(degrees, ownAxis));
}

// ---- rectangle ----

void Node::MakeRect() {
    if (rect) return;
    rect = std::make_unique<RectData>();
    rect->position = position.XY() - ParentAnchor();
    MarkMoved();
}

Vector2 Node::ParentAnchor() const {
    if (!parent || !parent->rect) return {};
    Vector2 anchor = rect->anchorMin + (rect->anchorMax - rect->anchorMin) * rect->pivot;
    return (anchor - parent->rect->pivot) * parent->Size();
}

Vector2 Node::Size() const {
    if (!rect) return {};
    if (!parent || !parent->rect || rect->anchorMin == rect->anchorMax) return rect->sizeDelta;
    return (rect->anchorMax - rect->anchorMin) * parent->Size() + rect->sizeDelta;
}

void Node::SetSize(Vector2 size) {
    if (!rect) return;
    SetSizeDelta(rect->sizeDelta + (size - Size()));
}

Rect Node::LocalRect() const {
    Vector2 size = Size(), pivot = Pivot();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vector2 Node::AnchorMin() const { return rect ? rect->anchorMin : Vector2(); }
Vector2 Node::AnchorMax() const { return rect ? rect->anchorMax : Vector2(); }
Vector2 Node::Pivot() const { return rect ? rect->pivot : Vector2(); }
Vector2 Node::AnchoredPosition() const { return rect ? rect->position : position.XY(); }
Vector2 Node::SizeDelta() const { return rect ? rect->sizeDelta : Vector2(); }
Vector2 Node::OffsetMin() const { return AnchoredPosition() - SizeDelta() * Pivot(); }
Vector2 Node::OffsetMax() const { return AnchoredPosition() + SizeDelta() * (Vector2{1, 1} - Pivot()); }

void Node::SetAnchors(Vector2 min, Vector2 max) {
    MakeRect();
    rect->anchorMin = min;
    rect->anchorMax = max;
    MarkMoved();
    TellRect();
}

void Node::SetPivot(Vector2 pivot) {
    MakeRect();
    if (rect->pivot == pivot) return;
    rect->pivot = pivot;
    rect->told = {-1, -1};  // the same size, counted from elsewhere
    MarkMoved();
    TellRect();
}

void Node::SetAnchoredPosition(Vector2 place) {
    if (!rect) return SetLocalPosition({place.x, place.y, position.z});
    rect->position = place;
    MarkMoved();
}

void Node::SetSizeDelta(Vector2 delta) {
    MakeRect();
    if (rect->sizeDelta == delta) return;
    rect->sizeDelta = delta;
    MarkMoved();
    TellRect();
}

void Node::SetOffsets(Vector2 min, Vector2 max) {
    MakeRect();
    rect->position = min + (max - min) * rect->pivot;
    SetSizeDelta(max - min);
    MarkMoved();  // also if the size is the same
}

void Node::FillParent() {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({}, {});
}

void Node::TellRect() {
    if (!rect) return;
    Vector2 size = Size();
    if (size == rect->told) return;
    rect->told = size;
    for (size_t i = 0; i < components.size(); ++i) {
        Ref<Component> component = components[i];
        if (component->type->hooks & ComponentType::RectChanged)
            Guard("a change of size", [&] { component->OnRectChanged(); });
    }
    for (size_t i = 0; i < children.size(); ++i) Ref<Node>(children[i])->TellRect();
}

void Node::ListFields(Fields& fields) {
    fields("position", position)("rotation", rotation)("scale", scale);
    if (rect)
        fields("anchorMin", rect->anchorMin)("anchorMax", rect->anchorMax)("pivot", rect->pivot)(
            "anchoredPosition", rect->position)("size", rect->sizeDelta);
}

// ---- the end ----

void Node::EndComponents() {
    for (const Ref<Component>& component : std::vector(components)) {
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
        component->grave = Ref<Node>(this);
    }
    components.clear();
    for (const Ref<Node>& child : std::exchange(children, {})) {
        child->parent = nullptr;
        child->siblings = nullptr;
        child->TakeApart();
    }
}

void Destroy(Ptr<Node> node) {
    if (!node || node->dying) return;
    Ref<Node> keptAlive = node;
    Ref<Node> parent = node->parent;
    node->dying = true;
    if (!node->siblings) {  // the tree of a template: no hook of it ever ran
        node->EndComponents();
        node->TakeApart();
        return;
    }
    node->RefreshActive();
    node->EndComponents();
    node->Leave();
    Stage::Get().deadNodes.push_back(keptAlive);
    if (parent) parent->TellTree();
}

void Destroy(Ptr<Component> component) {
    if (!component) return;
    Ref<Component> keptAlive = component;
    Node* node = component->node;
    if (node && node->dying) return;
    component->enabled = false;
    component->Refresh();
    component->StopAllRoutines();
    if (component->woken) Guard("a component's end", [&] { component->OnDestroy(); });
    component->GetCounter()->SetDestroyed();
    component->node = nullptr;
    if (node) std::erase(node->components, keptAlive);
    Stage::Get().deadComponents.push_back(keptAlive);
}
