#pragma once
// What other features of the game server ask about VIP.

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// Adds points, or seconds during which VIP is active; returns the reply's data about it.
DevValue TakeVipItem(DevPlayer& player, bool isTime, int64_t amount);

int32_t VipLevelOf(DevPlayer& player);
double EffectOfVip(DevPlayer& player, GameEffect effect);  // of his level, while VIP is active
int64_t RaiseVipTo(DevPlayer& player, int32_t level);      // returns his points

void RefuseVipBox(DevPlayer& player, const DevValue& packId);  // unless he may buy it now
void OpenVipBox(DevPlayer& player, const DevValue& packId);
