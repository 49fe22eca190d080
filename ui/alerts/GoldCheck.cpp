/*
 * Guards actions that cost gold or vouchers. When the gold falls short, the recharge shop opens
 * over the caller's windows or over the main view. For vouchers, the event that sells them is
 * offered while it is open, and otherwise a toast has to do.
 */
#include "ui/alerts/GoldCheck.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

bool HasGoldOrOffersShop(int64_t gold, bool backToMain) {
    const bool canPay = ConfirmDialog::CanPay(gold);
    // The result was taken before the shop opens, so a purchase there doesn't turn this call's
    // false into true.
    if (!canPay) UIManager::ShowGoldRechargeShopView(nullptr, backToMain);
    return canPay;
}

void OfferVouchers(bool backToMain) {
    constexpr auto seller = EnumActivityEventType::kEventTypePreRechargeNew;
    if (!IsActivityOpen(seller)) return ToastOf(Lang::TooFewVouchers);
    // "You don't have enough Vouchers. Get more?"
    UIManager::CreateConfirmAlert(Lang::GetString("challenge_open_lack_desc2"), [backToMain] {
        // Going back comes first: it closes the open windows, and would take the event's view with
        // them.
        if (backToMain) UIManager::BackToUIMain();
        Systems().Activity()->ShowActivityView(seller);
    });
}
