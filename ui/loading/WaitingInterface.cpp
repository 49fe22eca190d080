#include "ui/loading/WaitingInterface.h"

#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "ui/core/UIManager.h"

void WaitingInterface::OnBind(Binder& node) { node("BusyIndicator", mBusyIndicator); }

void WaitingInterface::ShowWithAutoHideDuration(float durationInSec) {
    Disposables().Clear();
    Root()->GetOrAdd<AlphaGroup>()->SetTakesHits(true);
    if (durationInSec > 0) Timer::After(durationInSec, {this, &WaitingInterface::Hide}).AddTo(Disposables());
    if (mBusyIndicator) {  // a template may do without it; ours has one
        mBusyIndicator->SetActive(false);
        Timer::After(IndicatorDelay, {this, [this] { mBusyIndicator->SetActive(true); }}).AddTo(Disposables());
    }
    Show();
}

void WaitingInterface::LetTouchesThrough() {
    UIManager::GetRectTransformOfLayer(ViewLayer::Cover)
        ->Find("waitinginterface")
        ->Get<AlphaGroup>()
        ->SetTakesHits(false);
}

void WaitingInterface::OnHide() {
    UIView::OnHide();
    Disposables().Clear();
}
