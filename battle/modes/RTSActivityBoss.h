#pragma once
// Access to the bosses and bases that many players fight together. Without the campaign's layer there are none.

#include "battle/flow/result/RTSFightResultCmd.h"
#include "engine/math/Round.h"
#include "ui/items/ItemPresenterInfo.h"

namespace RTSActivityBoss {
inline constexpr const char* WorldBossId = "1001";  // RTS_BOSS_ID_SERVER, as the attack's request needs it

int32_t CurStageReward();
int32_t AttackTime();  // when he can attack again (world seconds)
int32_t CostGoldCg();  // the price of attacking earlier
void SendBossClearAttackCd();
void SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type);
ItemPresenterInfoList LuckRewards();
ItemPresenterInfoList PersonalBossPraRewards();
void ShowBattleRecord(EnumRTSGameType type);
}  // namespace RTSActivityBoss

// The result of a fight against the world boss. His damage is counted in points, not as a fraction.
struct RTSActivityBossResultCmd : RTSFightResultCmd {
    explicit RTSActivityBossResultCmd(int32_t bossId) : RTSFightResultCmd("rts.robot.boss.settle") { Id = bossId; }
    void AddDamaged(int32_t id, int32_t cid, float cur, float delta) override {
        SFSObject damage;
        damage.PutInt("id", id);
        damage.PutInt("d", Truncate32(delta));
        Damageds.AddSFSObject(damage);
    }
    void OnConstructBody(SFSObject& body) override {
        RTSFightResultCmd::OnConstructBody(body);
        body.PutUtfString("boss_id", std::to_string(Id));
        body.PutSFSArray("damaged", Damageds);
    }
    SFSArray Damageds;
};

namespace RTSAllianceGVE {
ItemPresenterInfoList AttackRewards(int32_t pos);
}  // namespace RTSAllianceGVE
