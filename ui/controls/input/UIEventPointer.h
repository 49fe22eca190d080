#pragma once
// Listeners for pointers on any object of a view, which is made touchable when it isn't.
//
//   UGUIEvents::GetPointer(root->Find("mPicture"))->onClick = Callback<>(this, &HeroView::OnPicture);

#include "foundation/utils/ui/PointerEvents.h"

namespace UGUIEvents {

void CheckEventRaycastGraphic(Ptr<Node> node);  // makes it touchable if it isn't
Ptr<UGUIEventPointer> GetPointer(Ptr<Node> node);
// checkScrollRect: drags still scroll the scroll view around the node.
Ptr<UGUIEventDrag> GetDrag(Ptr<Node> node, bool checkScrollRect = false);
Ptr<UGUIEventLongPress> GetLongPress(Ptr<Node> node, float pressThreshold = 0);  // seconds; 0 keeps the current ones

}  // namespace UGUIEvents

// Lies over other objects, and can pass its events on to them. No view has one: they use the listeners above.
class UIEventPointer : public Component,
                       public TakesPress,
                       public TakesClick,
                       public TakesHover,
                       public TakesDrag,
                       public TakesScroll {
public:
    bool CanPassEvent = false;
    float longPressTimeMargin = 1;  // seconds
    Callback<PointerEvent*> onClick, onDown, onUp, onEnter, onExit;
    Callback<> onDisable;
    // true: ignores a click that comes longPressTimeMargin or more after the last click or exit.
    bool HasLongPress = false;

    void OnPointerDown(PointerEvent* event) override;
    void OnPointerUp(PointerEvent* event) override;
    void OnPointerClick(PointerEvent* event) override;
    void OnPointerEnter(PointerEvent* event) override;
    void OnPointerExit(PointerEvent* event) override;
    void OnDragPossible(PointerEvent* event) override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override;
    void OnPointerScroll(PointerEvent* event) override;
    void OnDisable() override { onDisable(); }

private:
    // Passes the event to the first object behind this one that takes such events, and returns that object.
    template <class Contract, class Call>
    Ref<Node> PassEvent(PointerEvent* event, Call&& call);

    Ref<Node> mPressed, mDragged;  // beneath: who got the beginning gets the end
    double mLastClickOrExit = 0;
};
