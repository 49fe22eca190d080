#pragma once
// "Shop Deals", the discounts: an icon on the main screen leads to the packs that are on sale, and to all others by
// what they help with.

#include "activities/framework/GameActivity.h"

namespace PackageDiscounts {

class PackageDiscountOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    bool IsUnlock() override;
    void OnAllSystemInitEnd() override;

protected:
    EnumActivityState OnDecide() override;
};

}  // namespace PackageDiscounts
