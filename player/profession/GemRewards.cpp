// Gems as rewards.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

// Passes the record on to RewardAsPoints with the gem type, as the overload below does with an id
// and a count.
Reward CreatePlayerGem(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_PlayGem, record);
}

Reward CreatePlayerGem(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_PlayGem, id, count);
}

}  // namespace RewardItemFactory
