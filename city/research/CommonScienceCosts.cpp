// What a common research needs and costs, and the queues that are at work on it.

#include "app/KelSystemManager.h"
#include "city/queues/QueueSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "effects/BuffComputationSystem.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/FirstPairs.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/vip/VipSystem.h"

namespace {

// Only these four have an effect of their own on research costs; for other resources the caller
// looks up _None.
AttributeType CostAttribute(EnumWorldResourceType type) {
    switch (type) {
        case EnumWorldResourceType::Wood: return AttributeType::TechResearchWoodCost;
        case EnumWorldResourceType::Stone: return AttributeType::TechResearchStoneCost;
        case EnumWorldResourceType::Iron: return AttributeType::TechResearchIronCost;
        case EnumWorldResourceType::Food: return AttributeType::TechResearchFoodCost;
        default: return AttributeType::_None;
    }
}

// The order of conditions: buildings, researches, wood, food, iron, other resources.
int32_t PlaceAmongConditions(const ScienceConditionData& condition) {
    using enum ScienceConditionData::ScienceConditionType;
    using enum EnumWorldResourceType;
    // Negative places keep buildings and then researches ahead of the resources, which start at 0.
    if (condition.Type != ResCondition) return condition.Type == BuildCondition ? -2 : -1;
    constexpr EnumWorldResourceType first[] = {Wood, Food, Iron};
    // The place is the index in the list: wood 0, food 1, iron 2. A resource that isn't listed,
    // such as stone, gets the end of the search, which is 3.
    return static_cast<int32_t>(std::ranges::find(first, EnumWorldResourceType{ScienceConditions::IdOf(condition)}) -
                                first);
}

}  // namespace

// ---- queues ----

RefList<QueueInfo> CommonScienceDataProvider::GetScienceResearchQueueList() {
    return Queues().GetValidQueueListByType(EnumQueueType::SCIENCE);
}

// The research that the queue's record names, also when the queue isn't running. It is 0 without a
// handler or when the product's id is no number.
int32_t CommonScienceDataProvider::ScienceIn(const QueueInfo& queue) {
    return queue.Handler ? NumberOrZero(queue.Handler->ProductItemId()) : 0;
}

// The running one first: the other's record may still name the level before.
Ptr<QueueInfo> CommonScienceDataProvider::GetQueueInfoByScienceID(int32_t scienceID) {
    // ScienceIn gives 0 for a queue without a research, so a search for 0 would find such a queue.
    if (scienceID == 0) return nullptr;
    Ptr<QueueInfo> found;
    for (const Ref<QueueInfo>& queue : GetScienceResearchQueueList())
        if (ScienceIn(*queue) == scienceID && (!found || queue->IsRunning())) found = queue;
    return found;
}

// A queue that merely still names the research doesn't count; it has to be running.
bool CommonScienceDataProvider::IsScienceResearching(int32_t scienceID) {
    Ptr<QueueInfo> queue = GetQueueInfoByScienceID(scienceID);
    return queue && queue->IsRunning();
}

// With several at work it names the first in the list, and with none it returns an empty string.
std::string CommonScienceDataProvider::IsAnyScienceResearching() {
    for (const Ref<QueueInfo>& queue : GetScienceResearchQueueList())
        if (queue->IsRunning() && queue->Handler) return queue->Handler->ProductItemId();
    return "";
}

// ---- conditions and costs ----

