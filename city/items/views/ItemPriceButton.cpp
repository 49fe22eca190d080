/*
 * Decides whether a price can be paid, writes it and keeps it current on a button. Item() chooses
 * the currency: an id that the bag knows is paid in that item, otherwise in gold. SetPrice follows
 * the matching stock, and CheckPrice makes an offer if it is too small.
 */
#include "city/items/views/ItemPriceButton.h"

#include "city/items/views/ItemViewParts.h"
#include "player/models/PlayerModel.h"
#include "ui/style/Amounts.h"

Ptr<ItemInfo> ItemPrice::Item() const { return Bag().EnsureGetItemById(ItemId); }

// Nobody has an item that the goods table lacks. He can only pay gold for it, if the price states some.
bool ItemPrice::IsHeld() const {
    if (const Ptr<ItemInfo> item = Item()) return item->Count.Value() >= Count;
    // With an ItemId of 0 and no gold the price is free; an unknown id with no gold isn't held.
    return (ItemId == 0 || Gold > 0) && ItemViews::Gold() >= Gold;
}

bool ItemPrice::IsHeldOrOffer() const {
    const Ptr<ItemInfo> item = Item();
    if (!item) return Systems().IAP()->ChecGoldAndShowGoToPay(Gold);
    if (IsHeld()) return true;
    const auto ask = IsNeverWithheld ? &PackOffers::AskToGet : &PackOffers::AskUnlessWithheld;
    ask(item->Name(), Packs ? Packs : PackOffers::ThoseWith(ItemId));
    return false;
}

std::string ItemPrice::Write(int64_t held) const {
    const bool isItem = Item() != nullptr;
    const int64_t needed = isItem ? Count : Gold;
    if (needed <= 0) return isItem ? std::to_string(held) : "";  // the price may not be known yet
    if (isItem && Pattern.empty()) return HeldOfNeeded(held, needed);
    // Gold without a pattern shows just the price: 300 held of 500 gives "500", marked as too
    // much.
    return RedUnless(held >= needed, Format(Pattern.empty() ? "{1}" : Pattern, held, needed));
}

void ItemPriceButton::OnBind(Binder& node) { node("", mButton); }

void ItemPriceButton::SetPrice(ItemPrice price) {
    // Stored before the subscription, as `show` reads it.
    mPrice = std::move(price);
    mButton->ActiveNumberTextRichText(true);
    const auto show = [this](int64_t held) { mButton->SetNumberText(mPrice.Write(held)); };
    if (const Ptr<ItemInfo> item = mPrice.Item()) {
        mButton->SetIconItemId(mPrice.ItemId);
        // SerialDisposable drops the previous subscription, so a new price isn't overwritten by
        // changes of the old item.
        mHeld = item->Count.Subscribe({this, show});
    } else {
        mButton->SetSpriteName("icon_gold");
        mHeld = Me().Gold.Subscribe({this, show});
    }
}
