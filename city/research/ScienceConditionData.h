#pragma once
// A condition for the next level of a research. Alliance and air force research use it too.

#include <cstdint>
#include <string>

struct ScienceConditionData {
    // No research has a RewardCondition or a ScienceBuildCondition.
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
    std::string ItemID;                 // a kind of resource or building, a research, or for a queue the research in it
    int64_t ItemNeed = 0, ItemHas = 0;  // amounts or levels; for a queue ItemNeed is its end, in world seconds
    std::string ItemDesc;

    bool IsReady() const { return ItemHas >= ItemNeed; }
};
