/*
 * Runs the client's windows through one shared manager. It makes the layers on demand, opens views
 * in them, puts stacked views on one of three stacks, and itself holds the clouds, the snapshot,
 * the waiting cover and the toasts, which stand on none. OpenView initializes a view before
 * PushView stacks it and sets PopView as its close notification, by which it leaves its stack
 * again. CloseAllView, CloseViewInLayers and BackToUIMain lock auto-resume meanwhile, so that no
 * page resumes only to be closed next. A closed view also wakes the queue of automatic pop-ups.
 */
#include "ui/core/UIManager.h"

#include "app/KelSystemManager.h"
#include "app/platform/DisplayModeHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/Engine.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Slot.h"
#include "engine/object/Stage.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/text/Parse.h"
#include "engine/ui/Canvas.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/loading/CloudAnimView.h"
#include "ui/loading/UISnapshotView.h"
#include "ui/loading/WaitingInterface.h"
#include "ui/toasts/ToastView.h"
#include "ui/windows/UITips.h"

namespace {
Slot<Ref<UIManager>> manager;

// Each line break becomes a blank, also one that the server wrote as "\n" with two characters.
std::string OnOneLine(std::string text) {
    // "\r\n" must come before "\n", or its "\r" would be left over: "a\r\nb" becomes "a b".
    for (std::string_view lineBreak : {"\\n", "\r\n", "\n"}) text = Replaced(std::move(text), lineBreak, " ");
    return text;
}

// The player can switch them off, and beginners don't see them.
bool WantsAnnouncements() {
    if (UserDefaultSecured::GetIntForKey("isNoticeOn") == 1) return false;  // 1 means that he has switched them off
    // Before the player and the city are there, no level can be looked up, and the announcement is
    // let through.
    if (!HasSystems() || !Systems().Player() || !Systems().Building()) return true;
    // The limit itself is enough: if it is 5, a main building of level 5 gets announcements and
    // one of level 4 doesn't.
    return City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN) >= Tuning().Switch.ClientSwitches.AnnounceToastLv;
}

SceneType CurrentScene() {
    Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
    return scenes ? scenes->SceneContext().CurrentSceneType() : SceneType::None;
}

Ptr<UIViewLayer> SceneViews() { return LayerFinderProperty<UIViewLayer>::TryFindLayer(); }

void EndGesture() {
    if (Ptr<UIViewLayer> scene = SceneViews()) scene->Inputfilter().SetInputState(InputState::None);
}

void Trace(const char* what, const UIView& view) {
    const std::string name = view.Name().empty() ? TypeName(typeid(view)) : view.Name();
    CriticalEvent::Trace(CriticalEventType::UI, std::string(what) + ":[" + name + "]");
}

// The tower defence fills its layers to the top, also under what is cut out of a phone's screen.
void KeepBelowCutOut(Node& layer) {
    constexpr float inset = 64;
    float ratio = DisplayModeHelper::GetSafeInsetTopHeightRatio();
    // The ratio only tells whether there is a cut-out. The top edge then comes down by the fixed
    // inset, the same for 0.03 as for 0.06.
    if (ratio > 0 && ratio < 1) layer.SetOffsets({0, 0}, {0, -inset});
}

}  // namespace

UIManager& UIManager::Instance() {
    if (!manager.Get()) manager.Get() = Make<UIManager>();
    return *manager.Get();
}

SafeAction<UIView*>& UIManager::OnViewCreate() { return Instance().mOnViewCreate; }
SafeAction<UIView*>& UIManager::OnViewClose() { return Instance().mOnViewClose; }

// Comes again with each SceneSystem that is loaded, so the pop-up queue follows the current one.
void UIManager::OnSceneSystem(SystemStatus status) {
    if (status == SystemStatus::OnLoaded) mAutoPops->Follow(*Systems().Scene());
}

void UIManager::OnMade() {
    Engine::Events().OnQuit.AddListener({this, &UIManager::OnPurge});
    mAutoPops = Make<UILoginAutoPopManager>();
    mOnViewClose.AddListener({mAutoPops, &UILoginAutoPopManager::TryPop});
    if (!HasSystems()) return;
    Systems().ObserveSystemStatus<SceneSystem>().AddListener({this, &UIManager::OnSceneSystem});
    // Covers a manager that is made after the SceneSystem was loaded. mAutoPops must exist by
    // then.
    if (Systems().Scene()) OnSceneSystem(SystemStatus::OnLoaded);
}

