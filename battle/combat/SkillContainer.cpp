#include "battle/combat/SkillContainer.h"

#include "battle/flow/RTSBattleLayer.h"

Ptr<SkillContainer> SkillContainer::OfScene() {
    Ptr<RTSBattleLayer> layer = RTSBattleLayer::Find();
    return layer ? layer->Skills : nullptr;
}
