#pragma once
// Books and shows what the player has got:
//
//   Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
//                                                                EnumRewardAlertType::FlyAnimation);

#include "ui/items/ItemPresenterInfo.h"

class SFSArray;
class SFSObject;

enum class EnumRewardAlertType { None = 0, FlyAnimation = 1, ShowRewardList = 2 };

// Each answers the rewards, in the server's order.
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
    ItemPresenterInfoList HandleMyRewardsWithSFSObj(const SFSObject& keyed, bool isSum);  // silent and unseen

    void HandleMyRewardAlert(const ItemPresenterInfoList& rewards, EnumRewardAlertType alertType);
    void FlyRewardAry(const ItemPresenterInfoList& rewards);
};
