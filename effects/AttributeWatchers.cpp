#include "effects/AttributeWatchers.h"

#include "effects/BuffComputationSystem.h"
#include "engine/core/Log.h"
#include "engine/time/Timer.h"

namespace {

// Attributes that lower the costs of upgrades: the views that show these costs follow them. Nobody follows
// SHOVEL_EXPEND_REDUCE yet.
constexpr AttributeType watchedAttributes[] = {
    AttributeType::BuildReduceCostWood,        AttributeType::BuildReduceCostFood,
    AttributeType::BuildReduceCostIron,        AttributeType::BuildReduceCostStone,
    AttributeType::DRAWING_EXPEND_REDUCE,      AttributeType::SHOVEL_EXPEND_REDUCE,
    AttributeType::REFORM_SHOVEL_EXPEND_REDUCE};

}  // namespace

void AttributeTypeChecker::DoCheck() {
    constexpr int32_t original = 1000;  // so a change of 0.1% changes the result
    const int32_t now = mSystem.GetAttributeValue(mAttribute, original);
    if (now != std::exchange(mValue, now)) mChanged.OnNext();
}

BuffAttributeTypeObservableController::BuffAttributeTypeObservableController(BuffComputationSystem& system)
    : KelSystemController(system) {
    for (AttributeType type : watchedAttributes) mWatchers[type] = Make<AttributeTypeChecker>(system, type);
}

void BuffAttributeTypeObservableController::StartTickAfterAllSystemInitialized() {
    mTicking = Timer::Every(1, {this, [this] {
                                    for (const auto& [type, watcher] : mWatchers)
                                        Guard("the watch of " + EnumText(type), [&] { watcher->DoCheck(); });
                                }});
}
