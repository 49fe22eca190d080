#pragma once
// Books and shows what the player has got:
//
//   Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
//                                                                EnumRewardAlertType::FlyAnimation);

#include "ui/items/ItemPresenterInfo.h"

class SFSArray;
class SFSObject;

enum class EnumRewardAlertType { None = 0, FlyAnimation = 1, ShowRewardList = 2 };

// Each answers the rewards, in the server's order. isMyGotReward: what the records count is what he has now, and is booked.
// Else they are only shown.
class RewardController {
public:
    ItemPresenterInfoList HandleMyRewardSFSAry(const SFSArray& records, EnumRewardAlertType alertType,
                                               bool isMyGotReward = true);
    ItemPresenterInfoList HandleMyRewardSFSAry(const SFSObject& record, EnumRewardAlertType alertType);
    // `nums` are what the player owns of each item now, not what he has gained.
    ItemPresenterInfoList HandleMyRewardSFSAry(const ItemPresenterInfoList& items, const std::vector<int32_t>& nums,
                                               EnumRewardAlertType alertType);
    ItemPresenterInfoList HandleMyRewardSFSAry(const Ref<ItemPresenterInfo>& item, int32_t num,
                                               EnumRewardAlertType alertType);
    // The older form, with a key for each kind: books in silence, unless the client is too old for it. isSum: counts of goods
    // are totals.
    ItemPresenterInfoList HandleMyRewardsWithSFSObj(const SFSObject& keyed, bool isSum);

    void HandleMyRewardAlert(const ItemPresenterInfoList& rewards, EnumRewardAlertType alertType);
    void FlyRewardAry(const ItemPresenterInfoList& rewards);
};
