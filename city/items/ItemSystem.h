#pragma once
// The player's bag, and what he is given.

#include "app/KelBaseSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/core/OrderedMap.h"

struct BagItemMgr {
    OrderedMap<std::string, int32_t> BagItemCategory;  // by their names
};

class ItemSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    BagItemMgr& BagItemManager() { return bag; }
    RewardController& GetRewardController() { return rewards; }

private:
    BagItemMgr bag;
    RewardController rewards;
};
