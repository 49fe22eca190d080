#pragma once
// What other features of the game server ask about decorations.

#include <limits>

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

constexpr int64_t forGood = std::numeric_limits<int64_t>::max();
void GiveDecoration(DevPlayer& player, int32_t id, bool isWorn = false, int64_t until = forGood);  // notifies him
void GiveLordImage(DevPlayer& player, int32_t id);
int32_t WornDecoration(DevPlayer& player, int32_t category);  // the row whose look is drawn; 0: none
double EffectOfSkins(DevPlayer& player, GameEffect effect);   // of all that he owns, worn or not
