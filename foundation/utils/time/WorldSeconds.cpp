/*
 * Polls the world time in every frame and calls back when its whole second differs from the last
 * one seen.
 */
#include "foundation/utils/time/WorldSeconds.h"

#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"

Disposable EachWorldSecond(Callback<> call) {
    // It starts from the present second, so subscribing causes no call; a jump over several
    // seconds gives one.
    return Timer::EveryFrame([call = std::move(call), last = TimeHelper::GetWorldTimestampInSec()]() mutable {
        if (const int32_t now = TimeHelper::GetWorldTimestampInSec(); std::exchange(last, now) != now) call();
    });
}
