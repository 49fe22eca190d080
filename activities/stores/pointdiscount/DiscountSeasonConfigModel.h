#pragma once

#include <cstdint>
#include <string>

// A step that makes a pack cheaper: the product that sets the new price, and the points needed.
struct DiscountSeasonConfigModel {
    std::string ProductId;
    int32_t NeedPoint = 0;
};
