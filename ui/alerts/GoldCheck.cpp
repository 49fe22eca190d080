#include "ui/alerts/GoldCheck.h"

#include "ui/alerts/ConfirmDialog.h"
#include "ui/core/UIManager.h"

bool CheckGold(int64_t gold, bool backToMain) {
    const bool canPay = ConfirmDialog::CanPay(gold);
    if (!canPay) UIManager::ShowGoldRechargeShopView(nullptr, backToMain);
    return canPay;
}
