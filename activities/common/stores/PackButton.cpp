/*
 * Joins an offer, known by its pack's id, to a button that shows its price and buys it. The pack
 * is looked up in the shop's data at each use and never kept, so new data takes effect at once,
 * and a pack that isn't found counts as sold out. Refresh draws everything and runs on new shop
 * data, on a purchase and when a wait ends. A press goes to the caller if he asked for that, else
 * to the payment, during which the button is off.
 */
#include "activities/common/stores/PackButton.h"

#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/GameActivity.h"
#include "activities/framework/views/MainShowActivityPanel.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlItems.h"

// ---- the offer ----

Ref<GoldExchangeItem> PackOffer::Pack() const {
    // The shop itself may be missing; then there is no pack either, and callers need to test only
    // the pack.
    const Ptr<IAPSystem> shop = Systems().IAP();
    return shop ? shop->DataProvider.GetGoldExchangeItem(PackId) : nullptr;
}

Ref<GoldExchangeItem> PackOffer::PricedPack() const {
    const Ref<GoldExchangeItem> pack = Pack();
    // Buying needs the offer's product and price on the pack itself. PriceIn leaves the pack as it
    // is and gives the same pair to the discount provider.
    if (pack) pack->SetDiscountInfo(ProductId, Dollar);
    return pack;
}

ItemPresenterInfoList PackOffer::Contents() const {
    const Ref<GoldExchangeItem> pack = Pack();
    return pack ? pack->Contents() : ItemPresenterInfoList();
}

// A negative number is sold out as well; it doesn't mean "no limit" as in ExchangeOffer.
bool PackOffer::IsSoldOut() const { return Left < 1 || !Pack(); }

PackOffer::Price PackOffer::PriceIn(EnumActivityEventType event) const {
    const Ref<GoldExchangeItem> pack = Pack();
    if (!pack) return {};
    // The IAP system needs no test here, as a pack was found through it.
    const auto [product, dollar] = Systems().IAP()->DiscountProvider.PriceOf(*pack, {ProductId, Dollar});
    const std::string ownPrice = pack->DisplayDollar(), price = IAPDataProvider::GetDisplayPrice(product, dollar);
    // If the pack costs $9.99 and the discount makes it $4.99, Now has $4.99 and Before $9.99, the
    // latter only with ShowsFullPrice. With no other price the pack's own stands, and its former
    // price shows only while the event is in the skins' list.
    if (!price.empty() && price != ownPrice) return {Format(Caption, price), ShowsFullPrice ? ownPrice : ""};
    const bool isOnSale = Systems().Activity()->GetActivitySkinController().IsInActivityList(event);
    return {Format(Caption, ownPrice), isOnSale ? pack->FormerPrice() : ""};
}

void PackOffer::Buy(Callback<> onBegun, Callback<> onCheaper) const {
    const Ref<GoldExchangeItem> pack = PricedPack();
    if (!pack) return;
    // A discount item goes to onCheaper, with which the button just redraws its price. Every other
    // type counts as begun and makes the button wait.
    const auto onPayment = [onBegun, onCheaper](EnumPaymentCallbackType type) {
        if (type == EnumPaymentCallbackType::UseDiscountItem)
            onCheaper();
        else
            onBegun();
    };
    IAPShopHandler::PaymentRequest({.Item = pack, .OnPayment = onPayment, .Multiple = Multiple});
}

// ---- the button ----

void PackButton::OnBind(Binder& node) {
    node("mBtn", mButton);
    node("mSale", mSale);
}

void PackButton::OnInitializeComponent() {
    mButton->SetClick({this, &PackButton::OnBuy});
    IAPSystem& shop = *Systems().IAP();
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &PackButton::Refresh}).AddTo(Disposables());
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &PackButton::Refresh});
}

void PackButton::SetUp(IGameActivity& activity, Callback<PackOffer> beforeBuying) {
    mBeforeBuying = std::move(beforeBuying);
    // Refresh works out the price with mEvent, so SetUp has to come before Show.
    mEvent = activity.ActivityType();
    mSale->SetType(DiscountIcon::DiscountIconType::enActivity, mEvent);
}

void PackButton::Show(const PackOffer& offer) {
    mOffer = offer;
    Refresh();
}

void PackButton::Refresh() {
    // Any refresh ends a wait: if the purchase is reported after 2 seconds, the button is set anew
    // then and the timer of 5 is dropped.
    mWaiting.Dispose();
    const bool isSoldOut = mOffer.IsSoldOut();
    mButton->SetEnable(!isSoldOut);
    mSale->SetActive(!isSoldOut);
    if (isSoldOut) {
        mButton->SetDiscount(Lang::GetString(mOffer.GoneText));
        // Emptied so that the former price of an earlier state doesn't stay beside the text.
        return mButton->SetOriginal("");
    }
    const PackOffer::Price price = mOffer.PriceIn(mEvent);
    mButton->SetDiscount(price.Now);
    mButton->SetOriginal(price.Before);
}

void PackButton::OnBuy() {
    if (mOffer.IsSoldOut()) return;
    // With this callback the button neither buys nor waits; it hands over the offer, and buying is
    // up to the caller.
    if (mBeforeBuying) return mBeforeBuying(mOffer);
    mOffer.Buy({this, &PackButton::WaitForResult}, {this, &PackButton::Refresh});
}

// Disabled until the result comes, so that a second press doesn't buy again; but not for ever, as it may be lost.
void PackButton::WaitForResult() {
    constexpr double longestWait = 5;
    mButton->SetEnable(false);
    mWaiting = Timer::After(longestWait, {this, &PackButton::Refresh});
}
