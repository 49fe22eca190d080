#pragma once
// Kinds of buildings. The numbers are ids of the building tables, and what the server calls "itemId". Many names are
// historical: players see texts such as "b_401000" (Trading Post) for TAVERN. FlyFish is the workshop.

#include "engine/core/Enum.h"

NAMED_ENUM(EnumBuildingType, _None = 0, MAIN = 400000, TAVERN = 401000, STABLE = 402000, SCIENCE = 403000,
           CELLAR = 404000, SMITHY = 407000, BARRACK = 410000, HOSPITAL = 411000, STONE = 412000, WOOD = 413000,
           IRON = 414000, FOOD = 415000, FORT = 416000, WATCH_TOWER = 417000, WALL = 419000, BARRACK1 = 423000,
           BARRACK2 = 424000, BARRACK3 = 425000, BARRACK4 = 426000, TRAIN_FIELD = 427000, HERO_PRISON = 434000,
           AIRPORT_TERMINAL = 436000, RTS_CLIMB = 437000, MODEL_TABLE = 438000, SAND_ARENA = 439000,
           SPRAY_PAINT_CAN = 440000, BATTLE_FLAG = 441000, REFUGE = 442000, TD_TOWER1 = 443000, TD_TOWER2 = 444000,
           TD_TOWER3 = 445000, TD_TOWER4 = 446000, ASSEMBLY_PLANT = 447000, AUTOMATION_CENTER = 448000,
           ResBoard = 9990002, HelpAndSupport = 9990003, HeroPlace = 9990019, FlyFish = 9990020, GameBox = 9990021,
           BusinessMen = 9990022, Train = 9990023, AirPlaneBox = 9990024, AirPlane = 9990025, CrazyRobot = 9990026,
           LinkCollect = 9990027, StroyBook = 9990028, HalloweenCollection = 9990029)
