// Weapons of troops as rewards. One with a "uuid" is stored as owned, wherever it is shown.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

Reward CreateTroopsWeapon(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_TroopsWeapon, record);
}

Reward CreateTroopsWeapon(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_TroopsWeapon, id, count);
}

}  // namespace RewardItemFactory
