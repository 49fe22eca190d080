#pragma once
// The price of an item in the shop, and how many can be bought.

#include "city/items/ItemTypes.h"
#include "engine/reactive/ReactiveProperty.h"

struct ShopSaleConfig : Counted {
    enum class EnumTradeCurrency { Gold = 0, ToyPoints = 1 };

    int32_t OriginPrice = 0;
    int32_t GoldPrice = 0;  // for items that the store doesn't sell
    EnumTradeCurrency Currency = EnumTradeCurrency::Gold;
    int32_t ShopingId = 0;  // its place in the server's shop
    int32_t Type = 0;       // for analytics

    bool IsLimit = false, IsAllianceShopLimit = false;
    ReactiveProperty<int32_t> MaxLimit, CurLimit;  // purchases per period, and those left
    ReactiveProperty<int32_t> AllianceShopMaxLimit, AllianceShopCurLimit;
    ReactiveProperty<int64_t> NextRefreshTime;  // world seconds

    EnumHotGroup HotGroup() const { return mHotGroup; }
    void SetHotGroup(EnumHotGroup group);  // also sets the currency

    // The price of one: the server's if it sent one, else the original price after the player's effects.
    int32_t DiscountPrice() const;
    void SetDiscountPrice(int32_t price) { mDiscountPrice = price; }
    bool IsDiscounted() const { return DiscountPrice() < OriginPrice; }
    int32_t GetDiscount() const;  // percent of the original price

private:
    EnumHotGroup mHotGroup = EnumHotGroup::Hot_V1_Local;
    int32_t mDiscountPrice = 0;
};
