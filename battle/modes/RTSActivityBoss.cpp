/*
 * Gives access to the event boss's container, its battle records and the attack rewards of
 * alliance bases, and builds the report of a boss fight. Lookups start at the campaign's zone
 * layer and fall back to an empty result. The report gathers entries through AddDamaged and writes
 * them out when its body is built.
 */
#include "battle/modes/RTSActivityBoss.h"

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "activities/hunts/robotboss/RTSActivityBossBattleRecordView.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"
#include "engine/math/Round.h"

Ref<RTSActivityBossContainer> RTSActivityBoss::Container() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Without a layer each call makes a new container, so whatever a caller stores in it is lost
    // with the last reference.
    return zone ? zone->ActivityBossContainer : Make<RTSActivityBossContainer>();
}

void RTSActivityBoss::ShowBattleRecord(EnumRTSGameType type) {
    const auto event = NewYearRts::NewYearRTSActivityInfo::Find();
    const bool isNewYear = event && type == EnumRTSGameType::RTS_ACTIVITY_NEWYEAR;
    RobotBoss::RTSActivityBossBattleRecordView::Open(type, isNewYear ? event->AttackId : "");
}

RTSActivityBossResultCmd::RTSActivityBossResultCmd(int32_t bossId) : RTSFightResultCmd("rts.robot.boss.settle") {
    Id = bossId;
}

void RTSActivityBossResultCmd::AddDamaged(int32_t id, int32_t, float, float delta) {
    SFSObject damage;
    damage.PutInt("id", id);
    // Entries with the same id stay separate; nothing is summed here.
    damage.PutInt("d", Truncate32(delta));
    Damageds.AddSFSObject(damage);
}

void RTSActivityBossResultCmd::OnConstructBody(SFSObject& body) {
    RTSFightResultCmd::OnConstructBody(body);
    body.PutUtfString("boss_id", std::to_string(Id));
    body.PutSFSArray("damaged", Damageds);
}

ItemPresenterInfoList RTSAllianceGVE::AttackRewards(int32_t pos) {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    Ptr<RTSGVEData> target = zone ? zone->GVEGameLevelsContainer->GetGVEDataByPos(pos) : nullptr;
    return target ? target->GameLevelData->GveAttackRewardsInfo : ItemPresenterInfoList();
}
