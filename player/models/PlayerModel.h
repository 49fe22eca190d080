#pragma once
// Who is playing.

#include <string>

#include "engine/reactive/ReactiveProperty.h"

struct PlayerModel {
    std::string Uid;
    int32_t PicVer = 0;  // of his picture, or a hero's id
    ReactiveProperty<std::string> Name;
    ReactiveProperty<int32_t> Level;
    int32_t ServerId = 0;
};

// The signed-in one.
struct CurrentPlayerModel : PlayerModel {
    ReactiveProperty<int64_t> Gold;
    int64_t PayTotalGoldNumber = 0;
    int32_t PayLevel = 0;
};
