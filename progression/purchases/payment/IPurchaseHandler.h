#pragma once
// Handles the result of every purchase: the player sees what he received, and each feature is notified.
//
//   Systems().IAP()->PurchaseHandler.RegisterPurchaseHandler(this).AddTo(Disposables());

#include "app/KelBaseSystem.h"
#include "engine/core/SafeAction.h"

class GoldExchangeItem;
class IAPSystem;
class SFSObject;
class UIAlertView;

class IPurchaseHandler {
public:
    virtual ~IPurchaseHandler() = default;
    // Returns whether it was this handler's pack. Nothing asks for that: all handlers are called.
    virtual bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) = 0;
};

class PurchaseHandler : public KelSystemController<IAPSystem> {
public:
    using KelSystemController::KelSystemController;

    SafeAction<bool> OnPurchaseListener;  // each result of the server, and whether it was delivered

    Disposable RegisterPurchaseHandler(IPurchaseHandler* handler);  // the result ends it

    // The server's reply to any way of paying, or its push. One of the handlers, the player system's, books the gold.
    // `logEvent` reports the price to the analytics: only for purchases with real money.
    void HandlerPurchase(const SFSObject& data, bool logEvent = true);

private:
    struct Registration {
        uint32_t number;
        IPurchaseHandler* handler;
    };

    void DeliverPack(const SFSObject& data, bool logEvent);
    Callback<> BookRewards(Ptr<GoldExchangeItem> item, const SFSObject& data);
    void TellHandlers(Ptr<GoldExchangeItem> item, const SFSObject& data);
    void ShowReceived(Ptr<UIAlertView> before, const Callback<>& show);
    static void LogPurchase(const SFSObject& data);

    std::vector<Registration> mHandlers;
    uint32_t mLastNumber = 0;
};
