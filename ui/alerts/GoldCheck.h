#pragma once

#include <cstdint>

// Whether the player has as much. Who lacks some is offered the shop.
bool CheckGold(int64_t gold);
