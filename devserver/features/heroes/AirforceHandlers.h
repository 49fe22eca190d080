#pragma once
// What the game server's rules of planes and of their equipment share.

#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"

DevValue& PlaneOf(DevPlayer& player, const SFSObject& body, std::string_view key = "plane_id");  // or it is refused
// Works out crews and power anew. Answers "airPlanes" and "power", for a reply that tells them.
DevValue RecountPlanes(DevPlayer& player);
void PushPlanePower(DevPlayer& player);  // for a reply that doesn't
int64_t PowerOfFittings(DevPlayer& player, int32_t planeId);
// What the guard of the economic zone adds, which the login's "effect" leaves out; and what its fittings give.
double EffectOfEconomicGuard(DevPlayer& player, GameEffect effect);
double EffectOfFittings(DevPlayer& player, const DevValue& plane, GameEffect effect);
// One training of tactics, whoever asks for it: its points and what is left.
DevValue TrainAirTactics(DevPlayer& player);
void RefuseUnless(bool isAllowed, const char* textKey = "airforce_not_possible");
