#pragma once
// The chests that members of an alliance dig for.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class AllianceTreasureChestCtrl {
public:
    static int32_t AllianceTreasureBoxUnlockLV() { return Unbuilt(); }  // of the main building
    ReactiveProperty<int32_t> CanFreeTransportCount, MyChestCanRewardCount, HelpChestCanRewardCount;
};
