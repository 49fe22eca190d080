#pragma once
// Every use of an item goes through here, to the handler of its kind:
//
//   Systems().Item()->GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag");
//
// A use has three stages: ready (the player is asked), confirmed (checked again, and sent), and answered.

#include <map>

#include "app/KelBaseSystem.h"
#include "city/items/ItemModel.h"

class Command;
class ItemSystem;
enum class EnumCommandState : int32_t;

struct ItemUse {
    Ref<ItemInfo> Item;
    int32_t Count = 1;
    std::string Reffer;  // the place from which it is used, for analytics
    Callback<EnumCommandState> StateListener;
};

class ItemUseBaseHandler : public Counted {
public:
    explicit ItemUseBaseHandler(ItemSystem& system) : mSystem(system) {}

    virtual bool CanUsing(const ItemUse& use);  // he has one, and CanUsingCondition is true
    // Called when no count was given. Handlers that override only this one do nothing if there is a count.
    virtual void OnReadyUseOne(const ItemUse& use) { OnReadyUseItem(use); }
    virtual void OnReadyUseItem(const ItemUse& use) {}
    virtual void OnConfrimUsing(const ItemUse& use) {}
    virtual void BuyAndUse(const ItemUse& use, Callback<bool> onResponse);
    virtual void HandleResponseUseItem(const SFSObject& reply);
    virtual void OnAfterUseItem(ItemInfo& item) {}

    // If not, tells him why. A letter can't be used here, either: this opens the mail that it is for.
    static bool CanUsingCondition(const ItemUse& use);
    static void HandleErrorCode(const std::string& code);
    // Applies an "itemEffectObj": the changes that the item has made outside the bag.
    static void HandleUseBuffItem(ItemInfo& item, const SFSObject& effects);
    static void UpdateRelativeData(const SFSObject& effects);

protected:
    void Ask(const ItemUse& use);  // "Use it?", then OnConfrimUsing
    void AskCount(const ItemUse& use);
    void SendIfUsable(const ItemUse& use);
    void SendItemUseCommand(const ItemUse& use);
    void Send(Command& command);  // its reply goes to HandleResponseUseItem
    static Command UseCommand(const ItemUse& use);

    ItemSystem& mSystem;
};

class DefaultItemUseHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;
    void OnReadyUseItem(const ItemUse& use) override;
    void OnConfrimUsing(const ItemUse& use) override { SendIfUsable(use); }
};

// Asks for the count unless it is clear.
class CountingHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;
    void OnReadyUseOne(const ItemUse& use) override;
    void OnReadyUseItem(const ItemUse& use) override;
};

namespace ItemDefaultTipsHandler {
void ShowTips(int32_t goodsId, int32_t count);    // the toast after a use
void ShowBought(int32_t goodsId, int32_t count);  // the toast after a purchase
}  // namespace ItemDefaultTipsHandler

class ItemUseHandlerAgent : public KelSystemController<ItemSystem> {
public:
    explicit ItemUseHandlerAgent(ItemSystem& system);
    void RegisterItemUseHandler(HandlerType type, Ref<ItemUseBaseHandler> handler) { mCustomHandlers[type] = handler; }

    bool CanUsing(const Ref<ItemInfo>& item, int32_t count);
    void OnReadyUseItem(const Ref<ItemInfo>& item, const std::string& reffer);
    void OnReadyUseItem(const Ref<ItemInfo>& item, int32_t count, const std::string& reffer);
    // Uses one of the item, without asking.
    void DoUseItem(const Ref<ItemInfo>& item, const std::string& reffer,
                   Callback<EnumCommandState> stateListener = nullptr);
    void BuyAndUse(const Ref<ItemInfo>& item, int32_t count, Callback<bool> onResponse, const std::string& reffer);
    // Call it before a status item is used. True: don't use it now. It is refused, or he is asked, and `goOn` runs if
    // he agrees.
    bool CheckUseItemStatus(const Ref<ItemInfo>& item, Callback<> goOn);

private:
    Ptr<ItemUseBaseHandler> HandlerOf(const ItemInfo& item) const;  // if there is none, tells him so

    std::map<HandlerType, Ref<ItemUseBaseHandler>> mCustomHandlers;
};

// Each function registers the handlers in its own file.
void RegisterRuledHandlers(ItemUseHandlerAgent& agent, ItemSystem& system);
void RegisterStatusHandler(ItemUseHandlerAgent& agent, ItemSystem& system);
void RegisterEventHandlers(ItemUseHandlerAgent& agent, ItemSystem& system);
void RegisterRedirectingHandlers(ItemUseHandlerAgent& agent, ItemSystem& system);
// False: nothing is in the way. True: he can't use it, or is asked whether it shall replace a running effect; if he
// agrees, `goOn` is called.
bool CheckUseStateTool(const ItemInfo& item, Callback<> goOn);
