#include "player/PlayerSystem.h"

#include "app/KelSystemManager.h"
#include "config/PlaneTables.h"
#include "effects/BuffComputationSystem.h"
#include "scene/core/SceneSystem.h"

::PersonalDecoProvider& PlayerSystem::PersonalDecoProvider() {
    Ptr<SceneSystem> scene = Manager().Scene();
    return scene.WasSet() && scene->IsInVisitLayer() ? VisitPersonalDecoProvider : OwnPersonalDecoProvider;
}

int32_t WorldInfoDataProvider::GetStaminaMax() const {
    const int32_t count = mSystem.DataConfig.MonsterCount;
    Ptr<BuffComputationSystem> effects = mSystem.Manager().BuffComputation();
    const int32_t most = effects.WasSet() ? effects->GetAttributeValue(AttributeType::StaminaUpperLimit, count) : count;
    return mSystem.DataConfig.Switch.ItemSwitch.GiftMonsterChange ? most * 100 : most;
}

int32_t Air_Force_Equip_2ConfigLine::GetMaxStrengthenLevel() const {
    if (Systems().Player()->DataConfig.Switch.ClientSwitches.EquipRefineSwitch)
        return Air_Force_Equip_Strengthen_BreakthroughConfig::GetRefineStrengthenMaxLevel();
    return Strengthen_Maxlv > 0 ? Strengthen_Maxlv : Air_Force_Equip_2Config::GetEquipMaxStrengthenLevel();
}
