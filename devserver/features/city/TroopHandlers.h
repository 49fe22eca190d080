#pragma once
// The player's troops on the game server: "army" and "fort" have a record for each kind, with "free" and "march".

#include "devserver/DevPlayer.h"

// The record of one kind of troops, with its prices and strengths. Created if he has none; refused for an unknown id.
DevValue& TroopRecord(DevPlayer& player, int32_t armyId);
// Adds to the troops at home, or takes from them, and updates his power. Returns the record.
DevValue& AddTroops(DevPlayer& player, int32_t armyId, int32_t count);
// Changes his power by the worth of these troops. The wounded don't count until they are cured.
void AddTroopPower(DevPlayer& player, int32_t armyId, int32_t count);
