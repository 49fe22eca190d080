#pragma once
// "Shop Deals": an icon on the main screen leads to the packs on sale, and to all others, grouped by purpose.
// The event never ends. If he unlocks it while playing, the icon comes with the next login.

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
