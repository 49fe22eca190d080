#pragma once
// What is shown over the buildings of a city.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BuildingLogic;
class BuildingMenuEntry;

enum class BubbleTriggerTypeWhenTargetClick { DoNothing = 0, InvokeClickNoSwallow = 1, InvokeClickSwallow = 2 };

class HudBuildingBubble : public Counted {
public:
    BubbleTriggerTypeWhenTargetClick TriggerType{};
    void BuildingClickNotify() { Unbuilt(); }
};

class HudBuildingMenu : public Counted {
public:
    void ShowMenus(BuildingLogic& logic, const RefList<BuildingMenuEntry>& entries) { Unbuilt(); }
    void AddGuideHand() { Unbuilt(); }
};
