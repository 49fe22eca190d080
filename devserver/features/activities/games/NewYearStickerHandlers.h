#pragma once

#include "devserver/DevPlayer.h"

// For sticker packs that he uses; refused while the event doesn't run. The result opens them, and returns the "reward".
std::function<DevValue()> OpeningOfStickerPacks(DevPlayer& player, int32_t count);
