#pragma once
// One thing that the next level of a research asks for. The alliance's and the air force's research use it, too.

#include <cstdint>
#include <string>

struct ScienceConditionData {
    enum class ScienceConditionType {
        BuildCondition = 0,
        ResCondition,
        RewardCondition,
        ScienceCondition,
        QueueCondition,
        ScienceBuildCondition,
        SciencePartCondition,
        SupplyCondition
    };

    ScienceConditionType Type = ScienceConditionType::ResCondition;
    std::string ItemID;  // a kind of resource or building, a research, or the research that keeps a queue busy
    int64_t ItemNeed = 0, ItemHas = 0;  // amounts or levels; a queue needs its end, in world seconds
    std::string ItemDesc;

    bool IsReady() const { return ItemHas >= ItemNeed; }
};
