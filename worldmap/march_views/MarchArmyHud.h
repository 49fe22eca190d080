#pragma once
// The panel over the troop that is selected.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class HudView;
class MarchQueueEntry;
class MarchTroopRender;
class UIItem;

struct MarchArmyHud {
    // It follows the troop's transform(), and is destroyed by the troop.
    static Ref<UIItem> Create(HudView& huds, const Ref<MarchQueueEntry>& march, Ptr<MarchTroopRender> troop) {
        return Unbuilt();
    }
};
