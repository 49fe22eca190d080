#pragma once
// What units of a battle do by themselves. Each unit has its own; EntityStateAction.cpp says who has which.

#include "battle/units/actions/EntityStateAction.h"

namespace UnitBehaviours {
using Factory = Ref<AbsEntityStateAction>();

// Its start: its model, and its place in the battle.
Factory InitializeByConfig, InitializeBattleSoldier, InitializeSpawnUnit, InitializeVirtualHero;
// Whom it attacks, and from where.
Factory FindAttackTarget, EnemyFindAttackTarget, EnemyFindTarget;
// Going there and shooting; or where it was ordered to.
Factory MoveAndTryAttack;
// Guards, towers and bosses of the map.
Factory EnemySimpleAttack, EnemySoldierAttack;
// The shots of its hero's skill.
Factory TriggerAttackBySkill;
// Test units.
Factory SingleSoldierLoad, MultipleSoldierLoad, MultipleUpdate;
}  // namespace UnitBehaviours
