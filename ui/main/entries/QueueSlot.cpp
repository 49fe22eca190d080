/*
 * Holds the fixed table of queue lines and decides which queue a line shows. ShownQueue first
 * rules out lines whose building is missing, then takes the best match from Queue, and last hides
 * healing when there is nobody to heal and nothing running.
 */
#include "ui/main/entries/QueueSlot.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopsSystem.h"

const std::vector<QueueSlot>& QueueSlot::All() {
    using Q = EnumQueueType;
    using B = EnumBuildingType;
    using enum EnumQuestType2;
    // Built once, at the first call. The values are matched to the fields of QueueSlot by
    // position; where HasBar is omitted it stays true.
    static const std::vector<QueueSlot> slots = {
        {{Q::BUILDING}, 1, "icon_queue_new_build", {}, UPGRADE},
        {{Q::BUILDING}, 2, "icon_queue_new_build", {}, UPGRADE},
        {{Q::SCIENCE}, 1, "icon_queue_new_tech", {B::SCIENCE}, STUDY},
        {{Q::SCIENCE}, 2, "icon_queue_new_tech", {B::SCIENCE}, STUDY},
        {{Q::SOLDIER, Q::RIDE_SOLDIER, Q::BOW_SOLDIER, Q::CAR_SOLDIER},
         1,
         "icon_queue_new_train",
         {B::BARRACK1, B::BARRACK2, B::BARRACK3, B::BARRACK4},
         TRAIN},
        {{Q::HOSPITAL}, 1, "icon_queue_new_heal", {B::HOSPITAL}, CURE, /*HasBar=*/false},
        {{Q::WAR_FORT}, 1, "icon_queue_new_trap", {B::FORT}, BUILD_TRAP, /*HasBar=*/false},
    };
    return slots;
}

std::optional<EnumBuildingType> QueueSlot::OwnedBuilding() const {
    for (EnumBuildingType type : Buildings)
        if (City().NumberOfValidBuilding(type) > 0) return type;
    return {};
}

Ptr<QueueInfo> QueueSlot::ShownQueue() const {
    // OwnedBuilding also returns none for a slot that needs no building, so the empty list has to
    // be tested first.
    if (!Buildings.empty() && !OwnedBuilding()) return nullptr;
    Ptr<QueueInfo> queue = Queue();
    // Soldiers in treatment no longer count as wounded, so a running queue is shown without any.
    const bool needsNobody = Systems().Troops()->Wounded().TotalWoundedCount.Value() <= 0;
    if (Is(EnumQuestType2::CURE) && needsNobody && !(queue && queue->IsRunning())) return nullptr;
    return queue;
}

Ptr<QueueInfo> QueueSlot::Queue() const {
    // False sorts before true, so running queues precede idle ones, and then the shorter time
    // wins: running with 300 seconds left beats running with 900, and also idle with 0.
    const auto order = [](const QueueInfo& queue) {
        return std::pair(!queue.IsRunning(), queue.LeftTimeSeconds.Value());
    };
    Ptr<QueueInfo> best;
    for (EnumQueueType type : Types)
        if (Ptr<QueueInfo> queue = Queues().GetQueueByTypeAndIndex(type, Index))
            if (!best || order(*queue) < order(*best)) best = queue;
    return best;
}
