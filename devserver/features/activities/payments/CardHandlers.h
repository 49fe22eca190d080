#pragma once
// Month cards and week cards, for the shop that sells them.

#include "devserver/DevPlayer.h"

namespace DevCards {

void RefuseRunning(DevPlayer& player, const DevValue& packId);  // a second run would be lost
// The card's first day is today. Returns more data for the delivery's message: the queues that the card opens.
DevValue Begin(DevPlayer& player, const DevValue& packId);
bool HasMonthCard(DevPlayer& player);

}  // namespace DevCards
