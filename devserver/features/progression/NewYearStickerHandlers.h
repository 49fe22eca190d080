#pragma once

#include "devserver/DevPlayer.h"

DevValue OpenStickerPacks(DevPlayer& player, int32_t count);  // answers the use's "reward"
