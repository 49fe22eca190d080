/*
 * Groups three static entry points for items used on a march or a player; each takes ids or an
 * item and goes straight to Unbuilt(), and the struct holds no data.
 */
#pragma once
// Items that are used on marches.

#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"

class ItemInfo;
enum class EnumCommandState : int32_t;

struct WorldMapUseItemController {
    static void RequestUseMarchSpeedUp(const std::string& marchUuid, const Ref<ItemInfo>& item,
                                       Callback<EnumCommandState> listener) {
        Unbuilt();
    }
    static void SendStealthScout(const std::string& targetPlayerUid, const Ref<ItemInfo>& item) { Unbuilt(); }
    static void RequestUseMarchSpeedUpWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId) { Unbuilt(); }
};
