#pragma once
// A button that is paid with items: their icon, and how many he has of those that it takes, which follows the bag.
//
//   node("mBtnSwitch", mBtnSwitch, &SwitchView::OnSwitch);     Ref<ItemPriceButton> mBtnSwitch, over a `pricebutton`
//   mBtnSwitch->SetPrice({.ItemId = info.Id, .Count = info.NeedCount});
//
//   void SwitchView::OnSwitch() {
//       if (mBtnSwitch->CheckPrice()) mActivity->SendSwitch();     who lacks some is led to the packs that hold them
//   }

#include "progression/purchases/PackOffers.h"
#include "ui/core/UIObject.h"

class ItemInfo;

struct ItemPrice {
    int32_t ItemId = 0;
    int64_t Count = 0;
    int64_t Gold = 0;             // what it costs where the id is no item's
    PackOffers::ShowPacks Packs;  // none: those with the item
    std::string Pattern;          // of what he holds {0} and what it takes {1}, where a button reads otherwise

    Ptr<ItemInfo> Item() const;
    bool IsHeld() const;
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
