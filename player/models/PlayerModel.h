#pragma once
// Who is playing.

#include "engine/reactive/ReactiveProperty.h"

class CurrentPlayerModel : public Counted {
public:
    std::string Uid;
    int32_t PicVer = 0;  // of his picture, or a hero's id
    ReactiveProperty<int32_t> Level;
    ReactiveProperty<int32_t> Stamina;
    int32_t StaminaMax = 0;
};
