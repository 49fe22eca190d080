#pragma once
// The shop, for other features.

#include "devserver/DevPlayer.h"

// The pack's gold isn't included. An event that multiplies the contents says by how much in "times" of its offer.
DevRewards ContentsOfPack(const DevValue& pack);
// Delivers a pack that an event gives him for free. It doesn't count as a recharge.
DevValue GivePack(DevPlayer& player, const std::string& packId);
int32_t TrainGiftPercent(DevPlayer& player, int32_t effect);  // 0 until he activates it
// Makes a pack cheaper by some steps for an hour. Returns the reply's data about it.
DevValue DiscountPack(DevPlayer& player, const std::string& packId, int32_t steps);
