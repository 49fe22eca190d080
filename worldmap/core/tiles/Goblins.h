#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>

// The goblins of Christmas that items call: rows of Largemoster_MapmailConfig, each with a look of its own.
struct Goblin {
    int32_t MonsterId;
    const char *Model, *Bust, *ItemIcon;  // on the map, in its pop-up, and of the item that calls it
};

inline constexpr Goblin calledGoblins[] = {
    {901509, "Gobin3", "goblin_christmas3_bust", "halloween_defense_plan_goblin_item1"},
    {901510, "Gobin2", "goblin_christmas2_bust", "halloween_defense_plan_goblin_item2"},
    {901511, "Gobin1", "goblin_christmas1_bust", "halloween_defense_plan_goblin_item3"}};

inline const Goblin* GoblinOf(int32_t monsterId) {  // null for all other monsters
    const auto found = std::ranges::find(calledGoblins, monsterId, &Goblin::MonsterId);
    return found == std::end(calledGoblins) ? nullptr : found;
}
