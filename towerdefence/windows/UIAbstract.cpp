#include "towerdefence/windows/UIAbstract.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "towerdefence/game/assets/TextureManager.h"
#include "towerdefence/game/ui/LoomUI.h"
#include "towerdefence/windows/RedPointManager.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

// ---- its life ----

void UIAbstract::ShowWindowObj() {
    CounterManager::GetInstance()->RemoveCounter(std::exchange(m_DestroyTimer, -1));
    m_bSwitchOut = false;
    m_WinObj->SetActive(true);
    if (!std::exchange(m_bBind, true)) OnInitComponent();
    Listen(GameLogic::s_Dispatcher().OnRedPointValueChange, {this, &UIAbstract::OnRedDotRefreshEvent});
}

// For effects and models between its parts. No present template has any.
void UIAbstract::SortRender() {
    for (int32_t order = m_RenderOrder;
         const Ref<UIDepth>& depth : m_WinObj->GetAllBelow<UIDepth>(/*inactiveToo=*/true))
        depth->SetOrder(order++);
}

void UIAbstract::BindWindowData() {
    hasOpened = true;
    OnOpen();
}

void UIAbstract::Close() { UIManager::CloseWindow(this); }

void UIAbstract::EndOpen() {
    m_RedPointList.clear();
    for (ListenerCore* event : std::exchange(mListened, {})) event->RemoveListenersOf(this);
    for (int64_t id : std::exchange(mCounters, {})) CounterManager::GetInstance()->RemoveCounter(id);
    if (std::exchange(hasOpened, false)) Guard(m_WindowName, [this] { OnClose(); });
}

void UIAbstract::CloseWindowWithChild() {
    if (const Ref<UIAbstract> parent = std::exchange(m_ParentWindow, {}).Lock()) {
        std::erase(parent->m_ChildWindows, Ref<UIAbstract>(this));
        parent->OnChildClosed(this);
    }
    for (const Ref<UIAbstract>& child : RefList<UIAbstract>(m_ChildWindows)) child->Close();
    IsObjLoaded() ? CloseWindowObj() : UIManager::WindowDestroy(this);
}

void UIAbstract::CloseWindowObj() {
    EndOpen();
    m_WinObj->SetActive(false);
    m_bSwitchOut = true;
    if (m_WindowCacheTime < 1) return UIManager::WindowDestroy(this);
    m_DestroyTimer = CounterManager::GetInstance()->AddCounter(m_WindowCacheTime, 1,
                                                               {this, [this] { UIManager::WindowDestroy(this); }});
}

void UIAbstract::DestroyWindow() {
    m_bLogicOpen = false;
    m_ABId.Dispose();
    mDisposables.Clear();
    CounterManager::GetInstance()->RemoveCounter(std::exchange(m_DestroyTimer, -1));
    RenderAPI::GRenderEvent().OnSwitchHome.RemoveListenersOf(this);
    EndOpen();
    for (const auto& [img, id] : std::exchange(m_ImageIds, {})) TextureManager::ReturnImageSprite(id);
    if (std::exchange(m_bBind, false)) Guard(m_WindowName, [this] { OnDestroy(); });
    if (const Ref<Node> root = std::exchange(m_WinObj, nullptr)) ::Destroy(root);
}

// ---- family ----

void UIAbstract::AddChild(Ptr<UIAbstract> win) {
    if (Ptr<UIAbstract> former = win->GetParentWindow()) std::erase(former->m_ChildWindows, Ref<UIAbstract>(win));
    win->m_ParentWindow = this;
    m_ChildWindows.push_back(win);
}

Ptr<UIAbstract> UIAbstract::GetRootParentWindow() const {
    Ptr<UIAbstract> top = GetParentWindow();
    while (top && top->GetParentWindow()) top = top->GetParentWindow();
    return top;
}

bool UIAbstract::IsGrandsonOf(Ptr<UIAbstract> parent) const {
    Ptr<UIAbstract> own = GetParentWindow();
    return own && (own->IsChildOf(parent) || own->IsGrandsonOf(parent));
}

// ---- for its classes ----

void UIAbstract::SetClick(Ptr<Button> button, Callback<> call) { RenderAPI::AddButtonClick(button, std::move(call)); }

// A closed window that is still kept starts none: they end only when one closes.
void UIAbstract::AddCounter(int32_t ms, int32_t count, Callback<> call) {
    if (m_bLogicOpen) mCounters.push_back(CounterManager::GetInstance()->AddCounter(ms, count, std::move(call)));
}

void UIAbstract::SetImage(Ptr<Image> image, const std::string& texture) {
    image->SetSprite(texture.empty() ? nullptr : SpriteCollectionManager::GetSprite(Tool::GetAssetName(texture)));
}

void UIAbstract::SetImage(Ptr<Graphic> img, const std::string& atlas, const std::string& icon, bool useBlank) {
    ClearImage(img);
    const Callback<Ref<Asset>> shown(this, [this, img](const Ref<Asset>& asset) { OnSetImageCallback(img, asset); });
    m_ImageIds[img.Raw()] = TextureManager::SetImageSprite({atlas, icon, img, shown}, useBlank);
}

void UIAbstract::ClearImage(Ptr<Graphic> img) {
    if (const auto picture = m_ImageIds.extract(img.Raw())) TextureManager::ReturnImageSprite(picture.mapped());
}

void UIAbstract::HideAtHome() {
    RenderAPI::GRenderEvent().OnSwitchHome.AddListener({this, &UIAbstract::OnSwitchHome});
    OnSwitchHome(BattleManager::IsInHome());
}

void UIAbstract::OnSwitchHome(bool isHome) { isHome ? SetContentScale(0, 0, 0) : SetContentScale(1, 1, 1); }

void UIAbstract::SetContentScale(float x, float y, float z) {
    if (m_WinObj) Content()->SetLocalScale({x, y, z});
}

void UIAbstract::RegisterRedPoint(const std::string& path, Ptr<Node> dot) {
    std::erase_if(m_RedPointList, [dot](const auto& each) { return each.second == dot; });
    if (const Ref<Node> former = std::exchange(m_RedPointList[path], dot)) former->SetActive(false);
    dot->SetActive(RedPointManager::GetInstance().GetRedPointValue(path));
}

void UIAbstract::OnRedDotRefreshEvent(const std::string& path, bool value) {
    if (auto found = m_RedPointList.find(path); found != m_RedPointList.end()) found->second->SetActive(value);
}

}  // namespace TD
