#include "ui/toasts/ToastView.h"

#include "engine/anim/Animator.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/layout/Layout.h"
#include "ui/controls/UIHotImage.h"
#include "ui/richtext/UIRichText.h"

namespace {
constexpr double removedAfter = 5;                  // it has faded by then, or made room for the next one
constexpr double shortPause = 0.75, longPause = 2;  // seconds
}  // namespace

// ---- a notice ----

void ToastItem::OnBind(Binder& node) {
    node("BgImage/RichText", mText);
    node("BgImage/IconImage", mIconImage);
    node("", mAnimator);
}

void ToastItem::OnInitializeComponent() {
    Timer::After(removedAfter, {this, &ToastItem::RemoveFromParent}).AddTo(Disposables());
    Timer::After(shortPause, {this, &ToastItem::WatchPlace}).AddTo(Disposables());
}

// If the press that caused a notice also opens or closes a page, the notice belongs to the page shown afterwards.
void ToastItem::WatchPlace() {
    const auto leave = [this, place = SeenPlace::Now()] {
        if (SeenPlace::Now() != place) RemoveFromParent();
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
    const ToastPlaces places = ToastPlaces::Now(isAnnouncing);
    // What he is reading at the top doesn't come again at the lower edge.
    if (places.IsLow && mPile->ChildAnchor == TextAnchor::UpperCenter && IsReading()) return;
    mToastRoot->SetWidth(places.Width);
    for (const Ref<Node>& notice : mToastRoot->Children()) {
        const Ptr<VerticalLayout> frame = notice->Get<VerticalLayout>();
        if (std::exchange(frame->ExpandsWidth, places.HideTitle) != places.HideTitle) frame->SetDirty();
    }
    const Vector4 edges = places.IsLow ? Vector4{0, ToastPlaces::AboveReport(), 0, 0} : Vector4{0, 0, 0, places.Top};
    if (std::exchange(mPlaces, places) == places && mPile->Padding == edges) return;
    const bool isApart = places.NewsTop > 0;
    mPile->Padding = edges;
    mPile->ChildAnchor = places.IsLow ? TextAnchor::LowerCenter : TextAnchor::UpperCenter;
    mAnnounceRoot->SetSiblingIndex(places.IsLow || isApart ? SIZE_MAX : 0);
    mAnnounceRoot->SetActive(places.HasNewsLine);
    mAnnounceRoot->Get<LayoutElement>()->SetIgnored(isApart);
    if (isApart) {
        mAnnounceRoot->SetAnchors({0.5f, 1}, {0.5f, 1});
        mAnnounceRoot->SetAnchoredPosition({0, -places.NewsTop - mAnnounceRoot->Size().y / 2});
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
