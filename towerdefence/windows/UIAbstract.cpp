/*
 * Carries a window from its first showing through closing to destruction, and keeps what it must
 * give back on the way. ShowRoot binds the loaded root and BeginOpen runs OnOpen; closing goes
 * through CloseWindowWithChild to HideRoot, which keeps the root for the cache time or has the
 * window destroyed. Listeners, counters and red dots last for one opening and end in EndOpen,
 * while bundle pictures and the home listener last until DestroyWindow.
 */
#include "towerdefence/windows/UIAbstract.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "towerdefence/game/assets/TextureManager.h"
#include "towerdefence/game/ui/LoomUI.h"
#include "towerdefence/windows/RedPointManager.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

// ---- its life ----

void UIAbstract::ShowRoot() {
    // Shown again within its cache time, the window must not be destroyed by the timer HideRoot
    // started.
    CounterManager::GetInstance()->RemoveCounter(std::exchange(mDestroyTimer, -1));
    mIsHidden = false;
    mRoot->SetActive(true);
    // Binding happens once for each loaded root, but the red dot listener is added at each showing
    // because EndOpen removes it.
    if (!std::exchange(mIsBound, true)) OnInitComponent();
    Listen(GameLogic::s_Dispatcher().OnRedPointValueChange, {this, &UIAbstract::OnRedDotRefreshEvent});
}

// For effects and models between its parts. No present template has any.
void UIAbstract::SortRender() {
    // With an mRenderOrder of 1300, three depths get 1300, 1301 and 1302.
    int32_t order = mRenderOrder;
    for (const Ref<UIDepth>& depth : mRoot->GetAllBelow<UIDepth>(/*inactiveToo=*/true)) {
        depth->SetOrder(order);
        ++order;
    }
}

void UIAbstract::BeginOpen() {
    // Set before OnOpen, so a window closed from within its own OnOpen still gets its OnClose.
    mOwesOnClose = true;
    OnOpen();
}

void UIAbstract::Close() { UIManager::CloseWindow(this); }

// Runs in HideRoot and again in DestroyWindow; the emptied lists and the cleared flag make the
// second run harmless. mListened holds plain pointers, so an event must outlive the opening.
void UIAbstract::EndOpen() {
    mRedDots.clear();
    for (ListenerCore* event : std::exchange(mListened, {})) event->RemoveListenersOf(this);
    for (int64_t id : std::exchange(mCounters, {})) CounterManager::GetInstance()->RemoveCounter(id);
    if (std::exchange(mOwesOnClose, false)) Guard(mWindowName, [this] { OnClose(); });
}

void UIAbstract::CloseWindowWithChild() {
    if (const Ref<UIAbstract> parent = std::exchange(mParentWindow, {}).Lock()) {
        std::erase(parent->mChildWindows, Ref<UIAbstract>(this));
        parent->OnChildClosed(this);
    }
    // Loops over a copy, because a closing child erases itself from mChildWindows.
    for (const Ref<UIAbstract>& child : RefList<UIAbstract>(mChildWindows)) child->Close();
    // Without a root there is nothing to hide or keep, so the window goes at once and its template
    // request with it.
    if (IsObjLoaded()) return HideRoot();
    UIManager::WindowDestroy(this);
}

void UIAbstract::HideRoot() {
    EndOpen();
    mRoot->SetActive(false);
    mIsHidden = true;
    if (mWindowCacheTime < 1) return UIManager::WindowDestroy(this);
    mDestroyTimer = CounterManager::GetInstance()->AddCounter(mWindowCacheTime, /*count=*/1,
                                                              {this, [this] { UIManager::WindowDestroy(this); }});
}

void UIAbstract::DestroyWindow() {
    mIsOpen = false;
    mTemplateRequest.Dispose();
    mDisposables.Clear();
    CounterManager::GetInstance()->RemoveCounter(std::exchange(mDestroyTimer, -1));
    // HideAtHome adds this listener without Listen, so EndOpen doesn't know of it.
    RenderAPI::GRenderEvent().OnSwitchHome.RemoveListenersOf(this);
    EndOpen();
    for (const auto& [img, id] : std::exchange(mImageIds, {})) TextureManager::ReturnImageSprite(id);
    // OnDestroy runs only if OnInitComponent did, and while the root still exists.
    if (std::exchange(mIsBound, false)) Guard(mWindowName, [this] { OnDestroy(); });
    if (const Ref<Node> root = std::exchange(mRoot, nullptr)) ::Destroy(root);
}

