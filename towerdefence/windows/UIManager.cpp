/*
 * Opens, stacks and closes the windows of the tower defence. A name is looked up in tables of
 * factories and its template loads asynchronously; once it is there, the root is cloned into its
 * layer, shown and sorted. One shared record holds the kept windows, the open ones by layer in
 * drawing order, and the mask that takes touches during loads. Init has to run before a window can
 * be created, and Destroy empties the record again.
 */
#include "towerdefence/windows/UIManager.h"

#include <ranges>

#include "app/KelSystemManager.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Selectable.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/controls/BackKeyButton.h"

namespace TD {
namespace {

struct AllWindows {
    RefList<UIAbstract> all;                                 // loading, shown, and closed ones that are still kept
    std::map<WindowLayer, RefList<UIAbstract>> openByLayer;  // from back to front, without closed ones
    // Also tells whether the manager runs: while it is null, CreateWindow makes nothing.
    Ref<Node> mask;
    int32_t maskRequests = 0;
};
Slot<AllWindows> allWindows;

// The name has to equal the class name exactly, as TD_WINDOW makes the string from the class
// itself. The first match in the order of the tables wins.
Ref<UIAbstract> MakeWindow(const std::string& windowfile) {
    for (auto list :
         {CommonWindows, SimpleWindows, BattleWindows, FlowWindows, StageWindows, EliteWindows, PopupWindows})
        for (const WindowClass& each : list())
            if (windowfile == each.name) return each.make();
    Log::Error("No such window class: {0}", windowfile);
    return nullptr;
}

template <class Fits>
RefList<UIAbstract> WindowsThat(Fits fits) {
    // The result is a copy with its own references, so a caller may close or destroy windows while
    // walking it.
    RefList<UIAbstract> found;
    std::ranges::copy_if(allWindows->all, std::back_inserter(found), fits);
    return found;
}

}  // namespace

void UIManager::Init() {
    const Ref<Node> mask = Node::CreateRect("mask", GetLayer(WindowLayer::Guide), {2000, 2000});
    mask->SetLayer(mask->Parent()->Layer());
    mask->Add<Image>()->SetColor({0, 0, 0, 3.0f / 255});  // not to be seen: it only takes touches
    allWindows->mask = mask;
    allWindows->maskRequests = 0;
    // The count is 0 and can't fall below that, so this just hides the new node.
    SetEnableMask(false);
}

void UIManager::Destroy() {
    // The record is emptied before the windows go, so whatever calls back in here meanwhile finds
    // no half-destroyed ones. The local copy keeps them alive until the end.
    const AllWindows removed = std::exchange(*allWindows, {});
    for (const Ref<UIAbstract>& window : removed.all) window->DestroyWindow();
    if (removed.mask) ::Destroy(removed.mask);
    Log::Info("WindowManagerHF Destroy");
}

// ---- opening ----

Ptr<UIAbstract> UIManager::OpenWindow(const std::string& classEnum, Ptr<UIAbstract> parent, WindowData param) {
    for (const Ref<UIAbstract>& window : GetWindow(classEnum)) {
        // A window that still loads or is already visible isn't reused, so a second call may open
        // a second window of the same name.
        if (!window->IsObjLoaded() || window->IsVisiable()) continue;
        Place(window, parent, std::move(param));
        Show(window);
        return window;
    }
    return CreateWindow(classEnum, parent, std::move(param));
}

Ptr<UIAbstract> UIManager::CreateWindow(const std::string& uifile, Ptr<UIAbstract> parent, WindowData param) {
    if (!allWindows->mask) return nullptr;
    const Ref<UIAbstract> window = MakeWindow(uifile);
    if (!window) return nullptr;
    // Each such load counts once. OnLoaded takes the request back, or CloseWindow does if the
    // window is closed before that.
    if (window->TakesTouches()) SetEnableMask(true);
    window->mWindowName = uifile;
    window->mTemplateRequest = ABLoader::LoadTemplateAsync(
        "ui/" + uifile + ".jpg", {window, [made = window.Raw()](Ptr<Template> loaded) { OnLoaded(made, loaded); }});
    allWindows->all.push_back(window);
    Place(window, parent, std::move(param));
    return window;
}

// After its parent's family, and so in front of it; without one in this layer, in front of all.
void UIManager::Place(Ptr<UIAbstract> window, Ptr<UIAbstract> parent, WindowData param) {
    // CloseWindow ignores a window without this flag and clears it, so a reused window needs it
    // set again.
    window->mIsOpen = true;
    window->mUserData = std::move(param);
    if (parent) parent->AddChild(window);

    RefList<UIAbstract>& list = allWindows->openByLayer[window->mLayer];
    // With A, its child B and a stranger D in the list, a new child of A skips A and B and goes in
    // before D. Without a parent in this layer the search stops at the end, and the window is
    // appended.
    auto position = std::ranges::find(list, Ref<UIAbstract>(parent));
    while (position != list.end() &&
           (*position == parent || (*position)->IsChildOf(parent) || (*position)->IsGrandsonOf(parent)))
        ++position;
    list.insert(position, window);
}

void UIManager::OnLoaded(Ptr<UIAbstract> window, Ptr<Template> loaded) {
    if (window->TakesTouches()) SetEnableMask(false);
    Ptr<Node> layer = GetLayer(window->mLayer);
    window->mRoot = loaded->Clone(layer, &window->mWindowName);
    window->mRoot->SetLayerDeep(layer->Layer());
    LocalizeTexts(window->mRoot);
    Show(window);
}

void UIManager::Show(const Ref<UIAbstract>& window) {
    Guard(window->mWindowName, [&] {
        // The window has its render order before BeginOpen runs.
        window->ShowRoot();
        SortLayerWindows(window->mLayer);
        window->BeginOpen();
    });
}

void UIManager::SortLayerWindows(WindowLayer layer) {
    const int32_t barsOfTheMainGame = layer == WindowLayer::Hold ? 2 : 0;
    // In Hold, three loaded windows get the layer's value plus 2, 3 and 4. Windows that still load
    // use up no number; Show sorts again when they arrive.
    int32_t order = static_cast<int32_t>(layer) + barsOfTheMainGame;
    for (const Ref<UIAbstract>& window : GetWindowsByLayer(layer)) {
        if (!window->IsObjLoaded()) continue;
        window->mRenderOrder = order;
        // Going from back to front and moving each to the end leaves the siblings in the order of
        // the list.
        window->mRoot->SetAsLastSibling();
        window->mRoot->GetOrAdd<Canvas>()->SetSortNumber(order);
        window->SortRender();
        ++order;
    }
}

// ---- closing ----

void UIManager::CloseWindow(Ptr<UIAbstract> window) {
    // The flag is cleared at once, so closing twice, or again from within the closing, does
    // nothing.
    if (!window || !std::exchange(window->mIsOpen, false)) return;
    // Holds the window while the list drops its reference and the children are closed.
    const Ref<UIAbstract> closed = window;
    std::erase(allWindows->openByLayer[window->mLayer], closed);
    if (!window->mIsBound && window->TakesTouches()) SetEnableMask(false);  // it was still loading
    window->CloseWindowWithChild();
}

void UIManager::CloseWindow(const std::string& classEnum) {
    for (const Ref<UIAbstract>& window : GetWindow(classEnum)) window->Close();
}

void UIManager::CloseAll() {
    // Walks a copy, since WindowDestroy erases from the original.
    for (const Ref<UIAbstract>& window : RefList<UIAbstract>(allWindows->all)) window->Close();
}

bool UIManager::PressClose() {
    // The map is sorted by layer, so the reverse walk starts at the highest layer, and in each at
    // the front window. One without a usable button is passed over for the next behind it.
    for (const auto& [layer, windows] : std::views::reverse(allWindows->openByLayer))
        for (const Ref<UIAbstract>& window : std::views::reverse(windows)) {
            if (!window->IsObjLoaded()) continue;
            if (BackKeyButton::PressIn(window->GetWindowObj())) return true;
            const Ptr<Node> close = window->GetWindowObj()->FindDeep("m_btnClose");
            if (!close || !close->IsActiveInTree()) continue;
            // Keeps the button alive while its handlers run, as they may close its window.
            const Ref<Button> button = close->Get<Button>();
            button->Clicked.Invoke();
            return true;
        }
    return false;
}

void UIManager::WindowDestroy(Ptr<UIAbstract> window) {
    // The erased entry may be the last other reference. The lists by layer aren't touched here, so
    // the window should have been closed before.
    const Ref<UIAbstract> removed = window;
    std::erase(allWindows->all, removed);
    window->DestroyWindow();
}

// ---- questions ----

RefList<UIAbstract> UIManager::GetWindow(const std::string& classEnum) {
    return WindowsThat([&](const Ref<UIAbstract>& each) { return each->GetWindowName() == classEnum; });
}

RefList<UIAbstract> UIManager::GetWindows(WindowLayer layer) {
    return WindowsThat([layer](const Ref<UIAbstract>& each) { return each->GetWindowLayer() == layer; });
}

// This is the live list, so opening or closing a window of the layer while walking it would spoil
// the iteration. Asking for an unused layer adds an empty list.
const RefList<UIAbstract>& UIManager::GetWindowsByLayer(WindowLayer layer) { return allWindows->openByLayer[layer]; }

Ptr<Node> UIManager::GetLayer(WindowLayer layer) {
    Ptr<ComicSystem> comic = layer == WindowLayer::Comic ? Systems().Comic() : nullptr;
    if (comic && comic->Root()) return comic->Root();
    // The cast needs both enums to give the same number to the same layer.
    return ::UIManager::GetRectTransformOfLayer(static_cast<ViewLayer>(layer));
}

void UIManager::SetEnableMask(bool enable) {
    int32_t& requests = allWindows->maskRequests;
    // Two loads raise it to 2; the first to finish leaves 1 and the mask stays, the second brings
    // 0 and hides it. One switch-off too many stays at 0.
    requests = std::max(0, requests + (enable ? 1 : -1));
    if (allWindows->mask) allWindows->mask->SetActive(requests > 0);
}

float UIManager::SetMatchWidthOrHeight(float width, float height) {
    // 0 fits the width, 1 the height.
    const float ratio = height / width;
    if (ratio >= 2) return 0;
    // A screen of 1080 by 1920 has the ratio 1.78 and gets 1 - 0.444 / 0.833, about 0.47.
    return ratio <= 1.5f ? 1 : 1 - (ratio - 1.33333f) / 0.83336985f;
}

}  // namespace TD
