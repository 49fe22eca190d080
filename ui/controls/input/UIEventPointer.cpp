/*
 * Gives nodes a component that calls listeners for pointer events, and makes them touchable first.
 * UIEventPointer calls its own listener; then PassEvent searches what lies behind it at that
 * position and hands the event to the first taker. For presses and drags it keeps that taker, so
 * that the later events of the gesture go to the same object without another search.
 */
#include "ui/controls/input/UIEventPointer.h"

#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Collider.h"

// ---- listeners ----

void UGUIEvents::CheckEventRaycastGraphic(Ptr<Node> node) {
    if (node->Get<Graphic>() == nullptr && node->Get<Collider>() == nullptr) node->Add<NoDrawcallRect>();
}

// Calls for the same node share one component, so a listener set later replaces the one in the
// same field.
Ptr<UGUIEventPointer> UGUIEvents::GetPointer(Ptr<Node> node) {
    CheckEventRaycastGraphic(node);
    return node->GetOrAdd<UGUIEventPointer>();
}

Ptr<UGUIEventDrag> UGUIEvents::GetDrag(Ptr<Node> node, bool checkScrollRect) {
    CheckEventRaycastGraphic(node);
    Ptr<UGUIEventDrag> drag = node->GetOrAdd<UGUIEventDrag>();
    if (checkScrollRect) drag->CheckScrollRect();
    return drag;
}

Ptr<UGUIEventLongPress> UGUIEvents::GetLongPress(Ptr<Node> node, float pressThreshold) {
    CheckEventRaycastGraphic(node);
    Ptr<UGUIEventLongPress> press = node->GetOrAdd<UGUIEventLongPress>();
    if (pressThreshold > 0) press->pressThreshold = pressThreshold;
    return press;
}

// ---- passing on ----

template <class Contract, class Call>
Ref<Node> UIEventPointer::PassEvent(PointerEvent* event, Call&& call) {
    if (!CanPassEvent || !event) return nullptr;
    const std::vector<Ref<Graphic>> hits = Canvas::GraphicsAt(event->Position);
    // Everything up to the last hit under this node is left out, also what lies in front of it.
    // With the hits popup, own icon, own frame, button, picture, firstBehind becomes 3, and the
    // button is asked before the picture. Without a hit of its own it stays 0.
    size_t firstBehind = 0;
    for (size_t i = 0; i < hits.size(); ++i)
        if (hits[i]->GetNode()->IsUnder(GetNode())) firstBehind = i + 1;
    for (size_t i = firstBehind; i < hits.size(); ++i) {
        Ref<Node> node = hits[i]->GetNode();
        if (EventSystem::Send<Contract>(node, call)) return node;
    }
    return nullptr;
}

void UIEventPointer::OnPointerDown(PointerEvent* event) {
    onDown(event);
    mPressed = PassEvent<TakesPress>(event, [&](TakesPress& taker) { taker.OnPointerDown(event); });
}

void UIEventPointer::OnPointerUp(PointerEvent* event) {
    onUp(event);
    // The end goes to the taker of the press, even if the pointer has moved off it or CanPassEvent
    // was switched off since.
    EventSystem::Send<TakesPress>(std::exchange(mPressed, nullptr),
                                  [&](TakesPress& taker) { taker.OnPointerUp(event); });
}

void UIEventPointer::OnPointerClick(PointerEvent* event) {
    const bool isLongPress = HasLongPress && Clock::GameTime() - mLastClickOrExit >= longPressTimeMargin;
    if (!isLongPress) {
        onClick(event);
        mLastClickOrExit = Clock::GameTime();
    }
    PassEvent<TakesClick>(event, [&](TakesClick& taker) { taker.OnPointerClick(event); });
}

void UIEventPointer::OnPointerEnter(PointerEvent* event) {
    onEnter(event);
    PassEvent<TakesHover>(event, [&](TakesHover& taker) { taker.OnPointerEnter(event); });
}

void UIEventPointer::OnPointerExit(PointerEvent* event) {
    mLastClickOrExit = Clock::GameTime();
    // Leaving counts as letting go here, so onUp can be called while the pointer is still down.
    if (HasLongPress) onUp(event);
    onExit(event);
}

void UIEventPointer::OnDragPossible(PointerEvent* event) {
    mDragged = PassEvent<TakesDrag>(event, [&](TakesDrag& taker) { taker.OnDragPossible(event); });
}

void UIEventPointer::OnDragBegin(PointerEvent* event) {
    EventSystem::Send<TakesDrag>(mDragged, [&](TakesDrag& taker) { taker.OnDragBegin(event); });
}

void UIEventPointer::OnDrag(PointerEvent* event) {
    EventSystem::Send<TakesDrag>(mDragged, [&](TakesDrag& taker) { taker.OnDrag(event); });
}

void UIEventPointer::OnDragEnd(PointerEvent* event) {
    EventSystem::Send<TakesDrag>(mDragged, [&](TakesDrag& taker) { taker.OnDragEnd(event); });
    mDragged = nullptr;
}

void UIEventPointer::OnPointerScroll(PointerEvent* event) {
    PassEvent<TakesScroll>(event, [&](TakesScroll& taker) { taker.OnPointerScroll(event); });
}
