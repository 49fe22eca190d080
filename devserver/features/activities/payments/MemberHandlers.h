#pragma once

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// 0 unless he is a member. The client adds it by itself, so it is never in his "effect".
double EffectOfMembership(DevPlayer& player, GameEffect effect);
