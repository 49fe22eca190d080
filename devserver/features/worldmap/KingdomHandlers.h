#pragma once
// The thrones of a kingdom, for the game server's marches. A kingdom's "thrones" stand on its map; the times of its war are in
// its "throne", and whose troops are in the big one when it ends is king.

#include "devserver/features/worldmap/DevMarches.h"

namespace DevKingdom {

DevValue* ThroneAt(DevPlayer& anyLord, int64_t point);  // of any kind; null: there is none
bool IsAtWar(DevPlayer& anyLord);                       // else nobody can enter one
// After a fight: its chronicle tells of it. No defender: nobody stood there.
void TellOfFight(DevPlayer& attacker, DevPlayer* defender, DevValue& throne, bool hasWon, bool isRally);
void SetHolder(DevPlayer& anyLord, DevValue& throne, DevPlayer* holder);  // null: nobody
void Crown(DevPlayer& lord);                                              // he is king
void LetAllianceChoose(DevPlayer& winner);  // for a day its leader may name another member

}  // namespace DevKingdom
