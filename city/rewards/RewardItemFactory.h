#pragma once
// Turns the server's reward records into what cards show. To show what there is to get:
//
//   RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward"))
//
// What the player has got goes through the RewardController. In such an owned record "count" of goods and "total" of an
// amount are what he has now, and are booked; otherwise they are the gain, and nothing is changed.

#include "ui/items/ItemPresenterInfo.h"

class ItemInfo;
class SFSArray;
class SFSObject;

namespace RewardItemFactory {

using Reward = Ref<ItemPresenterInfo>;  // none for what can't be shown

// ---- records: {"type", "value", "total"}; "value" is an amount, or an object that describes the thing ----
ItemPresenterInfoList Parse2RewardList(const SFSArray& records, bool isMyGotReward = false);
Reward CreateRewardItem(EnumRewardType type, const SFSObject& record, bool isMyGotReward);

// ---- short records, never owned: {"type", "value": {"id", "num"}} ----
ItemPresenterInfoList CreateRewardItems(const SFSArray& records);
Reward CreateRewardItem(const SFSObject& record);

// ---- from tables, never owned ----
Reward CreateRewardItem(int32_t itemId, int64_t count);  // 0 is wood, 200001 an item
Reward CreateRewardItem(EnumRewardType type, int64_t count, const std::string& id);

Ref<ItemInfo> CreateItemInfoByItemSFSObj(const SFSObject& value, bool isMyGotReward);

// ---- things that other features own. Each makes its own, in its folder, from a record or from an id ----
#define REWARD_MAKERS(Name)                                   \
    Reward Name(const SFSObject& record, bool isMyGotReward); \
    Reward Name(const std::string& id, int64_t count);
REWARD_MAKERS(CreateRewardHeroBox)
REWARD_MAKERS(CreateRewardHeroPiece)
REWARD_MAKERS(CreateRewardHeroMaterial)
REWARD_MAKERS(CreateAirforceEquip)
REWARD_MAKERS(CreateAirTetrisComponet)
REWARD_MAKERS(CreateAirplanePilot)
REWARD_MAKERS(CreateTroopsWeapon)
REWARD_MAKERS(CreatePlayerGem)
#undef REWARD_MAKERS
Reward CreateTowerDefenceChip(const SFSObject& record, bool isMyGotReward);
Reward CreateRewardNewYearStickerInfo(const SFSObject& record, bool isMyGotReward);

}  // namespace RewardItemFactory

// The older form, with a key for each kind. All of it is owned.
namespace RewardDataParser {
ItemPresenterInfoList Parse2ListItem(const SFSObject& rewards, bool isSum);  // whether counts of goods are totals
}
