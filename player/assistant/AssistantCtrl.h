#pragma once
// The assistant does daily chores for the player. A window lists them: some are for everybody, others only for those
// who pay for the assistant.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "progression/purchases/payment/IPurchaseHandler.h"

class BaseAssistantHandle;
class PlayerSystem;
enum class EnumAssistantTabType : int32_t;
enum class EnumAssistantType : int32_t;

// The paid assistant.
struct AssistantModel {
    int32_t EndTime = 0;     // world seconds
    std::string ExchangeId;  // of the pack that pays for it
    int32_t Time = 0;        // days that the pack brings

    void ParseFrom(const SFSObject& data) { data.Take("l_t", EndTime).Take("e_id", ExchangeId).Take("v_t", Time); }
    bool IsPaid() const;
};

class AssistantCtrl : public KelSystemController<PlayerSystem>, public IPurchaseHandler {
public:
    using KelSystemController::KelSystemController;

    bool MasterSwitch = false, PaidSwitch = false;
    int32_t MainCityLevel = 0;  // from which its entry is shown
    AssistantModel Model;
    Subject<> PanelChanged;

    bool MainEntranceShow() const;
    void ShowView();
    void CmdGetPanelModel();
    void ParsePanel(const SFSObject& data);
    Ptr<BaseAssistantHandle> GetHandle(EnumAssistantType type) const { return mHandles.Get(type); }
    // Chores that can be done come first, locked ones last; else in the server's order.
    RefList<BaseAssistantHandle> GetShowList(EnumAssistantTabType tab) const;

    Ref<GoldExchangeItem> PaidItem() const;
    void CmdPaid();  // buys that pack
    bool HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject& data) override;

    void AddPushCommandHandler();

private:
    void OnUnloaded() override { mPurchases.Dispose(); }

    OrderedMap<EnumAssistantType, Ref<BaseAssistantHandle>> mHandles;
    SerialDisposable mPurchases;  // registered anew whenever the pushes are
};
