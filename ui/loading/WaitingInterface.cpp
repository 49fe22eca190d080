#include "ui/loading/WaitingInterface.h"

#include "engine/time/Timer.h"

namespace {
constexpr double indicatorDelay = 0.03;
}

void WaitingInterface::OnBind(Binder& node) { node("BusyIndicator", _BusyIndicator); }

void WaitingInterface::ShowWithAutoHideDuration(float durationInSec) {
    Disposables().Clear();
    if (durationInSec > 0) Timer::After(durationInSec, {this, &WaitingInterface::Hide}).AddTo(Disposables());
    if (_BusyIndicator) {  // a template may do without it; ours has one
        _BusyIndicator->SetActive(false);
        Timer::After(indicatorDelay, {this, [this] { _BusyIndicator->SetActive(true); }}).AddTo(Disposables());
    }
    Show();
}

void WaitingInterface::OnHide() {
    UIView::OnHide();
    Disposables().Clear();
}