void UIManager::OnPurge() {
    // The queue goes first, because each view closed below asks it for the next pop-up.
    mAutoPops->Clear();
    CloseAllView();
    // The clouds aren't in this list, as CloseAllView has already destroyed them. It only hides
    // the waiting cover and leaves the snapshot and the toasts alone, so these three are destroyed
    // here.
    for (const Ref<UIView>& view : {Ref<UIView>(mSnapshot), Ref<UIView>(mWaiting), Ref<UIView>(mToasts)})
        if (view) view->Destroy();
    UITips::ReleaseTipsPool();
    mActionBarViews.Destory();
    for (const auto& [layer, node] : std::exchange(mLayers, {})) Destroy(node);
}

// ---- layers ----

Ptr<Node> UIManager::GetRectTransformOfLayer(ViewLayer layer) {
    auto& layers = Instance().mLayers;
    if (auto found = layers.find(layer); found != layers.end()) return found->second;
    Ptr<Node> windows = Agent::windows();
    // Nothing is stored in this case, so a later call tries again once the window root stands.
    if (!windows) return nullptr;
    // The stack of pages builds this layer itself, and the canvas setup below is skipped for it.
    if (layer == ViewLayer::ActionBarView) {
        Ptr<Node> views = ActionBarViewMgr().CreateLayer(windows);
        if (views) layers[layer] = views;
        return views;
    }
    Ref<Node> node = Node::CreateRect(EnumText(layer), windows);
    node->SetLayer(Layers::Index("UI"));
    node->SetSiblingIndex(0);
    node->FillParent();
    // The layer's enum value is its sorting number, so changing the order of the enum's values
    // changes what covers what.
    node->Add<Canvas>()->SetSortNumber(static_cast<int>(layer));
    layers[layer] = node;
    if (layer == ViewLayer::TDLayer1 || layer == ViewLayer::TDLayer2) KeepBelowCutOut(*node);
    return node;
}

// Switches canvases and not nodes, so views in a hidden layer stay open. It touches only layers
// that exist already, and expects a Canvas on each of them, also on the one that ActionBarViewMgr
// has made.
void UIManager::ReorderCanvas(ViewLayer lowest) {
    for (auto& [layer, node] : Instance().mLayers)
        node->Get<Canvas>()->SetEnabled(lowest == ViewLayer::Bottom || layer >= lowest);
}

// ---- opening ----

void UIManager::OpenView(Ref<UIView> view, ViewLayer layer, Ptr<Node> parent, bool isFullScreen, bool show,
                         bool stacked) {
    Trace("ViewPreCreated", *view);
    OnViewCreate().InvokeGuarded("a view about to open", view.Raw());
    try {
        view->Init(layer, parent, isFullScreen, show);
    } catch (...) {  // half-made it would stay for ever
        view->Destroy();
        throw;
    }
    if (!view) return;  // it has no template, or found nothing to show and closed itself
    // Stacked only after Init has succeeded, so a view that failed or closed itself meanwhile
    // never gets onto a stack.
    if (stacked) PushView(view);
    Trace("ViewCreated", *view);
    OnViewCreate().InvokeGuarded("an opened view", view.Raw());
    if (stacked && view->Stack() == ViewStack::ActionBar)
        MessageBroker::Publish(UIMgrMsg{UIMgrMsg::MSG_ActionBarViewCreated});
}

void UIManager::OpenAlertView(const Ref<UIAlertView>& alert, const AlertPlace& place) {
    // Read before the alert opens, since its Init or a listener may change which page is on top.
    // The alert belongs to the page from which it was opened.
    const Ref<UIActionBarBaseView> top = GetTopActionBarView();
    OpenView(alert, place.Layer, GetRectTransformOfLayer(place.Layer), place.IsFullScreen, place.Show,
             /*stacked=*/true);
    Accompany(top, alert);
}

Ptr<UIActionBarBaseView> UIManager::GetTopActionBarView() {
    return Cast<UIActionBarBaseView>(ActionBarViewMgr().GetTopView());
}

// Either may be missing: there may be no page, or the alert may have closed itself while opening.
void UIManager::Accompany(Ptr<UIActionBarBaseView> view, const Ref<UIAlertView>& alert) {
    if (view && alert) view->AddAccompanyingAlert(alert);
}

