#pragma once
// The air force's enumerations and items. -1 means no plane or no seat.

#include <map>

#include "config/types/GameEffect.h"
#include "config/types/ItemIds.h"
#include "engine/core/Enum.h"
#include "heroes/core/behaviour/UserBehaviorFilter.h"

// clang-format off
NAMED_ENUM(EnumPlaneType, None = -1, Vampire = 0, F117, SWing, StormWind, ShadowAirShip, Pegasus, Conqueror, WarCopter,
           IceDragon, Phoenix, UFO, XueQiaoQuan)
NAMED_ENUM(EnumAirplaneMarchState, enDocking, enMarching)
// There is no state 1.
enum class EnumAirplaneState : int32_t { enDocking = 0, enGuardEconomicZone = 2, enGuardBattleZone = 3 };
enum class EnumAirplaneGuardType : int32_t { enNone = -1, enCommon, enEconomic, enDefense };
enum class AirplaneEquipPos : int32_t { None, Radar, Engine, BodyFrame, AccessorySystem, PlateArmour, Weapon, Max };
enum class EnumAirplanePilotPos : int32_t { None = -1, One, Two, Three, Max };
enum class EnumApEquipQuality : int32_t { None, White, Green, Blue, Purple, Orange };
enum class EnumAfEquipTitleAttrType : int32_t { None, Base, Identify, IdentifyPool, Serie, UnIdentify };

// The tabs and forms of its windows.
enum class EnumAirplaneShopTab { MyAirplane, AirplaneShop };
enum class EnumAirplaneUpgradeTab { UpLeve, UpStar };
enum class EnumEquipmentSalesTab { enEquipmentSales, enBlackMarket };
enum class EnumEquipCenterTab { enGear, enComponent, enPilot, enRecycleGear, enFuseComponent };
enum class EnumAirforceHandBookTab { enSuit, enComponent, enPilot };
enum class EnumShowAttrType { GuardWorkEffect, TroopWorkEffect, All };
// clang-format on

using AfEffects = std::map<GameEffect, float>;

// An effect that was rolled for a piece, and what the next level adds.
struct AfRolledEffect {
    float Value = 0, Increase = 0;
    int32_t Color = 0;
};
using AfRolledEffects = std::map<GameEffect, AfRolledEffect>;

constexpr int32_t ITEM_AIRFORCE_EQUIP_LOTTERY_CARD = ItemIds::SupplyTicket,
                  ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM = ItemIds::Scanner,
                  ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM = ItemIds::ExchangeStone,
                  ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM = ItemIds::AviationSteel,
                  AirforceTechResetTool = ItemIds::TacticsReview;
// What a plane's levels cost, and those of its cores: the same item.
constexpr int32_t AIR_PLANE_UPGRADE_ITEM = ItemIds::FlightManual, AIR_PLANE_UPGRADE_CORE_ITEM = ItemIds::FlightManual;
constexpr int32_t AIR_PLANE_STAR_MAX = 5;
