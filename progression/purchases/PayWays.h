#pragma once
// What stands behind the ways to pay.

#include "engine/core/Unbuilt.h"
#include "progression/purchases/PayCenter.h"

struct PayWay {
    EnumPayChannel Channel;
    Ref<IStorePay> Way;
};

// The main one first; none where the channel has no store.
inline std::vector<PayWay> MakePayWaysOfChannel() { return Unbuilt(); }
inline Ref<IStorePay> MakeGamePointsPay() { return Unbuilt(); }
inline Ref<IStorePay> MakeGoldPay() { return Unbuilt(); }
