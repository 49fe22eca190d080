#pragma once
#include "config/types/AttributeType.h"
#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

// What his client adds to an effect by itself: by the weather, his office, talents and profession, his towers' stars, a
// training gift, VIP, the ground that his city stands on, and his alliance's research.
double EffectOfLord(DevPlayer& player, GameEffect effect);

// What raises a value that his client shows, in percent, by the effects of its row in AttributeEffectMapper.cpp. What
// comes from heroes has no effect of its own: it is listed as none. Only for rows whose effects are all percentages.
// `plane` is the one that flies with the troops in question, or guards them.
std::map<GameEffect, double> BonusesOn(DevPlayer& player, AttributeType attribute, const DevValue& plane = {});
double PercentOn(DevPlayer& player, AttributeType attribute, const DevValue& plane = {});  // their sum
