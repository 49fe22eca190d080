#pragma once
// Shared by the game server's rules for planes and for their equipment.

#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"

DevValue& PlaneOf(DevPlayer& player, const SFSObject& body, std::string_view key = "plane_id");  // or it is refused
// Recalculates crews and power. Returns "airPlanes" and "power", for replies that contain them.
DevValue RecountPlanes(DevPlayer& player);
void PushPlanePower(DevPlayer& player);  // for replies that don't
int64_t PowerOfFittings(DevPlayer& player, int32_t planeId);
// What the guard of the economic zone adds (the login's "effect" leaves it out), and what its fittings add.
double EffectOfEconomicGuard(DevPlayer& player, GameEffect effect);
double EffectOfFittings(DevPlayer& player, const DevValue& plane, GameEffect effect);
// What the complete crews in a plane add to an effect on the troops that it flies with. The client leaves them out.
int32_t EffectOfCrews(DevPlayer& player, const DevValue& plane, GameEffect effect);
// One training of tactics. Returns its points and what is left.
DevValue TrainAirTactics(DevPlayer& player);
void RefuseUnless(bool isAllowed, const char* textKey = "airforce_not_possible");
