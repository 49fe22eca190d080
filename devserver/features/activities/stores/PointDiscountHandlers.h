#pragma once

#include "devserver/DevPlayer.h"

// The product that a pack of the shop is sold as in the point discount season: its own until he has paid for a step.
std::string ProductInSeason(DevPlayer& player, const DevValue& pack);
