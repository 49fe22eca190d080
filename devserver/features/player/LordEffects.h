#pragma once
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// What his client adds to an effect by itself: by the weather, his office, talents and profession, his towers' stars, and
// a training gift.
double EffectOfLord(DevPlayer& player, GameEffect effect);
