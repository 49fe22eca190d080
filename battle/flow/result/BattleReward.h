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

// Reads "reward_array" and gives him the rewards. Those for a first win are also reported to the campaign's map.
std::vector<BattleResultRewardModel> ParseBattleOverData(const SFSObject& reply, bool mine);
