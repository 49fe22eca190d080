#pragma once
// The thrones of a kingdom are forts on its map (DevForts.h). The times of their war are in its "throne". The player
// whose troops are in the big throne when the war ends becomes king.

#include "config/types/GameEffect.h"
#include "devserver/features/worldmap/WorldHandlers.h"

namespace DevKingdom {

DevValue TellThrone(const DevWorld& world, const DevValue& throne);
bool MayEnterThrone(DevPlayer& lord, const DevValue& throne);
DevValue TellBastion(const DevWorld& world, const DevValue& bastion);
bool MayEnterBastion(DevPlayer& lord, const DevValue& bastion);
constexpr int32_t HoldsBastion = 47305;                 // a row of ScoreConfig: "bastion.held" is raised for each hour
void Crown(DevPlayer& lord);                            // he is king
DevPlayer* KingOf(DevServer& server, int32_t kingdom);  // null: there is none
void LetAllianceChoose(DevPlayer& winner);              // for a day its leader may name another member
constexpr int32_t LetterOfHomage = 213910;              // an item that brings the kingdom points for decrees
int64_t Donate(DevPlayer& lord, int64_t points);        // returns how many it has now
std::string NameOf(const DevValue& kingdom);            // what a king has called it, or its first name
// The client adds it by itself, so it is never in his "effect".
double EffectOfKing(DevPlayer& lord, GameEffect effect);

}  // namespace DevKingdom
