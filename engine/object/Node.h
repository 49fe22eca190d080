#pragma once
// The tree that contains everything: scenes, windows, units, services. A node has a name, a place in the world or a
// rectangle on a canvas, children and components. The tree owns it until Destroy.
//
//   Ptr<Node> label = view->Find("Top/mLblTitle");     relative, inactive ones too, first match; none on a miss
//   Ptr<Text> text = label->Get<Text>();

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Component.h"

class Node final : public Counted {
public:
    // At the top of the active level, or under a parent.
    static Ref<Node> Create(std::string name, Ptr<Node> parent = nullptr);
    // The same with a rectangle, anchored at its parent's centre.
    static Ref<Node> CreateRect(std::string name, Ptr<Node> parent = nullptr, Vector2 size = {});
    explicit Node(std::string name);  // use Create
    ~Node() override;

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }
    int32_t InstanceId() const { return instanceId; }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string newTag) { tag = std::move(newTag); }
    int Layer() const { return layer; }
    void SetLayer(int newLayer);      // 0 to 31; others are refused
    void SetLayerDeep(int newLayer);  // with everything below

    // ---- active: the own flag, and the flags of all above together ----
    bool IsActive() const { return active; }
    bool IsActiveInTree() const { return activeInTree; }
    void SetActive(bool activate);

    // ---- tree ----
    Ptr<Node> Parent() const { return parent; }
    Ptr<Node> Root();
    // None moves it to the top of the active level. The local placement stays, or the one in the world.
    void SetParent(Ptr<Node> newParent, bool keepWorldPlace = false);
    size_t ChildCount() const;
    Ptr<Node> Child(size_t index) const;
    std::vector<Ref<Node>> Children() const;  // a copy: a loop may destroy what it walks
    // Without a copy, for walks that leave the tree as it is.
    template <class Visit>
    void VisitChildren(Visit&& visit) const {
        for (const Ref<Node>& child : children)
            if (!child.Raw()->dying) visit(*child.Raw());
    }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void SetAsLastSibling() { SetSiblingIndex(SIZE_MAX); }
    bool IsUnder(Ptr<Node> ancestor) const;  // also true for the ancestor itself

    Ptr<Node> Find(std::string_view path) const;
    std::vector<Ref<Node>> FindAll(std::string_view path) const;  // all children of the last name, in order
    Ptr<Node> FindDeep(std::string_view childName);               // the node itself, then depth first
    std::string Path(Ptr<Node> below = nullptr) const;            // names from below an ancestor down to this one

    // ---- components: first of a class, derived classes and contracts count ----
    template <class T>
    Ptr<T> Add() {
        return static_cast<T*>(AddComponent(ComponentTypeOf<T>()).Raw());
    }
    Ptr<Component> AddComponent(const ComponentType& type);
    template <class T>
    Ptr<T> Get() const;
    template <class T>
    Ptr<T> GetOrAdd() {
        Ptr<T> found = Get<T>();
        return found != nullptr ? found : Add<T>();
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const;
    template <class T>
    Ptr<T> GetBelow(bool inactiveToo = false) const;  // this node first, depth first
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool inactiveToo = false) const;
    template <class T>
    Ptr<T> GetAbove() const;  // this node first, then its parents
    const std::vector<Ref<Component>>& Components() const { return components; }

    // A copy of the tree: local placement, stored fields, references inside it pointing into the copy; without
    // listeners that code added. Named like the original + "(Clone)", unless the caller names it.
    Ref<Node> Clone(Ptr<Node> newParent = nullptr, const std::string* newName = nullptr) const;

    // ---- place ----
    Vector3 LocalPosition() const;
    void SetLocalPosition(const Vector3& position);
    const Quaternion& LocalRotation() const { return rotation; }
    void SetLocalRotation(const Quaternion& turn);
    const Vector3& LocalScale() const { return scale; }
    void SetLocalScale(const Vector3& newScale);
    Vector3 Position() const;
    void SetPosition(const Vector3& position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& turn);
    Vector3 Scale() const;  // product of all scales above
    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    void SetForward(const Vector3& direction);  // any but zero
    void LookAt(const Vector3& point);
    void TurnAbout(const Vector3& ownAxis, float degrees);
    const Matrix& ToWorld() const;  // from local points to the world
    Vector3 WorldPoint(const Vector3& local) const { return ToWorld().Point(local); }
    Vector3 LocalPoint(const Vector3& world) const { return ToWorld().Inverse().Point(world); }

    // ---- rectangle, for nodes on a canvas ----
    bool HasRect() const { return rect != nullptr; }
    void MakeRect();
    Vector2 Size() const;        // always up to date, except for sizes that a layout group gives in its pass
    void SetSize(Vector2 size);  // with the anchors kept
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    Rect LocalRect() const;  // around the pivot
    Vector2 AnchorMin() const;
    Vector2 AnchorMax() const;
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const;
    void SetPivot(Vector2 pivot);
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeDelta() const;  // size beyond the anchors
    void SetSizeDelta(Vector2 delta);
    // Distances of the edges from the anchors.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);
    void FillParent();

    void ListFields(Fields& fields);  // what a template stores of a node itself

