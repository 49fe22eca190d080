#include "city/items/ShopSaleConfig.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"

void ShopSaleConfig::SetHotGroup(EnumHotGroup group) {
    mHotGroup = group;
    Currency = group == EnumHotGroup::Hot_V3_ToyPoint ? EnumTradeCurrency::ToyPoints : EnumTradeCurrency::Gold;
}

int32_t ShopSaleConfig::DiscountPrice() const {
    if (mHotGroup != EnumHotGroup::Hot_V1_Local) return mDiscountPrice;
    // Live servers may give effects that lower it. Ours gives none, and takes the original price.
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::BuyGoodsGoldCost, OriginPrice);
}

int32_t ShopSaleConfig::GetDiscount() const {
    return OriginPrice == 0 ? 100 : static_cast<int32_t>(DiscountPrice() * int64_t{100} / OriginPrice);
}
