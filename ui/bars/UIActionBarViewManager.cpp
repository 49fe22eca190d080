// Its class is in ui/core/UIStacks.h.
#include "app/KelSystemManager.h"
#include "engine/object/Stage.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/bars/ActionBarViewsLayer.h"
#include "ui/bars/UIActionBar.h"
#include "ui/cells/ResourceBar.h"
#include "ui/core/UIManager.h"

namespace {

// Bar lays out everything in the bar, its title included; Title touches only the text and icon;
// Layer leaves the bar alone.
void ShowProvider(const UIActionProvider& provider, UIActionProvider::Change change, UIActionBar& bar,
                  ActionBarViewsLayer& layer) {
    switch (change) {
        case UIActionProvider::Change::Bar: return bar.Reset(provider);
        case UIActionProvider::Change::Title: return bar.ShowTitle(provider.GetLook());
        case UIActionProvider::Change::Layer: return layer.ShowLook(provider.GetLook());
    }
}

// None stands both for systems that are not up yet and for a missing scene, so the comparisons
// with a scene type below simply fail.
SceneType SceneBehindBar() {
    const Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
    return scenes ? scenes->SceneContext().CurrentSceneType() : SceneType::None;
}

Ptr<UIViewLayer> ViewsOfScene() { return LayerFinderProperty<UIViewLayer>::TryFindLayer(); }

// At the towers it lies below the pages, but only its bar is shown.
bool IsMainViewAtTowers(const Ref<UIView>& view) {
    if (SceneBehindBar() != SceneType::TDBattle) return false;
    const Ptr<UIViewLayer> views = ViewsOfScene();
    return views && view && views->MainUI().Raw() == view.Raw();
}

}  // namespace

// Makes the layer inside the given node and the bar inside the layer, and returns the node for the
// views. The bar stays hidden at first, as it has no provider to show.
Ptr<Node> UIActionBarViewManager::CreateLayer(Ptr<Node> windows) {
    mLayer = UIItem::Create<ActionBarViewsLayer>(windows);
    if (!mLayer) return nullptr;
    Ptr<Node> root = mLayer->Root();
    root->SetLayerDeep(Layers::Index("UI"));
    root->SetSiblingIndex(0);
    root->FillParent();
    mBar = UIManager::CreateView<UIActionBar>(mLayer->GetActionBar());
    mBar->Hide();
    return mLayer->GetViews();
}

void UIActionBarViewManager::Destory() {
    // The bar goes first, as it was made inside the layer.
    if (Ref<UIActionBar> old = std::exchange(mBar, nullptr)) old->Close();
    if (Ref<ActionBarViewsLayer> old = std::exchange(mLayer, nullptr)) old->Destroy();
}

// One that is no longer on top changes nothing on the screen.
void UIActionBarViewManager::SetViewProvider(Ref<UIActionProvider> provider) {
    if (!mLayer || !mBar || !provider) return;
    // The former provider loses its listener, so a view further down can still change its look
    // without touching the bar. Its changes are kept in the look and appear when it is set again.
    if (mProvider) mProvider->OnChange = nullptr;
    mProvider = std::move(provider);
    mProvider->OnChange = {
        mLayer, [this](UIActionProvider::Change change) { ShowProvider(*mProvider, change, *mBar, *mLayer); }};
    // Draws the first look the same way as later changes, once for the bar and once for the layer.
    mProvider->OnChange(UIActionProvider::Change::Bar);
    mProvider->OnChange(UIActionProvider::Change::Layer);
    OutTdMainUI();  // also over the towers: there the arrow back takes the place of their own screen's resources
}

// A scene may have no main view below the others: then nothing covers it any more.
void UIActionBarViewManager::OnResumeTopView() {
    if (IsEmpty()) return ClearBar();
    // The views resume first, because a resumed view may set its provider, which ends by taking
    // the resources out of their position for the towers. HideActionBarView below puts them back.
    UIStackManager::OnResumeTopView();
    const Ref<UIView> top = GetTopView();
    if (!IsMainViewAtTowers(top)) return;
    top->Hide();
    HideActionBarView();
}

void UIActionBarViewManager::CloseAllView() {
    UIStackManager::CloseAllView();
    // Comes last, so that a provider set while the views were closing does not remain.
    ClearBar();
}

void UIActionBarViewManager::ClearBar() {
    // The view may hold its provider longer than the manager does, so the listener is cut before
    // the reference is dropped.
    if (mProvider) mProvider->OnChange = nullptr;
    mProvider = nullptr;
    if (mLayer) mLayer->SetNeedBlockScene(false);
    if (!mBar) return;
    mBar->Clear();
    mBar->Hide();
}

// ---- battles ----

bool UIActionBarViewManager::NeedMaskViewToShow(const UIView& view) const {
    // True only for the scene's main view, and only in RTSZone or RTSBattle.
    const SceneType scene = SceneBehindBar();
    if (scene != SceneType::RTSZone && scene != SceneType::RTSBattle) return false;
    const Ptr<UIViewLayer> views = ViewsOfScene();
    return views && views->MainUI().Raw() == &view;
}

// The counterpart for the scene's own view: in RTSBattle the battle view gives true here, while
// the main view gives true in NeedMaskViewToShow.
bool UIActionBarViewManager::NeedMaskViewToHide(const UIView& view) const {
    const Ptr<UIViewLayer> views = ViewsOfScene();
    if (!views) return false;
    switch (SceneBehindBar()) {
        case SceneType::RTSZone: return views->ZoneView().Raw() == &view;
        case SceneType::RTSBattle: return views->BattleView().Raw() == &view;
        default: return false;
    }
}

// ---- the bar ----

bool UIActionBarViewManager::ActionBarVisible() const { return mBar && mBar->IsVisible(); }

void UIActionBarViewManager::SetActionBarVisible(bool visible) {
    if (mBar) mBar->SetActive(visible);
}

// The bar itself stays active: only the player's head is hidden, the resources move to their
// position for the towers, and the scene is uncovered.
void UIActionBarViewManager::HideActionBarView() {
    SetActionBarVisible(true);  // a change of scene may have hidden it
    EnterTdMainUI();
    if (mLayer) mLayer->SetNeedBlockScene(false);
}

// The head may be hidden when it is returned; there is none until a look with PLAYER_INFO has been
// shown, or after ClearBar.
Ptr<UIItem> UIActionBarViewManager::GetPlayerHeadNode() const {
    return mBar ? mBar->GetExpandItem(EButtonType::PLAYER_INFO) : nullptr;
}

Ptr<GameUI_ResBarItem> UIActionBarViewManager::GetCurGameUI_ResBarItem() const {
    return mBar ? mBar->GetMaturial() : nullptr;
}

void UIActionBarViewManager::EnterTdMainUI() {
    if (Ptr<UIItem> head = GetPlayerHeadNode()) head->Hide();
    if (Ptr<GameUI_ResBarItem> resources = GetCurGameUI_ResBarItem()) resources->EnterTdPosition();
}

// Does not bring the head back; that happens when the bar is next reset with a look that lists
// PLAYER_INFO.
void UIActionBarViewManager::OutTdMainUI() {
    if (Ptr<GameUI_ResBarItem> resources = GetCurGameUI_ResBarItem()) resources->OutTdPosition();
}

// Affects the item on the bar, not the provider's list, so the next reset makes it anew if it is
// still listed. Pooled buttons are not closed by this.
void UIActionBarViewManager::CloseButtonType(EButtonType type) {
    if (mBar) mBar->CloseByButtonType(type);
}
