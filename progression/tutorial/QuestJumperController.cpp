#include "progression/tutorial/QuestJumperController.h"

#include "app/KelSystemManager.h"
#include "progression/tutorial/GuideProvider.h"

// A tap on the world map belongs to every group.
bool QuestJumperPlayerEventGroup::HaveSameGroup(QuestJumperPlayerEvent evt1, QuestJumperPlayerEvent evt2) {
    const auto groups = [](QuestJumperPlayerEvent evt) {
        constexpr int ui = 1, homeBuilding = 2;
        if (evt == QuestJumperPlayerEvent::None) return 0;
        if (evt == QuestJumperPlayerEvent::ClickWorldMap) return ui | homeBuilding;
        return evt < QuestJumperPlayerEvent::HomeBuilding_CreateBuild ? ui : homeBuilding;
    };
    return groups(evt1) & groups(evt2);
}

Ptr<QuestJumperController> QuestJumperController::Current() {
    Ptr<GuideSystem> guide = HasSystems() ? Systems().Guide() : nullptr;
    return guide ? &guide->QuestJumperController : nullptr;
}

void QuestJumperController::Report(QuestJumperPlayerEvent evt) {
    if (Ptr<QuestJumperController> controller = Current()) controller->SendJumperEvent(evt);
}

void QuestJumperController::StartJumper(const QuestJumper& jumper) {
    if (RunningJumper) SendJumperEvent(RunningJumper->ListeningEvent);  // which removes its hands
    RunningJumper = jumper;
    const EnumQuestType2 purpose = jumper.JumpData.QuestType2;
    if (!jumper.IsBuildJumper) return;  // at present, all jumps with the purposes below are
    if (purpose == EnumQuestType2::RTS_LEVEL || purpose == EnumQuestType2::RTS_NORMAL_LEVEL) JumpRTSNormal = true;
}

void QuestJumperController::SendJumperEvent(QuestJumperPlayerEvent evt) {
    if (!RunningJumper) return;
    if (RunningJumper->ReceivePlayerClick(evt)) RunningJumper.reset();
    if (evt == QuestJumperPlayerEvent::MenuHideEvent) BulidingType = {};
    EventObservable.OnNext(evt);
}
