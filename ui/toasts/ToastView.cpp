#include "ui/toasts/ToastView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/anim/Animator.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "scene/core/SceneSystem.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/UIRichText.h"

namespace {
constexpr double toastLife = 5, shortPause = 0.75, longPause = 2;  // seconds

// Distances from the upper edge.
constexpr float onPage = 0, onTitle = 2;
constexpr float belowTitle = 72;     // the news line's, between a page's title and its tabs
constexpr float belowButtons = 91;   // of a page's bar, while there is news
constexpr float belowBar = 104;      // of a scene
constexpr float overBuilding = 148;  // where the queues are, which go while a building shows its buttons
// From the lower edge, above the bubble of a new report: over the city and the map the queues lie at the top.
constexpr float aboveReport = 340;

bool HasTitle() {
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    return page && page->ActionProvider->GetLook().ActionBarStyle == EActionBarStyle::TITLE_BAR;
}

bool ShowsBarClearly() {  // below an alert it is dim
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    return page && page->ActionProvider->GetLook().ActionBarStyle != EActionBarStyle::UNABlE &&
           UIManager::AlertViewManager().IsEmpty();
}

bool ShowsButtonsOfBuilding() {
    const Ptr<BuildingSystem> buildings = Systems().Building();
    return buildings && buildings->InputMgr().SelectedBuilding();
}

SceneType SceneNow() {
    const Ptr<SceneSystem> scenes = HasSystems() ? Systems().Scene() : nullptr;
    return scenes ? scenes->SceneContext().CurrentSceneType() : SceneType::None;
}

bool IsOverLand() {
    const SceneType scene = SceneNow();
    return !UIManager::IsShowingPopupView() && (scene == SceneType::Home || scene == SceneType::BigMap);
}

// Where notices and the news line lie.
struct ToastPlaces {
    bool IsLow = false;      // notices at the lower edge
    bool IsOnTitle = false;  // notices over a page's title, and the news line below that
    bool HasNewsLine = true;
    float Top = 0;  // of the notices, unless they are low
};

ToastPlaces PlacesOnPage(bool isAnnouncing) {
    // A notice may cover a page's title, but neither the tabs below nor the news.
    const bool isNewsBelowTitle = isAnnouncing && ShowsBarClearly();
    if (HasTitle() && (!isAnnouncing || isNewsBelowTitle))
        return {.IsOnTitle = true, .HasNewsLine = isAnnouncing, .Top = onTitle};
    return {.Top = isNewsBelowTitle ? belowButtons : onPage};
}

ToastPlaces PlacesOnScene(bool isAnnouncing) {
    const bool isOverLand = IsOverLand(), isOverBuilding = isOverLand && ShowsButtonsOfBuilding();
    // Notices may not cover the towers' seats: there they take the place of the news line while there is no news.
    return {.IsLow = isOverLand && !isOverBuilding,
            .HasNewsLine = isAnnouncing || isOverLand,
            .Top = isOverBuilding ? overBuilding : belowBar};
}

// What he looks at.
struct SeenPlace {
    SceneType Scene;
    int32_t Page;         // the number of the window; 0: none is open
    const UIItem* Event;  // on the events' page
    int32_t Alert;        // as Page
    bool HasLowNotices;

    bool operator==(const SeenPlace&) const = default;
};

SeenPlace PlaceNow() {
    const Ptr<UIActionBarBaseView> page = UIManager::GetTopActionBarView();
    const Ptr<FragmentActivityViewBase> events = Cast<FragmentActivityViewBase>(page);
    const Ptr<UIView> alert = UIManager::AlertViewManager().VisibleTop();
    return {SceneNow(), page ? page->Sequence() : 0, events ? events->SubView().Raw() : nullptr,
            alert ? alert->Sequence() : 0, IsOverLand() && !ShowsButtonsOfBuilding()};
}
}  // namespace

// ---- a notice ----

void ToastItem::OnBind(Binder& node) {
    node("BgImage/RichText", mText);
    node("BgImage/IconImage", mIconImage);
    node("", mAnimator);
}

void ToastItem::OnInitializeComponent() {
    Timer::After(toastLife, {this, &ToastItem::RemoveFromParent}).AddTo(Disposables());
    Timer::After(shortPause, {this, &ToastItem::WatchPlace}).AddTo(Disposables());
}

// If the press that caused a notice also opens or closes a page, the notice belongs to the page shown afterwards.
void ToastItem::WatchPlace() {
    const auto leave = [this, place = PlaceNow()] {
        if (PlaceNow() != place) RemoveFromParent();
    };
    const auto watch = [this, leave] { Timer::EveryFrame({this, leave}).AddTo(Disposables()); };
    Timer::After(longPause - shortPause, {this, watch}).AddTo(Disposables());
}

