// Items of events: red packets, and points for the Battlefield Pass.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// Handed out in the alliance's chat.
class ItemUseRedPackageHandler : public ItemUseBaseHandler {
public:
    using ItemUseBaseHandler::ItemUseBaseHandler;
    // Checked both before use and on the reply, since the event can end in between.
    static constexpr auto event = EnumActivityEventType::kEventTypeUniversalCelebration;

    // Shows the reason itself when it returns false, so the caller needn't.
    bool CanUsing(const ItemUse&) override {
        if (!IsActivityOpen(event)) ToastOf("blog_activity_not_open");
        return IsActivityOpen(event);
    }
    // The packet is posted in the alliance's chat, so a player without an alliance gets the alert
    // and nothing is sent.
    void OnReadyUseItem(const ItemUse& use) override {
        if (Me().IsInAlliance())
            OnConfrimUsing(use);
        else
            UIManager::CreateConfirmAlert(Lang::GetString("E100057"));  // "Join an alliance first."
    }
    void OnConfrimUsing(const ItemUse& use) override { SendIfUsable(use); }

    void HandleResponseUseItem(const SFSObject& reply) override {
        // Comes first, so that the base class handles the reply even if no packet is posted below.
        ItemUseBaseHandler::HandleResponseUseItem(reply);
        const SFSObject effects = reply.GetSFSObject("itemEffectObj");
        const std::string uuid = effects ? effects.EnsureGetUtfString("uuid") : "";
        Ptr<ChatSystem> chat = Systems().Chat();
        // Without a uuid there is no packet to link to, so neither the message nor the chat
        // appears.
        if (uuid.empty() || !IsActivityOpen(event)) return;
        SFSObject packet;
        packet.PutUtfString("red_envelope_uuid", uuid);
        // "I sent a red packet. Be quick!"
        const std::string text = Lang::GetString("welfare_event_17");
        chat->SendAllianceSystemMessage(text, Chat::POST_TYPE_RED_PACKAGE, packet, text);
        chat->ShowChatView(Chat::EnumChatTab::Alliance);
    }
};

// Gives points for the pass, which then opens and shows the progress from the old points.
class ItemUseBattlefieldPassHandler : public CountingHandler {
public:
    using CountingHandler::CountingHandler;
    static constexpr auto event = EnumActivityEventType::KEventTypeBattlefieldPass;

    void OnConfrimUsing(const ItemUse& use) override {
        // "The Battlefield Pass isn't running."
        if (!IsActivityOpen(event)) return ToastOf("SA_paid_5");
        if (!CanUsing(use)) return;
        // Run at once or after the panel's info has come. The progress is read inside, not
        // earlier, because the model can still be missing when the player confirms. It has to be
        // noted before the command goes out, as OnScoreGained compares with the old points.
        const Callback<> send(this, [this, use] {
            mBefore = Pass().BattlefieldPassInfoModel->Progress;
            SendItemUseCommand(use);
        });
        if (Pass().BattlefieldPassInfoModel)
            send();
        else
            Pass().SendBattlefieldPassPanelInfoGetCommand(send);
    }

    void HandleResponseUseItem(const SFSObject& reply) override {
        const SFSObject effects = reply.GetSFSObject("itemEffectObj");
        // Taken out and emptied in one step, so a later reply can't show progress from this use
        // again.
        const auto before = std::exchange(mBefore, {});
        if (before && effects && IsActivityOpen(event)) Pass().OnScoreGained(*before, effects);
        // Outside the condition: the bag gets its new count even if the event has ended or the
        // effects are missing.
        Bag().UpdateItemCount(reply.EnsureGetInt("itemId"), reply.EnsureGetInt("count"), /*isAni=*/true);
    }

private:
    // Needs the activity to exist, as it dereferences what GetActivity gives. Both overrides above
    // test IsActivityOpen before they first call it.
    static BattlefieldPass::BattlefieldPassActivity& Pass() {
        return *GetActivity<BattlefieldPass::BattlefieldPassActivity>();
    }

    // The progress when the command was sent; empty before the first use and after each reply.
    std::optional<BattlefieldPass::PassProgress> mBefore;
};

}  // namespace

// The handlers are hidden in the unnamed namespace, so this is the one way for the agent to get
// them. A new handler in that namespace needs its own line here.
void RegisterEventHandlers(ItemUseHandlerAgent& agent, ItemSystem& system) {
    agent.RegisterItemUseHandler(HandlerType::RedPackage, Make<ItemUseRedPackageHandler>(system));
    agent.RegisterItemUseHandler(HandlerType::BattlefieldPass, Make<ItemUseBattlefieldPassHandler>(system));
}
