#pragma once
// Where every purchase begins: each button that sells a pack calls PaymentRequest.

#include "progression/purchases/payment/PurchaseRecords.h"

namespace IAPShopHandler {

using OnPayment = Callback<EnumPaymentCallbackType>;

// Asks him to use a discount card if he has one for the pack, and how to pay.
void PaymentRequest(const PackPurchase& purchase);
inline void PaymentRequest(const Ref<GoldExchangeItem>& item, const OnPayment& callBack = nullptr) {
    PaymentRequest(PackPurchase{item, callBack});
}
bool CheckAllowed(const GoldExchangeItem& item);  // else tells him why not: not a member, or by law
// True: the pack is for members only, and he isn't one. Then he is asked to become one.
bool IsRefusedToNonMember(const GoldExchangeItem& item);
void HandlePaymentChoose(const PackPurchase& purchase);  // without a discount card
void PaymentByGold(const Ref<GoldExchangeItem>& item);   // the caller has checked that he has enough

// Claims a free pack, or tells why not yet. False: it has to be bought.
bool HandleGetFreeExchange(const Ref<GoldExchangeItem>& item);

}  // namespace IAPShopHandler
