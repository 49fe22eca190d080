#pragma once
// Creates the data for reward cards from the server's records. To show rewards that he could get:
//
// RewardItemFactory::Parse2RewardList(reply.GetSFSArray("reward"))
//
// Use the RewardController for rewards that he has got. In their records "count" of goods and "total" of an amount are
// his new totals, and are stored. In all other records they are the gain, and nothing is stored.

#include "ui/items/ItemPresenterInfo.h"

class ItemInfo;
class SFSArray;
class SFSObject;

namespace RewardItemFactory {

using Reward = Ref<ItemPresenterInfo>;  // null if it can't be shown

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

// The older format, with a key for each kind. Its rewards always belong to the player.
namespace RewardDataParser {
ItemPresenterInfoList Parse2ListItem(const SFSObject& rewards, bool isSum);  // isSum: counts of goods are totals
}
