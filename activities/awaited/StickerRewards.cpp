// Stickers of the new year as rewards.
#include "city/rewards/RewardInfo.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Unbuilt.h"

namespace RewardItemFactory {

Reward CreateRewardNewYearStickerInfo(const SFSObject& record, bool isMyGotReward) {
    Unbuilt();
    return RewardAsPoints(EnumRewardType::R_NewYearSticker, record);
}

}  // namespace RewardItemFactory
