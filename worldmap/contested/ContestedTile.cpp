/*
 * Turns a building's status and end time into a caption, a style and a time, and writes these to a
 * pair of labels. Of() makes the state and ShowOn() displays it, counting up, counting down or
 * without a time.
 */
#include "worldmap/contested/ContestedTile.h"

#include "app/specs/SmallSpecs.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/ViewParts.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

namespace {
// 31,536,000,000, too much for 32 bits: the LL makes the product 64 bits wide.
constexpr int64_t yearInMilliseconds = 365 * 86'400'000LL;
}

ContestState ContestState::Of(EnumSmallThroneInfoStatus status, int64_t endTime) {
    using enum TextStyleEnum;
    // Servers send a far date for a state without an end. True ends are less than a year away, also once
    // StatusEndTimeMax has passed.
    const int64_t inAYear = TimeHelper::GetWorldTimestampInMilliSec() + yearInMilliseconds;
    // Dropped only if it lies beyond both limits. With 0 the caption stays, but without a
    // countdown.
    if (endTime > std::max(SmallThroneTileModel::StatusEndTimeMax, inAYear)) endTime = 0;
    switch (status) {
        case EnumSmallThroneInfoStatus::Protect:
            return {Lang::GetString("territory_protect_label"), New_Green_Normal_, endTime};
        case EnumSmallThroneInfoStatus::Battle: return {Lang::GetString("110085"), New_Red_Normal_, endTime};  // "War"
        case EnumSmallThroneInfoStatus::Occupied:
            return {Lang::GetString("stronghold_state_occupied"), New_Green_Normal_};
        case EnumSmallThroneInfoStatus::Idle:
            return {Lang::GetString("stronghold_state_not_occupied"), New_Green_Normal_};
    }
    // Reached by a number outside the enum; the empty title means that there is no plate.
    return {};
}

// A start that has been reached wins over an end time. One that is still ahead is ignored.
void ContestState::ShowOn(StyledText& title, CountdownLabel& time) const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    const bool countsUp = StartTime > 0 && StartTime <= now;
    title.SetText(Title);
    title.SetStyle(Style);
    if (const Ptr<StyledText> label = Cast<StyledText>(time.Label()))
        label->SetStyle(countsUp ? TextStyleEnum::White_Normal_ : Style);
    time.Label()->SetActive(countsUp || EndTime > now);
    if (countsUp) {
        // Ignores the remaining seconds that the label passes in: a start 90,500 ms ago gives 90
        // seconds.
        time.Write = [start = StartTime](int32_t) {
            const int64_t seconds = (TimeHelper::GetWorldTimestampInMilliSec() - start) / 1000;
            return TimeSpec::SecondsToTimeString(static_cast<int32_t>(seconds));
        };
        time.UntilMs(now + yearInMilliseconds);  // the end is never reached: the label only has to tick
    } else {
        // Set again, as an earlier call may have left the function that counts up.
        time.Write = &TimeSpec::SecondsToTimeString;
        time.UntilMs(EndTime);
    }
}
