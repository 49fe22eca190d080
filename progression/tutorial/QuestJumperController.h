#pragma once
// Follows the jump that is under way (progression/quests/jumps/QuestJumpers.h), until the player does what it waits
// for.

#include <optional>

#include "engine/reactive/Subject.h"
#include "progression/quests/jumps/QuestJumpers.h"

// Bits: a tap on the world map ends the jumps of both other groups.
enum class EventGroup { None = 0, UI = 1, HomeBuilding = 2, WorldMap = UI | HomeBuilding };

namespace QuestJumperPlayerEventGroup {
bool IsInEGroup(QuestJumperPlayerEvent evt, EventGroup group);
bool HaveSameGroup(QuestJumperPlayerEvent evt1, QuestJumperPlayerEvent evt2);
}  // namespace QuestJumperPlayerEventGroup

class QuestJumperController {
public:
    static Ptr<QuestJumperController> Current();     // none without the guide system
    static void Report(QuestJumperPlayerEvent evt);  // to the current one

    Subject<QuestJumperPlayerEvent> EventObservable;  // what is reported while a jumper runs
    std::optional<QuestJumper> RunningJumper;
    bool JumpRTSNormal = false;       // the campaign's map is to show its ordinary levels
    EnumBuildingType BulidingType{};  // whose menu ends the jump when it closes

    void StartJumper(const QuestJumper& jumper);
    void SendJumperEvent(QuestJumperPlayerEvent evt);
};
