#pragma once
// What other features of the game server do with a city's defences.

#include "devserver/DevPlayer.h"

int64_t WholeWall(DevPlayer& lord);  // its defence when nothing has burnt

// Adds to what the fire has left of his wall, until it is whole. Returns "cityDefValue" and "lastCityDefTime".
DevValue RepairWall(DevPlayer& player, int64_t defence);
