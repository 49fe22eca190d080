#pragma once
// Uses the items that speed up a march, and those that tell how long another player's shield lasts.

#include <string>

#include "engine/core/Callback.h"

class ItemInfo;
enum class EnumCommandState : int32_t;

struct WorldMapUseItemController {
    static void RequestUseMarchSpeedUp(const std::string& marchUuid, const Ref<ItemInfo>& item,
                                       Callback<EnumCommandState> listener);
    static void RequestUseMarchSpeedUpWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId);
    // Sends spies, who find out when that player's shield ends.
    static void SendStealthScout(const std::string& targetPlayerUid, const Ref<ItemInfo>& item);
};
