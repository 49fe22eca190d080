#pragma once
// What other features ask of the shop.

#include "devserver/DevPlayer.h"

// Besides its gold. An event that gives more of everything says so many "times" in its offer.
DevRewards ContentsOfPack(const DevValue& pack);
// One that an event gives him for nothing: as a delivery, which counts as no recharge.
DevValue GivePack(DevPlayer& player, const std::string& packId);
int32_t TrainGiftPercent(DevPlayer& player, int32_t effect);  // 0 until he activates it
// Makes a pack cheaper by so many steps for an hour. Answers what the reply says of it.
DevValue DiscountPack(DevPlayer& player, const std::string& packId, int32_t steps);
