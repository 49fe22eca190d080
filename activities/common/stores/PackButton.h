#pragma once
// The button by which an event sells a pack of the shop. It shows the price, with the old price above, or that the pack
// is sold out, and during a sale for the event also the sale's badge.
//
//   node("mBtnBuy", mBtnBuy);                        Ref<PackButton> mBtnBuy, over an empty node: mBtnBuy = 208x88
//   mBtnBuy->SetUp(*mActivity);
//   mBtnBuy->Show({.PackId = gift->GiftId, .ProductId = gift->Discount, .Left = gift->LimitNum - gift->BoughtNum});
//
// A purchase is passed to the event's HandlePurchase.

#include <limits>

#include "ui/core/UIObject.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumActivityEventType : int32_t;
class DiscountIcon;
class DiscountNumberBtn;
class GoldExchangeItem;
class IGameActivity;

// How an event sells a pack.
struct PackOffer {
    std::string PackId;             // in the catalogue
    std::string ProductId, Dollar;  // the cheaper product, and its price; one is enough. None: the pack's own
    int64_t Left = std::numeric_limits<int64_t>::max();  // purchases
    std::string Caption = "{0}";                         // around the price
    bool ShowsFullPrice = true;                          // above a cheaper one
    int32_t Multiple = 0;                                // how many times he gets the contents; 0: once
    int32_t GoneText = 161001;                           // in place of the price, if he can't buy it: "Sold out"

    Ref<GoldExchangeItem> Pack() const;        // none when it isn't on sale
    Ref<GoldExchangeItem> PricedPack() const;  // the same at the offer's price, for a window that sells it by itself
    ItemPresenterInfoList Contents() const;    // its gold, and then the rest
    bool IsSoldOut() const;
    struct Price {
        std::string Now;
        std::string Before;  // may be empty
    };
    Price PriceIn(EnumActivityEventType event) const;  // as the store writes it; a sale may hold for the event
    // Begins the payment, and calls `onBegun` when he has confirmed it, or `onCheaper` when he has used a discount card
    // on the pack instead. The catalogue may have replaced the pack since it was shown, and others may have set its
    // price.
    void Buy(Callback<> onBegun = nullptr, Callback<> onCheaper = nullptr) const;
};

class PackButton : public UIItem {
public:
    // With `beforeBuying`, a press doesn't buy: the event gets the offer, does what it must, and calls its Buy().
    void SetUp(IGameActivity& activity, Callback<PackOffer> beforeBuying = nullptr);
    void Show(const PackOffer& offer);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Refresh();
    void OnBuy();
    void WaitForResult();

    Ref<DiscountNumberBtn> mButton;
    Ref<DiscountIcon> mSale;
    Callback<PackOffer> mBeforeBuying;
    PackOffer mOffer;
    EnumActivityEventType mEvent{};
    SerialDisposable mWaiting;
};
