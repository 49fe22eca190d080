#pragma once
// The bosses whom many fight: RTSActivityBossContainer of the campaign's layer. Without that layer there is none.

#include "battle/flow/BattleGameTypes.h"
#include "engine/core/Unbuilt.h"
#include "ui/items/ItemPresenterInfo.h"

namespace RTSActivityBoss {
inline constexpr const char* WorldBossId = "1001";

inline int32_t CurStageReward() { return Unbuilt(); }
inline int32_t AttackTime() { return Unbuilt(); }  // until then he waits, in seconds of the world
inline int32_t CostGoldCg() { return Unbuilt(); }  // for which he needn't
inline void SendBossClearAttackCd() { Unbuilt(); }
inline void SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type) { Unbuilt(); }
inline ItemPresenterInfoList LuckRewards() { return Unbuilt(); }
inline ItemPresenterInfoList PersonalBossPraRewards() { return Unbuilt(); }
inline void ShowBattleRecord(EnumRTSGameType type) { Unbuilt(); }  // an alert with RTSActivityBossBattleRecordView
}  // namespace RTSActivityBoss

namespace RTSAllianceGVE {
inline ItemPresenterInfoList AttackRewards(int32_t pos) { return Unbuilt(); }  // GetGVEDataByPos
}  // namespace RTSAllianceGVE
