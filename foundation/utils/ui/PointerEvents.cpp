/*
 * Holds the parts of the drag and long-press components that outlast a single callback. A long
 * press goes from None to Pressing to Held and back through EndPress, with one slot shared by all
 * nodes so that just one press is pending. A drag that scrolls a list is ended for the list if its
 * row goes away.
 */
#include "foundation/utils/ui/PointerEvents.h"

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

namespace {
Slot<Weak<Node>> pendingLongPress;  // the node that is held
}

void UGUIEventDrag::OnDisable() {
    if (!mScrolls || !mList) return;
    const auto endDrag = [self = Ref<UGUIEventDrag>(this), list = mList.Raw()] {
        if (self->IsOn()) return;  // the list has used the row again at once: its drag goes on
        // The flag is already off if the drag ended normally before this ran.
        if (std::exchange(self->mScrolls, false) && list->IsDragging()) list->OnDragEnd(nullptr);
    };
    Timer::Post({mList.Raw(), endDrag});
}

void UGUIEventLongPress::OnPointerDown(PointerEvent* event) {
    const Ref<Node> pending = pendingLongPress->Lock();
    // A pending node that no longer exists locks to null and so blocks nobody.
    if ((event && event->Dragging) || !onPress || (pending && pending != GetNode())) return;
    mSecondsHeld = 0;
    mState = EnumPressState::Pressing;
    mPress = event ? *event : PointerEvent();
    *pendingLongPress = Weak<Node>(Ref<Node>(GetNode()));
}

void UGUIEventLongPress::OnUpdate() {
    if (mState != EnumPressState::Pressing) return;
    mSecondsHeld += static_cast<float>(Clock::FrameTime());
    if (mSecondsHeld < pressThreshold) return;
    *pendingLongPress = {};
    mState = EnumPressState::Held;
    PointerEvent event = mPress;  // the listener may end the press
    onPress(&event, true);
}

void UGUIEventLongPress::OnPointerUp(PointerEvent* event) {
    // The state is reset before any callback runs; what follows uses the old one.
    const EnumPressState was = EndPress();
    if (was == EnumPressState::None || (event && event->Dragging)) return;
    if (was == EnumPressState::Held)
        onPress(event, false);
    else if (!event || Distance(event->Position, event->PressPosition) < EventSystem::DragThreshold())
        onPressCancel(event);  // where no list takes the drag, a swipe is no tap, either
}

UGUIEventLongPress::EnumPressState UGUIEventLongPress::EndPress() {
    // Once held, the slot is free and may already name another node, so only a pending press
    // empties it.
    if (mState == EnumPressState::Pressing) *pendingLongPress = {};
    mPress = {};
    return std::exchange(mState, EnumPressState::None);
}

void UGUIEventLongPress::OnDisable() { EndPress(); }

void UGUIEventLongPress::OnDestroy() {
    onPress = nullptr;
    onPressCancel = nullptr;
}
