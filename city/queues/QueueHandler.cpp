/*
 * Gives queue handlers their shared behaviour: noticing that a job has begun, booking the phone's
 * reminder, and working out free speed-ups and prices. The controller calls OnQueueUpdate after
 * each parsed record, and hooks such as GetNotifyContent and GetSpeedUpFreeTime let a derived
 * handler steer the shared code. TargetQueue must have its new times and state before that call.
 */
#include "city/queues/QueueHandler.h"

#include "app/KelSystemManager.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/queues/QueueSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/GoldConvertions.h"

void AbsQueueHandler::OnQueueUpdate() {
    const bool isRunning = TargetQueue.IsRunning();
    // Jobs that the login brings get their reminders at its end: QueueSystem::OnAllSystemsInitialized.
    if (isRunning && !mLastIsRunning && Systems().Queue()->IsInitialized()) OnQueueTickStart();
    // Stored even if no start was reported, so that a job known from the login doesn't count as
    // new at its next record.
    mLastIsRunning = isRunning;
}

void AbsQueueHandler::OnQueueTickStart() {
    if (!SendReminder()) return;
    if (Ptr<BuildingLogic> building = GetAssociateLogic()) building->TriggerTickJobTick();
}

bool AbsQueueHandler::SendReminder() {
    const std::string content = GetNotifyContent();
    if (content.empty()) return false;
    Systems().Notification()->GetNotifyCtrl().SendNotification(
        NotifyIdProviderFactory::QueueIdProvider(static_cast<int32_t>(TargetQueue.Type), TargetQueue.Index), content,
        TargetQueue.LeftTimeSeconds.Value());
    return true;
}

bool AbsQueueHandler::CanSpeedUpByFree() {
    const int32_t freeTime = GetSpeedUpFreeTime();
    // Its last second, of which no whole one is left, is free, too.
    return freeTime != 0 && TargetQueue.LeftTimeMillSeconds.Value() > 0 &&
           TargetQueue.LeftTimeSeconds.Value() <= freeTime;
}

bool AbsQueueHandler::CanAttachHandlerToBuilding(Ptr<BuildingModel> building) const {
    if (!building || building->QueueUUid == TargetQueue.Uuid) return false;
    Ptr<QueueInfo> shownQueue = Queues().GetQueue(building->QueueUUid);
    if (!shownQueue) return true;
    const int64_t ownSecondsLeft = TargetQueue.LeftTimeSeconds.Value(),
                  shownSecondsLeft = shownQueue->LeftTimeSeconds.Value();
    // With 40 seconds left, this queue replaces one with 90 but not one with 30, and wins a tie.
    // With 0 left it replaces only a queue that has run out as well.
    return shownSecondsLeft <= 0 || (ownSecondsLeft != 0 && shownSecondsLeft >= ownSecondsLeft);
}

void AbsQueueHandler::updateItemCount(const SFSObject& record) { Bag().UpdateItemCount(record); }

int64_t SecondsToPay(const QueueInfo& queue) {
    return queue.LeftTimeSeconds.Value() - (queue.Handler ? queue.Handler->GetSpeedUpFreeTime() : 0);
}

int32_t GoldToFinish(const QueueInfo& queue, bool isInstant) {
    // With 90 seconds left and 60 free, 30 are paid for; with 40 left, the difference of -20
    // becomes 0.
    const auto seconds = static_cast<int32_t>(std::clamp<int64_t>(SecondsToPay(queue), 0, INT32_MAX));
    return Systems().Player()->TimeToGoldConvertion.getGoldByTime(seconds, isInstant);
}
