#pragma once
// What units of a battle do by themselves. Each unit has its own; EntityStateAction.cpp says who has which.

#include "battle/units/actions/EntityStateAction.h"

namespace UnitBehaviours {
using Factory = Ref<AbsEntityStateAction>();

// How a unit enters the battle: it gets its model and its place.
Factory InitializeByConfig, InitializeBattleSoldier, InitializeSpawnUnit, InitializeVirtualHero;
// How a unit chooses whom it attacks, and from where.
Factory FindAttackTarget, EnemyFindAttackTarget, EnemyFindTarget;
// How it walks there and shoots, or walks where the player sends it.
Factory MoveAndTryAttack;
// Guards, towers and bosses of the map.
Factory EnemySimpleAttack, EnemySoldierAttack;
// The shots of its hero's skill.
Factory TriggerAttackBySkill;
// Test units.
Factory SingleSoldierLoad, MultipleSoldierLoad, MultipleUpdate;
}  // namespace UnitBehaviours
