/*
 * Sends the requests that spend an item on a march or on scouting another player, and books the
 * cost on the client once the callback runs. Both ways to speed up a march share one request and
 * differ in how they pay: with an item from the bag, or with gold for one that is bought on the
 * spot.
 */
#include "worldmap/marches/control/WorldMapUseItemController.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/BuffSystemDataController.h"
#include "engine/text/Format.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

Command MarchSpeedUpRequest(const std::string& marchUuid) {
    Command request("world.march.spd");
    request.PutUtfString("uuid", marchUuid).Waiting().OnError(&ToastError);
    return request;
}

void ToastThatUsed(Ptr<ItemInfo> item) {
    if (item) UIManager::CreateToast(Lang::GetString(Lang::HasUsed, item->Name()), item->Icon());
}

}  // namespace

void WorldMapUseItemController::RequestUseMarchSpeedUp(const std::string& marchUuid, const Ref<ItemInfo>& item,
                                                       Callback<EnumCommandState> listener) {
    BagItemMgr* bag = &Bag();
    // Nothing is read from the reply here, so the client itself takes one item off its count.
    const auto onUsed = [bag, item] {
        bag->ConsumeOneItem(item->Id);
        ToastThatUsed(item);
    };
    MarchSpeedUpRequest(marchUuid).PutUtfString("itemUUid", item->UUID).OnState(listener).Send({bag, onUsed});
}

void WorldMapUseItemController::RequestUseMarchSpeedUpWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId) {
    BagItemMgr* bag = &Bag();
    // The bought item is used at once and never counted in the bag: only the gold is updated, and
    // the item is looked up just for the toast's name and icon.
    const auto onUsed = [bag, itemSpecId](const SFSObject& reply) {
        Me().UpdateRemainGold(reply);
        ToastThatUsed(bag->EnsureGetItemById(itemSpecId));
    };
    MarchSpeedUpRequest(marchUuid).PutInt("bu_id", itemSpecId).Send({bag, onUsed});
}

void WorldMapUseItemController::SendStealthScout(const std::string& targetPlayerUid, const Ref<ItemInfo>& item) {
    BagItemMgr* bag = &Bag();
    const auto onUsed = [bag](const SFSObject& reply) {
        Systems().Buff()->DataController().ToolUseTimes.Init(reply);
        // Here the server states what is left of the item, so the count is set from the reply and
        // not lowered by one.
        if (const SFSObject itemLeft = reply.GetSFSObject("item")) bag->UpdateItemCount(itemLeft);
        ToastOf("new_goods_201814");  // "Your spies have found out how long the shield..."
    };
    Command("scout.protect.end.time")
        .PutUtfString("euid", targetPlayerUid)
        .PutInt("item_id", item->Id)
        .Waiting()
        .Send({bag, onUsed});
}
