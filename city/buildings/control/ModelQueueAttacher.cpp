/*
 * Ties a building to the queue that works on it by keeping the queue's id in the model's
 * QueueUUid. At login the id is worked out from the building's operation and type; the attach
 * methods set it by type or by key, and QueueOf looks the queue up from it at each call.
 * UpgradeQueueOf searches the jobs themselves and doesn't read the stored id, so it works even
 * when nothing is attached.
 */
#include "city/buildings/control/ModelQueueAttacher.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildingQueueHandlers.h"

namespace {

// A queue matches only if its handler is of the given class and carries this building's UUID, so a
// packing job on the building isn't taken for an upgrade.
template <class Handler>
Ptr<QueueInfo> QueueThatNames(const BuildingModel& model) {
    Ptr<QueueSystem> queues = Systems().Queue();
    if (!queues) return nullptr;
    return queues->Controller().TryGetQueueByFilter([&](QueueInfo& queue) {
        Ptr<Handler> handler = Cast<Handler>(queue.Handler);
        return handler && handler->BuildingUuid == model.UUID;
    });
}

// The operation is judged before the type: a hospital under upgrade gets the queue of that job,
// not its cure queue, and a packed building gets none, whatever its type.
Ptr<QueueInfo> QueueAtLogin(const BuildingModel& model, QueueController& queues) {
    switch (model.OperationType) {
        case EnumServerOpType::UPGRADE: return QueueThatNames<UpgradeQueueHandler>(model);
        case EnumServerOpType::PACKING:
        case EnumServerOpType::UNPACKING: return QueueThatNames<PackBuildingQueueHandler>(model);
        case EnumServerOpType::PACKED: return nullptr;
        default: break;
    }
    if (BuildingTypeGroups::IsInGroup(model.Type, TrainGroup)) {
        Ptr<QueueInfo> queue = queues.GetQueueByTypeAndIndex(QueueHelper::GetQueueTypeByBuildingType(model.Type), 1);
        return queue && (queue->CanCollect() || queue->IsRunning()) ? queue : nullptr;
    }
    if (model.Type == EnumBuildingType::SCIENCE) {
        Ptr<QueueInfo> soonest = queues.GetMinLeftTimeQueueByType(EnumQueueType::SCIENCE);
        // Unlike training and hospital queues, queue 1 is attached here even if it is idle.
        return soonest ? soonest : queues.GetQueueByTypeAndIndex(EnumQueueType::SCIENCE, 1);
    }
    if (model.Type == EnumBuildingType::HOSPITAL) {
        Ptr<QueueInfo> queue = queues.GetQueueByTypeAndIndex(EnumQueueType::HOSPITAL, 1);
        return queue && queue->IsRunning() ? queue : nullptr;
    }
    return nullptr;
}

}  // namespace

// One that is being upgraded keeps that queue. Hospitals stay tied to theirs when a cure ends: the next one has the
// same.
void ModelQueueAttacher::AttachQueueUuidToBuilding(EnumBuildingType type, const std::string& queueUuid,
                                                   bool overrideIfBuildingExistOtherQueue) {
    for (const auto& [key, model] : mParentSystem.DataProvider().AllBuildingModel)
        if (model->Type == type && (overrideIfBuildingExistOtherQueue || model->QueueUUid.empty()))
            model->QueueUUid = queueUuid;
}

void ModelQueueAttacher::AttachQueueByBuildingKey(int32_t buildingKey, const std::string& queueUuid) {
    if (Ptr<BuildingModel> model = mParentSystem.DataProvider().TryGetModelWithBuildingKey(buildingKey))
        model->QueueUUid = queueUuid;
}

// If no queue is found, the model keeps the id it had: nothing is cleared here.
void ModelQueueAttacher::InitModelQueueUuidAfterLogin(BuildingModel& model) {
    Ptr<QueueSystem> queues = Systems().Queue();
    if (Ptr<QueueInfo> queue = queues ? QueueAtLogin(model, queues->Controller()) : nullptr)
        model.QueueUUid = queue->Uuid;
}

Ptr<QueueInfo> ModelQueueAttacher::QueueOf(const BuildingModel& model) {
    Ptr<QueueSystem> queues = Systems().Queue();
    return queues && !model.QueueUUid.empty() ? queues->Controller().GetQueue(model.QueueUUid) : nullptr;
}

Ptr<QueueInfo> ModelQueueAttacher::UpgradeQueueOf(const BuildingModel& model) {
    return QueueThatNames<UpgradeQueueHandler>(model);
}
