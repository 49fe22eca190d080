/*
 * Picks the quality sprite by category, makes the sale config the first time it is asked for, and
 * ends subscriptions on disposal.
 */
#include "ui/items/ItemPresenterInfo.h"

#include "city/items/ItemSpec.h"
#include "city/items/ShopSaleConfig.h"

std::string ItemPresenterInfo::ColorStr() const {
    switch (Category) {
        case EnumItemPresenterCategory::Item:
        case EnumItemPresenterCategory::BluePrintMaterial: return ItemSpec::GetItemQualityBg(Color());
        case EnumItemPresenterCategory::AirplanePilot: return "tool_3";  // pilots have no quality of their own
        default: return "";
    }
}

Ptr<ShopSaleConfig> ItemPresenterInfo::SaleConfig() {
    // mSaleConfig is private, so an override of InitShopSaleConfig has to store its config through
    // SetSaleConfig.
    if (!mSaleConfig) InitShopSaleConfig();
    return mSaleConfig;
}
void ItemPresenterInfo::InitShopSaleConfig() { mSaleConfig = Make<ShopSaleConfig>(); }

void ItemPresenterInfo::Dispose() {
    Count.Dispose();
    mDisposables.Clear();
}
