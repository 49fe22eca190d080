#pragma once
// Who hears of each purchase that is delivered.

#include "engine/core/Ref.h"
#include "engine/core/SafeAction.h"
#include "engine/core/Unbuilt.h"

class GoldExchangeItem;
class SFSObject;

class IPurchaseHandler {
public:
    virtual ~IPurchaseHandler() = default;
    virtual bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) = 0;
};

class PurchaseHandler {
public:
    SafeAction<bool> OnPurchaseListener;  // whether it was delivered

    void RegisterPurchaseHandler(IPurchaseHandler* handler) { Unbuilt(); }
    void UnRegisterPurchaseHandler(IPurchaseHandler* handler) { Unbuilt(); }
};
