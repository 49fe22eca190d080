#pragma once
// "Shop Deals": an icon on the main screen leads to the packs on sale, and to all others, grouped by purpose.
// The icon comes only with a login, also if he unlocks the event while he plays.

#include "activities/framework/GameActivity.h"

namespace PackageDiscounts {

class PackageDiscountOperation : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    bool IsUnlock() override;
    void OnAllSystemInitEnd() override;

protected:
    EnumActivityState OnDecide() override;
    void OnExitState(EnumActivityState state) override;
};

}  // namespace PackageDiscounts