void ToastItem::InitToastItem(const ToastInfo& toastInfo) {
    mText->SetText(toastInfo.Toast);
    mIconImage->SetActive(!toastInfo.ToastIconName.empty());
    mIconImage->SetHotImageId(toastInfo.ToastIconName);
}

void ToastItem::PlayShortAnim() { mAnimator->SetTrigger("Short"); }
void ToastItem::PlayLongAnim() { mAnimator->SetTrigger("Long"); }

// ---- the view ----

void ToastView::OnBind(Binder& node) {
    node("", mPile);
    node("ActivityRoot", mActivityRoot);
    node("ToastRoot", mToastRoot);
    node("AnnounceRoot", mAnnounceRoot);
}

void ToastView::OnInitializeComponent() {
    mAnnounceItem = AddSubitemToNode<AnnounceItem>(mAnnounceRoot);
    mAnnounceItem->Hide();
    mActivityItem = AddSubitemToNode<ActivityItem>(mActivityRoot);
    mActivityItem->Hide();
    FindPlace();
    Timer::EveryFrame({this, &ToastView::FindPlace}).AddTo(Disposables());
}

void ToastView::FindPlace() {
    const bool isAnnouncing = mAnnounceItem->Root()->IsActive();
    const ToastPlaces places =
        UIManager::IsShowingPopupView() ? PlacesOnPage(isAnnouncing) : PlacesOnScene(isAnnouncing);
    // What he is reading at the top doesn't come again at the lower edge.
    if (places.IsLow && mPile->ChildAnchor == TextAnchor::UpperCenter && IsReading()) return;
    const Vector4 edges = places.IsLow ? Vector4{0, aboveReport, 0, 0} : Vector4{0, 0, 0, places.Top};
    const Ptr<LayoutElement> news = mAnnounceRoot->Get<LayoutElement>();
    if (mPile->Padding == edges && mAnnounceRoot->IsActive() == places.HasNewsLine &&
        news->IsIgnored() == places.IsOnTitle)
        return;
    mPile->Padding = edges;
    mPile->ChildAnchor = places.IsLow ? TextAnchor::LowerCenter : TextAnchor::UpperCenter;
    mAnnounceRoot->SetSiblingIndex(places.IsLow || places.IsOnTitle ? SIZE_MAX : 0);
    mAnnounceRoot->SetActive(places.HasNewsLine);
    // The news line stays below the title, over the lower edge of a notice that covers that.
    news->SetIgnored(places.IsOnTitle);
    if (places.IsOnTitle) {
        mAnnounceRoot->SetAnchors({0.5f, 1}, {0.5f, 1});
        mAnnounceRoot->SetAnchoredPosition({0, -belowTitle - mAnnounceRoot->Size().y / 2});
    }
    mPile->SetDirty();
}

bool ToastView::IsReading() const {
    return !mToastRoot->Children().empty() && Clock::RealTime() - mShownAt >= shortPause;
}

void ToastView::CreateToast(const std::string& toast, const std::string& iconName) {
    if (!IsInitialized()) return;  // without its template there is no place for notices
    mToastQueue.push_back({toast, iconName});
    if (mNextTimer.IsDisposed()) ShowNext();
}

// If one can't be shown, the next ones still are.
void ToastView::ShowNext() {
    mNextTimer.Dispose();
    if (mToastQueue.empty()) return;
    ToastInfo info = std::move(mToastQueue.front());
    mToastQueue.pop_front();
    // With room for only one, each notice stays longer, as another one would replace it before he can read on.
    const bool isShort = !mToastQueue.empty() && (Room() > 1 || mToastQueue.front().Toast == info.Toast);
    mNextTimer = Timer::After(isShort ? shortPause : longPause, {this, &ToastView::ShowNext});
    Guard("a toast", [&] { AddNotice(info, isShort); });
}

void ToastView::AddNotice(const ToastInfo& info, bool isShort) {
    Ref<ToastItem> item = AddSubitemToNode<ToastItem>(mToastRoot);
    item->InitToastItem(info);
    if (isShort)
        item->PlayShortAnim();
    else
        item->PlayLongAnim();
    mShownAt = Clock::RealTime();
    HideOlder();
}

// How many are shown at once. More than one on a page would cover what he reads and presses.
size_t ToastView::Room() const { return mPile->ChildAnchor == TextAnchor::LowerCenter ? 2 : 1; }

void ToastView::HideOlder() {
    const RefList<Node>& notices = mToastRoot->Children();
    for (size_t i = 0; i + Room() < notices.size(); ++i) notices[i]->SetActive(false);
}

void ToastView::CreateAnnounceToast(const std::string& announceToast) {
    if (IsInitialized()) mAnnounceItem->SetContent(announceToast);
}

void ToastView::CreateActivityToast(const std::string& activityToast) {
    if (IsInitialized()) mActivityItem->Begin(activityToast);
}

void ToastView::Clear() {
    if (mAnnounceItem) mAnnounceItem->Clear();
}
