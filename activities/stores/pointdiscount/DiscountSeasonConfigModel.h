#pragma once

#include <cstdint>
#include <string>

// A step by which a pack becomes cheaper: the product that it is sold as then, and the points that it takes.
struct DiscountSeasonConfigModel {
    std::string ProductId;
    int32_t NeedPoint = 0;
};
