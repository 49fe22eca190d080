#include "battle/modes/RTSActivityBoss.h"

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"

namespace {

Ref<RTSActivityBossContainer> BossOfZone() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? zone->ActivityBossContainer : Make<RTSActivityBossContainer>();
}

}  // namespace

int32_t RTSActivityBoss::CurStageReward() { return BossOfZone()->CurStageReward; }
int32_t RTSActivityBoss::AttackTime() { return static_cast<int32_t>(BossOfZone()->AttackTime); }
int32_t RTSActivityBoss::CostGoldCg() { return BossOfZone()->CostGoldCg; }
void RTSActivityBoss::SendBossClearAttackCd() { BossOfZone()->SendBossClearAttackCd(); }
void RTSActivityBoss::SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type) {
    BossOfZone()->SendBossAttackCmd(bossId, type);
}
ItemPresenterInfoList RTSActivityBoss::LuckRewards() { return BossOfZone()->LuckRewards; }
ItemPresenterInfoList RTSActivityBoss::PersonalBossPraRewards() { return BossOfZone()->PersonalBossPraRewards; }

void RTSActivityBoss::ShowBattleRecord(EnumRTSGameType type) {
    const auto event = NewYearRts::NewYearRTSActivityInfo::Find();
    const bool isNewYear = event && type == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR;
    RobotBoss::RTSActivityBossBattleRecordView::Open(type, isNewYear ? event->AttackId : "");
}

ItemPresenterInfoList RTSAllianceGVE::AttackRewards(int32_t pos) {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    Ptr<RTSGVEData> target = zone ? zone->GVEGameLevelsContainer->GetGVEDataByPos(pos) : nullptr;
    return target ? target->GameLevelData->GveAttackRewardsInfo : ItemPresenterInfoList();
}
