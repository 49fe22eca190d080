#pragma once
// What other features ask of the shop.

#include "devserver/DevPlayer.h"

int32_t TrainGiftPercent(DevPlayer& player, int32_t effect);  // 0 until he activates it
// Makes a pack cheaper by so many steps for an hour. Answers what the reply says of it.
DevValue DiscountPack(DevPlayer& player, const std::string& packId, int32_t steps);
