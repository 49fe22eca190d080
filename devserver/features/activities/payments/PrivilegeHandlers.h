#pragma once
#include "devserver/DevPlayer.h"

// What the festival's privilege adds to the basic effects of a piece of plane equipment, in percent.
double PrivilegeOfEquipment(DevPlayer& player, int32_t equipId);
double PrivilegeOfHero(DevPlayer& player, int32_t specId);  // ... to what his skills do for a march
