#pragma once
// Books and shows what the server gives.

#include "engine/core/Unbuilt.h"

class SFSArray;

enum class EnumRewardAlertType { None = 0, FlyAnimation = 1, ShowRewardList = 2 };

class RewardController {
public:
    void HandleMyRewardSFSAry(const SFSArray& rewards, EnumRewardAlertType alertType, bool isMyGotReward) { Unbuilt(); }
};
