#pragma once
// The windows before and after a battle, for whoever opens them.

#include "battle/flow/BattleReward.h"
#include "engine/core/Unbuilt.h"

namespace RTSTroopsView {
// He chooses who fights. Then the battle begins: BattleMapArrangement::SetAttackers and PrepareMap.
inline void Open() { Unbuilt(); }
}  // namespace RTSTroopsView

namespace RTSBattleResultVictoryView {
inline void Open(int32_t levelId, const std::vector<BattleResultRewardModel>& rewards, const SFSObject& reply) {
    Unbuilt();
}
}  // namespace RTSBattleResultVictoryView

namespace RTSBattleResultLoseView {
inline void Open(int32_t levelId) { Unbuilt(); }
}  // namespace RTSBattleResultLoseView
