#pragma once
// Adds rewards to what the player has, and shows them:
//
//   Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("reward"),
//                                                                EnumRewardAlertType::FlyAnimation);

#include "ui/items/ItemPresenterInfo.h"

class SFSArray;
class SFSObject;

enum class EnumRewardAlertType { None = 0, FlyAnimation = 1, ShowRewardList = 2 };

// Each function returns the rewards in the server's order. With isMyGotReward the records contain his new totals, which
// are stored; otherwise the rewards are only shown. Without a list nothing happens, but an empty one is shown, too:
// where it can be empty, the caller checks that first.
class RewardController {
public:
    ItemPresenterInfoList HandleMyRewardSFSAry(const SFSArray& records, EnumRewardAlertType alertType,
                                               bool isMyGotReward = true);
    ItemPresenterInfoList HandleMyRewardSFSAry(const SFSObject& record, EnumRewardAlertType alertType);
    // `nums` are his new totals, not the gains.
    ItemPresenterInfoList HandleMyRewardSFSAry(const ItemPresenterInfoList& items, const std::vector<int32_t>& nums,
                                               EnumRewardAlertType alertType);
    ItemPresenterInfoList HandleMyRewardSFSAry(const Ref<ItemPresenterInfo>& item, int32_t num,
                                               EnumRewardAlertType alertType);
    // The older format, with a key for each kind: stores the rewards, and shows nothing unless the client is too old
    // for it. isSum: counts of goods are totals.
    ItemPresenterInfoList HandleMyRewardsWithSFSObj(const SFSObject& keyed, bool isSum);

    void HandleMyRewardAlert(const ItemPresenterInfoList& rewards, EnumRewardAlertType alertType);
    void FlyRewardAry(const ItemPresenterInfoList& rewards);  // as FlyAnimation does
};
