#pragma once

#include <cstdint>

// Whether the player has as much. Who lacks some is offered the shop; on the way there all windows close with
// `backToMain`, and else stay open beneath it.
bool CheckGold(int64_t gold, bool backToMain = false);
