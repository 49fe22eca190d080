#pragma once
// Where every purchase begins: each button that sells a pack calls PaymentRequest.

#include "engine/core/Callback.h"
#include "progression/purchases/payment/PurchaseRecords.h"

enum class EnumPaymentCallbackType : int32_t {
    PaymentChooseConfirm = 0,  // a way to pay was chosen
    UseDiscountItem = 1        // a discount card was used on the pack instead: it has another price now
};

namespace IAPShopHandler {

using OnPayment = Callback<EnumPaymentCallbackType>;

// Asks him to use a discount card if he has one for the pack, and how to pay. `callBack` hears of each answer.
// `multiple`: an event gives the contents so many times; 0: once.
void PaymentRequest(const Ref<GoldExchangeItem>& item, const OnPayment& callBack = nullptr, int32_t multiple = 0);
bool CheckAllowed(const GoldExchangeItem& item);  // else tells him why not: not a member, or by law
// True: the pack is for members only, and he isn't one. Then he is asked to become one.
bool IsRefusedToNonMember(const GoldExchangeItem& item);
void HandlePaymentChoose(const Ref<GoldExchangeItem>& item, const OnPayment& callBack,
                         int32_t multiple);             // without a discount card
void PaymentByGold(const Ref<GoldExchangeItem>& item);  // the caller has checked that he has enough

// Claims a free pack, or tells why not yet. False: it has to be bought.
bool HandleGetFreeExchange(const Ref<GoldExchangeItem>& item);

}  // namespace IAPShopHandler
