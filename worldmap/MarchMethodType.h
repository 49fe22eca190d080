#pragma once
// What a march does, by the numbers that the server sends. MethodUnion joins a rally, MethodYuanSolider reinforces,
// MethodDeal brings resources to an ally, MethodWarehouse to the alliance's warehouse. MethodHeiqishi is an attack of
// the black knights, and MethodShip... are airships. Live servers may still send those that nothing else names, such as
// MethodThief; ours doesn't.

#include "engine/core/Enum.h"

NAMED_ENUM(EnumMarchMethodType, Default = -1, MethodBattle = 0, MethodScout = 1, MethodBarrack = 2, MethodDeal = 3,
           MethodRally = 4, MethodUnion = 5, MethodFieldMonster = 6, MethodYuanSolider = 7, MethodHeiqishi = 8,
           MethodWarehouse = 9, MethodShipMarch = 10, MethodShipBomb = 11, MethodShipGoHome = 12, MethodShipFollow = 13,
           MethodWorldBoss = 14, MethodShipAttack = 15, MethodShipAttackPVP = 16, MethodShipSalvage = 17,
           MethodHighLand = 19, MethodHighLandIncrease = 20, MethodAllianceBigBoss = 21, MeathodSuperWeaponAutoNPC = 22,
           MeathodNPCComing = 23, MeathodLadder = 24, MethodThief = 25, MethodThiefDrops = 26, MethodEasterMonster = 27,
           MethodEasterBoss = 28, MethodTurkeyComing = 29, MethodChristmasBoss = 30, MethodFireCracker = 31,
           MethodAlienDefend = 33, MethodLightDarkTouchFieldMonster = 34, MethodPeakBattle = 35, MethodElfGift = 36,
           MethodBigSmashCenter = 37, MethodSinglePVP = 38, MethodWeather = 39, MethodNewYearWishBox = 40,
           MethodNewYearActive = 41, MethodToySoldierHq = 42, MethodWorldArenaBattle = 43, MethodNationWarBox = 44)
