#pragma once
// What the sources of the equipment's windows share. No header includes it.

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/equipment/EquipAttributes.h"
#include "airforce/core/views/CommonAttributesView.h"
#include "airforce/equipviews/cards/AfCardGrid.h"
#include "airforce/equipviews/cards/EquipCards.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/core/Sort.h"
#include "progression/purchases/PackOffers.h"

namespace EquipViews {

inline AirforceSystem& Air() { return *Systems().Airforce(); }
inline ItemInfo& Item(int32_t id) { return *ItemViews::Bag().EnsureGetItemById(id); }
inline bool ArePacksOffered() { return !ItemViews::DataConfig().IAPIntergrationModel.Switch; }

inline void Append(AttrDataList& rows, const AttrDataList& more) { rows.insert(rows.end(), more.begin(), more.end()); }

inline PackOffers::ShowPacks PacksOf(int32_t itemId) {
    return PackOffers::Those(std::vector{itemId}, Item(itemId).Name());
}

// He lacks an item. The button's text may name it.
inline void OfferMoreOf(int32_t itemId, PackOffers::ShowPacks packs, int32_t buttonTextId = 119046) {  // "Go"
    const std::string name = Item(itemId).Name();
    PackOffers::Ask(name, std::move(packs), Format(Lang::GetString(buttonTextId), name));
}

// Green where it leads to the shop instead.
inline void ShowCost(IconNumberButton& button, int32_t itemId, bool isEnough, const std::string& numbers) {
    button.SetButtonStyle(isEnough ? ButtonStyleEnum::LargeButtonNormalYellow
                                   : ButtonStyleEnum::LargeButtonNormalGreen);
    button.SetIconItemId(itemId);
    button.ActiveNumberTextRichText(true);
    button.SetNumberText(numbers);
}

// What recycling would yield, and its button.
inline void AskToRecycle(const ItemPresenterInfoList& yield, Callback<> recycle) {
    UIManager::CreateRewardShowAlert(Lang::GetString("breakdown_success"), Lang::GetString("btn_text_breakdown"), yield,
                                     std::move(recycle));
}

// The card's own alert, for a piece at its first level, a component or an item.
void TellOfPrize(Ptr<ItemPresenter> card);

}  // namespace EquipViews
