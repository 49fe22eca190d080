/*
 * Leads each use of an item to the handler registered for its kind, and holds the checks and the
 * server traffic that handlers share. The agent looks up the handler and gives it an ItemUse; the
 * handler asks if it must, checks again once the player confirms, and sends "item.use". The answer
 * comes back to HandleResponseUseItem, which brings gold, bag and effects up to date before it
 * shows a toast and calls OnAfterUseItem. Handlers are made once, in the agent's constructor, and
 * serve every use of their kind, so the data of a single use travels in the ItemUse that callbacks
 * copy.
 */
#include "city/items/use/ItemUseHandlerAgent.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/DeviceExtension.h"
#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardController.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "login/legal/JapanLanguage.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

// ---- what all uses must meet ----

namespace {

// Tells him why, and returns false.
bool RefuseUse(const std::string& toast, const std::string& icon = "") {
    UIManager::CreateToast(toast, icon);
    return false;
}

// True if the use would lift the stock above INT32_MAX. Landing exactly on the maximum is allowed.
// Items that hold no basic resource never overflow here.
bool IsOverflowRes(const ItemUse& use) {
    const GoodsConfigLine& row = *use.Item->Config;
    const EnumWorldResourceType resource = ItemType2Spec::BasicResourceIn(row);
    if (resource == EnumWorldResourceType::NotResource) return false;
    // The count is widened first, so product and sum are computed in 64 bits. With 2,147,000,000
    // in stock, 5 items of 100,000 give 2,147,500,000, which is above 2,147,483,647 and refused;
    // in 32 bits the sum would have overflowed.
    return Resources().GetCurResourceByType(resource) + int64_t{use.Count} * row.Para2Num() > INT32_MAX;
}

// The level of the main building that the item needs, if the player hasn't reached it; else 0.
int32_t LackingLevel(const GoodsConfigLine& row) {
    // The item's own limit comes before the level that unlocks its resource. With a limit of 10
    // and an unlock level of 15, a player at level 8 is told 10, one at level 12 is told 15, and
    // at 15 the result is 0.
    const int32_t level = BaseLevel();
    if (level < row.GetLimitUseLv()) return row.GetLimitUseLv();
    const int32_t needed = BuildingUtils::UnlockLevelOf(ItemType2Spec::BasicResourceIn(row));
    return level < needed ? needed : 0;
}

// True only when all three hold: the item is a gold pack, the game runs on the Japanese channel,
// and the player's gold limit would be passed.
bool ExceedsGoldLimit(const ItemUse& use) {
    // Today's table has only the smallest of these packs.
    constexpr int32_t largestGoldPack = 200366, otherGoldPack = 210590;
    const ItemInfo& item = *use.Item;
    // The packs from Gold100 to largestGoldPack form one range, both ends included. The other pack
    // lies outside it and is tested by itself.
    const bool isGold = item.Id == otherGoldPack || (item.Id >= ItemIds::Gold100 && item.Id <= largestGoldPack);
    // The amount in the item itself wins; the table's is used if Para1 isn't a number. Being 64
    // bits wide, it keeps the product with the count from overflowing: 3 packs of 1000 are checked
    // as 3000.
    const int64_t each = ParseNumber<int32_t>(item.Para1).value_or(item.Config->Para2Num());
    return isGold && PublishHelper::IsJapanChannel() && Me().GetOutLimitGold(each * use.Count) > 0;
}

// The letter is spent when the mail is sent.
void WriteMailWith(int32_t letterId) {
    // Both refusals concern the alliance letter only. A plain gift letter passes them and goes
    // straight to the mail view.
    if (letterId == ItemIds::AllianceGiftLetter && !Me().IsInAlliance()) {
        UIManager::CreateConfirmAlert(Lang::GetString(101016));  // "You must be in an alliance to do that."
        return;
    }
    if (letterId == ItemIds::AllianceGiftLetter && User().IsInAnyCrossServerState()) {
        UIManager::CreateConfirmAlert(Lang::GetString("E17003"));  // "This works only in your own kingdom."
        return;
    }
    Systems().Mail()->ShowMailWriteView(letterId, "", "");
}

// The key of the text for an error. Live servers send these three codes, which have no texts of their own.
std::string KeyOfRefusal(const std::string& code) {
    if (code == "E40032") return "101439";  // "This item can't be used at the moment."
    if (code == "W0001") return "164631";   // "This item can't be used here."
    // Any other code is itself the key of its text. Only E000000 is explained by where the player
    // is, and the arena is asked first, so a player for whom both states hold reads the arena's
    // text.
    if (code != "E000000") return code;
    if (User().IsCrossingArena()) return "161059";          // "This item can't be used in the arena."
    if (User().IsInAnyCrossServerState()) return "w10036";  // "This can be used only in your own kingdom."
    return "item_use_error";
}

// A count of 3 gives "name x 3". For 1, and also for 0 or less, the text stays bare.
std::string Times(const std::string& text, int32_t count) {
    return count > 1 ? Format("{0} x {1}", text, count) : text;
}

}  // namespace

