/*
 * Keeps what each factory can produce and what it is producing, in one info object per building
 * key. UpdateProductionInfo fills it from a building's record; the two Send methods order a
 * product or complete one, and update the same object from the reply. The state is worked out from
 * the product id and end time whenever it is asked for, so no timer has to change it.
 */
#include "city/buildings/control/ConstructionProductionController.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardController.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"

namespace {

Command ProduceCommand(const char* name, const BuildingModel& building, const std::string& productId, bool isGold) {
    return Command(name)
        .PutUtfString("uuid", building.UUID)
        .PutUtfString("pro_id", productId)
        .PutBool("is_gold", isGold);
}

}  // namespace

// A null queue changes nothing. The reply names the building by uuid, while this object belongs to
// a key, so both must still match.
void ConstructionProductionInfo::UpdateQueue(const SFSObject& queue) {
    if (!queue) return;
    const std::string uuid = queue.EnsureGetUtfString("build_id");
    const Ptr<BuildingModel> building = City().TryGetModelWithUuid(uuid);
    if (!building || building->BuildingKey != buildId) return;  // packed, and perhaps set up elsewhere, meanwhile
    const SFSArray jobs = queue.GetSFSArray("queue");
    // Only the first job counts. Without any, the product id is empty and the state becomes IDLE.
    const SFSObject job = jobs && jobs.Size() > 0 ? jobs.GetSFSObject(0) : SFSObject();
    // The server's time is in milliseconds and is cut to whole seconds: 90500 becomes 90.
    queueInfo = {job.EnsureGetUtfString("mid"), job.EnsureGetLong("et") / 1000};
}

EnumProductionQueueState ConstructionProductionInfo::GetQueueState() const {
    if (queueInfo.productId.empty()) return EnumProductionQueueState::IDLE;
    return GetQueueLeftTime() > 0 ? EnumProductionQueueState::Working : EnumProductionQueueState::Compelete;
}

// Never negative: with an end at 100 and the time now 130, the result is 0, which GetQueueState
// takes as complete if there is a product.
int32_t ConstructionProductionInfo::GetQueueLeftTime() const {
    return static_cast<int32_t>(std::max<int64_t>(queueInfo.endTime - TimeHelper::GetWorldTimestampInSec(), 0));
}

void ConstructionProductionController::UpdateProductionInfo(const SFSObject& building, int32_t buildId) {
    // An existing object is reused, not replaced, because commands under way hold it and will
    // write their reply into it.
    Ref<ConstructionProductionInfo>& info = mInfos[buildId];
    if (!info) info = Make<ConstructionProductionInfo>();
    info->buildId = buildId;
    const std::string products = building.EnsureGetUtfString("produce_item");
    // The pieces are views into `products`, so that string has to stay alive until they have been
    // assigned.
    const std::vector<std::string_view> ids = Split(products, ';');
    info->production.assign(ids.begin(), ids.end());
    // A record without "r_q" thus leaves the factory idle. Whoever parses an old record must save
    // the queue first.
    info->queueInfo = {};
    if (const SFSObject queue = building.GetSFSObject("r_q")) {
        queue.Read("f_n", info->queue_cur);
        info->UpdateQueue(queue);
    }
}

void ConstructionProductionController::SendBuildingProduceItemCommand(const BuildingModel& building,
                                                                      const std::string& productId, bool isGold) {
    const Ref<ConstructionProductionInfo> info = mInfos.Get(building.BuildingKey);
    if (!info) return;
    auto onStarted = [info](const SFSObject& reply) {
        info->UpdateQueue(reply.GetSFSObject("build_q"));
        Me().UpdateGold(reply);
        Resources().SyncResourceFromSfsObject(reply);
    };
    ProduceCommand("building.produce.item", building, productId, isGold).Waiting().Send({this, onStarted});
}

void ConstructionProductionController::SendBuildingProduceItemCompleteCommand(const BuildingModel& building,
                                                                              bool isGold, Callback<> callback) {
    const Ref<ConstructionProductionInfo> info = mInfos.Get(building.BuildingKey);
    if (!info) return;
    // The queue is updated first and the callback runs last, so it already sees the factory's new
    // state. The captured reference keeps the info alive until the reply.
    auto onComplete = [info, callback](const SFSObject& reply) {
        info->UpdateQueue(reply.GetSFSObject("build_q"));
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::FlyAnimation);
        Me().UpdateToyPoint(reply);
        callback();
    };
    ProduceCommand("building.produce.item.complete", building, info->queueInfo.productId, isGold)
        .Waiting()
        .Send({this, onComplete});
}
