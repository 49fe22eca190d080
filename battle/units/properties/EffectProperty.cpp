/*
 * Runs an effect's actions between a launcher and a receiver, then hands the effect back to its
 * container. SetInteractions must name both units before TakeEffect starts the actions. Finished
 * actions, a dead receiver and a missing unit all lead to OnActionEnd.
 */
#include "battle/units/properties/EffectProperty.h"

#include "battle/combat/BattleEffectContainer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

EffectProperty::EffectProperty(Ref<RoutineObjectProperty> routine, AbilityEffectType type,
                               BattleEffectContainer& container)
    : ActionHolder(std::move(routine)), Type(type), Container(&container) {}

void EffectProperty::OnMade() {
    Bind(EffectActionRows(), Type);
    mProcess->ActionProcess->OnProcessEnd.AddListener({this, &EffectProperty::OnActionEnd});
}

void EffectProperty::SetInteractions(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                                     const Vector3& position) {
    if (Receiver) Receiver->RemoveDeadCall({this, &EffectProperty::OnReceiverDead});  // the effect moves to another one
    Launcher = std::move(launcher);
    Receiver = std::move(receiver);
    EffectPosition = position;
}

// The effect may end within this call: it may be done at once, or kill its receiver.
void EffectProperty::TakeEffect() {
    if (!Launcher || !Receiver) return OnActionEnd();
    mProcess->ActionProcess->StopAllProcess();
    // Must come before BeginAll, or a lasting effect whose first action kills the receiver would
    // miss that death.
    if (GoesOn()) Receiver->AddDeadCall({this, &EffectProperty::OnReceiverDead});
    BeginAll(Launcher, Receiver, this);
    if (!GoesOn()) OnActionEnd();
}

void EffectProperty::OnReceiverDead() {
    mProcess->ActionProcess->StopAllProcess();
    OnActionEnd();
}

void EffectProperty::OnActionEnd() {
    // Keeps the effect alive until this call is over, even if the other references to it are
    // dropped on the way.
    const Ref<EffectProperty> held = this;
    LetGo();
    if (Container) Container->ReturnEffectToCache(Type, this);
}

void EffectProperty::LetGo() {
    // Needs Receiver, so it comes before the units are let go.
    if (Receiver) Receiver->RemoveDeadCall({this, &EffectProperty::OnReceiverDead});
    Description = nullptr;
    EffectValue.Clear();
    Launcher = Receiver = nullptr;
}

void EffectProperty::Clear() {
    ClearActions();
    LetGo();
    // From now on OnActionEnd no longer returns the effect to the cache.
    Container = nullptr;
}
