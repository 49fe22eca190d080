#pragma once
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// What his client adds to an effect by itself: by the weather, his office, talents and profession, his towers' stars, a
// training gift, VIP, and the ground that his city stands on.
double EffectOfLord(DevPlayer& player, GameEffect effect);
