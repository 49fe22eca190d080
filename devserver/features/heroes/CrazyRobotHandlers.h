#pragma once
// What other features of the game server do with robots.

#include "devserver/DevPlayer.h"

enum class RobotGrowth { Level, Skill, Weapon };
// Raises a robot that he owns by some free steps, as far as it can grow. Returns it in the form of replies.
DevValue GrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth, int32_t steps);
bool CanGrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth);  // not if it isn't his
