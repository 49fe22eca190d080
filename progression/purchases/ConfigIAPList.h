#pragma once
// The products of the stores: their prices, and what toy points can't pay for.

#include <span>
#include <string>
#include <string_view>

#include "progression/purchases/IapTypes.h"

namespace ConfigIAPList {

// Left out of whole lists of packs. Live servers may send it.
constexpr const char* Ignore_IAP_ID = "9999";

std::span<const char* const> AllList();                // those whose local prices the store is asked for
int32_t GetIapCategoryIndex(std::string_view dollar);  // its picture of gold, 1 to 5; 0 for an unknown price
bool IsValidDiscount(std::string_view origionProductId, std::string_view discountProductId);  // it is cheaper
bool CanUsingToyPoints2Purchase(EnumIapType iapType);
// Empty for an unknown one; in yuan "0".
std::string GetProductIdByDollar(std::string_view dollar);
std::string GetDollarByProductId(std::string_view productId);
std::string GetCNYByProductId(std::string_view productId);

}  // namespace ConfigIAPList
