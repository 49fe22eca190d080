#pragma once
// The kinds of troops, traps and turrets. The first four names are historical: players see vehicles, commandos,
// helicopters and artillery. Effects call them FOOT, RIDE, BOW, CAR or BU, QI, GONG, CHE; skills Inf, Cav, Arc, Cat.
// Turrets are all that defends a city without marching, minefields included: our tables have no traps, nor ARM_SPEED.

#include "engine/core/Enum.h"

NAMED_ENUM(ArmyType, ARM_INFANTRY = 1, ARM_CAVALRY = 3, ARM_ARCHER = 5, ARM_BATTERING = 8, ARM_TURRET = 101,
           ARM_TRAP = 102, ARM_SPEED = 103)

// The battle unit that represents a class in scenes and battles.
enum class ArmyRtsType { None = 0, INFANTRY = 207001, CAVALRY = 207200, ARCHER = 207100, BATTERING = 207300 };
