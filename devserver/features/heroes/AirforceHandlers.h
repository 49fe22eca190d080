#pragma once
// Shared by the game server's rules for planes and for their equipment.

#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"

DevValue& PlaneOf(DevPlayer& player, const SFSObject& body, std::string_view key = "plane_id");  // or it is refused
// Recalculates crews and power. Returns "airPlanes" and "power", for replies that contain them.
DevValue RecountPlanes(DevPlayer& player);
void PushPlanePower(DevPlayer& player);  // for replies that don't
int64_t PowerOfFittings(DevPlayer& player, int32_t planeId);
// What a plane's research and fittings add, what its fittings add, and what the guard of the economic zone adds everywhere
// (the login's "effect" leaves it out).
double EffectOfPlane(DevPlayer& player, const DevValue& plane, GameEffect effect);
double EffectOfFittings(DevPlayer& player, const DevValue& plane, GameEffect effect);
double EffectOfEconomicGuard(DevPlayer& player, GameEffect effect);
// What the complete crews in a plane add to an effect on the troops that it flies with. The client leaves them out.
int32_t EffectOfCrews(DevPlayer& player, const DevValue& plane, GameEffect effect);
int32_t LongestMarchSeconds(DevPlayer& player);  // while his lightning march works; 0: it doesn't
// One training of tactics. Returns its points and what is left.
DevValue TrainAirTactics(DevPlayer& player);
void RefuseUnless(bool isAllowed, const char* textKey = "airforce_not_possible");
