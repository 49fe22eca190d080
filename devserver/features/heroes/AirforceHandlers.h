#pragma once
// Shared by the game server's rules for planes and for their equipment.

#include "config/types/GameEffect.h"
#include "devserver/DevHandlers.h"

DevValue& PlaneOf(DevPlayer& player, const SFSObject& body, std::string_view key = "plane_id");  // or it is refused
// Recalculates crews and power. Returns "airPlanes" and "power", for replies that contain them.
DevValue RecountPlanes(DevPlayer& player);
void PushPlanePower(DevPlayer& player);  // for replies that don't
int64_t PowerOfFittings(DevPlayer& player, int32_t planeId);
// Refines a piece that gains levels at once: above its cap it could neither be strengthened nor refined any more.
void RefineForItsLevel(DevValue& piece);
// By the id that a march has; also the one on trial, which has its own pieces and no research. Null if it isn't his.
DevValue* PlaneOnMarch(DevPlayer& player, const DevValue& id);
DevValue* PlaneWith(DevPlayer& player, const DevValue& march);                    // null: none flies with it
int32_t TypeOfPlane(const DevValue& plane);                                       // its id in the tables
std::vector<const DevValue*> PiecesOn(DevPlayer& player, const DevValue& plane);  // its equipment
// For reports on battles: {"p_i": the plane, "a_s": its skills, "a_f_t": its components}.
DevValue PlaneInReport(DevPlayer& player, const DevValue& plane);
// What a plane's research, fittings and points add, what its fittings add, and what the guard of the economic zone adds
// everywhere (the login's "effect" leaves it out).
double EffectOfPlane(DevPlayer& player, const DevValue& plane, GameEffect effect);
double EffectOfFittings(DevPlayer& player, const DevValue& plane, GameEffect effect);
double EffectOfEconomicGuard(DevPlayer& player, GameEffect effect);
// What it adds for the troops that it flies with, or whose city it guards: the complete crews and the cores, which the
// client leaves out, count here, too. 0 without a plane.
double EffectOnItsTroops(DevPlayer& player, const DevValue& plane, GameEffect effect);
int32_t EffectOfCrews(DevPlayer& player, const DevValue& plane, GameEffect effect);
int32_t LongestMarchSeconds(DevPlayer& player);  // while his lightning march works; 0: it doesn't
// One training of tactics. Returns its points and what is left.
DevValue TrainAirTactics(DevPlayer& player);
void RefuseUnless(bool isAllowed, const char* textKey = "airforce_not_possible");
