#pragma once
// What stands behind the ways to pay: bridges to the phones' stores, and the game's own currencies.

#include "progression/purchases/payment/PayCenter.h"

struct PayWay {
    EnumPayChannel Channel;
    Ref<IStorePay> Way;
};

// The main one first; none where the channel has no store.
std::vector<PayWay> MakePayWaysOfChannel();

// Stores that take the money and sign a receipt, which the game server checks (ReceiptPay.cpp). Google's has an
// older form, too.
Ref<IStorePay> MakeReceiptPay(EnumPayChannel channel, bool isOlderForm = false);
// Channels where the game server opens an order first (OrderPay.cpp).
Ref<IStorePay> MakeOrderPay(EnumPayChannel channel);
// OwnPay.cpp
Ref<IStorePay> MakeGamePointsPay();
Ref<IStorePay> MakeGoldPay();
Ref<IStorePay> MakeDevTestPay();  // for developers: with a made-up receipt
