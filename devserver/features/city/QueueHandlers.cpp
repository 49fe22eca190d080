// Speeding up, finishing and cancelling. The result of a job is defined by its feature (DevServer::OnQueue).
#include "config/general/GoodsTables.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

// Times are in milliseconds and the fraction is dropped, so 1999 ms left gives 1. The result is
// negative once the end has passed by a second or more.
int32_t SecondsLeft(DevPlayer& player, const DevValue& queue) {
    return static_cast<int32_t>((queue["updateTime"].Long() - player.Now()) / 1000);
}

DevValue FinishJob(DevPlayer& player, DevValue& queue) {
    const DevValue result = player.FinishQueue(queue);
    return queue.With(result);
}

// Returns the reply's data about the item.
DevValue SpeedUpByItem(DevPlayer& player, DevValue& queue, const SFSObject& body) {
    const bool buys = body.ContainsKey("bu_id");
    const GoodsConfigLine& row = buys ? GoodsRow(body.GetInt("bu_id")) : GoodsOfStack(player, body, "itemUUID");
    const std::vector<int32_t> para = row.Para2IntAry();  // if the second is 1, the third are seconds
    // The size is checked before the fields are read, and all of this before anything is paid or
    // taken.
    if (!row.IsSpeedUpCard() || para.size() < 3 || para[1] != 1) throw DevError("item_use_error");
    const int32_t count = buys ? 1 : CountAsked(body, "itemCount");
    // A bought item is used up on the spot: only its price is taken, and the stock of that item
    // stays as it was.
    if (buys)
        PayForGoods(player, row, count);
    else
        player.Take({DevReward::Goods(row.Id, count)});
    // Two items of 300 seconds move the end 600000 ms earlier, but not before now.
    queue["updateTime"] = std::max(queue["updateTime"].Long() - int64_t{para[2]} * count * 1000, player.Now());
    player.Raise("deed", {{"kind", "speedUp"}, {"count", para[2] * count / 60}});
    return player.Item(row.Id).Only({"itemId", "count"});
}

// The client names the price. It may be more than the least that the remaining time costs, and
// then the whole of it is taken.
void SpeedUpByGold(DevPlayer& player, DevValue& queue, int32_t gold) {
    if (gold < LeastGoldForTime(player, SecondsLeft(player, queue))) throw DevError("server_queue_not_done");
    player.Take({{EnumRewardType::R_GOLD, gold}});
    queue["updateTime"] = player.Now();
}

DevValue SpeedUp(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.GetUtfString("qUUID"));
    if (!DevPlayer::IsBusy(queue) || player.IsDue(queue)) throw DevError("server_no_such_thing");
    DevValue itemsLeft;
    if (body.ContainsKey("itemUUID") || body.ContainsKey("bu_id"))
        itemsLeft = SpeedUpByItem(player, queue, body);
    else
        SpeedUpByGold(player, queue, body.GetInt("isGold"));  // the price, despite its name
    // Noted before FinishJob changes the queue, since the reply needs it afterwards.
    const bool isOver = player.IsDue(queue);
    return (isOver ? FinishJob(player, queue) : queue)
        .With(itemsLeft)
        .With({{"finished", isOver}, {"remainGold", player.Gold()}});
}

DevValue FinishQueue(DevPlayer& player, const SFSObject& body) {
    DevValue& queue = player.QueueByUuid(body.GetUtfString("uuid"));
    // The client's clock may run ahead, so a job that still has a few seconds to go by the
    // server's clock is finished too.
    if (SecondsLeft(player, queue) > DevPlayer::ClocksDifferBy) throw DevError("server_queue_not_done");
    return FinishJob(player, queue);
}

}  // namespace

void AddQueueHandlers(DevServer& server) {
    server.Handle("queue.ccd", SpeedUp);
    server.Handle("queue.finish", FinishQueue);
    server.Handle("queue.cancel", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        DevValue& queue = player.QueueByUuid(body.GetUtfString("uuid"));
        // Cancelled before the reply is put together, so that the resources listed there include
        // the refund.
        const DevValue refund = player.CancelQueue(queue);
        return DevValue{{"queue", queue}, {"resource", player.Resources()}}.With(refund);
    });
}