private:
    friend class Component;
    friend class Stage;
    friend class TemplateGrowth;
    friend void Destroy(Ptr<Node> node);
    friend void Destroy(Ptr<Component> component);

    struct RectData {
        Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f}, position, sizeDelta;
        Vector2 told;  // the size that components last heard of
    };

    void Leave();
    void Enter(Node* newParent, size_t index);
    void RefreshActive();
    void TellTree();
    void TellTreeBelow();
    static void TellUpwards(Node* from);  // something below has changed
    void MarkMoved();
    void TellRect();
    Vector2 ParentAnchor() const;  // the origin of the anchored position, relative to the parent's pivot
    void SetWorldScale(const Vector3& worldScale);  // where a scale above is 0, the own one becomes 0
    Ref<Node> CopyTree() const;
    void CopyFields(const Node& original);
    static Counted* TwinOf(Counted* object);  // of a node or component in the tree being cloned; else the object itself
    void ForgetTwins() const;                 // the whole tree
    void EndComponents();  // of the whole tree: their last hooks run, and nothing in it is alive after that
    void TakeApart();      // the whole tree, at the end of the frame in which it was destroyed

    std::string name, tag;
    Node* parent = nullptr;
    std::vector<Ref<Node>> children;
    std::vector<Ref<Component>> components;
    std::vector<Ref<Node>>* siblings = nullptr;  // the list it stands in: its parent's, or its level's
    Vector3 position{0, 0, 0}, scale{1, 1, 1};
    Quaternion rotation;
    std::unique_ptr<RectData> rect;
    mutable Matrix toWorld;
    mutable bool isToWorldStale = true;
    mutable Node* twin = nullptr;  // its copy, while a tree is cloned
    // How a node of an open template came to be: drawn, grown to hold others, or grown at a place of its own.
    enum class Growth : uint8_t { None, Drawn, Container, Placed };
    Ref<Node> model;  // the template's node, which grows what this one lacks
    Growth growth = Growth::None;
    int32_t instanceId;
    int8_t layer = 0;
    uint8_t hooks = 0;  // of all its components together
    bool active = true, activeInTree = false, dying = false;
};

// Removes an object from tree, searches, layout and events at once and runs its hooks, each guarded; references to it
// test false. Its memory is freed at the end of the frame, or with the last Ref. A second call does nothing.
void Destroy(Ptr<Node> node);
void Destroy(Ptr<Component> component);

// ---- templates ----

template <class T>
Ptr<T> Component::Get() const {
    return node ? node->Get<T>() : nullptr;
}

template <class T>
Ptr<T> Node::Get() const {
    for (const Ref<Component>& each : components) {
        Component& component = *each.Raw();
        // Mostly it is exactly that class, which is found out faster than by a dynamic_cast.
        if (typeid(component) == typeid(T)) return reinterpret_cast<T*>(dynamic_cast<void*>(&component));
        if (T* found = dynamic_cast<T*>(&component)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<Ref<T>> Node::GetAll() const {
    std::vector<Ref<T>> found;
    for (const Ref<Component>& each : components)
        if (Ptr<T> match = Cast<T>(each); match != nullptr) found.push_back(match);
    return found;
}

template <class T>
Ptr<T> Node::GetBelow(bool inactiveToo) const {
    if (!inactiveToo && !activeInTree) return nullptr;
    if (Ptr<T> found = Get<T>(); found != nullptr) return found;
    for (const Ref<Node>& child : children)
        if (!child->dying)
            if (Ptr<T> found = child->GetBelow<T>(inactiveToo); found != nullptr) return found;
    return nullptr;
}

template <class T>
std::vector<Ref<T>> Node::GetAllBelow(bool inactiveToo) const {
    std::vector<Ref<T>> found;
    if (!inactiveToo && !activeInTree) return found;
    found = GetAll<T>();
    for (const Ref<Node>& child : children)
        if (!child->dying)
            for (Ref<T>& each : child->GetAllBelow<T>(inactiveToo)) found.push_back(std::move(each));
    return found;
}

template <class T>
Ptr<T> Node::GetAbove() const {
    for (const Node* each = this; each; each = each->parent)
        if (Ptr<T> found = each->Get<T>(); found != nullptr) return found;
    return nullptr;
}
