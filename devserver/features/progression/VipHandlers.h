#pragma once
// What other features of the game server ask about VIP.

#include "devserver/DevPlayer.h"

// Points, or seconds during which it is active; answers what the reply says of it.
DevValue TakeVipItem(DevPlayer& player, bool isTime, int64_t amount);

int32_t VipLevelOf(DevPlayer& player);
int64_t RaiseVipTo(DevPlayer& player, int32_t level);  // answers his points

void RefuseVipBox(DevPlayer& player, const DevValue& packId);  // unless he may buy it now
void OpenVipBox(DevPlayer& player, const DevValue& packId);
