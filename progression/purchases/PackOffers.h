#pragma once
// Opens the packs that contain what the player lacks, and asks the questions that lead there.

#include "app/KelSystemManager.h"
#include "progression/purchases/IAPSystem.h"

namespace PackOffers {

using ShowPacks = Callback<IAPSystem&>;

// Opens the list of some packs: Show(EnumIAPResType::Pilot), or whatever else IAPSystem::ShowPackageListView takes.
template <class... Which>
void Show(const Which&... which) {
    if (const Ptr<IAPSystem> shop = Systems().IAP()) shop->ShowPackageListView(which...);
}

// The same packs, for a question below: they are shown once he says yes.
template <class... Which>
ShowPacks Those(Which... which) {
    return [=](IAPSystem& shop) { shop.ShowPackageListView(which...); };
}
ShowPacks ThoseWith(int32_t itemId);

// Whether windows offer packs for what is missing. Otherwise all packs are in one store, without recommended ones.
bool AreOffered();
bool CheckIapLimit(const std::string& itemName);  // true: packs aren't on sale now; shows a toast that says so

// Asks whether he wants to see the packs that hold the item.
void Ask(const std::string& itemName, ShowPacks showPacks, const std::string& buttonText = "");
void AskToGet(const std::string& itemName, ShowPacks showPacks);  // the same, and its button names the item
void AskUnlessWithheld(const std::string& itemName, ShowPacks showPacks);
// Tells him that he lacks the item, with a button that leads to the packs.
void TellLack(const std::string& itemName, ShowPacks showPacks, int32_t buttonText = 161426);  // "Packs"

}  // namespace PackOffers
