#pragma once
// For whom a gift card may be: whom he can choose, and whether it would be worth its price.

#include "engine/core/Callback.h"
#include "ui/items/ItemPresenterInfo.h"

namespace ChristmasGiftCard {

struct ActivityChristmasGiftCardModel;

// Opens the window to choose, for cards that leave the choice to him. The card has its target when it calls back.
void ChooseTarget(const Ref<ActivityChristmasGiftCardModel>& card, const Callback<>& onChosen);

// Whether it can be bought at once. If not, he has been told why; where he may buy it all the same, he is asked, and the
// action follows his yes.
bool PreCheck(ActivityChristmasGiftCardModel& card, const Callback<>& action);

}  // namespace ChristmasGiftCard
