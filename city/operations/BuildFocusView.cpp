/*
 * Moves the camera so that a building shows through the hole of a panel, and gives the zoom back
 * when the panel unloads. FocusOn remembers the building and waits a frame; Focus then works out
 * where the hole is and keeps the Disposable that undoes the zoom. CloseAndOpen hands this
 * Disposable to the next panel, so a row of panels undoes it once, at its end. A timer for views
 * whose building disappears and the cell for choosing a building are here too.
 */
#include "city/operations/BuildFocusView.h"

#include "city/buildings/BuildingLogic.h"
#include "engine/device/Screen.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "engine/world/Camera.h"
#include "foundation/basic/Agent.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

BuildFocusView::BuildFocusView() = default;

void BuildFocusView::OnCreateProvider() {
    SetActionBar(EProviderType::MATERIAL_BACK);
    ActionProvider->SetNeedBlockScene(false);
}

void BuildFocusView::OnBind(Binder& node) {
    node("background", [this] { OnCLickedBackItem(); });
    node("background/holeSpr", mHole);
    node("Sheet/nameNode/m_nameLabel", mName);
}

// The timer's holder keeps one timer: a second call before the next frame replaces the first, and
// Focus runs for the latest building.
void BuildFocusView::FocusOn(Ptr<BuildingLogic> logic) {
    mFocused = logic;
    mFocusTimer = Timer::NextFrame({this, &BuildFocusView::Focus});
}

// Only the first focus stores the player's zoom: later ones would store the zoom on the building.
void BuildFocusView::Focus() {
    Ptr<Camera> camera = Agent::GetUICamera();
    if (!camera || !mFocused) return;
    // The target is passed as a fraction of the screen: a hole at x 540 on a screen 1080 wide
    // gives 0.5, whatever the resolution.
    const Vector3 hole = camera->WorldToScreen(mHole->Position());
    const bool isFirst = mZoomRestorer.IsDisposed();
    const Disposable zoomRestorer = mFocused->DoCameraFocusWithBuildView(
        {hole.x / Screen::Size().x, hole.y / Screen::Size().y}, /*tweenAnim=*/true, /*needReverse=*/isFirst);
    if (isFirst) mZoomRestorer = zoomRestorer;
}

void BuildFocusView::CloseAndOpen(const Callback<>& openNext) {
    // Emptied before Close, because OnUnloaded disposes whatever is still in the field and would
    // zoom back between the two panels.
    Disposable zoomRestorer = std::exchange(mZoomRestorer, {});
    Close();
    openNext();
    // Null if the top view is no BuildFocusView, for example because openNext opened nothing; then
    // the zoom goes back at once.
    Ptr<BuildFocusView> next = UIManager::TryGetTopViewAsType<BuildFocusView>();
    // A panel that was open before has its own.
    if (next && next->mZoomRestorer.IsDisposed())
        next->mZoomRestorer = zoomRestorer;
    else
        zoomRestorer.Dispose();
}

void BuildFocusView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    mFocusTimer.Dispose();  // a focus after this would never be taken back
    mZoomRestorer.Dispose();
}

// Three rows of 120 ask for a height of 360. It is a preferred size, so the layout may give less.
void BuildFocusView::FitList(Ptr<TableView> list, size_t rows, float rowHeight) {
    list->GetNode()->Get<LayoutElement>()->SetPreferredSize(1, static_cast<float>(rows) * rowHeight);
}

void CloseWithBuilding(UIView& view, const Ref<BuildingLogic>& logic) {
    auto check = [&view, logic] {
        if (!logic || !logic->BModel()) view.Close();
    };
    // The view owns the timer, so the check ends with the view that it refers to. The lambda
    // copies `logic`, as the caller's reference may be gone by then.
    Timer::Every(1, {&view, check}).AddTo(view.Disposables());
}

void BuildBuildingItem::OnBind(Binder& node) {
    node("background", [this] { OnSelect(); });
    node("m_nodeIcon", mIcon);
    node("m_lblNum", mCount);
    node("m_lblLevel", mLevel);
    node("m_sprSelect", mSelectedMark);
    node("m_locked", mLocked);
}

void BuildBuildingItem::ShowBuilding(const std::string& icon, int32_t level, int32_t count, bool locked,
                                     bool selected) {
    mIcon->SetHotImageId(icon);
    ImageExtension::SetGrayForUI(mIcon->GetNode(), locked);
    // A count of 3 shows "3", while 1 or less leaves the label empty; a level of 0 or less is left
    // out in the same way.
    mCount->SetText(count > 1 ? std::to_string(count) : "");
    mLevel->SetText(level > 0 ? Lang::GetString(Lang::Level, level) : "");
    mLocked->SetActive(locked);
    mSelectedMark->SetActive(selected);
}
