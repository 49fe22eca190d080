/*
 * Lets other code ask what the Christmas pass adds to an effect.
 */
#pragma once

#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"

double EffectOfChristmasPass(DevPlayer& player, GameEffect effect);
