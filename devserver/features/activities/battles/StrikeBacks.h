#pragma once
// What the strike-backs share with the secret war, which belongs to their event: coins, the goods of the store, and the
// map's page.

#include "devserver/DevPlayer.h"

namespace DevStrikeBack {

inline constexpr int32_t eventId = 58008;
inline constexpr int32_t allWon = -1;         // in place of a floor, or of a level of the secret war
inline constexpr int32_t secretLevel = 7001;  // of the campaign: all fights of the secret war

DevValue& StateOf(DevPlayer& player);  // with his "coins", which he keeps when the event ends
const DevValue& Rules(DevPlayer& player);
bool AreFloorsWon(DevPlayer& player);  // all of today
// Sells what the store of both has, up to its "max"; `bought` counts it by ids.
DevValue SellTo(DevPlayer& player, const std::string& itemId, int32_t count, DevValue& bought);

DevValue TellSecretWar(DevPlayer& player);

}  // namespace DevStrikeBack
