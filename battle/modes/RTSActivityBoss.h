#pragma once
// What battles ask of the bosses and bases whom many fight. Without the campaign's layer there are none.

#include "battle/flow/BattleGameTypes.h"
#include "ui/items/ItemPresenterInfo.h"

namespace RTSActivityBoss {
inline constexpr const char* WorldBossId = "1001";

int32_t CurStageReward();
int32_t AttackTime();  // until then he waits, in seconds of the world
int32_t CostGoldCg();  // for which he needn't
void SendBossClearAttackCd();
void SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type);
ItemPresenterInfoList LuckRewards();
ItemPresenterInfoList PersonalBossPraRewards();
void ShowBattleRecord(EnumRTSGameType type);
}  // namespace RTSActivityBoss

namespace RTSAllianceGVE {
ItemPresenterInfoList AttackRewards(int32_t pos);
}  // namespace RTSAllianceGVE
