#pragma once
// Items that are used on marches, and on those to whom they go.

#include <string>

#include "engine/core/Callback.h"

class ItemInfo;
enum class EnumCommandState : int32_t;

struct WorldMapUseItemController {
    static void RequestUseMarchSpeedUp(const std::string& marchUuid, const Ref<ItemInfo>& item,
                                       Callback<EnumCommandState> listener);
    static void RequestUseMarchSpeedUpWithBuyAndUse(const std::string& marchUuid, int32_t itemSpecId);
    static void SendStealthScout(const std::string& targetPlayerUid, const Ref<ItemInfo>& item);
};
