#include "city/items/views/ItemPriceButton.h"

#include "city/items/views/ItemViewParts.h"
#include "player/models/PlayerModel.h"
#include "ui/style/Amounts.h"

Ptr<ItemInfo> ItemPrice::Item() const { return ItemViews::Bag().EnsureGetItemById(ItemId); }

bool ItemPrice::IsHeld() const {
    const Ptr<ItemInfo> item = Item();
    return item ? item->Count.Value() >= Count : ItemViews::Gold() >= Gold;
}

bool ItemPrice::IsHeldOrOffer() const {
    const Ptr<ItemInfo> item = Item();
    if (!item) return Systems().IAP()->ChecGoldAndShowGoToPay(Gold);
    if (IsHeld()) return true;
    PackOffers::AskUnlessWithheld(item->Name(), Packs ? Packs : PackOffers::ThoseWith(ItemId));
    return false;
}

void ItemPriceButton::OnBind(Binder& node) { node("", mButton); }

void ItemPriceButton::SetPrice(ItemPrice price) {
    mPrice = std::move(price);
    mButton->ActiveNumberTextRichText(true);
    if (const Ptr<ItemInfo> item = mPrice.Item()) {
        mButton->SetIconItemId(mPrice.ItemId);
        const auto show = [this](int64_t held) {  // what it takes may not be known yet
            mButton->SetNumberText(mPrice.Count > 0 ? HeldOfNeeded(held, mPrice.Count) : std::to_string(held));
        };
        mHeld = item->Count.Subscribe({this, show});
    } else {
        mButton->SetSpriteName("icon_gold");
        const auto show = [this](int64_t held) {
            const std::string gold = mPrice.Gold > 0 ? std::to_string(mPrice.Gold) : "";
            mButton->SetNumberText(RedUnless(held >= mPrice.Gold, gold));
        };
        mHeld = Systems().Player()->PlayerInfo.Gold.Subscribe({this, show});
    }
}
