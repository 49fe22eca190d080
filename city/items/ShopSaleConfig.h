#pragma once
// How a thing is sold.

#include "engine/reactive/ReactiveProperty.h"

struct ShopSaleConfig : Counted {
    ReactiveProperty<int32_t> MaxLimit, CurLimit;  // purchases in a period, and those left
    ReactiveProperty<int32_t> AllianceShopMaxLimit, AllianceShopCurLimit;
    ReactiveProperty<int64_t> NextRefreshTime;
};
