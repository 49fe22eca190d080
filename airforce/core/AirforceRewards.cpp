// Equipment, components and pilots as rewards.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

Reward CreateAirforceEquip(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirforceEquip, record);
}

Reward CreateAirforceEquip(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirforceEquip, id, count);
}

Reward CreateAirTetrisComponet(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirTetrisComponet, record);
}

Reward CreateAirTetrisComponet(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirTetrisComponet, id, count);
}

Reward CreateAirplanePilot(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirplanePilot, record);
}

Reward CreateAirplanePilot(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_AirplanePilot, id, count);
}

}  // namespace RewardItemFactory
