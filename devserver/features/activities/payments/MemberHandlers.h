#pragma once

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// While he is a member. The client adds it by itself, so it never stands in his "effect".
double EffectOfMembership(DevPlayer& player, GameEffect effect);
