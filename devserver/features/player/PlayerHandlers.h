#pragma once
// What other features of the game server ask about a player.

#include "config/types/GameEffect.h"
#include "devserver/DevPlayer.h"

enum class GESourceType;

void NoteVisit(DevPlayer& player, int64_t at);  // notes when others last saw him do something
DevValue PublicInfo(DevPlayer& player);  // what others may know: his "user" with battles and "power", without his purse
// Also finds members whom only their alliance knows. None: nobody has this uid.
DevValue PublicInfo(DevServer& server, const std::string& uid);
int64_t TotalPower(DevPlayer& player);
// Sets a part of it ("armyPower", "sciencePower" ...) and notifies him. The buildings' part is updated by itself.
void SetPower(DevPlayer& player, const std::string& part, int64_t power);
// Adds to the statistics of battles on his page: {{"battleWin", 1}, {"armyKill", 300}}.
void AddToRecord(DevPlayer& player, const DevValue& deeds);

double EffectOn(DevPlayer& player, GameEffect effect);  // heroes add to values instead: PercentOn
// Both add to those effects. AddEffect is for effects that the client adds by itself when it reads the reply;
// TellEffect also sends them to it.
void AddEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source);
void TellEffect(DevPlayer& player, int32_t effect, int32_t value, GESourceType source);

// Research and skills name their conditions by one number: 1700102 is the one with the id 1700100 at level 2.
struct NeededLevel {
    int32_t Id, Level;
    explicit NeededLevel(int32_t code) : Id(code / 100 * 100), Level(code % 100) {}
};

// Takes stamina or refuses the command; a negative amount gives some. Returns "stamina" and "lastStaminaTime".
DevValue TakeStamina(DevPlayer& player, int32_t amount);

// The prices that the client shows.
int32_t GoldForTime(DevPlayer& player, int32_t seconds);
// His free time depends on VIP and effects, which only the client computes. So its price is accepted, unless no player
// could get it that low: the highest VIP level spares 28 minutes, and a bounty 5.
int32_t LeastGoldForTime(DevPlayer& player, int32_t seconds);
int32_t GoldForResource(DevPlayer& player, EnumWorldResourceType type, int64_t amount);
