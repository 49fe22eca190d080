#pragma once
// A button whose price is in items: it shows their icon, how many he has and how many it takes, and follows the bag.
//
//   node("mBtnSwitch", mBtnSwitch, &SwitchView::OnSwitch);     Ref<ItemPriceButton> mBtnSwitch, over a `pricebutton`
//   mBtnSwitch->SetPrice({.ItemId = info.Id, .Count = info.NeedCount});
//
//   void SwitchView::OnSwitch() {
//       if (mBtnSwitch->CheckPrice()) mActivity->SendSwitch();     offers packs with the item if he has too few
//   }

#include "progression/purchases/PackOffers.h"
#include "ui/core/UIObject.h"

class ItemInfo;

struct ItemPrice {
    int32_t ItemId = 0;
    int64_t Count = 0;
    int64_t Gold = 0;              // the price if the id isn't an item's; 0: there is none
    PackOffers::ShowPacks Packs;   // none: packs with the item
    std::string Pattern;           // another format for the text: {0} is what he has, {1} the price
    bool IsNeverWithheld = false;  // its packs are offered also to players from whom those of other items are withheld

    Ptr<ItemInfo> Item() const;
    bool IsHeld() const;  // an item that the goods table lacks isn't held
    bool IsHeldOrOffer() const;
    std::string Write(int64_t held) const;
};

class ItemPriceButton : public UIItem {
public:
    void SetPrice(ItemPrice price);
    bool CheckPrice() const { return mPrice.IsHeldOrOffer(); }
    Ptr<IconNumberButton> Button() const { return mButton; }

private:
    void OnBind(Binder& node) override;

    Ref<IconNumberButton> mButton;
    ItemPrice mPrice;
    SerialDisposable mHeld;
};
