#include "worldmap/kingdom/throne/ThroneCalendar.h"

#include "foundation/utils/time/TimeHelper.h"

EnumBigThroneState ThroneCalendar::BigThroneState() const {
    using enum EnumBigThroneState;
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    if (OpenTimeStamp == 0) return NotOpen;
    if (now < OpenTimeStamp) return OpenNoKing;
    if (ReadyTimeStamp <= now && now < EndTimeStamp) return WarTime;
    return StartTimeStamp <= now && now < ReadyTimeStamp ? ReadyTime : PeaceTime;
}

int32_t ThroneCalendar::LeftTime() const {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    switch (BigThroneState()) {
        case EnumBigThroneState::NotOpen: return 0;
        case EnumBigThroneState::ReadyTime: return static_cast<int32_t>((ReadyTimeStamp - now) / 1000);
        case EnumBigThroneState::WarTime: return static_cast<int32_t>((EndTimeStamp - now) / 1000);
        default: return static_cast<int32_t>((StartTimeStamp - now) / 1000);
    }
}
