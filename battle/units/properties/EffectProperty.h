#pragma once
// Something that a shot, a skill or a passive ability does to a unit, for as long as it acts. The battle's container
// hands it out, and takes it back when it has ended or its receiver is dead.

#include "battle/units/actions/ActionHolder.h"
#include "scene/properties/values/DynamicValueProperty.h"

class BattleEffectContainer;
class SkillDescriptionProperty;
enum class EnumEffectType;

class EffectProperty final : public ActionHolder<AbilityEffectType, EffectActionType, Ref<RTSActiveEntity>,
                                                 Ref<RTSActiveEntity>, Ref<EffectProperty>> {
public:
    // The container must outlive it.
    EffectProperty(Ref<RoutineObjectProperty> routine, AbilityEffectType type, BattleEffectContainer& container);
    void OnMade() override;

    const AbilityEffectType Type;
    BattleEffectContainer* Container;         // none once the battle has been left
    Ref<RTSActiveEntity> Launcher, Receiver;  // while it acts
    Ref<SkillDescriptionProperty> Description;
    Vector3 EffectPosition;
    DynamicValueProperty EffectValue;  // values for its actions
    ::EnumEffectType EffectType{};
    std::string EffectID;  // of the config
    // The battle has at most one with its id. Nothing reads it: BattleEffectContainer asks the config.
    bool IsExclusive = false;
    int32_t EffectLevel = 1;
    float DamageFactor = 1;  // by the launcher's bonuses

    void SetInteractions(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver, const Vector3& position);
    void TakeEffect();
    void CallAction(EnumEffectOutsideCall call) { CallAll(call); }
    void Clear();

private:
    void OnActionEnd();
    void LetGo();  // of the units, and of what it was to do
    void OnReceiverDead();
};
