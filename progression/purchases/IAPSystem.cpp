#include "progression/purchases/IAPSystem.h"

#include "foundation/utils/time/TimeHelper.h"

bool TrainGiftDataProvider::CanShowTrainGift() const { return TimeHelper::GetWorldTimestampInSec() < GiftEndTime; }