// The two silent tests come first, because CanUsingCondition may show a message or open the mail.
// A player who has none of the item sees neither.
bool ItemUseBaseHandler::CanUsing(const ItemUse& use) {
    return use.Item->Count.Value() > 0 && !use.Item->UUID.empty() && CanUsingCondition(use);
}

// The first test that fails gives the answer, so he gets one message at most. As it speaks to the
// player, this isn't a quiet query to be called while a window is drawn.
bool ItemUseBaseHandler::CanUsingCondition(const ItemUse& use) {
    const ItemInfo& item = *use.Item;
    const GoodsConfigLine& row = *item.Config;
    if (!row.Version.empty() && DeviceExtension::IsGreaterthanAppVersion(row.Version))
        return RefuseUse(Lang::GetString(104956));  // "Update the game to use this item."
    // A sticker depends on its event alone: while that runs, the tests for stock, level and gold
    // below are skipped.
    if (row.IsNewYearStickerItem()) {
        if (IsActivityOpen(EnumActivityEventType::kEventNewYearSticker)) return true;
        return RefuseUse(Lang::GetString("E000003"));  // "This event isn't running."
    }
    if (IsOverflowRes(use)) return RefuseUse(Lang::GetString("resource_value_max"), item.Icon());
    // 0 means that no level is lacking, and so skips the refusal.
    if (const int32_t level = LackingLevel(row))
        return RefuseUse(Lang::GetString(104917, level, item.Name()), item.Icon());  // "{1} needs a Command..."
    if (item.Id == ItemIds::AllianceGiftLetter || item.Id == ItemIds::GiftLetter) {
        // The result is false even when the mail opens, so that the caller doesn't send "item.use"
        // for the letter as well.
        WriteMailWith(item.Id);
        return false;
    }
    if (item.Id == ItemIds::SmileyCoin) return RefuseUse(Lang::GetString("tool_cannot_use_tips"));
    if (!ExceedsGoldLimit(use)) return true;
    // Refused, so that nothing of it is lost.
    UIManager::CreateConfirmAlert(Format(JapanLanguage::japan42, Me().JapanMaxGoldNumber));
    return false;
}

// ---- asking, sending, and the answer ----

void ItemUseBaseHandler::Ask(const ItemUse& use) {
    // The use is copied into the callback, which keeps the item alive until he answers.
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, use.Item->Name()),
                                  {this, [this, use] { OnConfrimUsing(use); }});
}

void ItemUseBaseHandler::AskCount(const ItemUse& use) {
    // The chosen count replaces the one in the use, and the way goes on as after a plain question.
    // No StateListener is carried over: only DoUseItem sets one, and it doesn't pass through here.
    const auto onCount = [this, use](int32_t count) { OnConfrimUsing({use.Item, count, use.Reffer}); };
    mSystem.ShowToolNumSelectItem(use.Item, {this, onCount});
}

// Returns the command unsent, so that a handler can add fields of its own, as the one for free
// choice does with "gid" and "gnum". An owned item is named by id and UUID, while BuyAndUse sends
// "bu_id" instead.
Command ItemUseBaseHandler::UseCommand(const ItemUse& use) {
    Command command("item.use");
    command.PutInt("itemid", use.Item->Id).PutUtfString("uuid", use.Item->UUID).PutInt("num", use.Count);
    command.PutUtfString("ref", use.Reffer).OnState(use.StateListener);
    return command;
}

// HandleResponseUseItem is virtual, so the reply reaches the override of a derived handler. The
// command must be complete when it comes here, as it leaves at once.
void ItemUseBaseHandler::Send(Command& command) {
    command.OnError(&HandleErrorCode).Send({this, &ItemUseBaseHandler::HandleResponseUseItem});
}

// The check stands after the confirmation, since count, level or event may have changed while the
// question was open.
void ItemUseBaseHandler::SendIfUsable(const ItemUse& use) {
    if (CanUsing(use)) SendItemUseCommand(use);
}

