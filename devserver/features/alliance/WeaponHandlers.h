#pragma once
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

double EffectOfWeapons(DevPlayer& player, GameEffect effect);  // of those that his troops carry, and of their suits
