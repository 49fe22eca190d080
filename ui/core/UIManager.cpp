#include "ui/core/UIManager.h"

#include "engine/Engine.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"

namespace {
Slot<Ref<UIManager>> instance;
}  // namespace

UIManager& UIManager::Instance() {
    if (!instance.Get()) instance.Get() = Make<UIManager>();
    return *instance.Get();
}

void UIManager::OnMade() { Engine::Events().OnQuit.AddListener({this, &UIManager::CloseAllView}); }

// ---- layers ----

Ptr<Node> UIManager::GetRectTransformOfLayer(ViewLayer layer) {
    if (auto found = layers.find(layer); found != layers.end()) return found->second;
    Ptr<Node> windows = Agent::windows();
    if (!windows) return nullptr;
    Ref<Node> node = Node::CreateRect(EnumText(layer), windows);
    node->SetLayer(std::max(0, Layers::Index("UI")));
    node->SetSiblingIndex(0);
    node->FillParent();
    node->Add<Canvas>()->SetSortNumber(static_cast<int>(layer));
    layers[layer] = node;
    return node;
}

void UIManager::ReorderCanvas(ViewLayer lowest) {
    for (auto& [layer, node] : layers) node->Get<Canvas>()->SetEnabled(lowest == ViewLayer::Bottom || layer >= lowest);
}

// ---- opening ----

void UIManager::OpenView(Ref<UIView> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen,
                         Ptr<KelBaseSystem> owner, bool show, bool stacked) {
    OnViewCreate.InvokeGuarded("a view about to open", view.Raw());
    try {
        view->Init(layer, parent, isFullScreen, owner, show);
    } catch (...) {  // half-made it would stay for ever
        view->Destroy();
        throw;
    }
    if (!view) {
        Log::Error("the view {0} has no template", view->Name());
        return;
    }
    if (stacked) PushView(view);
    OnViewCreate.InvokeGuarded("an opened view", view.Raw());
}

UIStackManager* UIManager::StackOf(const UIView& view) {
    switch (view.Stack()) {
        case ViewStack::ActionBar: return &actionBarViews;
        case ViewStack::Alert: return &alertViews;
        case ViewStack::Autonomy: return &autonomyViews;
        case ViewStack::None: return nullptr;
    }
    return nullptr;
}

void UIManager::PushView(const Ref<UIView>& view) {
    view->SetCloseNotification({this, &UIManager::PopView});
    if (!view->CloseByManager) return;
    if (view->Stack() != ViewStack::ActionBar) actionBarViews.OnPauseTopView();
    if (UIStackManager* stack = StackOf(*view)) stack->PushView(view);
}

void UIManager::PopView(UIView* view) {
    if (UIStackManager* stack = StackOf(*view)) stack->RemoveView(view);
}

void UIManager::OnViewClosed(const Ref<UIView>& view) { OnViewClose.InvokeGuarded("a closed view", view.Raw()); }

// ---- closing ----

bool UIManager::OnKeyBack() {
    if (Ref<UIView> alert = alertViews.VisibleTop()) return !alert->CanSpecialClose(CloseTypeEsc) || alert->OnKeyBack();
    if (Ref<UIView> top = actionBarViews.PeakTop()) return top->OnKeyBack();
    return false;
}

bool UIManager::TryCloseTopView(int32_t closeType) {
    if (Ref<UIView> alert = alertViews.VisibleTop()) {
        if (alert->CanSpecialClose(closeType)) alert->Destroy();
        return true;
    }
    if (Ref<UIView> top = actionBarViews.PeakTop()) {
        top->Destroy();
        return true;
    }
    return false;
}

void UIManager::CloseAllView() {
    LockAutoResume();
    alertViews.CloseAllView();
    actionBarViews.CloseAllView();
    autonomyViews.CloseAllView();
    UnlockAutoResume();
}

void UIManager::CloseViewInLayers(const std::vector<ViewLayer>& which) {
    LockAutoResume();
    alertViews.CloseViewInLayers(which);
    actionBarViews.CloseViewInLayers(which);
    UnlockAutoResume();
}

void UIManager::BackToUIMain(bool autoResume) {
    LockAutoResume();
    alertViews.CloseToBottom(autoResume);
    actionBarViews.CloseToBottom(autoResume);
    autonomyViews.CloseToBottom(autoResume);
    UnlockAutoResume();
}

bool UIManager::IsShowingPopupView() const { return !alertViews.IsEmpty() || actionBarViews.HasPopViewExcludeUIMain(); }
