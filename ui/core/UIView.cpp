#include "ui/core/UIView.h"

#include "app/KelBaseSystem.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {
Slot<int32_t> nextSequence;
}

UIView::UIView() : sequence(nextSequence.Get()++), pageFrame(Clock::FrameNumber()) {}

void UIView::Init(ViewLayer newLayer, Ptr<Node> parentContainer, bool isFullScreen, bool initShow) {
    fullScreen = isFullScreen;
    layer = newLayer;
    if (!Initialize()) return;
    SetParent(parentContainer);
    OnLoaded();
    if (!initShow) Hide();
}

bool UIView::IsOpening() const { return Clock::FrameNumber() - pageFrame < 2; }
void UIView::BeginPage() { pageFrame = Clock::FrameNumber(); }

bool UIView::OnKeyBack() {
    Destroy();
    return true;
}

void UIView::OnUnloaded() {
    SafeAction<> listeners = OnViewClosed;
    OnViewClosed.Clear();
    listeners.InvokeGuarded("the end of " + Name());
}

void UIView::OnDestroy() {
    UIContainer::OnDestroy();
    if (Callback<UIView*> notify = std::exchange(notifyClosed, nullptr)) Guard("a closed view", [&] { notify(this); });
    OnUnloaded();
}
