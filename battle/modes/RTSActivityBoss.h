#pragma once
// Access to the bosses and bases that many players fight together. Without the campaign's layer there are none.

#include "battle/flow/result/RTSFightResultCmd.h"
#include "battle/modes/RTSActivityBossContainer.h"

namespace RTSActivityBoss {
inline constexpr const char* WorldBossId = "1001";  // RTSActivityBossContainer::RTS_BOSS_ID_SERVER as text

Ref<RTSActivityBossContainer> Container();
void ShowBattleRecord(EnumRTSGameType type);
}  // namespace RTSActivityBoss

// The result of a fight against the world boss. The damage is counted in points, not as a fraction.
struct RTSActivityBossResultCmd : RTSFightResultCmd {
    explicit RTSActivityBossResultCmd(int32_t bossId);
    void AddDamaged(int32_t id, int32_t cid, float cur, float delta) override;
    void OnConstructBody(SFSObject& body) override;
    SFSArray Damageds;
};

namespace RTSAllianceGVE {
ItemPresenterInfoList AttackRewards(int32_t pos);
}  // namespace RTSAllianceGVE
