#pragma once
// What other features of the game server do with robots.

#include "devserver/DevPlayer.h"

enum class RobotGrowth { Level, Skill, Weapon };
// So many steps for nothing, as far as the robot can grow; he must own it. Answers it as replies tell it.
DevValue GrowRobot(DevPlayer& player, const DevValue& id, RobotGrowth growth, int32_t steps);
bool OwnsRobot(DevPlayer& player, const DevValue& id);
