/*
 * Sells an item, or compounds it into another, in two steps: a dialog asks for a number, and its
 * callback sends the command with the item's UUID. Both replies go through one helper, which
 * stores the new count of the spent item and passes the gained item, if there is one, on as a
 * reward. Nothing is deducted when the player confirms; the counts wait for the reply.
 */
#include "city/items/use/SellAndCompound.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/rewards/RewardController.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"

namespace {

// The reply has the new counts of both items.
void HandleResponseOperateItem(const SFSObject& reply, EnumRewardAlertType alertType) {
    ItemSystem& items = *Systems().Item();
    const int32_t spent = reply.EnsureGetInt("itemId");
    // In the reply "num" is the count that remains, while in the requests below it is the amount
    // to spend.
    items.BagItemManager().UpdateItemCount(spent, reply.EnsureGetInt("num"));
    ItemDefaultTipsHandler::ShowTips(spent, 1);
    // Without a target object only the spent item is updated. With one, it is wrapped as a goods
    // reward, the form that the reward controller takes.
    if (const SFSObject target = reply.GetSFSObject("target_obj")) {
        SFSObject record;
        record.PutInt("type", static_cast<int32_t>(EnumRewardType::R_GOODS));
        record.PutSFSObject("value", target);
        items.GetRewardController().HandleMyRewardSFSAry(record, alertType);
    }
}

}  // namespace

void ItemSellHandler::OnReadySellItem(const Ref<ItemInfo>& item) {
    const int32_t owned = mParentSystem.BagItemManager().GetItemCount(item->Id);
    // The owned count is passed twice, as the number chosen at first and as the maximum, so the
    // dialog starts with the whole stack.
    mParentSystem.ShowToolNumSelectItem(item, {this, [this, item](int32_t count) { OnConfirmSell(item, count); }},
                                        owned, owned, /*isSell=*/true);
}

void ItemSellHandler::OnConfirmSell(const Ref<ItemInfo>& item, int32_t count) {
    Command("sell.item")
        .PutUtfString("uuid", item->UUID)
        .PutInt("num", count)
        .Waiting()
        .OnError(&ItemUseBaseHandler::HandleErrorCode)
        .Send({this,
               [](const SFSObject& reply) { HandleResponseOperateItem(reply, EnumRewardAlertType::FlyAnimation); }});
}

void ItemCompoundHandler::OnReadyCompoundItem(const Ref<ItemInfo>& item, Callback<Ptr<ItemInfo>> whenDone) {
    if (!CheckUnlocked(EnumUnlockType::DJHC)) return;
    mParentSystem.ShowCompoundItem(item,
                                   {this, [=, this](int32_t times) { OnConfirmCompound(item, times, whenDone); }});
}

void ItemCompoundHandler::OnConfirmCompound(const Ref<ItemInfo>& item, int32_t times,
                                            Callback<Ptr<ItemInfo>> whenDone) {
    const auto compounded = [item, whenDone](const SFSObject& reply) {
        HandleResponseOperateItem(reply, EnumRewardAlertType::ShowRewardList);
        // This comes last, so that the caller's callback finds the reply already applied.
        whenDone(item);
    };
    // The player chose how often to compound, so both amounts are multiplied: with Compose_Num 4
    // and Target_Num 1, 3 times sends num 12 and target_num 3.
    Command("compose.item")
        .PutUtfString("uuid", item->UUID)
        .PutInt("num", times * item->Config->Compose_Num)
        .PutInt("target_num", times * item->Config->Target_Num)
        .Waiting()
        .OnError(&ItemUseBaseHandler::HandleErrorCode)
        .Send({this, compounded});
}