// ---- family ----

void UIAbstract::AddChild(Ptr<UIAbstract> win) {
    // A window has one parent at a time; the former one gets no OnChildClosed.
    if (Ptr<UIAbstract> former = win->GetParentWindow()) std::erase(former->mChildWindows, Ref<UIAbstract>(win));
    win->mParentWindow = this;
    mChildWindows.push_back(win);
}

Ptr<UIAbstract> UIAbstract::GetRootParentWindow() const {
    Ptr<UIAbstract> top = GetParentWindow();
    while (top && top->GetParentWindow()) top = top->GetParentWindow();
    return top;
}

// A direct child gives false. For A > B > C, C asks its parent B, which is a child of A: true.
bool UIAbstract::IsGrandsonOf(Ptr<UIAbstract> parent) const {
    const Ptr<UIAbstract> parentWindow = GetParentWindow();
    return parentWindow && (parentWindow->IsChildOf(parent) || parentWindow->IsGrandsonOf(parent));
}

// ---- for its classes ----

void UIAbstract::SetClick(Ptr<Button> button, Callback<> call) { RenderAPI::AddButtonClick(button, std::move(call)); }

// A closed window that is still kept starts none: they end only when one closes.
void UIAbstract::AddCounter(int32_t ms, int32_t count, Callback<> call) {
    if (mIsOpen) mCounters.push_back(CounterManager::GetInstance()->AddCounter(ms, count, std::move(call)));
}

void UIAbstract::SetImage(Ptr<Image> image, const std::string& texture) {
    image->SetSprite(texture.empty() ? nullptr : SpriteCollectionManager::GetSprite(Tool::GetAssetName(texture)));
}

void UIAbstract::SetImage(Ptr<Graphic> img, const std::string& atlas, const std::string& icon, bool useBlank) {
    // Returns the former picture's id first, since the map keeps just one for each graphic.
    ClearImage(img);
    const Callback<Ref<Asset>> onLoaded(this, [this, img](const Ref<Asset>& asset) { OnSetImageCallback(img, asset); });
    mImageIds[img.Raw()] = TextureManager::SetImageSprite({atlas, icon, img, onLoaded}, useBlank);
}

void UIAbstract::ClearImage(Ptr<Graphic> img) {
    if (const auto picture = mImageIds.extract(img.Raw())) TextureManager::ReturnImageSprite(picture.mapped());
}

void UIAbstract::HideAtHome() {
    RenderAPI::GRenderEvent().OnSwitchHome.AddListener({this, &UIAbstract::OnSwitchHome});
    // The event tells only of later switches, so the present state is applied here.
    OnSwitchHome(BattleManager::IsInHome());
}

void UIAbstract::OnSwitchHome(bool isHome) {
    const float scale = isHome ? 0 : 1;
    SetContentScale(scale, scale, scale);
}

void UIAbstract::SetContentScale(float x, float y, float z) {
    if (mRoot) Content()->SetLocalScale({x, y, z});
}

void UIAbstract::RegisterRedPoint(const std::string& path, Ptr<Node> dot) {
    // Dropping the dot's old entry first also means that registering the same pair again finds no
    // former dot to hide.
    std::erase_if(mRedDots, [dot](const auto& each) { return each.second == dot; });
    if (const Ref<Node> former = std::exchange(mRedDots[path], dot)) former->SetActive(false);
    dot->SetActive(RedPointManager::GetInstance().GetRedPointValue(path));
}

void UIAbstract::OnRedDotRefreshEvent(const std::string& path, bool value) {
    if (auto found = mRedDots.find(path); found != mRedDots.end()) found->second->SetActive(value);
}

}  // namespace TD
