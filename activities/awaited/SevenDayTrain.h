#pragma once
// What others need of the seven-day training (ActivitySevenDayTrainDataCom), until it has a folder of its own.

#include "engine/core/Unbuilt.h"

namespace SevenDayTrain {
inline int32_t ExchangeId() { return Unbuilt(); }  // the card that its boxes hold; 0: not told
inline int32_t BoxId() { return Unbuilt(); }
}  // namespace SevenDayTrain
