#pragma once
// Kinds of rewards, as the server and the tables number them. An item is R_GOODS, a hero R_HEROBOX. Some names are
// historical: R_SILVER is steel, R_CHIP experience, R_COCOIN boss debris (app/specs/RewardSpec.cpp). Nothing here gives
// or handles R_Copper and R_SHOWN, but live servers may send them.

#include "engine/core/Enum.h"

NAMED_ENUM(EnumRewardType, R_WOOD = 0, R_STONE = 1, R_IRON = 2, R_FOOD = 3, R_SILVER = 4, R_GOLD = 5, R_EXP = 6,
           R_GOODS = 7, R_POWER = 9, R_HONOR = 10, R_ALLIANCE_POINT = 11, R_CHIP = 12, R_Copper = 13, R_EFFECT = 17,
           R_WIN_POINT = 18, R_CRYSTAL = 19, R_HERO_MATERIAL = 21, R_HEROBOX = 23, R_WORTH_GOLD = 25, R_COCOIN = 26,
           R_HEROPIECE = 27, R_SHOWN = 28, R_PromotionReel = 29, R_SkyPoint = 30, R_SandCoin = 31,
           R_AllianceSuppily = 32, R_AllianceScienceParts = 33, R_SciencePoint1 = 35, R_SciencePoint2 = 36,
           R_AirforceEquipMaterial_Deleted = 37, R_AirforceEquip = 38, R_HalloweenConsumeKandy = 39,
           R_PrerechargePoints = 40, R_AirTetrisComponet = 41, R_NewYearSticker = 42, R_ServiceCenterCoin = 43,
           R_RTSJointCoin = 44, R_LordTalentBuildPoint = 48, R_LordTalentCrusadePoint = 49, R_AirplanePilot = 50,
           R_TroopsWeapon = 51, R_BoatRaceRes = 52, R_LightDard = 53, R_PlayGem = 55, R_TowerDefenceChip = 56,
           R_Glory = 61, R_ArmyCrystal = 62, R_Airplane = 63, R_ValentinesChocolate = 201, R_FourKingdomsBuffTool = 202,
           R_RobMine = 203, R_GentleSecretScore = 204, R_ExchangeStorePoint = 205, R_GentleSecretScoreV2 = 206,
           R_RushGiftCoin = 207, R_MasterExp = 208, R_KelPrinterScore = 209, R_MergerEvent = 210, R_UNKNOWN = 999)