UIStackManager* UIManager::StackOf(const UIView& view) {
    switch (view.Stack()) {
        case ViewStack::ActionBar: return &ActionBarViewMgr();
        case ViewStack::Alert: return &AlertViewManager();
        case ViewStack::Autonomy: return &AutonomyViewManager();
        case ViewStack::None: return nullptr;
    }
    return nullptr;
}

void UIManager::PushView(const Ref<UIView>& view) {
    view->SetCloseNotification(&UIManager::PopView);
    // A view that the manager doesn't close stays off the stacks and pauses no page, but has its
    // close notification by now.
    if (!view->CloseByManager) return;
    // An alert or an autonomy view covers the top page without joining its stack, so the page is
    // paused from here.
    if (view->Stack() != ViewStack::ActionBar) ActionBarViewMgr().OnPauseTopView();
    if (UIStackManager* stack = StackOf(*view)) stack->PushView(view);
}

void UIManager::PopView(UIView* view) {
    if (UIStackManager* stack = StackOf(*view)) stack->RemoveView(view);
}

void UIManager::OnViewClosed(const Ref<UIView>& view) {
    Trace("ViewClosed", *view);
    OnViewClose().InvokeGuarded("a closed view", view.Raw());
}

// ---- closing ----

bool UIManager::OnKeyBack() {
    if (Ref<UIView> alert = AlertViewManager().VisibleTop())
        return !alert->CanSpecialClose(CloseTypeEsc) || alert->OnKeyBack();
    if (Ref<UIView> top = ActionBarViewMgr().PeakTop()) return top->OnKeyBack();
    Ptr<SessionSystem> session = HasSystems() ? Systems().Session() : nullptr;
    return session && session->User().IsSinglePVP();  // there is no way out of such a match
}

// Closes the top view. Only alerts can forbid it.
bool UIManager::TryCloseTopView(int32_t closeType) {
    if (Ref<UIView> alert = AlertViewManager().VisibleTop()) {
        // When the alert refuses, the answer is still true, and the page behind it stays open.
        if (alert->CanSpecialClose(closeType)) alert->Destroy();
        return true;
    }
    if (Ref<UIView> top = ActionBarViewMgr().PeakTop()) {
        top->Destroy();
        return true;
    }
    return false;
}

void UIManager::CloseAllView() {
    // The lock is a counter, so each call needs its UnlockAutoResume. If one such function runs
    // inside another, the count goes 1, 2, 1, 0, and stacks resume views again only at 0.
    LockAutoResume();
    AlertViewManager().CloseAllView();
    ActionBarViewMgr().CloseAllView();
    AutonomyViewManager().CloseAllView();
    UnlockAutoResume();
    HideWaitInterface();
    if (Ref<CloudAnimView> clouds = Instance().mClouds) clouds->Destroy();
}

// Autonomy views stay open, whatever layers are named.
void UIManager::CloseViewInLayers(const std::vector<ViewLayer>& which) {
    LockAutoResume();
    AlertViewManager().CloseViewInLayers(which);
    ActionBarViewMgr().CloseViewInLayers(which);
    UnlockAutoResume();
}

void UIManager::BackToUIMain(bool autoResume) {
    const bool isAtTowers = CurrentScene() == SceneType::TDBattle;
    // Must be asked before the stacks are closed, because afterwards no page is left above the
    // main view.
    const bool hadPages = ActionBarViewMgr().HasPopViewExcludeUIMain();
    // The stacks mustn't resume the main view here. It gets its OnResume by hand below, and only
    // if pages were closed.
    if (isAtTowers) autoResume = false;
    LockAutoResume();
    AlertViewManager().CloseToBottom(autoResume);
    ActionBarViewMgr().CloseToBottom(autoResume);
    AutonomyViewManager().CloseToBottom(autoResume);
    UnlockAutoResume();
    if (isAtTowers) {  // the main view is hidden there, but its bar is shown, still with the closed page's title
        Ref<UIView> main = hadPages ? ActionBarViewMgr().GetTopView() : nullptr;
        if (main) Guard("the return to " + main->Name(), [&] { main->OnResume(); });
        ActionBarViewMgr().HideActionBarView();
    }
    HideWaitInterface();
}

