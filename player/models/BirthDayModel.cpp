#include "player/models/BirthDayModel.h"

#include "foundation/utils/time/TimeHelper.h"

bool BirthDayModel::IsInBirthDay() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    return StartTime < now && now < EndTime;
}
