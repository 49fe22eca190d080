#pragma once
// What other features of the game server do with robots.

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

enum class RobotGrowth { Level, Skill, Weapon };
// Raises a robot that he owns by some free steps, as far as it can grow. Returns it in the form of replies.
DevValue GrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth, int32_t steps);
// What the robots of his allies add to his own; together they count up to a limit, and only in an alliance.
double EffectOfAlliedRobots(DevPlayer& player, GameEffect effect);
bool CanGrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth);  // not if it isn't his
