#pragma once
// The ways to pay.

#include <string>

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

// The phone's store tells it how a purchase went.
class IStorePay : public Counted {
public:
    virtual void OnPurchaseFailedInStore(int32_t errorCode, const std::string& message) = 0;
    virtual void OnPurchaseSucessInStore(const std::string& json) = 0;
    virtual void OnQueryedIapList(const std::string& json) = 0;
};

class PayCenter {
public:
    Ref<IStorePay> StorePayment;  // none where the channel has no store
    void AddTimerToQueryLostOrder(double seconds) { Unbuilt(); }
};
