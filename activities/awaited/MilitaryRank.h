#pragma once
// What a player's card asks of the event of military ranks.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

namespace MilitaryRankProvider {
inline std::string GetMilitaryRankIcon(int32_t rank) { return "ranktest_rankicon_" + std::to_string(rank); }
inline bool IsInActivity() { return Unbuilt(); }  // the event exists, and runs
inline ReactiveProperty<bool> Bulb() { return Unbuilt(), ReactiveProperty<bool>(); }
inline void RefreshRewardTips() { Unbuilt(); }
}  // namespace MilitaryRankProvider

struct ActivityMilitaryRankMainView {
    static void Open() { Unbuilt(); }
};
