// Heroes, their pieces and their materials as rewards.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

Reward CreateRewardHeroBox(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HEROBOX, record);
}

// The caller gives id and count directly instead of a record. Both go on to RewardAsPoints
// unchanged, a count of 0 included.
Reward CreateRewardHeroBox(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HEROBOX, id, count);
}

// Pieces take the same path as boxes; the type R_HEROPIECE alone tells the two results apart.
Reward CreateRewardHeroPiece(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HEROPIECE, record);
}

Reward CreateRewardHeroPiece(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HEROPIECE, id, count);
}

Reward CreateRewardHeroMaterial(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HERO_MATERIAL, record);
}

// As with boxes and pieces, the overloads for a record and for an id must name the same type, here
// R_HERO_MATERIAL.
Reward CreateRewardHeroMaterial(const std::string& id, int64_t count) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_HERO_MATERIAL, id, count);
}

}  // namespace RewardItemFactory
