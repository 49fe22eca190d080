/*
 * Opens what fits a card's content: a simple tip for an item, the card's own click for pieces and
 * components.
 */
#include "airforce/equipviews/EquipViewParts.h"

#include "ui/alerts/TipDialogs.h"

void EquipViews::ShowContentOf(Ptr<ItemPresenter> card) {
    const Ptr<ItemPresenterInfo> prize = card->GetContext();
    if (const auto item = Cast<ItemInfo>(prize)) CommonObjectTipView::ShowItemInfoSimpleAlert(*item);
    if (Cast<AirplaneEquipInfo>(prize) || Cast<AirforceComponentInfo>(prize)) card->TriggerDefaultClick();
}
