#pragma once
// What gives a node its behaviour. A component has a constructor without arguments, lists its stored fields, and
// overrides the hooks it needs (all public, so that the engine sees which ones there are: it never calls the others).

#include <memory>

#include "engine/object/Fields.h"
#include "engine/time/Routine.h"

class Node;
class Component;
struct ComponentRoutines;

// What the engine knows of a component's class.
struct ComponentType {
    enum Hook : uint8_t {
        Update = 1,
        LateUpdate = 2,
        FixedUpdate = 4,
        RectChanged = 8,
        TreeChanged = 16,
        BelowChanged = 32,
        Moved = 64
    };

    const std::type_info* info;
    Ref<Component> (*make)();
    uint8_t hooks;   // bits of Hook
    uint8_t uiPart;  // what it is to its canvas (engine/ui/UiPart.h), 0 for anything else
};

class Component : public Counted {
public:
    // ---- hooks ----
    virtual void OnWake() {}    // once, at the first moment when the node is active in its tree
    virtual void OnEnable() {}  // each time the component begins to take part
    virtual void OnStart() {}   // once, before its first frame call of any kind
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnFixedUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}       // only if OnWake had run; the node, its parent and its children are still there
    virtual void OnRectChanged() {}   // the node's rectangle has another size or pivot
    virtual void OnTreeChanged() {}   // another parent, here or above, or other children
    virtual void OnBelowChanged() {}  // nodes below, at any depth, came, went or changed places
    virtual void OnMoved() {}         // another place in the world; told once until the node's place is read again
    virtual void OnGrown() {}         // in a template that nobody has drawn (engine/assets/Bind.h)
    virtual void OnAnimated() {}      // a clip has written some of its stored fields
    virtual void ListFields(Fields& fields) {}

    // None if only the component has been destroyed; a dead node, which answers neutrally, if both have.
    Ptr<Node> GetNode() const { return node; }
    const std::string& Name() const;  // of its node
    void SetActive(bool activate);    // the whole node
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enable);  // only this component
    // Enabled on a node that is active in its tree.
    bool IsOn() const { return on; }
    int32_t InstanceId() const { return instanceId; }
    const ComponentType& Type() const { return *type; }  // of one that was added to a node
    uint8_t GetUiPart() const { return type ? type->uiPart : 0; }

    // The first component of a class on the same node.
    template <class T>
    Ptr<T> Get() const;

    // Runs a routine of this component: it ends when the node is deactivated or destroyed. An inactive node starts
    // none. Under a key there is one at a time: a new one stops the old.
    void StartRoutine(Routine routine, const std::string& key = "");
    void StopRoutine(const std::string& key);
    void StopAllRoutines();

    ~Component() override;

protected:
    Component();

private:
    friend class Node;
    friend class Stage;
    friend void Destroy(Ptr<Component> component);

    void Refresh();        // brings woken and on in line with the node and the enabled flag
    void JoinFrames();     // it is on: its frame calls begin
    void LeaveFrames();    // it is off
    void CutReferences();  // at the end of the frame in which it was destroyed

    Node* node = nullptr;
    Ref<Node> grave;  // keeps a dead node for whoever still holds its component
    const ComponentType* type = nullptr;
    std::unique_ptr<ComponentRoutines> routines;
    uint64_t enableOrder = 0;  // of the first enabling
    int32_t instanceId;
    bool enabled = true, woken = false, on = false, started = false, startAsked = false;
};

// The hooks that T or a base of it overrides: such a one has a type of its own. An overloaded name counts as
// overridden.
template <class T>
uint8_t HooksOf() {
    uint8_t hooks = 0;
    auto addUnless = [&](bool isInherited, ComponentType::Hook hook) {
        if (!isInherited) hooks |= hook;
    };
    using Base = void (Component::*)();
    addUnless(requires { requires std::is_same_v<decltype(&T::OnUpdate), Base>; }, ComponentType::Update);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnLateUpdate), Base>; }, ComponentType::LateUpdate);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnFixedUpdate), Base>; }, ComponentType::FixedUpdate);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnRectChanged), Base>; }, ComponentType::RectChanged);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnTreeChanged), Base>; }, ComponentType::TreeChanged);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnBelowChanged), Base>; }, ComponentType::BelowChanged);
    addUnless(requires { requires std::is_same_v<decltype(&T::OnMoved), Base>; }, ComponentType::Moved);
    return hooks;
}

template <class T>
constexpr uint8_t UiPartOf() {
    if constexpr (requires { T::PartKind; })
        return static_cast<uint8_t>(T::PartKind);
    else
        return 0;
}

template <class T>
const ComponentType& ComponentTypeOf() {
    static const ComponentType type{&typeid(T), []() -> Ref<Component> { return Make<T>(); }, HooksOf<T>(),
                                    UiPartOf<T>()};
    return type;
}

// Components by class name, for templates. Each list of them stands in one readable table: {"Image", "Button", ...}.
struct NamedComponent {
    const char* name;
    const ComponentType* type;
};
#define COMPONENT(Class) \
    NamedComponent { #Class, &ComponentTypeOf<Class>() }
namespace ComponentTypes {
void Add(std::vector<NamedComponent> table);
const ComponentType* Find(std::string_view name);
const char* NameOf(const ComponentType& type);  // none for a class that no table lists
}  // namespace ComponentTypes

int32_t NextInstanceId();
