#pragma once
// The player's troops on the game server: "army" and "fort" have a record for each kind, with "free" and "march".

#include "devserver/DevPlayer.h"

// With its prices and strengths; made when he has none yet. Refuses the command for an id that no troops have.
DevValue& TroopRecord(DevPlayer& player, int32_t armyId);
// To those at home, or from them; his power follows. Answers the record.
DevValue& AddTroops(DevPlayer& player, int32_t armyId, int32_t count);
// What so many are worth, wherever they are: the wounded don't count until they are cured.
void AddTroopPower(DevPlayer& player, int32_t armyId, int32_t count);
