/*
 * Lists "Strike-Back" among the activities and puts its main view into the activity frame. It
 * appears when the counterattack is unlocked and the base class agrees. If he can't enter,
 * GetUnlockTips gives the reason, with the required level and the time left taken from the
 * container in the campaign's layer.
 */
#include "activities/battles/strikeback/RTSStrikeBackActivity.h"

#include "activities/framework/views/FragmentActivityViewBase.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZone.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSStrikeBackMainView.h"
#include "city/buildings/BuildingSystem.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"

namespace StrikeBack {

ACTIVITY_MAKER(RTSStrikeBackActivity)

void StrikeBackActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    // These follow the base's parsing, so that it can't overwrite them. Each is divided down to
    // whole seconds.
    StartTime = data.EnsureGetLong("st") / DateTime::Second;
    EndTime = data.EnsureGetLong("et") / DateTime::Second;
    RefreshTime = data.EnsureGetLong("rt") / DateTime::Second;
    ScheduleType = EnumActivitySchedule::ClientLongTerm;  // it stays listed; its windows say when it has ended
}

bool RTSStrikeBackActivity::CanShow() { return RTSZone::IsCounterattackUnlocked() && GameActivity::CanShow(); }

std::string RTSStrikeBackActivity::GetUnlockTips() {
    // The first reason that applies is the one he reads: a battle on another server, then his
    // level, his alliance, and last the event's end.
    if (User().IsInAnyCrossServerState()) return Lang::GetString("RTSJoint_Cross_Desc");
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Without the layer there is neither a level nor a time to compare, so the general text has to
    // do.
    if (!zone) return GameActivity::GetUnlockTips();
    const RTSStrikeBackContainer& strikeBack = *zone->StrikeBackContainer;
    if (BaseLevel() < strikeBack.UnLockLv) return Lang::GetString("RTSJoint_UnlockDesc", strikeBack.UnLockLv);
    if (!Me().IsInAlliance()) return Lang::GetString("RTSJoint_NoAlliance_Tips");
    return strikeBack.ActivityTimeLeft() < 1 ? Lang::GetString(Lang::EventEnded) : GameActivity::GetUnlockTips();
}

Ref<UIItem> RTSStrikeBackActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    SetActivityTitle(container, Lang::GetString("chapter_task_title_5"));  // "Strike-Back"
    return container.AddSubitemToNode<RTSStrikeBackMainView>(parent);
}

}  // namespace StrikeBack
