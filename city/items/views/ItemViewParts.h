#pragma once
// Shared by the sources of the item windows. Don't include it in headers.

#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"
#include "ui/items/IconInfo.h"
#include "ui/items/ItemCards.h"

namespace ItemViews {

inline ItemSystem& Items() { return *Systems().Item(); }
inline int64_t Gold() { return IconInfo::GetIconValueByType(IconType::Gold); }
inline std::string Grouped(int64_t number) { return NumberText(number, "N0"); }

bool IsSinglePVP();
bool HasDailyLimit(int32_t goodsId);
std::string LimitText(int32_t count, int32_t max);  // "Limited offer: 2/5"
// "Use it?", with a warning if a shield would free his captives.
void AskToUse(const ItemInfo& item, bool isShield, Callback<> use);
bool HoldsCaptives();
// Calls `use` at once, or after he has agreed to replace a running status.
void CheckUseItemStatus(const Ref<ItemInfo>& item, const Callback<>& use);

}  // namespace ItemViews
