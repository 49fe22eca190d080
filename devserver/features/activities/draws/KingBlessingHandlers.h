#pragma once

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// 0 unless it is active. The client adds it by itself, so it is never in his "effect".
double EffectOfKingBlessing(DevPlayer& player, GameEffect effect);
