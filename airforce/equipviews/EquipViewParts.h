#pragma once
// Helpers for the windows of equipment and planes. Only their .cpp files and PlaneViewParts.h include this file.

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "airforce/equipviews/cards/AfCardGrid.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/core/Sort.h"
#include "progression/purchases/PackOffers.h"
#include "ui/windows/CommonAttributesView.h"

namespace EquipViews {

inline AirforceSystem& Air() { return *Systems().Airforce(); }
inline ItemInfo& Item(int32_t id) { return *Bag().EnsureGetItemById(id); }

inline void Append(AttrDataList& rows, const AttrDataList& more) { rows.insert(rows.end(), more.begin(), more.end()); }

inline PackOffers::ShowPacks PacksOf(int32_t itemId) {
    return PackOffers::Those(std::vector{itemId}, Item(itemId).Name());
}

// Green if he can't pay: the button then leads to the shop.
inline void ShowCost(IconNumberButton& button, int32_t itemId, bool isEnough, const std::string& numbers) {
    button.SetButtonStyle(isEnough ? ButtonStyleEnum::LargeButtonNormalYellow
                                   : ButtonStyleEnum::LargeButtonNormalGreen);
    button.SetIconItemId(itemId);
    button.ActiveNumberTextRichText(true);
    button.SetNumberText(numbers);
}

// Shows what recycling would yield, with the button to do it: "This can't be undone. You will get:"
inline void AskToRecycle(const ItemPresenterInfoList& yield, Callback<> recycle) {
    UIManager::CreateRewardShowAlert(Lang::GetString("breakdown_success"), Lang::GetString("btn_text_breakdown"), yield,
                                     std::move(recycle));
}

// Opens the alert about the card's content: a piece at its first level, a component or an item.
void ShowContentOf(Ptr<ItemPresenter> card);

}  // namespace EquipViews
