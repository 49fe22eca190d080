#pragma once

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// While it is in force. The client adds it by itself, so it never stands in his "effect".
double EffectOfKingBlessing(DevPlayer& player, GameEffect effect);
