/*
 * Turns a busy queue into a row among the conditions of an upgrade or a research. The condition
 * watches the queue and decides whether the row is shown; the adapter supplies the row's texts and
 * its button. The button finishes the job at once if that is free, and otherwise each kind of row
 * makes its own offer: speed-up items for builders, gold for research.
 */
#include "city/queues/QueueConditions.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "engine/text/Parse.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/core/UIManager.h"

namespace {

// For a builder's queue the handler's product is the uuid of a building. Null if the queue has no
// handler or the building isn't found.
Ptr<BuildingModel> BuildingInWork(const QueueInfo& queue) {
    if (!queue.Handler) return nullptr;
    return City().TryGetModelWithUuid(queue.Handler->ProductItemId());
}

}  // namespace

void ScienceUpgradeConditionQueue::OnMade() {
    IsCanUp = true;
    // The value stays true from one second to the next, so the notification is forced; a plain
    // assignment of an equal value might not refresh the time in the row.
    QueueInfo->LeftTimeSeconds.Subscribe({this, [this] { IsDirty.SetValueAndForceNotify(true); }}).AddTo(mWatching);
    QueueInfo->State.OBState.Subscribe({this, [this] { IsConditionOk = !QueueInfo->IsRunning(); }}).AddTo(mWatching);
}

bool UpgradeConditionQueue::ShouldShowInUIItem() const {
    const auto builders = Queues().GetValidQueueListByType(EnumQueueType::BUILDING);
    // With one of two builders free, this row depends on the checks below; with both at work it is
    // shown whatever they build.
    if (std::ranges::all_of(builders, [](const auto& builder) { return builder->IsRunning(); })) return true;
    // If he has two buildings of the awaited type, at levels 5 and 8, work on the one at 5 doesn't
    // show the row, as it can't raise the highest level in time.
    Ptr<BuildingModel> building = QueueInfo->IsRunning() ? BuildingInWork(*QueueInfo) : nullptr;
    // Of several buildings of a type, the upgrade needs the level of the highest.
    return building && building == City().getMaxLvBuildByType(building->Type) && mIsAwaited(building->Type);
}

std::string QueueConditionAdapter::GetNameLabelText() {
    return mJob + TimeSpec::SecondsToTimeString(static_cast<int32_t>(mQueue->LeftTimeSeconds.Value()));
}

std::string QueueConditionAdapter::GetOperationText() {
    return Lang::GetString(mQueue->CanFreeSpeedup() ? Lang::Free : Lang::SpeedUp);
}

ButtonStyleEnum QueueConditionAdapter::GetButtonStyle() {
    return mQueue->CanFreeSpeedup() ? ButtonStyleEnum::LargeButtonNormalYellow : ButtonStyleEnum::LargeButtonNormalBlue;
}

// Asks again at the tap, since the job may have become free after the row was drawn.
void QueueConditionAdapter::Operation() {
    if (mQueue->CanFreeSpeedup())
        Queues().SpeedUpFree(mQueue->Uuid);
    else
        OfferSpeedUp();
}

UpgradeConditionQueueAdapter::UpgradeConditionQueueAdapter(const Ref<UpgradeConditionQueue>& condition)
    : QueueConditionAdapter(condition) {
    Ptr<BuildingModel> building = BuildingInWork(*mQueue);
    // "Building {0}: ", "Upgrading {0}: ". A building has level 1 from the first, so its first upgrade says the same.
    mJob = Lang::GetString(building && building->Level == 1 ? 102274 : 102273, building ? building->Name() : "");
}

void UpgradeConditionQueueAdapter::OfferSpeedUp() {
    Systems().Item()->ShowUseSpeedCardToolViewQueue(QueueBoostItemMapper::GetBoostGroup(mQueue->Type), mQueue->Uuid);
}

ScienceUpgradeConditionQueueAdapter::ScienceUpgradeConditionQueueAdapter(
    const Ref<ScienceUpgradeConditionQueue>& condition)
    : QueueConditionAdapter(condition) {
    std::string name;
    // The handler gives the id as text; text that is no number becomes 0.
    if (mQueue->Handler) name = Systems().Science()->GetScienceName(NumberOrZero(mQueue->Handler->ProductItemId()));
    mJob = Lang::GetString(102273, name);  // "Upgrading {0}: "
}

void ScienceUpgradeConditionQueueAdapter::OfferSpeedUp() {
    // Keeps the queue itself and not the row, which may be gone when he confirms. The price is
    // worked out at that moment, because it changes with the remaining time, and the request is
    // sent only if he has the gold.
    const auto pay = [queue = mQueue] {
        const int32_t price = GoldToFinish(*queue, /*isInstant=*/false);
        if (HasGoldOrOffersShop(price)) Queues().SpeedUp(queue->Uuid, price);
    };
    // "Finish this research now?"
    UIManager::CreateCurrencyCTConfirmAlert(Lang::GetString(121986), Lang::GetString(Lang::SpeedUp), mQueue, pay);
}