void ItemUseBaseHandler::SendItemUseCommand(const ItemUse& use) {
    // SendIfUsable has already tested the UUID. This covers a handler that calls the method
    // directly, and writes a log entry instead of sending.
    if (use.Item->UUID.empty()) return Log::Error("Error.ItemUse({0}) :uuid is null ", use.Item->Id);
    Send(UseCommand(use).Waiting());
}

// Checks only CanUsingCondition, because he needn't own the item yet and so may have neither count
// nor UUID. If that fails, onResponse isn't called at all: it runs only once the server has
// answered, with false for an error and true for a reply.
void ItemUseBaseHandler::BuyAndUse(const ItemUse& use, Callback<bool> onResponse) {
    if (!CanUsingCondition(use)) return;  // he knows why
    const auto refused = [onResponse](const std::string& code) {
        HandleErrorCode(code);
        onResponse(false);
    };
    // The item and the count are copied, as the reply comes after this method has returned.
    const auto used = [this, onResponse, item = use.Item, bought = use.Count](const SFSObject& reply) {
        HandleResponseUseItem(reply);
        ReactiveProperty<int32_t>& left = item->SaleConfig()->CurLimit;
        // The limit of the sale falls only if the reply names a price in gold. With 5 left, buying
        // 2 leaves 3; with 1 left it stops at 0. A limit that is already 0 or less stays as it is.
        if (reply.ContainsKey("costGold") && left.Value() > 0) left.SetValue(std::max(0, left.Value() - bought));
        onResponse(true);
    };
    Command("item.use")
        .PutInt("bu_id", use.Item->Id)
        .PutInt("num", use.Count)
        .PutUtfString("ref", use.Reffer)
        .OnError(refused)
        .Waiting()
        .Send({this, used});
}

void ItemUseBaseHandler::HandleResponseUseItem(const SFSObject& reply) {
    // Gold comes before the lookup of the item, so it is brought up to date even if the item is
    // unknown and the rest is skipped.
    Me().UpdateRemainGold(reply);
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(reply.EnsureGetInt("itemId"));
    if (!item) return;
    // Must be read before any count below changes: the toast shows the difference. If he had 10
    // and the reply says 7, it reads "x 3".
    const int32_t had = Bag().GetItemCount(item->Id);
    const int32_t count = reply.EnsureGetInt("count");
    // These counts are new totals, not changes, just like the item's own "count".
    for (const SFSObject& related : reply.GetSFSArray("relativeItems").Objects())
        Bag().UpdateItemCount(related.EnsureGetInt("id"), related.EnsureGetInt("count"));
    if (const SFSObject effects = reply.GetSFSObject("itemEffectObj")) {
        HandleUseBuffItem(*item, effects);
        mSystem.GetRewardController().HandleMyRewardSFSAry(effects.GetSFSArray("reward"),
                                                           EnumRewardAlertType::ShowRewardList);
    }
    // Set after the rewards, so for this item the total from the reply has the last word.
    Bag().UpdateItemCount(item->Id, count, /*isAni=*/true);
    ItemDefaultTipsHandler::ShowTips(item->Id, had - count);
    // Runs last, so that a handler which opens a window here finds the bag up to date.
    OnAfterUseItem(*item);
}

// An empty code shows nothing.
void ItemUseBaseHandler::HandleErrorCode(const std::string& code) {
    if (!code.empty()) ToastError(KeyOfRefusal(code));
}

void DefaultItemUseHandler::OnReadyUseItem(const ItemUse& use) {
    const GoodsConfigLine& row = *use.Item->Config;
    const EnumActivityEventType event{row.Activity};
    // An item is asked about and sent unless its row has both Use and an Activity. With both,
    // nothing is sent from here: its event opens, or a toast says that it can't be used.
    if (!row.Use || row.Activity == 0)
        Ask(use);
    else if (IsActivityOpen(event))  // it is spent in the event; no item names one yet
        Systems().Activity()->ShowActivityView(event);
    else
        ToastOf("tool_cannot_use_tips");
}

// With just one in the bag there is nothing to choose, so it goes on without a question. Otherwise
// he picks the count.
void CountingHandler::OnReadyUseOne(const ItemUse& use) {
    if (use.Item->Count.Value() == 1)
        OnConfrimUsing(use);
    else
        AskCount(use);
}

// A given count is taken as his decision if the bag covers it: 5 of 5 goes straight on, while 5 of
// 3 opens the window for the count.
void CountingHandler::OnReadyUseItem(const ItemUse& use) {
    if (use.Item->Count.Value() < use.Count)
        AskCount(use);
    else
        OnConfrimUsing(use);
}

