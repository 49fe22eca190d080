#pragma once
// Passes pointer events to components. The front graphic under the pointer is hit; each kind of event goes to the
// nearest node, from there upwards, that has an enabled component for it.
//
// If a press becomes a drag that another node handles, the press ends: the pressed node gets its release, with Dragging
// set, and no click. So scrolling a list never taps.

#include "engine/object/Node.h"

class Graphic;

struct PointerEvent {
    int32_t Finger = 0;
    Vector2 Position, Movement, PressPosition;
    bool Dragging = false;
    Ref<Node> Hit;      // the front one under the pointer
    Ref<Node> Pressed;  // who got the press
    Ref<Node> Dragged;  // who handles the drag
};

// Contracts of components. The event may be none: code clicks that way too.
struct TakesPress {
    virtual ~TakesPress() = default;
    virtual void OnPointerDown(PointerEvent* event) {}
    virtual void OnPointerUp(PointerEvent* event) {}
};
struct TakesClick {
    virtual ~TakesClick() = default;
    virtual void OnPointerClick(PointerEvent* event) = 0;
};
struct TakesHover {
    virtual ~TakesHover() = default;
    virtual void OnPointerEnter(PointerEvent* event) {}
    virtual void OnPointerExit(PointerEvent* event) {}
};
struct TakesDrag {
    virtual ~TakesDrag() = default;
    virtual void OnDragPossible(PointerEvent* event) {}  // at the press
    virtual void OnDragBegin(PointerEvent* event) {}
    virtual void OnDrag(PointerEvent* event) = 0;
    virtual void OnDragEnd(PointerEvent* event) {}
};
struct TakesDrop {
    virtual ~TakesDrop() = default;
    virtual void OnDrop(PointerEvent* event) = 0;
};
struct TakesScroll {
    virtual ~TakesScroll() = default;
    virtual void OnPointerScroll(PointerEvent* event) = 0;  // Movement is the wheel's
};
struct TakesSelection {
    virtual ~TakesSelection() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnSubmit() {}
    virtual void OnUpdateSelected() {}  // each frame while selected
};

// There is one in the program; while it is off, no event comes.
class EventSystem : public Component {
public:
    static Ptr<EventSystem> Current();  // none while it is off
    static void Run();                  // the engine's frame

    bool IsPointerOverUi() const;  // any finger, or the mouse
    bool IsPointerOverUi(int32_t finger) const;
    Ptr<Node> Selected() const { return selected ? Ptr<Node>(selected) : nullptr; }
    void Select(Ptr<Node> node);
    // In pixels, how far a finger may move in a click: about 2.4 millimetres, and less on screens of more than 320 dots
    // per inch. The threshold of a drag is the same in whole pixels.
    static float ClickSlack();
    static float DragThreshold();

    // The nearest node upwards, itself included, that takes a kind of event; none if there is none.
    template <class Contract>
    static Ptr<Node> FindTaker(Ptr<Node> from) {
        for (Ptr<Node> node = from; node; node = node->Parent())
            if (Takes<Contract>(node)) return node;
        return nullptr;
    }
    template <class Contract>
    static bool Takes(Ptr<Node> node) {
        for (const Ref<Component>& component : node->Components())
            if (component->IsOn() && dynamic_cast<Contract*>(component.Raw())) return true;
        return false;
    }
    // Runs one kind on exactly one node; tells whether it took it. All its components of the contract are called.
    template <class Contract, class Call>
    static bool Send(Ptr<Node> node, Call&& call) {
        if (!node) return false;
        bool taken = false;
        for (const Ref<Component>& component : std::vector(node->Components()))
            if (auto* contract = component->IsOn() ? dynamic_cast<Contract*>(component.Raw()) : nullptr) {
                taken = true;
                Guard("a pointer event", [&] { call(*contract); });
            }
        return taken;
    }

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pointer {
        PointerEvent event;
        Ref<Node> clickTarget;  // none once another node handles the drag
        Ref<Node> hovered;
        bool overUi = false;
    };

    void Handle(const struct Touch& touch);
    std::unique_ptr<Pointer> TakePointer(int32_t finger);  // none if it isn't down
    void Begin(Pointer& pointer);
    void Move(Pointer& pointer);
    void BeginDrag(Pointer& pointer);
    void End(Pointer& pointer, bool canceled);
    void Hover(Pointer& pointer, Ptr<Node> hit);
    void RunMouse();
    void RunSelected();

    std::vector<std::pair<int32_t, std::unique_ptr<Pointer>>> pointers;  // by finger
    Pointer mouse;                                                       // while no button is down
    Ref<Node> selected;
};