ScienceConditionList CommonScienceDataProvider::GetCommonScienceUpCondition(int32_t scienceID) const {
    using enum ScienceConditionData::ScienceConditionType;
    Ptr<ScienceModel> model = mParentSystem.ScienceCollectionData.Find(scienceID);
    // An unknown research gives an empty list, which looks the same to callers as one that needs
    // nothing.
    if (!model) return {};
    ScienceConditionList conditions = ScienceConditions::LevelsNeeded(*model);
    // Each pair is a resource's number and its base amount. Effects change the amount first, and a
    // resource whose need falls to 0 or below isn't listed.
    for (const auto& [id, amount] : ParseFirstPairs(model->ResearchNeed)) {
        const EnumWorldResourceType type{id};
        if (const int32_t need = Systems().BuffComputation()->GetAttributeValue(CostAttribute(type), amount); need > 0)
            conditions.push_back({ResCondition, std::to_string(id), need, Resources().GetCurResourceByType(type)});
    }
    // False sorts before true, so what is still lacking comes first, and the place decides only
    // within each half: missing iron (false, 2) stands above a building that is ready (true, -2).
    SortByKey(conditions,
              [](const ScienceConditionData& each) { return std::pair(each.IsReady(), PlaceAmongConditions(each)); });

    const RefList<QueueInfo> queues = GetScienceResearchQueueList();
    // The check for an empty list is needed because all_of is true for one, and min_element would
    // then have no queue to point to.
    if (!queues.empty() && std::ranges::all_of(queues, &QueueInfo::IsRunning)) {
        const QueueInfo& soonest = **std::ranges::min_element(queues, {}, &QueueInfo::FinishTimeMillSeconds);
        // Inserted after the sorting so that it stays on top. It carries the research that ends
        // soonest and, as its need, that end in whole seconds instead of milliseconds.
        conditions.insert(conditions.begin(),
                          {QueueCondition, std::to_string(ScienceIn(soonest)), soonest.FinishTimeMillSeconds / 1000});
    }
    return conditions;
}

// Looks at levels and classes only. Lacking resources or busy queues don't make it false.
bool CommonScienceDataProvider::CanResearch(const ScienceModel& model) {
    if (!std::ranges::all_of(ScienceConditions::LevelsNeeded(model), &ScienceConditionData::IsReady)) return false;
    // In our tables only a precision research needs classes, and only the panel of those lists them.
    return !model.Config ||
           !PreClassConditionAdapter::FirstClassBelow(model.Config->Pre_Class_Id, model.Config->Pre_Class_P);
}

// Any type other than SciencePoint1 is reckoned with the effect for fight points, so callers
// should pass only point types.
int32_t CommonScienceDataProvider::PointCost(EnumWorldResourceType type, int32_t points) {
    return Systems().BuffComputation()->GetAttributeValue(type == EnumWorldResourceType::SciencePoint1
                                                              ? AttributeType::SCIENCE_NEED_POINT_BUILDING
                                                              : AttributeType::SCIENCE_NEED_POINT_FIGHT,
                                                          points);
}

int32_t CommonScienceDataProvider::TimeAfterEffects(int32_t seconds) {
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::TechResearchSpeed, seconds);
}

int32_t CommonScienceDataProvider::GetTechFreeTime() {
    Ptr<VipSystem> vip = Systems().Vip();
    // The VIP value takes the place of the common one and isn't added to it. Effects are then
    // applied to whichever was chosen.
    const int32_t base = vip && vip->DataProvider.IsVipActive() ? vip->DataProvider.GetCurTechSpeedUpFreeTimeSeconds()
                                                                : Tuning().FreeSpeedUpTime.TechMinSpeedUpTime;
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::TechFreeTime, base);
}

// The amounts are what is missing after effects: with 500 needed and 200 owned, the entry is 300.
// Missing levels and busy queues are left out, as they can't be made up with resources.
ResourceAmounts CommonScienceDataProvider::LackingResources(int32_t scienceID) const {
    ResourceAmounts lacking;
    for (const ScienceConditionData& each : GetCommonScienceUpCondition(scienceID))
        if (each.Type == ScienceConditionData::ScienceConditionType::ResCondition && !each.IsReady())
            lacking.emplace_back(EnumWorldResourceType{ScienceConditions::IdOf(each)}, each.ItemNeed - each.ItemHas);
    return lacking;
}

// Takes the time before effects, as they are applied here; passing a reduced time would count them
// twice. If 1,000 seconds remain after effects and 300 are free, 700 are charged, and then the
// price of each lacking resource is added.
int32_t CommonScienceDataProvider::GetScienceInstantResearchGold(int32_t scienceID, int32_t time) const {
    int32_t gold = ScienceController::GetGoldByTime(TimeAfterEffects(time) - GetTechFreeTime());
    for (const auto& [type, amount] : LackingResources(scienceID))
        gold += ScienceController::GetResGlodByType(type, amount);
    return gold;
}
