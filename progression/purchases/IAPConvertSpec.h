#pragma once
// How packs are named and priced in views.

#include <string>

#include "progression/purchases/IapTypes.h"

namespace IAPConvertSpec {

int32_t GetConfigToyPointsByDollar(std::string_view dollar);  // 0 for a price without points
bool IsResType2AirplaneId(EnumIapType type);                  // these packs have a plane's id as their resource type
std::string CovertToDisplayDiscount(const std::string& discount);  // "3", three tenths of the price, is "70%"
std::string GetIAPPageTitle(EnumPageType pageType);
std::string GetIAPGroupTitle(EnumIapGroup group);

}  // namespace IAPConvertSpec

namespace IAPIconSpce {

std::string GetGoldIcon(std::string_view dollar);
std::string GetStampIcon(EnumIconStamp stamp);

}  // namespace IAPIconSpce

namespace IapPkgNameSpec {

std::string GetIapTitle(EnumIapGroup group, EnumIAPResType resourceType);
std::string GetIapResTitle(EnumIAPResType resourceType, EnumPackageListViewContentType contentType = {});

}  // namespace IapPkgNameSpec
