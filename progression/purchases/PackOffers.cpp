#include "progression/purchases/PackOffers.h"

#include "city/items/views/ItemViewParts.h"
#include "ui/ViewParts.h"

namespace PackOffers {

bool CheckIapLimit(const std::string& itemName) {
    if (!ItemViews::DataConfig().IAPIntergrationModel.Switch) return false;
    UIManager::CreateToast(Format(Lang::GetString("iap_limit_01"), itemName));
    return true;
}

void Ask(const std::string& itemName, ShowPacks showPacks, const std::string& buttonText) {
    const auto show = [showPacks] {
        if (const Ptr<IAPSystem> shop = Systems().IAP()) showPacks(*shop);
    };
    UIManager::CreateConfirmAlert(Format(Lang::GetString(104943), itemName, itemName), show, buttonText);
}

void AskUnlessWithheld(const std::string& itemName, ShowPacks showPacks) {
    if (!CheckIapLimit(itemName)) Ask(itemName, std::move(showPacks), Format(Lang::GetString(104944), itemName));
}

ShowPacks ThoseWith(int32_t itemId) {
    return [itemId](IAPSystem& shop) { shop.ShowPackageListView(EnumIAPItemType::TriggerIapType10, {itemId}); };
}

}  // namespace PackOffers
