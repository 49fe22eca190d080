#pragma once
// When he lacks an item that comes in packs: the question whether to show them.

#include "progression/purchases/IAPSystem.h"

namespace PackOffers {

using ShowPacks = Callback<IAPSystem&>;

bool CheckIapLimit(const std::string& itemName);  // whether packs are withheld, which it tells
void Ask(const std::string& itemName, ShowPacks showPacks, const std::string& buttonText = "");
void AskUnlessWithheld(const std::string& itemName, ShowPacks showPacks);
ShowPacks ThoseWith(int32_t itemId);

}  // namespace PackOffers
