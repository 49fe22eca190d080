#pragma once
// What other features of the game server ask about decorations.

#include <limits>

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

enum class IndividuationGetView_JumpType;

constexpr int64_t forGood = std::numeric_limits<int64_t>::max();
void GiveDecoration(DevPlayer& player, int32_t id, bool isWorn = false, int64_t until = forGood);  // notifies him
// Gives him all decorations that name this source on the page that tells how to come by them.
void GiveDecorationsFrom(DevPlayer& player, IndividuationGetView_JumpType source, int64_t until = forGood);
void GiveLordImage(DevPlayer& player, int32_t id);
int32_t WornDecoration(DevPlayer& player, int32_t category);  // the row whose look is drawn; 0: none
DevValue WornDecorations(const DevPlayer& player);            // their records
double EffectOfSkins(DevPlayer& player, GameEffect effect);   // of all that he owns, worn or not
