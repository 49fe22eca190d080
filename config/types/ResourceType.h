#pragma once
// What players gather and spend. Some names are historical: Silver is steel, Chip experience, CoCoin boss debris
// (app/specs/ResourceSpec.cpp). WorldResource_Max is no kind, and not the highest number either: nothing depends on it.

#include "engine/core/Enum.h"

NAMED_ENUM(EnumWorldResourceType, NotResource = -1, Wood = 0, Stone = 1, Iron = 2, Food = 3, Silver = 4, Gold = 5,
           Chip = 6, CoCoin = 11, Copper = 13, SandCoin = 14, ServiceCenterCoin = 15, WorldResource_Max = 16,
           ArmyCrystal = 18, PromotionReel = 19, ThanksgivingReel = 31, SkyPoint = 32, SciencePoint1 = 37,
           SciencePoint2 = 38, LordTalentBuildPoint = 48, LordTalentCrusadePoint = 49, AirforceEquipExchangeItem = 54,
           BigBook_Hero = 55, BigBook_Robot = 56, BigBook_Air = 57, BigBook_Skin = 58, GentleSecretScore = 100,
           GentleSecretScoreV2 = 101, MasterExp = 102)
