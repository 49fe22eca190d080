#pragma once
// What other features of the game server ask about VIP.

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// Both return the reply's data about VIP.
DevValue AddVipPoints(DevPlayer& player, int64_t points);
DevValue AddVipTime(DevPlayer& player, int64_t seconds);  // during which it is active

int32_t VipLevelOf(DevPlayer& player);
double EffectOfVip(DevPlayer& player, GameEffect effect);  // of his level, while VIP is active
int64_t RaiseVipTo(DevPlayer& player, int32_t level);      // returns his points

void RefuseVipBox(DevPlayer& player, const DevValue& packId);  // unless he may buy it now
void OpenVipBox(DevPlayer& player, const DevValue& packId);
