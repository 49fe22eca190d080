#pragma once
// Currencies and special items that buttons and bars show by their kind. Can is stamina. Nothing shows
// BuildInstantItem, Plane, Horn or the skill books at present.

#include "engine/core/Enum.h"

NAMED_ENUM(IconType, None, Gold, VoucherCoins, BuildInstantItem, Can, Plane, SoldierSpecialSkillBook1,
           SoldierSpecialSkillBook2, SoldierSpecialSkillBook3, SoldierSpecialSkillBook4, Horn, Rebuild,
           EquipExchangeStone, AllianceHonor, RtsJointCoin, WorldBossCoin, ServiceCenterCoin, ExchangeStoreCoin)

// Its picture in the collections (ProgressBars.cpp); empty for none. Throws for a value outside the type.
const char* IconSpriteName(IconType type);
