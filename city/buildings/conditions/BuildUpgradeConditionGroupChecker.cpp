/*
 * Turns the needs of a building's next level into a list of conditions and watches whether they
 * are met. RefreshConditions() builds the list from `mModel`; OnTick() polls it, rebuilds it when
 * the pattern of met conditions changes, and then sets the two states that listeners follow. With
 * `IsSelfTick` a timer of its own ticks it on every frame; Refresh() does so at once.
 */
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"

#include "app/KelSystemManager.h"
#include "city/buildings/conditions/UpgradeConditionBuilding.h"
#include "city/items/GoodsConditions.h"
#include "city/queues/QueueConditions.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceConditions.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"

namespace {

RefList<QueueInfo> BuildingQueues() {
    Ptr<QueueSystem> queues = Systems().Queue();
    return queues ? queues->Controller().GetValidQueueListByType(EnumQueueType::BUILDING) : RefList<QueueInfo>();
}

AttributeType SavingOfGoods(int32_t goodsId) {
    if (goodsId == BuildController::SeatItemId) return AttributeType::REFORM_SHOVEL_EXPEND_REDUCE;
    return goodsId == ItemIds::BuildingPlans ? AttributeType::DRAWING_EXPEND_REDUCE : AttributeType();
}

}  // namespace

BuildUpgradeConditionGroupChecker::BuildUpgradeConditionGroupChecker(Ptr<IBuildDisplayModel> model, bool selfTick)
    : IsSelfTick(selfTick), mModel(model) {}

void BuildUpgradeConditionGroupChecker::OnMade() {
    if (IsSelfTick) mSelfTick = Timer::EveryFrame({this, &BuildUpgradeConditionGroupChecker::OnTick});
}

RefList<IUpgradeCondition> BuildUpgradeConditionGroupChecker::Conditions() const { return mConditions; }

// Asks `IsCanUp`, not the `IsConditionOk` that OnTick() reads, so it can be true while a condition
// still counts as unmet. An empty list gives true as well.
bool BuildUpgradeConditionGroupChecker::CanUp() const {
    return std::ranges::all_of(mConditions, [](const auto& condition) { return condition->IsCanUp; });
}

bool BuildUpgradeConditionGroupChecker::IsWaitingFor(EnumBuildingType type) {
    return std::ranges::any_of(mConditions, [&](const Ref<IUpgradeCondition>& condition) {
        Ptr<UpgradeConditionBuilding> building = Cast<UpgradeConditionBuilding>(condition);
        return building && !building->IsConditionOk && building->BuildType == type;
    });
}

// Also true when there are no building queues, as all_of holds for an empty list.
bool BuildUpgradeConditionGroupChecker::IsMaxQueue() {
    return std::ranges::all_of(BuildingQueues(), [](const auto& queue) { return queue->IsRunning(); });
}

void BuildUpgradeConditionGroupChecker::SetBuildModel(Ptr<IBuildDisplayModel> newModel) {
    mModel = newModel;
    RefreshConditions();
}

// Unlike SetBuildModel(), this brings the states up to date at once instead of leaving them to the
// next tick.
void BuildUpgradeConditionGroupChecker::Refresh() {
    RefreshConditions();
    OnTick();
}

// Empties the member before unbinding, so code reached from ClearBindings() finds an empty list
// and not one half cleared.
void BuildUpgradeConditionGroupChecker::ClearCheckers() {
    for (const Ref<IUpgradeCondition>& condition : std::exchange(mConditions, {})) condition->ClearBindings();
}

void BuildUpgradeConditionGroupChecker::RefreshConditions() {
    ClearCheckers();
    if (!mModel) return;
    for (const Ref<QueueInfo>& queue : BuildingQueues())
        mConditions.push_back(Make<UpgradeConditionQueue>(
            queue, Function<bool, EnumBuildingType>(this, &BuildUpgradeConditionGroupChecker::IsWaitingFor)));
    // The last building of the list comes first.
    const auto afterQueues = std::ssize(mConditions);
    // The place is kept as an index and begin() is asked for each time, because an insertion can
    // invalidate iterators.
    for (const auto& [type, level] : mModel->UpgradeConditionBuild)
        mConditions.insert(mConditions.begin() + afterQueues,
                           Make<UpgradeConditionBuilding>(static_cast<EnumBuildingType>(type), level));
    for (auto [id, count] : ParsePairs(mModel->ToolNeed))
        mConditions.push_back(Make<UpgradeConditionGoodsItem>(id, count, SavingOfGoods(id)));
    auto need = [&](EnumWorldResourceType resource, int32_t amount, AttributeType saving) {
        if (amount > 0) mConditions.push_back(Make<UpgradeConditionRes>(resource, amount, saving));
    };
    need(EnumWorldResourceType::Wood, mModel->WoodNeed, AttributeType::BuildReduceCostWood);
    need(EnumWorldResourceType::Food, mModel->FoodNeed, AttributeType::BuildReduceCostFood);
    need(EnumWorldResourceType::Iron, mModel->IronNeed, AttributeType::BuildReduceCostIron);
    need(EnumWorldResourceType::Stone, mModel->StoneNeed, AttributeType::BuildReduceCostStone);

    // In the main building's panel a hand points at the first one that isn't met.
    const auto firstMet = std::stable_partition(mConditions.begin(), mConditions.end(),
                                                [](const auto& condition) { return !condition->IsConditionOk; });
    // The partition puts unmet conditions first, in their old order; if `firstMet` is begin(),
    // nothing is unmet and no hand is shown.
    if (mModel->Type == EnumBuildingType::MAIN && firstMet != mConditions.begin()) mConditions[0]->ShowBtnGuide = true;
}

// With a busy queue, a free one and enough wood, the list is busy, free, wood: bits 1 and 2 give
// 6. Not all is met, yet the arrow shows, since one queue is free and only a queue is missing. If
// the wood were missing too, the arrow would be hidden.
void BuildUpgradeConditionGroupChecker::OnTick() {
    const Ref self(this);  // a listener may close the view that owns this
    bool isAllMet = true, isAQueueFree = false, areOnlyQueuesMissing = true;
    uint32_t metBits = 0;
    for (size_t i = 0; i < mConditions.size(); ++i) {
        const bool isQueue = mConditions[i]->UpgradeConditionType == EnumConditionType::Queue;
        if (mConditions[i]->IsConditionOk) {
            metBits |= 1u << i % 32;
            isAQueueFree |= isQueue;
        } else {
            isAllMet = false;
            areOnlyQueuesMissing &= isQueue;
        }
    }
    CanShowUpArrow = isAQueueFree && areOnlyQueuesMissing;
    const auto met = static_cast<int32_t>(metBits);
    if (isAllMet == AllConditionOkState.Value() && met == EveryConditionOkState.Value()) return;
    RefreshConditions();  // sorts them anew, so that the next tick may find other bits, and notify once more
    // Set after the list is rebuilt, so that listeners find the new conditions.
    AllConditionOkState.SetValue(isAllMet);
    EveryConditionOkState.SetValue(met);
}
