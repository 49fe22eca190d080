// The requests about queues, and what their replies change.

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceSystem.h"
#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"

// ---- speeding up ----

void QueueController::SendSpeedUp(Command& command, int32_t costGold) {
    // Despite its name, "isGold" is the price.
    command.PutInt("isGold", costGold).Waiting().Send({this, &QueueController::OnSpeedUp});
}

void QueueController::SpeedUpFree(const std::string& queueUuid) {
    if (queueUuid.empty()) return;
    // A refusal is only a toast here, as it costs him nothing.
    SendSpeedUp(Command("queue.ccd").PutUtfString("qUUID", queueUuid).OnError(&ItemUseBaseHandler::HandleErrorCode), 0);
}

void QueueController::SpeedUp(const std::string& queueUuid, int32_t costGold) {
    if (queueUuid.empty()) return;
    SendSpeedUp(Command("queue.ccd").PutUtfString("qUUID", queueUuid), costGold);
    if (Ptr<QueueInfo> queue = GetQueue(queueUuid); queue && costGold > 0)
        AnalyticsHelper::Instance().TriggerEventSpeedUp(static_cast<int32_t>(queue->Type),
                                                        std::min((costGold - 1) / 50 + 1, 10));  // in steps of 50 gold
}

void QueueController::SpeedUpWithItem(const std::string& queueUuid, const std::string& itemUuid, int32_t itemCount) {
    if (queueUuid.empty() || itemUuid.empty()) return;
    SendSpeedUp(Command("queue.ccd")
                    .PutUtfString("qUUID", queueUuid)
                    .PutUtfString("itemUUID", itemUuid)
                    .PutInt("itemCount", itemCount),
                0);
}

void QueueController::SpeedUpWithBuyAndUseItem(const std::string& queueUuid, int32_t itemSpecId) {
    if (queueUuid.empty()) return;
    const auto bought = [this, itemSpecId](const SFSObject& reply) {
        OnSpeedUp(reply);
        BagItemMgr& bag = Bag();
        if (!bag.IsDailyLimitInShop(itemSpecId)) return;
        ReactiveProperty<int32_t>& left = bag.EnsureGetItemById(itemSpecId)->SaleConfig()->CurLimit;
        left.SetValue(std::max(left.Value() - 1, 0));
    };
    Command("queue.ccd")
        .PutUtfString("qUUID", queueUuid)
        .PutInt("bu_id", itemSpecId)  // the item to buy and use
        .PutInt("isGold", 0)          // the server knows the item's price
        .Waiting()
        .Send({this, bought});
}

void QueueController::OnAdSpeedUp(const SFSObject& reply) { OnSpeedUp(reply); }

// The reply is the queue's record, but "itemId" and "count" are those of the used item.
void QueueController::OnSpeedUp(const SFSObject& reply) {
    if (Ref<QueueInfo> queue = GetQueue(reply.EnsureGetUtfString("uuid"))) {
        const Ref<AbsQueueHandler> handler = queue->Handler;
        if (handler) handler->OnQueueSpeedUp(reply);
        ParseQueue(reply);
        if (handler) EndJobIfOver(*handler, reply);
        EnsureQueueHandlerWork(queue, reply);
    }
    // Some handlers have written it to the bag already: it is what is left, so that a second time changes nothing.
    if (reply.ContainsKey("itemId") && reply.ContainsKey("count")) {
        Bag().UpdateItemCount(reply);
        if (Ptr<AudioSystem> audio = Systems().Audio()) audio->PlayUIAudio("use_speedup");
    }
    Me().UpdateRemainGold(reply);
}

void QueueController::EndJobIfOver(AbsQueueHandler& handler, const SFSObject& reply) {
    // A reply without the key "finished" says so by a time that has passed.
    const int64_t end = reply.EnsureGetLong("updateTime");
    const bool isFinished = reply.EnsureGetBool("finished") || end == 0;
    if (!isFinished && end >= TimeHelper::GetWorldTimestampInMilliSec()) return;
    // If its last moments passed on the reply's way, the server still has to be asked for the end.
    if (!isFinished && reply.ContainsKey("finished") && handler.IsFinishCmdAutoSend())
        FinishQueue(handler.TargetQueue.Uuid);
    else
        handler.OnNetBackFinish(/*isSpeedUpFinish=*/true);
    handler.OnQueueTickFinish();
}

// ---- finishing, cancelling and collecting ----

void QueueController::AskAgainIfRefused(Command& command, Callback<> ask, const std::string& queueUuid) {
    const auto askAgain = [=, this] {
        if (!IsQueueRunning(queueUuid)) ask();
    };
    const auto askLater = [=, this] { Timer::After(5, {this, askAgain}).AddTo(mAsksAgain); };
    command.OnError([](const std::string&) {}).OnRefused({this, askLater});
}

void QueueController::FinishQueue(const std::string& uuid, bool asksAgain) {
    const auto giveUp = [this, uuid] {
        if (Ptr<QueueInfo> queue = GetQueue(uuid); queue && queue->Handler) queue->Handler->OnFinishRefused();
    };
    Command command = Command("queue.finish").PutUtfString("uuid", uuid).OnNoReply({this, giveUp});
    if (asksAgain)
        AskAgainIfRefused(command, {this, [=, this] { FinishQueue(uuid, /*asksAgain=*/false); }}, uuid);
    else
        command.OnRefused({this, giveUp});
    command.Send({this, &QueueController::OnFinished});
}

void QueueController::OnFinished(const SFSObject& reply) {
    Ptr<QueueInfo> queue = GetQueue(reply.EnsureGetUtfString("uuid"));
    if (!queue) return;
    if (queue->Handler) queue->Handler->OnNetBackFinish(/*isSpeedUpFinish=*/false);
    ParseOneQueueAndStartHandle(reply);
}

// If the job has ended while he was asked, its product stays his.
void QueueController::CancelQueue(const std::string& uuid, Callback<> callback) {
    if (!IsQueueRunning(uuid)) return;
    const auto onReply = [this, callback](const SFSObject& reply) {
        OnCancelled(reply);
        callback();
    };
    Command("queue.cancel").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

void QueueController::OnCancelled(const SFSObject& reply) {
    const SFSObject record = reply.GetSFSObject("queue");
    if (Ref<QueueInfo> queue = record ? GetQueue(record.EnsureGetUtfString("uuid")) : nullptr) {
        if (queue->Handler) queue->Handler->OnQueueCancel(reply);
        ParseOneQueueAndStartHandle(record);
        queue->IsCancel = true;
    }
    BagItemMgr& bag = Bag();
    // Items that the job has cost come back: one in the reply itself, or several as "goods".
    if (reply.ContainsKey("count")) bag.UpdateItemCount(reply);
    for (const SFSValue& goods : reply.GetSFSArray("goods")) bag.UpdateItemCount(goods.As<SFSObject>());
    Systems().Resource()->UpdateResource(reply);
}

void QueueController::CollectQueue(const std::string& uuid) {
    if (Ptr<QueueInfo> queue = GetQueue(uuid); queue && queue->Handler) queue->Handler->OnQueueCollect();
}

void QueueController::OnCollectionRefused(const std::string& uuid) {
    Ptr<QueueInfo> queue = GetQueue(uuid);
    if (!queue || queue->IsRunning()) return;
    // Collecting has cleared its end: any time that is over will do.
    queue->UpdateFinishTimeAndDecideState(TimeHelper::GetWorldTimestampInMilliSec() - 1000, /*isHelp=*/false);
    queue->Handler->OnQueueUpdate();
}
