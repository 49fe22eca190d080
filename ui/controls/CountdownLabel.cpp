#include "ui/controls/CountdownLabel.h"

#include <algorithm>

#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/ui/text/Text.h"

namespace {

constexpr double firstPauseSeconds = 5;

// Before there is a session, the device's clock serves.
int64_t CountdownNow() {
    const int64_t world = TimeHelper::GetWorldTimestampInMilliSec();
    return world != 0 ? world : static_cast<int64_t>(Clock::RealTime() * 1000);
}

}  // namespace

void CountdownLabel::OnBind(Binder& node) { node("", mLabel); }

void CountdownLabel::OnDestroy() {
    Stop();
    UIItem::OnDestroy();
}

void CountdownLabel::UntilMs(int64_t worldTimeInMilliSec, Callback<> onEnd) {
    mEndInMilliSec = worldTimeInMilliSec;
    mShownSeconds = -1;
    const bool runs = SecondsLeft() > 0;
    mOnEnd = runs ? std::move(onEnd) : nullptr;
    mTimer = runs ? Timer::EveryFrame({this, &CountdownLabel::Tick}) : Disposable();  // all change in the same frame
    Tick();
}

void CountdownLabel::For(double seconds, Callback<> onEnd) {
    UntilMs(CountdownNow() + Truncate64(seconds * 1000), std::move(onEnd));
}

void CountdownLabel::AskAt(int64_t worldTimeInSec, const Callback<>& ask) {
    if (worldTimeInSec <= 0) return Stop();
    const auto askNow = [this, ask] {
        AskLater(ask);
        ask();
    };
    Until(worldTimeInSec, {this, askNow});
    if (SecondsLeft() > 0) {
        mPauseSeconds = firstPauseSeconds;
        return;
    }
    mPauseSeconds = std::max(mPauseSeconds, firstPauseSeconds);  // it may be this label's first time
    AskLater(ask);                                               // the server has only just sent this time
}

void CountdownLabel::AskLater(const Callback<>& ask) {
    const auto askAgain = [this, ask] {
        mPauseSeconds *= 2;
        AskLater(ask);
        ask();
    };
    mTimer = Timer::After(mPauseSeconds, {this, askAgain});
}

void CountdownLabel::SetText(const std::string& text) {
    Stop();
    mLabel->SetText(text);
}

int32_t CountdownLabel::SecondsLeft() const {
    // From one whole second to another, as all times that were sent in seconds: so two labels agree on one end.
    const int64_t now = CountdownNow(), least = now < mEndInMilliSec ? 1 : 0;
    return static_cast<int32_t>(std::clamp<int64_t>(mEndInMilliSec / 1000 - now / 1000, least, INT32_MAX));
}

void CountdownLabel::Tick() {
    const int32_t left = SecondsLeft();
    if (std::exchange(mShownSeconds, left) == left) return;
    mLabel->SetText(Format(Pattern, Write(left)));
    if (left == 0) Stop();
    const Callback<> onEnd = left == 0 ? std::exchange(mOnEnd, nullptr) : nullptr;
    OnTick(left);
    onEnd();
}
