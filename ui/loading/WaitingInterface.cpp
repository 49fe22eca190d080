/*
 * Blocks touches at once, shows the busy ring after a short delay and can hide itself after a
 * given time. Its timers are kept in Disposables, which each new show and each hide clears, so a
 * timer set for one wait can't act on the next.
 */
#include "ui/loading/WaitingInterface.h"

#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "ui/core/UIManager.h"

void WaitingInterface::OnBind(Binder& node) { node("BusyIndicator", mBusyIndicator); }

void WaitingInterface::ShowWithAutoHideDuration(float durationInSec) {
    Disposables().Clear();
    const Ptr<AlphaGroup> look = Root()->GetOrAdd<AlphaGroup>();
    look->SetTakesHits(true);
    // A slow appearance begun by LetTouchesThrough may still run, and would overwrite the alpha
    // that is set next.
    Tween::KillAll(look);
    look->SetAlpha(1);
    if (durationInSec > 0) Timer::After(durationInSec, {this, &WaitingInterface::Hide}).AddTo(Disposables());
    if (mBusyIndicator) {  // a template may do without it; ours has one
        mBusyIndicator->SetActive(false);
        Timer::After(IndicatorDelay, {this, [this] { mBusyIndicator->SetActive(true); }}).AddTo(Disposables());
    }
    Show();
}

void WaitingInterface::LetTouchesThrough() {
    constexpr double untilSeen = 2;  // seconds; a quick answer comes before he notices anything
    const Ptr<AlphaGroup> look =
        UIManager::GetRectTransformOfLayer(ViewLayer::Cover)->Find("waitinginterface")->Get<AlphaGroup>();
    look->SetTakesHits(false);
    // The cubic curve stays faint at first: after 1 of the 2 seconds the alpha is 0.5 * 0.5 * 0.5
    // = 0.125.
    Tween::Value<float>(look, 0, 1, untilSeen, {look, &AlphaGroup::SetAlpha})->SetEase(Ease::InCubic);
}

void WaitingInterface::OnHide() {
    UIView::OnHide();
    Disposables().Clear();
}
