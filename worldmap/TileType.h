#pragma once
// What stands on a tile of the world map, by the numbers that the server sends. A ...Range is the ground around it.
// OriginTile is the same as Empty; nothing uses it.
// Kinds without a model in core/tiles/TileKinds.cpp, such as ActBoss and Thief, are mostly left from old events: live
// servers may send them. The map shows them as Unsupported, or not at all (NeedIgnoreTileType).
// MailDetectReportProtect is only found in the report of a scout who was kept out.

#include "engine/core/Enum.h"

NAMED_ENUM(EnumTileType, Empty = 0, OriginTile = 0, City = 1, Camp = 2, Resource = 3, King = 4, Battle = 5, Monster = 6,
           MonsterRange = 7, CityRange = 8, FieldMonster = 9, Throne = 10, ThroneRange = 11, Trebuchet = 12,
           TrebuchetRange = 13, AllianceArea = 14, ActBoss = 15, AllianceRange = 16, ActBossRange = 17, SuperMine = 18,
           SuperMineRange = 19, Tower = 20, WareHouse = 21, WareHouseRange = 22, Banner = 23, HeroComeMidBoss = 24,
           HeroComeBossRange = 25, SpaceShip = 26, WorldBoss = 27, WorldBossRange = 28, HeroComeNoArmyBoss = 29,
           HeroComeNoArmyBossRange = 30, Stronghold = 31, StrongholdRange = 32, RtsWorldBoss = 33,
           RtsWorldBossRange = 34, LargeMonster = 35, LargeMonsterRange = 36, AllianceBoss = 37, AllianceBossRange = 38,
           Highland = 39, HighlandRange = 40, AllianceBigBoss = 41, AllianceWeapon = 42, NpcComing = 43,
           NpcComingRange = 44, TUTORIAL_NPC = 45, SmallThrone = 46, SmallThroneRange = 47, TimeSpaceDoor = 48,
           TimeSpaceDoorRange = 49, Thief = 50, ThiefRange = 51, ThiefDrop = 52, EasterMonster = 53, EasterBoss = 54,
           EasterBossRange = 55, TurkeyHenhouse = 56, TurkeyHenhouseRange = 57, ChristmasBoss = 58,
           ChristmasBossRange = 59, MilitaryBase = 60, MilitaryBaseRange = 61, MilitaryDefendResource = 62,
           FirecrackerResource = 63, ValentineFlower = 64, AllianceCrossDefend = 71, AllianceCrossDefendRange = 72,
           CrossDefend = 73, CrossDefendRange = 74, AlienDefendWall = 75, AlienDefendCenter = 76, ElfGiftWorldType = 77,
           FOUR_KINGDOMS_STRONGHOLD_NEW = 78, FOUR_KINGDOMS_STRONGHOLD_NEW_RANGE = 79, FOUR_KINGDOMS_MINE_NEW = 80,
           FOUR_KINGDOMS_MINE_NEW_RANGE = 81, FOUR_KINGDOMS_MATERIAL = 82, ALLIANCE_ARENA_CENTER = 83,
           ALLIANCE_ARENA_CENTER_RANGE = 84, ALLIANCE_ARENA_BASE = 85, ALLIANCE_ARENA_BASE_RANGE = 86,
           BIG_SMASH_CENTER = 87, BIG_SMASH_CENTER_RANGE = 88, BIG_SMASH_BUNKER = 89, BATTLE_ROYALE_MONSTER = 90,
           BATTLE_ROYALE_BOX = 91, BATTLE_LEAGUE_BUILD = 92, BATTLE_LEAGUE_BUILD_RANGE = 93, WEATHER_STONE = 94,
           WEATHER_RAINDROP = 95, WEATHER_RAINDROP_RANGE = 96, NEWYEAR_WISH = 97, NEWYEAR_WISH_MONSTER = 98,
           NEWYEAR_WISH_FINAL_RESOURCE = 100, SPRING_FESTIVAL_ACTIVE_TENT = 102, TOY_SOLDIER_HQ_TRANSFER = 104,
           TOY_SOLDIER_HQ_TRANSFER_RANGE = 105, TOY_SOLDIER_HQ_DEF = 106, TOY_SOLDIER_HQ_DEF_RANGE = 107,
           NATIONAL_WAR_FLAG = 108, NATIONAL_WAR_MAIN_FLAG = 109, NATIONAL_WAR_MAIN_FLAG_RANGE = 110,
           NATIONAL_WAR_BUILD = 111, NATIONAL_WAR_BOX = 112, NATIONAL_WAR_WINNER = 113, Unsupported = 255,
           MailDetectReportProtect = 10000)
