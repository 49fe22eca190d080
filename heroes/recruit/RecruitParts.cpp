#include "heroes/recruit/RecruitParts.h"

#include "progression/purchases/IAPSystem.h"
#include "ui/style/Amounts.h"

namespace Recruiting {

bool IsTaught() {
    return HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Recruit) ||
           HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Newer_Maincity_6);
}

void SetIconNumberButtonInfo(IconNumberButton& button, const std::string& label, int32_t itemId, int64_t needCount) {
    button.ActiveNumberTextRichText(true);
    button.SetButtonLabelString(label);
    if (!Bag().EnsureGetItemById(itemId)) return;
    button.SetNumberText(HeldOfNeeded(Bag().GetItemCount(itemId), needCount));
    button.SetIconItemId(itemId);
}

std::string DrawLabel(bool isTen) {
    // "Draw ten", "Draw once"
    return Lang::GetString(isTen ? "recruitment_button_desc_2" : "recruitment_button_desc_1");
}

void OfferGold(const std::string& itemName, int32_t price, Callback<> draw) {
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163837, itemName, price),  // "You have too few of..."
                                          Lang::GetString(Lang::Recruit), price, [=] {
                                              if (Systems().IAP()->ChecGoldAndShowGoToPay(price)) draw();
                                          });
}

}  // namespace Recruiting
