#pragma once
// Something that a shot, a skill or a passive ability does to a unit, while it does it. The battle's container fills one,
// and has it back when it is over or its receiver is dead.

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
    BattleEffectContainer* Container;
    Ref<RTSActiveEntity> Launcher, Receiver;  // while it acts
    Ref<SkillDescriptionProperty> Description;
    Vector3 EffectPosition;
    DynamicValueProperty EffectValue;  // what its actions are told
    ::EnumEffectType EffectType{};
    std::string EffectID;  // of the config
    bool IsExclusive = false;
    int32_t EffectLevel = 1;

    void SetInteractions(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver, const Vector3& position);
    void TakeEffect();
    void CallAction(EnumEffectOutsideCall call) { CallAll(call); }
    void Clear();

private:
    void OnActionEnd();
    void OnReceiverDead();
};
