/*
 * Feeds what the player does to the quest jump that is under way and drops the jump once that has
 * been done. Report finds the guide system's controller and hands the event to SendJumperEvent,
 * which asks the jumper first and tells the observers last.
 */
#include "progression/tutorial/QuestJumperController.h"

#include "app/KelSystemManager.h"
#include "progression/tutorial/GuideProvider.h"

namespace {

EventGroup GroupOf(QuestJumperPlayerEvent evt) {
    if (evt == QuestJumperPlayerEvent::None) return EventGroup::None;
    if (evt == QuestJumperPlayerEvent::ClickWorldMap) return EventGroup::WorldMap;
    // Relies on the enum's order: a new UI event must stand before HomeBuilding_CreateBuild, and a
    // building's event from there on.
    return evt < QuestJumperPlayerEvent::HomeBuilding_CreateBuild ? EventGroup::UI : EventGroup::HomeBuilding;
}

}  // namespace

bool QuestJumperPlayerEventGroup::IsInEGroup(QuestJumperPlayerEvent evt, EventGroup group) {
    // WorldMap is 3 and HomeBuilding 2, so 3 & 2 gives 2, true. None shares no bit with anything.
    return static_cast<int>(GroupOf(evt)) & static_cast<int>(group);
}

bool QuestJumperPlayerEventGroup::HaveSameGroup(QuestJumperPlayerEvent evt1, QuestJumperPlayerEvent evt2) {
    return IsInEGroup(evt1, GroupOf(evt2));
}

Ptr<QuestJumperController> QuestJumperController::Current() {
    Ptr<GuideSystem> guide = HasSystems() ? Systems().Guide() : nullptr;
    return guide ? &guide->QuestJumperController : nullptr;
}

void QuestJumperController::Report(QuestJumperPlayerEvent evt) {
    if (Ptr<QuestJumperController> controller = Current()) controller->SendJumperEvent(evt);
}

void QuestJumperController::StartJumper(const QuestJumper& jumper) {
    if (RunningJumper) SendJumperEvent(RunningJumper->ListeningEvent);  // its hands close at that event
    RunningJumper = jumper;
    const EnumQuestType2 purpose = jumper.JumpData.QuestType2;
    if (!jumper.IsBuildJumper) return;
    if (purpose == EnumQuestType2::RTS_LEVEL || purpose == EnumQuestType2::RTS_NORMAL_LEVEL) JumpRTSNormal = true;
}

void QuestJumperController::SendJumperEvent(QuestJumperPlayerEvent evt) {
    if (!RunningJumper) return;
    if (RunningJumper->ReceivePlayerClick(evt)) RunningJumper.reset();
    if (evt == QuestJumperPlayerEvent::MenuHideEvent) BulidingType = {};
    // Comes last, so observers find RunningJumper empty if this event has ended it.
    EventObservable.OnNext(evt);
}
