/*
 * Takes a view from Init to OnDestroy. Init stores the layer before Initialize runs, and a failed
 * Initialize ends it there, without parent or OnLoaded. On destruction the callback set by
 * SetCloseNotification runs first, then OnUnloaded tells the listeners.
 */
#include "ui/core/UIView.h"

#include "app/KelBaseSystem.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {
constexpr uint64_t openingFrames = 2;
Slot<int32_t> nextSequence;
}  // namespace

UIView::UIView() : mSequence(nextSequence.Get()++), mPageFrame(Clock::FrameNumber()) {}

void UIView::Init(ViewLayer newLayer, Ptr<Node> parentContainer, bool isFullScreen, bool initShow) {
    mFullScreen = isFullScreen;
    mLayer = newLayer;
    if (!Initialize()) return;
    SetParent(parentContainer);
    OnLoaded();
    if (!initShow) Hide();
}

// With 2 opening frames, a page begun in frame 10 is opening in frames 10 and 11, but not in 12.
bool UIView::IsOpening() const { return Clock::FrameNumber() - mPageFrame < openingFrames; }
void UIView::BeginPage() { mPageFrame = Clock::FrameNumber(); }

bool UIView::OnKeyBack() {
    Destroy();
    return true;
}

void UIView::OnUnloaded() {
    // The list is emptied before the listeners run, so a repeated OnUnloaded doesn't call them
    // again.
    SafeAction<> listeners = OnViewClosed;
    OnViewClosed.Clear();
    listeners.InvokeGuarded("the end of " + Name());
}

void UIView::OnDestroy() {
    UIContainer::OnDestroy();
    if (Callback<UIView*> notify = std::exchange(mNotifyClosed, nullptr)) Guard("a closed view", [&] { notify(this); });
    OnUnloaded();
}
