#pragma once
// What other features of the game server ask about a player.

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

enum class GESourceType;

void WasHere(DevPlayer& player, int64_t at);  // notes when others last saw him do something
DevValue PublicInfo(DevPlayer& player);  // what others may know: his "user" with battles and "power", without his purse
int64_t TotalPower(DevPlayer& player);
// Sets a part of it ("armyPower", "sciencePower" ...) and tells him. That of buildings follows them by itself.
void SetPower(DevPlayer& player, const std::string& part, int64_t power);
// What his own page tells of his battles: {{"battleWin", 1}, {"armyKill", 300}}.
void AddToRecord(DevPlayer& player, const DevValue& deeds);

double EffectOn(DevPlayer& player, GameEffect effect);  // of those that the server adds up for him
// Both add to those effects. AddEffect is for what the client adds by itself, as it has read of it in the reply; of the rest
// TellEffect tells it.
void AddEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source);
void TellEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source);

// Takes stamina or refuses the command; a negative amount gives some. Answers "stamina" and "lastStaminaTime".
DevValue TakeStamina(DevPlayer& player, int32_t amount);

// The prices that the client shows.
int32_t GoldForTime(DevPlayer& player, int32_t seconds);
int32_t GoldForResource(DevPlayer& player, EnumWorldResourceType type, int64_t amount);