void UIManager::ResetWhenLogin(bool keepMainUI) {
    if (keepMainUI) {
        AlertViewManager().CloseAllView();
        BackToUIMain(/*autoResume=*/false);
        Ptr<UIViewLayer> scene = SceneViews();
        if (Ptr<UIActionBarBaseView> main = scene ? scene->MainUI() : nullptr) main->Hide();
    } else {
        CloseAllView();
    }
    // Cleared after the views have closed. Their closing only schedules an attempt for the end of
    // the frame, so nothing queued before this login opens in between.
    AutoPopManager().Clear();
    // Reads the member and not EnsureGetToastView, which would create a view just to clear it.
    if (Ref<ToastView> toasts = Instance().mToasts) toasts->Clear();
}

bool UIManager::IsShowingPopupView() {
    // Autonomy views don't count, so they don't hold up an automatic pop-up.
    return !AlertViewManager().IsEmpty() || ActionBarViewMgr().HasPopViewExcludeUIMain();
}

// ---- while the player waits ----

float UIManager::ShowEnterTransactionCloudAnim(Callback<> onComplete, EnumCloudView) {
    // A drag begun before the cover came would otherwise still be under way in the scene's input
    // filter.
    EndGesture();
    Ref<CloudAnimView>& clouds = Instance().mClouds;
    // Clouds that are still there are used again, so two calls in a row don't stack two covers.
    if (!clouds) clouds = CreateView<CloudAnimView>(ViewLayer::Cover);
    return clouds->PlayEnterAnim(std::move(onComplete));
}

float UIManager::PlayExitTransactionAnimWithAutoClose(Callback<> onComplete) {
    // The exit ends either kind of cover, the snapshot as well as the clouds.
    CloseSnapshotView();
    if (Ref<CloudAnimView> clouds = Instance().mClouds) return clouds->PlayExitAnimAndAutoClose(std::move(onComplete));
    // Without clouds the callback runs at once and the duration is 0, so a caller that waits for
    // either goes on.
    onComplete();
    return 0;
}

bool UIManager::IsInTransaction() { return static_cast<bool>(Instance().mClouds); }

void UIManager::ShowEnterTransactionSnapshotView(Callback<> onComplete) {
    EndGesture();
    // An older snapshot has to go first: once mSnapshot is overwritten, CloseSnapshotView could no
    // longer reach it.
    CloseSnapshotView();
    Instance().mSnapshot = CreateView<UISnapshotView>(ViewLayer::Cover);
    Instance().mSnapshot->CaptureAndShow(onComplete);
}

void UIManager::CloseSnapshotView() {
    // The member is emptied before Close runs, so a call that leads back here doesn't close the
    // same snapshot twice.
    if (Ref<UISnapshotView> snapshot = std::exchange(Instance().mSnapshot, nullptr)) snapshot->Close();
}

void UIManager::ShowWaitInterface(float duration) {
    Ref<WaitingInterface>& waiting = Instance().mWaiting;
    // Hiding keeps the view, so the next wait shows the same one again with its own duration.
    if (!waiting) waiting = CreateView<WaitingInterface>(ViewLayer::Cover);
    waiting->ShowWithAutoHideDuration(duration);
}

void UIManager::HideWaitInterface() {
    if (Instance().mWaiting) Instance().mWaiting->Hide();
}

bool UIManager::IsWaitingInterfaceVisible() { return Instance().mWaiting && Instance().mWaiting->IsVisible(); }

// ---- short messages ----

Ptr<ToastView> UIManager::EnsureGetToastView() {
    Ref<ToastView>& toasts = Instance().mToasts;
    // Made with the first message and then kept. CloseAllView doesn't touch it, so a toast
    // outlasts the window that caused it.
    if (!toasts) toasts = CreateView<ToastView>(ViewLayer::Notice);
    return toasts;
}

void UIManager::CreateToast(const std::string& toast, const std::string& iconName) {
    EnsureGetToastView()->CreateToast(toast, iconName);
}

void UIManager::CreateActivityToast(const std::string& activityToast) {
    EnsureGetToastView()->CreateActivityToast(activityToast);
}

void UIManager::CreateAnnounceToast(const std::string& announceToast, bool force) {
    if (!force && !WantsAnnouncements()) return;
    EnsureGetToastView()->CreateAnnounceToast(OnOneLine(announceToast));
}
