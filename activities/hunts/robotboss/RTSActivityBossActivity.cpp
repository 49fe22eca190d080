#include "activities/hunts/robotboss/RTSActivityBossActivity.h"

#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/hunts/robotboss/RTSActivityBossMainView.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/RTSActivityBossContainer.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/time/TimeHelper.h"

namespace RobotBoss {

ACTIVITY_MAKER(RTSActivityBossActivity)

void RTSActivityBossActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    // The base has put "rt" into ReadyTime, which this event doesn't use. Nobody reads its RefreshTime.
    data.TakeSeconds("st", StartTime).TakeSeconds("et", EndTime).TakeSeconds("rt", RefreshTime);
    ScheduleType = EnumActivitySchedule::ClientLongTerm;  // always open, so only IsRunning looks at the times
}

bool RTSActivityBossActivityInfo::IsRunning() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    return StartTime < now && now < EndTime;
}

// The boss may fall at any time, so the next one's data are requested without a waiting screen.
void RTSActivityBossActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.rts.robot.boss.dead", {this, &RTSActivityBossActivity::SendGetInfoCmd});
}

void RTSActivityBossActivity::SendGetInfoCmd() {
    if (Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find())
        zone->ActivityBossContainer->SendGetInfoCmd([] { MessageBroker::Publish(RTSActivityBossRefresh()); });
}

bool RTSActivityBossActivity::CanShow() { return Info.IsRunning(); }

std::string RTSActivityBossActivity::GetTipStr() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    const bool isForPoints = zone && zone->ActivityBossContainer->CostPointsSp >= 1;
    // "The whole kingdom fights against one robot...", "Gold"
    return Lang::GetString(163158, Lang::GetString(isForPoints ? "prerecharge_my_coin" : "107518"));
}

Ref<UIItem> RTSActivityBossActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    SetActivityTitle(container, Lang::GetString(Format("unit_name_{0}", RTSActivityBossContainer::RTS_BOSS_ID_CLINET)));
    return container.AddSubitemToNode<RTSActivityBossMainView>(parent);
}

}  // namespace RobotBoss
