// Chips as rewards.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

// The record is read as a reward in points, with the chip as the kind of points.
Reward CreateTowerDefenceChip(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_TowerDefenceChip, record);
}

}  // namespace RewardItemFactory
