#pragma once
// What a battle or a sweep brought him.

#include <vector>

#include "net/data/SFSObject.h"

class ItemPresenterInfo;

struct BattleResultRewardModel {
    Ref<ItemPresenterInfo> Info;
    bool FirstwinRd = false;     // for the first win
    bool IsExtraReward = false;  // nothing reads it yet
};

// Reads "reward_array". With `mine`, as for every battle so far, he also gets the rewards. After a first win it sets
// FirstWinFlag once more, as the victory's window shows its mark by that; the map's next data clear it.
std::vector<BattleResultRewardModel> ParseBattleOverData(const SFSObject& reply, bool mine);
