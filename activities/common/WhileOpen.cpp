/*
 * Wraps a request so that each call first brings the event's state up to the current second, then
 * asks if it is Open.
 */
#include "activities/common/WhileOpen.h"

#include "activities/framework/GameActivity.h"
#include "foundation/utils/time/TimeHelper.h"

Callback<> WhileOpen(const Ref<IGameActivity>& event, const Callback<>& ask) {
    const auto askWhileOpen = [event = event.Raw(), ask] {
        event->DecideAt(TimeHelper::GetWorldTimestampInSec());  // its own tick may come a moment later
        if (event->State() == EnumActivityState::Open) ask();
    };
    return {event, askWhileOpen};
}
