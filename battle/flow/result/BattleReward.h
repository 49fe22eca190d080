#pragma once
// What a battle or a sweep brought him.

#include <vector>

#include "net/data/SFSObject.h"

class ItemPresenterInfo;

struct BattleResultRewardModel {
    Ref<ItemPresenterInfo> Info;
    bool FirstwinRd = false;  // for the first win
    bool IsExtraReward = false;
};

// Of its "reward_array"; he gets them in the same step. With a reward for a first win the campaign's map knows of it.
std::vector<BattleResultRewardModel> ParseBattleOverData(const SFSObject& reply, bool mine);
