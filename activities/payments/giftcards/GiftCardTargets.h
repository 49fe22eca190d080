#pragma once
// The possible targets of a gift card, and the check whether it would be worth its price.

#include "engine/core/Callback.h"
#include "ui/items/ItemPresenterInfo.h"

namespace ChristmasGiftCard {

struct ActivityChristmasGiftCardModel;

// For cards that leave the choice to him: opens the window to choose. The card has its target before `onChosen` is
// called.
void ChooseTarget(const Ref<ActivityChristmasGiftCardModel>& card, const Callback<>& onChosen);

// Whether the card can be bought at once. If not, a notice says why; or, if he may buy it all the same, he is asked,
// and `buyAnyway` is called if he agrees.
bool PreCheck(ActivityChristmasGiftCardModel& card, const Callback<>& buyAnyway);

}  // namespace ChristmasGiftCard
