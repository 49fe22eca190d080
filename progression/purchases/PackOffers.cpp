/*
 * Turns a missing item into a question whose button opens the packs that hold it. The caller's
 * ShowPacks is stored in the alert's callback, and the shop is looked up only when that callback
 * runs. AskUnlessWithheld goes through CheckIapLimit, AskToGet and Ask in turn.
 */
#include "progression/purchases/PackOffers.h"

#include "city/items/views/ItemViewParts.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace PackOffers {

namespace {

Callback<> InTheShop(ShowPacks showPacks) {
    // The callback owns its ShowPacks, because the alert is answered after the asking function has
    // returned.
    return [showPacks = std::move(showPacks)] { showPacks(*Systems().IAP()); };
}

}  // namespace

ShowPacks ThoseWith(int32_t itemId) { return Those(EnumIAPItemType::TriggerIapType10, std::vector{itemId}); }

bool AreOffered() { return !Tuning().IAPIntergrationModel.Switch; }

bool CheckIapLimit(const std::string& itemName) {
    if (AreOffered()) return false;
    ToastOf("iap_limit_01", itemName);  // "{0} isn't on sale at the moment."
    return true;
}

void Ask(const std::string& itemName, ShowPacks showPacks, const std::string& buttonText) {
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::NeedMoreSeePacks, itemName, itemName),
                                  InTheShop(std::move(showPacks)), buttonText);
}

void AskToGet(const std::string& itemName, ShowPacks showPacks) {
    Ask(itemName, std::move(showPacks), Lang::GetString(Lang::GetSome, itemName));
}

void AskUnlessWithheld(const std::string& itemName, ShowPacks showPacks) {
    // When packs are withheld, the toast from CheckIapLimit is the whole answer and showPacks is
    // dropped unused.
    if (!CheckIapLimit(itemName)) AskToGet(itemName, std::move(showPacks));
}

void TellLack(const std::string& itemName, ShowPacks showPacks, int32_t buttonText) {
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::TooFewOfThese, itemName), InTheShop(std::move(showPacks)),
                                  Lang::GetString(buttonText));
}

}  // namespace PackOffers
