/*
 * Works out a throne's state from the world clock and its four stored times at each call, so
 * nothing needs updating when a phase passes; the end of the state and the seconds left build on
 * it.
 */
#include "worldmap/kingdom/throne/ThroneCalendar.h"

#include "foundation/utils/time/TimeHelper.h"

EnumBigThroneState ThroneCalendar::BigThroneState() const {
    using enum EnumBigThroneState;
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    if (OpenTimeStamp == 0) return NotOpen;
    if (now < OpenTimeStamp) return OpenNoKing;
    // A phase includes its start and excludes its end: at exactly ReadyTimeStamp it is war, at
    // exactly EndTimeStamp peace.
    if (ReadyTimeStamp <= now && now < EndTimeStamp) return WarTime;
    return StartTimeStamp <= now && now < ReadyTimeStamp ? ReadyTime : PeaceTime;
}

int64_t ThroneCalendar::StateEndTimeStamp() const {
    switch (BigThroneState()) {
        case EnumBigThroneState::NotOpen: return 0;
        case EnumBigThroneState::ReadyTime: return ReadyTimeStamp;
        case EnumBigThroneState::WarTime: return EndTimeStamp;
        default: return StartTimeStamp;
    }
}

int32_t ThroneCalendar::LeftTime() const {
    if (BigThroneState() == EnumBigThroneState::NotOpen) return 0;
    // Cut to whole seconds: 1999 ms left give 1.
    return static_cast<int32_t>((StateEndTimeStamp() - TimeHelper::GetWorldTimestampInMilliSec()) / 1000);
}
