#pragma once
// How the player sees a reward: its name, description and picture. An id is that of the item, status, hero piece ...;
// -1: none, as for the currency of a price.

#include <string>

#include "app/specs/RewardType.h"
#include "config/types/ResourceType.h"
#include "engine/core/Ref.h"

class ItemPresenterInfo;

namespace RewardSpec {

EnumWorldResourceType GetWorldResTypeByRewardType(EnumRewardType rewardType);  // or NotResource
inline bool IsWorldResource(EnumRewardType rewardType) {
    return GetWorldResTypeByRewardType(rewardType) != EnumWorldResourceType::NotResource;
}

std::string GetNameByType(EnumRewardType type, int32_t rewardId);
std::string GetDescByType(EnumRewardType type);
std::string GetPicByType(EnumRewardType type, int32_t rewardId);  // a sprite
std::string WithCount(std::string_view name, int64_t count);      // "Iron x1,000"

// A card for a thing of that kind; none for mere amounts. Made by the RewardItemFactory.
Ref<ItemPresenterInfo> GetInfoByTypeAndId(EnumRewardType type, int32_t rewardId);

EnumRewardType GetRewardType(int32_t itemID);
EnumRewardType GetRewardTypeByName(std::string_view name);

}  // namespace RewardSpec
