#include "ui/core/UIView.h"

#include "app/KelBaseSystem.h"
#include "engine/core/Slot.h"

namespace {
Slot<int32_t> nextSequence;
}

UIView::UIView() : sequence(nextSequence.Get()++) {}

void UIView::Init(ViewLayer newLayer, Ptr<Node> parentContainer, bool isFullScreen, bool initShow) {
    fullScreen = isFullScreen;
    layer = newLayer;
    if (!Initialize()) return;
    SetParent(parentContainer);
    OnLoaded();
    if (!initShow) Hide();
}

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