void ItemDefaultTipsHandler::ShowBought(int32_t goodsId, int32_t count) {
    // "In your bag: {0}"
    if (Ptr<ItemInfo> item = Bag().EnsureGetItemById(goodsId))
        UIManager::CreateToast(Times(Lang::GetString("item_bought", item->Name()), count), item->Icon());
}

void ItemDefaultTipsHandler::ShowTips(int32_t goodsId, int32_t count) {
    // No toast for items of air attacks (BigMapMonsterView.cpp), nor for the wall's kit, which has one of its own.
    constexpr int32_t itemsWithoutToast[] = {210467, 210165, 210166, 210167, 210450, ItemIds::WallRepairKit};
    constexpr int32_t masterPlan = 211030;
    Ptr<ItemInfo> item = Bag().EnsureGetItemById(goodsId);
    if (!item) return;
    const EnumItemType type = item->Config->Type();
    // Tested before the list of items without a toast, so these get "Received" in any case. The
    // number is that of the items used, not the amount of the resource.
    if (type == EnumItemType::Res || goodsId == masterPlan)
        // "Received {0}"
        UIManager::CreateToast(Times(Lang::GetString(104913, item->Name()), count), item->Icon());
    else if (type != EnumItemType::IapGift && std::ranges::count(itemsWithoutToast, goodsId) == 0)
        UIManager::CreateToast(Lang::GetString(Lang::Done) + Lang::GetString(Lang::HasUsed, Times(item->Name(), count)),
                               item->Icon());
}

// ---- the agent ----

ItemUseHandlerAgent::ItemUseHandlerAgent(ItemSystem& system) : KelSystemController(system) {
    // Each handler keeps a reference to the system, which must therefore outlive the agent.
    // Registering a type twice replaces the earlier handler.
    RegisterItemUseHandler(HandlerType::Default, Make<DefaultItemUseHandler>(system));
    RegisterRuledHandlers(*this, system);
    RegisterStatusHandler(*this, system);
    RegisterEventHandlers(*this, system);
    RegisterRedirectingHandlers(*this, system);
}

Ptr<ItemUseBaseHandler> ItemUseHandlerAgent::HandlerOf(const ItemInfo& item) const {
    if (const auto found = mCustomHandlers.find(item.GetHandlerType()); found != mCustomHandlers.end())
        return found->second;
    UIManager::CreateToast("UnSupport Using:");  // for NoImplement and Activity
    return nullptr;
}

// False also if there is no handler. The check may show a message, or open the mail for a letter.
bool ItemUseHandlerAgent::CanUsing(const Ref<ItemInfo>& item, int32_t count) {
    Ptr<ItemUseBaseHandler> handler = HandlerOf(*item);
    return handler && handler->CanUsing({item, count});
}

// A missing count goes to OnReadyUseOne, not to OnReadyUseItem with 1, so that handlers can tell
// "no count given" from "one".
void ItemUseHandlerAgent::OnReadyUseItem(const Ref<ItemInfo>& item, const std::string& reffer) {
    if (auto handler = HandlerOf(*item)) handler->OnReadyUseOne({item, 1, reffer});
}

void ItemUseHandlerAgent::OnReadyUseItem(const Ref<ItemInfo>& item, int32_t count, const std::string& reffer) {
    if (auto handler = HandlerOf(*item)) handler->OnReadyUseItem({item, count, reffer});
}

// Skips the ready stage. A handler that doesn't override OnConfrimUsing, such as the wall kit's,
// therefore does nothing here. The listener takes effect only in a command built by UseCommand.
void ItemUseHandlerAgent::DoUseItem(const Ref<ItemInfo>& item, const std::string& reffer,
                                    Callback<EnumCommandState> stateListener) {
    if (auto handler = HandlerOf(*item)) handler->OnConfrimUsing({item, 1, reffer, stateListener});
}

// Without a handler, or with one that doesn't allow buying, onResponse never runs, so a caller
// mustn't depend on being called back.
void ItemUseHandlerAgent::BuyAndUse(const Ref<ItemInfo>& item, int32_t count, Callback<bool> onResponse,
                                    const std::string& reffer) {
    if (auto handler = HandlerOf(*item)) handler->BuyAndUse({item, count, reffer}, std::move(onResponse));
}

// Any kind but UseEffectStatus gives false at once and leaves goOn uncalled; the caller then uses
// the item itself.
bool ItemUseHandlerAgent::CheckUseItemStatus(const Ref<ItemInfo>& item, Callback<> goOn) {
    return item->GetHandlerType() == HandlerType::UseEffectStatus && CheckUseStateTool(*item, std::move(goOn));
}
