#pragma once
// The way to the packs that hold what he lacks, and the questions that lead there.

#include "app/KelSystemManager.h"
#include "progression/purchases/IAPSystem.h"

namespace PackOffers {

using ShowPacks = Callback<IAPSystem&>;

// Opens the list of some packs: Show(EnumIAPResType::Pilot), or whatever else IAPSystem::ShowPackageListView takes.
template <class... Which>
void Show(const Which&... which) {
    if (const Ptr<IAPSystem> shop = Systems().IAP()) shop->ShowPackageListView(which...);
}

// The same for later, as the answer to one of the questions below.
template <class... Which>
ShowPacks Those(Which... which) {
    return [=](IAPSystem& shop) { shop.ShowPackageListView(which...); };
}
ShowPacks ThoseWith(int32_t itemId);

bool CheckIapLimit(const std::string& itemName);  // whether packs are withheld, which it tells

// Whether he wants to see the packs that hold it.
void Ask(const std::string& itemName, ShowPacks showPacks, const std::string& buttonText = "");
void AskUnlessWithheld(const std::string& itemName, ShowPacks showPacks);
// That he lacks it, with a button that leads to them.
void TellLack(const std::string& itemName, ShowPacks showPacks, int32_t buttonText = 161426);

}  // namespace PackOffers
