// The requests of the shelter's and the battle flags' panels.

#include "app/KelSystemManager.h"
#include "city/buildings/control/BuildController.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/resources/ResourceSystem.h"
#include "net/Command.h"

namespace {

// Handles the replies to both shelter commands; `moved` is null when the contents were only asked
// for. Troops with a count below 1 are left out, while resources are kept even at 0. The player's
// own stock is updated only if the reply brings it.
void OnRefugeReply(const SFSObject& reply, const RefugeTransfer* moved) {
    OrderedMap<int32_t, int32_t> storedResources;
    OrderedMap<std::string, int32_t> troops;
    for (const SFSObject& resource : reply.GetSFSArray("resource").Objects())  // "t": its kind
        storedResources.Set(resource.EnsureGetInt("t"), resource.EnsureGetInt("num"));
    for (const SFSObject& army : reply.GetSFSArray("army").Objects())
        if (const int32_t count = army.EnsureGetInt("num"); count >= 1)
            troops.Set(army.EnsureGetUtfString("army_id"), count);
    Systems().BuildOperation()->RefugeHandler.UpdateRefugeInfo(storedResources, troops, moved);
    const SFSObject stock = reply.GetSFSObject("update_res");
    if (stock && stock.ContainsKey("resource")) Systems().Resource()->UpdateResource(stock);
}

// Each has an id under this key, and its count.
template <class Key>
SFSArray RefugeRecords(const char* idKey, const OrderedMap<Key, int32_t>& counts) {
    // With the key "t", resource 2 with a count of 500 becomes a record with t 2 and num 500. An
    // empty map gives an empty array, which is sent all the same.
    SFSArray records;
    for (const auto& [id, count] : counts) {
        SFSObject record;
        record.Put(idKey, id);
        record.PutInt("num", count);
        records.AddSFSObject(record);
    }
    return records;
}

}  // namespace

void BuildController::GetRefugeInfo() {
    const auto onReply = [](const SFSObject& reply) { OnRefugeReply(reply, /*moved=*/nullptr); };
    Command("get.shelter.info").Waiting().Send({this, onReply});
}

// The reply's handler holds its own copy of `moved`, as the caller's may be gone by then. The
// pointer passed on is to that copy, so it is good only while the handler lives.
void BuildController::UpdateRefugeInfo(const RefugeTransfer& moved) {
    Command("shelter.army.or.resource")
        .Waiting()
        .PutInt("type", moved.IsStored ? 0 : 1)
        .PutSFSArray("army", RefugeRecords("army_id", moved.Troops))
        .PutSFSArray("resource", RefugeRecords("t", moved.Resources))
        .Send({this, [moved](const SFSObject& reply) { OnRefugeReply(reply, &moved); }});
}

void BuildController::GetBattleFlagInfo() {
    auto onReply = [](const SFSObject& reply) {
        // Lies outside the flags' indexes, which start at 0.
        int32_t flag = -1;
        reply.Take("cur_flag", flag);
        const int64_t endTime = reply.EnsureGetLong("et");
        Systems().BuildOperation()->BattleFlagHandler.UpdateActiveBattleFlag(flag, endTime);
    };
    Command("get.reichs.banner.info").Send({this, onReply});
}

void BuildController::SendChooseBannerCmd(int32_t flag) {
    auto onReply = [](const SFSObject& reply) {
        Ptr<BuildOperationSystem> panels = Systems().BuildOperation();
        // The flag in the reply counts, not the one asked for: it decides both the horns taken and
        // the flag made active.
        const int32_t raised = reply.EnsureGetInt("cur_flag");
        const auto& flags = panels->BattleFlagHandler.FlagModel.BattleFlagList;
        Ptr<ItemInfo> horns = Systems().Item() ? Bag().EnsureGetItemById(HornItemId) : nullptr;
        // The new count is worked out here: 12 horns and a flag that takes 5 leave 7. The range
        // check guards the indexing; if it fails, the count stays and the active flag is still
        // updated.
        if (horns && raised >= 0 && raised < std::ssize(flags))
            Bag().UpdateItemCount(HornItemId, static_cast<int32_t>(horns->Count.Value()) - flags[raised].ActiveItemNum);
        panels->BattleFlagHandler.UpdateActiveBattleFlag(raised, reply.EnsureGetLong("et"));
    };
    Command("choose.reichs.banner").PutInt("flag", flag).Waiting().Send({this, onReply});
}
