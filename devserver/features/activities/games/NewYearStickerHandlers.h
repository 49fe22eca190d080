#pragma once

#include "devserver/DevPlayer.h"

// Of packs that he uses: refuses while the event doesn't run. What it answers opens them, and tells the use's "reward".
std::function<DevValue()> OpeningOfStickerPacks(DevPlayer& player, int32_t count);
