// The line of announcements, and the banner of the trader's event.

#include <algorithm>

#include "activities/stores/businessmen/Businessmen.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "ui/richtext/UIRichText.h"
#include "ui/style/StyledText.h"
#include "ui/toasts/ToastView.h"

// ---- the line ----

namespace {
constexpr int announceTimes = 3;
constexpr float announceSpeed = 80;  // units per second
}  // namespace

void AnnounceItem::OnBind(Binder& node) {
    node("Mask/RichText", mRichText);
    node("CloseBtnArea", &AnnounceItem::OnClose);
}

void AnnounceItem::SetContent(const std::string& text) {
    Enqueue(text);
    // While a text runs, the new one only waits; the end of the tween fetches it.
    if (!mRunTween || !mRunTween->IsPlaying()) RunNext();
}

// Each text that already waits then runs only once more.
void AnnounceItem::Enqueue(const std::string& text) {
    // The text on screen isn't queued again.
    if (text == mCurrentText) return;
    std::deque<std::string> waiting;
    for (const std::string& each : mWaitingTexts)
        if (each != mCurrentText && !std::count(waiting.begin(), waiting.end(), each)) waiting.push_back(each);
    // If A runs and waits twice more, a new B leaves B, B, B. A new C then leaves B, C, C, C.
    waiting.insert(waiting.end(), announceTimes, text);
    mWaitingTexts = std::move(waiting);
}

void AnnounceItem::RunNext() {
    if (mWaitingTexts.empty()) return;
    Show();
    mCurrentText = mWaitingTexts.front();
    mWaitingTexts.pop_front();
    Ptr<Node> label = mRichText->GetNode();
    mRichText->SetText(mCurrentText);
    label->SetSize({mRichText->PreferredWidth(), mRichText->PreferredHeight()});
    label->SetAnchoredPosition({label->Size().x / 2, 0});
    if (mRunTween) mRunTween->Kill();
    // The way is the label's width plus its parent's, so long texts take longer at the same speed.
    // With 200 and 400 it is 600 units: from x 100 to -500 in 7.5 seconds.
    float distance = label->Size().x + label->Parent()->Size().x;
    mRunTween = Tween::MoveLocalAxis(label, 0, label->Size().x / 2 - distance, distance / announceSpeed);
    mRunTween->SetEase(Ease::Linear)->OnComplete({this, &AnnounceItem::RunNextOrHide});
}

void AnnounceItem::RunNextOrHide() {
    if (!mWaitingTexts.empty()) return RunNext();
    // OnClose and Clear come here in the middle of a run, which must not go on while hidden.
    if (mRunTween) mRunTween->Kill();
    Hide();
    // Otherwise Enqueue would ignore the same text when it is announced again later.
    mCurrentText.clear();
}

void AnnounceItem::OnClose() {
    // Drops the closed text's remaining runs; other texts still get their turn.
    std::erase(mWaitingTexts, mCurrentText);
    RunNextOrHide();
}

void AnnounceItem::Clear() {
    mWaitingTexts.clear();
    RunNextOrHide();
}

void AnnounceItem::OnDestroy() {
    // The tween's completion calls this item, so it must not outlive it.
    if (mRunTween) mRunTween->Kill();
    UIItem::OnDestroy();
}

// ---- the banner ----

void ActivityItem::OnBind(Binder& node) {
    node("BgImage/Text", mText);
    node("BgImage", &Businessmen::ShowView);
    node("", mAnimator);
}

void ActivityItem::Begin(const std::string& text) {
    Show();
    mText->SetText(text);
    mAnimator->Play("ActivityAnim");
    // Drops the timer of an earlier banner, which would hide this one too soon.
    Disposables().Clear();
    Timer::After(mAnimator->StateLength(), {this, &ActivityItem::Hide}).AddTo(Disposables());
}
