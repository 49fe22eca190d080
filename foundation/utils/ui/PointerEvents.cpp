#include "foundation/utils/ui/PointerEvents.h"

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {
Slot<Weak<Node>> sLockPressWidget;  // whose long press is pending
}

void UGUIEventLongPress::OnPointerDown(PointerEvent* event) {
    Ref<Node> pending = sLockPressWidget->Lock();
    if ((event && event->Dragging) || !onPress || (pending && !pending->IsActiveInTree())) return;
    mTimer = 0;
    mState = EnumPressState::Pressing;
    *sLockPressWidget = Weak<Node>(Ref<Node>(GetNode()));
}

void UGUIEventLongPress::OnUpdate() {
    if (mState != EnumPressState::Pressing) return;
    mTimer += static_cast<float>(Clock::FrameTime());
    if (mTimer < pressThreshold) return;
    *sLockPressWidget = {};
    mState = EnumPressState::Pass;
    onPress(true);
}

void UGUIEventLongPress::OnPointerUp(PointerEvent* event) {
    const EnumPressState was = std::exchange(mState, EnumPressState::None);
    if (was == EnumPressState::None) return;
    *sLockPressWidget = {};
    if (event && event->Dragging) return;
    if (was == EnumPressState::Pass)
        onPress(false);
    else
        onPressCancel();
}

void UGUIEventLongPress::OnDestroy() {
    onPress = nullptr;
    onPressCancel = nullptr;
}
