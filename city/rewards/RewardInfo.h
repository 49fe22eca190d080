#pragma once
// Rewards that are only an amount: resources, points, and rewards for the alliance.

#include "config/types/ResourceType.h"
#include "ui/items/ItemPresenterInfo.h"

class RewardInfo : public ItemPresenterInfo {
public:
    static constexpr int64_t None = -1;  // an alliance's total that changes nothing. Our game server never sends it.

    virtual void HandleGetReward(int64_t total) = 0;  // stores his new total

protected:
    // rewardId: which one of its type, for the name and the picture; -1: the type says it all.
    RewardInfo(EnumItemPresenterCategory category, EnumRewardType type, int64_t count, int32_t rewardId);
};

class RewardResInfo : public RewardInfo {
public:
    RewardResInfo(EnumRewardType type, int64_t count);
    const EnumWorldResourceType WorldResourceType;

    void HandleGetReward(int64_t total) override;
};

class RewardPointInfo : public RewardInfo {
public:
    RewardPointInfo(EnumRewardType type, int64_t count, int32_t rewardId = -1);
    void HandleGetReward(int64_t total) override;
};

class RewardAllianceResInfo : public RewardInfo {
public:
    RewardAllianceResInfo(EnumRewardType type, int64_t count, int32_t rewardId = -1)
        : RewardInfo(EnumItemPresenterCategory::RewardAllianceResCard, type, count, rewardId) {}
    void HandleGetReward(int64_t total) override;
};

// For things whose feature has no card yet: shown as points, with their own name and picture.
Ref<ItemPresenterInfo> RewardAsPoints(EnumRewardType type, const class SFSObject& record);
Ref<ItemPresenterInfo> RewardAsPoints(EnumRewardType type, const std::string& id, int64_t count);
