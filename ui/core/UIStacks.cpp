/*
 * Keeps views in vectors whose last element is the top, and moves pause, show and resume along as
 * that top changes. A push pauses the old top, appends the new view and resumes it. RemoveView
 * only unlinks a view, while the bulk closes also destroy theirs, and resume at most once, at
 * their end. Changes to full-screen views lead to a new canvas order where the stack asks for one.
 */
#include "ui/core/UIStacks.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "ui/cells/FlyCell.h"
#include "ui/core/UIManager.h"

namespace {
// An alert without a background, such as a gain that flies, leaves taps and the back key to what lies below it.
bool LetsThrough(const UIView& alert) {
    // An alert with no BG node at all still blocks; only an inactive BG lets input through.
    const Ptr<Node> background = alert.Root()->Find("BG");
    return background && !background->IsActive();
}
}  // namespace

Ptr<UIView> UIStackManager::GetTopView() const { return mViews.empty() ? nullptr : Ptr<UIView>(mViews.back()); }
Ptr<UIView> UIStackManager::PeakTop() const { return mViews.size() > mKeepBottomViews ? GetTopView() : nullptr; }

void UIStackManager::PushView(Ref<UIView> view) {
    // Must come before the push, because it pauses whatever is last in mViews.
    OnPauseTopView();
    mViews.push_back(view);
    OnResumeTopView();
    if (view->IsFullScreen()) ReorderCanvas();
}

void UIStackManager::RemoveView(const Ref<UIView>& view) {
    if (std::erase(mViews, view) && view->IsFullScreen()) ReorderCanvas();
    UIManager::OnViewClosed(view);
    if (UIManager::AutoResume()) OnResumeTopView();
}

// An error here must neither keep a new view off the stack, nor stop the way back to the others.
void UIStackManager::OnPauseTopView() {
    if (Ref<UIView> top = GetTopView()) Guard("the pause of " + top->Name(), [&] { top->OnPause(); });
}

void UIStackManager::OnResumeTopView() {
    Ref<UIView> top = GetTopView();
    if (!top || NeedMaskViewToShow(*top)) return;
    Guard("the return to " + top->Name(), [&] {
        top->Show();
        top->OnResume();
    });
}

// Pass a reference held outside mViews: the erase shifts or destroys elements, so one taken from
// the vector would change underneath this function.
void UIStackManager::CloseView(const Ref<UIView>& view) {
    if (!std::erase(mViews, view)) return;
    view->SetCloseNotification(nullptr);
    UIManager::OnViewClosed(view);
    view->Destroy();
}

void UIStackManager::CloseAllView() {
    while (!mViews.empty()) CloseView(Ref<UIView>(mViews.back()));
    ReorderCanvas();
}

Ptr<UIView> UIStackManager::NextToClose() const {
    // With five views and one kept, this tries indexes 4 down to 1. Views that wait for an answer
    // are skipped and stay open.
    for (size_t i = mViews.size(); i > mKeepBottomViews && !NeedMaskViewToHide(*mViews[i - 1]); --i)
        if (!mViews[i - 1]->WaitsForAnswer()) return mViews[i - 1];
    return nullptr;
}

void UIStackManager::CloseToBottom(bool autoResume) {
    while (const Ref<UIView> next = NextToClose()) CloseView(next);
    if (autoResume) OnResumeTopView();
    ReorderCanvas();
}

void UIStackManager::CloseViewInLayers(const std::vector<ViewLayer>& layers) {
    if (layers.empty()) return;
    // Iterates over a copy because CloseView erases from mViews.
    for (const Ref<UIView>& view : std::vector(mViews))
        if (std::count(layers.begin(), layers.end(), view->Layer())) CloseView(view);
    ReorderCanvas();
    OnResumeTopView();
}

// Behind the highest full-screen view nothing needs to be drawn.
void UIStackManager::ReorderCanvas() {
    if (!mReordersCanvases) return;
    // Stays Bottom if no view is full-screen.
    ViewLayer highest = ViewLayer::Bottom;
    for (const Ref<UIView>& view : mViews)
        if (view->IsFullScreen()) highest = std::max(highest, view->Layer());
    UIManager::ReorderCanvas(highest);
}

void UIActionBarViewManager::PushView(Ref<UIView> view) {
    FlyCell::Hide();
    for (const Ref<UIView>& below : std::vector(mViews))
        Guard("the hiding of " + below->Name(), [&] { below->Hide(); });
    UIStackManager::PushView(std::move(view));
}

// Never calls Show, so a hidden top alert gets no OnResume either.
void UIAlertViewManager::OnResumeTopView() {
    if (Ref<UIView> top = GetTopView(); top && top->IsVisible())
        Guard("the return to " + top->Name(), [&] { top->OnResume(); });
}

Ptr<UIView> UIAlertViewManager::VisibleTop() const {
    for (size_t i = mViews.size(); i-- > 0;)
        if (mViews[i]->IsVisible() && !LetsThrough(*mViews[i])) return mViews[i];
    return nullptr;
}
