#include "activities/common/AskForNext.h"

#include <algorithm>
#include <memory>

#include "activities/framework/GameActivity.h"
#include "app/KelSystemManager.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/SessionSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/CountdownLabel.h"

namespace {

constexpr int64_t secondsLate = 2;  // so much later the server may begin a day or a round

}  // namespace

bool ComesBeforeEnd(int64_t next, int64_t end) { return next > 0 && (end == 0 || next < end); }

bool AskForNext(CountdownLabel& label, int64_t next, int64_t end, const Callback<>& ask) {
    if (!ComesBeforeEnd(next, end)) {
        label.SetText("");
        return false;
    }
    // It asks again and again, so the end may come before an answer.
    const auto askBeforeEnd = [end, ask] {
        if (ComesBeforeEnd(TimeHelper::GetWorldTimestampInSec(), end)) ask();
    };
    label.AskAt(next, {&label, askBeforeEnd});
    return true;
}

bool AskForNext(CountdownLabel& label, int64_t next, const IGameActivity& event, const Callback<>& ask) {
    return AskForNext(label, next, event.GetInfo().EndTime, ask);
}

bool AskForNextMs(CountdownLabel& label, int64_t next, const IGameActivity& event, const Callback<>& ask) {
    constexpr int64_t msPerSecond = 1000;
    return AskForNext(label, (next + msPerSecond - 1) / msPerSecond, event, ask);
}

bool AskAfter(CountdownLabel& label, int64_t last, const IGameActivity& event, const Callback<>& ask) {
    return AskForNext(label, last > 0 ? last + 1 : 0, event, ask);
}

void AskSoonAfter(CountdownLabel& label, int64_t end, const Callback<>& ask) {
    const auto askSoon = [&label, ask] { Timer::After(secondsLate, ask).AddTo(label.WhileBound()); };
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    label.WhileBound().Clear();
    if (now >= end && now < end + secondsLate) askSoon();  // the page has been opened just then
    label.Until(end, {&label, askSoon});
}

int64_t EndOfToldDay() {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    int64_t end = TimeHelper::GetTomorrowTimeInSec();
    // Asked after midnight, the session answers with the midnight that has passed, and only then moves on to the next.
    if (end < now) end = TimeHelper::GetTomorrowTimeInSec();
    const int64_t midnight = end - TimeHelper::ONE_DAY;
    return now < midnight + secondsLate ? midnight : end;
}

bool AskWhileOver::IsDue(bool isOver) {
    constexpr int64_t firstPause = 5;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (!isOver) mNextTime = mPause = 0;
    if (!isOver || now < mNextTime) return false;
    mPause = std::max(mPause * 2, firstPause);
    mNextTime = now + mPause;
    return true;
}

// Not all players ask in the same second.
Disposable AskEachDay(IGameActivity& event, const Callback<>& ask) {
    constexpr float firstSecond = 1, lastSecond = 10;
    const auto askBeforeEnd = [&event, ask] {
        if (ComesBeforeEnd(TimeHelper::GetWorldTimestampInSec(), event.GetInfo().EndTime)) ask();
    };
    const auto onMidnight = [&event, askBeforeEnd, wait = std::make_shared<SerialDisposable>()] {
        *wait = Timer::After(Random::Range(firstSecond, lastSecond), {&event, askBeforeEnd});
    };
    return User().Tomorrow.ObserveChange().Subscribe({&event, onMidnight});
}

bool GoesOnTomorrow(const IGameActivity& event) {
    return ComesBeforeEnd(TimeHelper::GetTomorrowTimeInSec(), event.GetInfo().EndTime);
}

void TellToComeTomorrow(const IGameActivity& event) {
    // "Come back tomorrow for more.", "This is the event's last day."
    ToastOf(GoesOnTomorrow(event) ? "continuousrecharge_btn2" : "event_last_day");
}
