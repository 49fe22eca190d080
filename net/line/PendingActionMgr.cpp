/*
 * Holds actions back until PostSendCommands, then starts a timer for each, and from then on starts
 * the timer of a new action at once.
 */
#include "net/line/PendingActionMgr.h"

#include <algorithm>

#include "engine/time/Timer.h"
#include "foundation/basic/logging/QNLogger.h"

void PendingActionMgr::PendingActionInQueue(const Callback<>& action, float delayTimeAfterLogin) {
    if (mIsInGame) return RunAfter(delayTimeAfterLogin, action);
    if (std::any_of(mPendingActions.begin(), mPendingActions.end(), [&](auto& each) { return each.action == action; }))
        return QNLogger::LogWarning("An action Is Aleady in Pending");
    constexpr double apart = 0.1;  // seconds
    // Three queued actions that ask for 0 seconds run after about 0.1, 0.2 and 0.3 seconds; a
    // refused duplicate takes no step.
    mLastDelay += apart;
    mPendingActions.push_back({action, mLastDelay + delayTimeAfterLogin});
}

void PendingActionMgr::PostSendCommands() {
    for (const Pending& each : std::exchange(mPendingActions, {})) RunAfter(each.delay, each.action);
    mIsInGame = true;
}

void PendingActionMgr::RunAfter(double delay, const Callback<>& action) {
    Timer::After(delay, action).AddTo(Disposables());
}
