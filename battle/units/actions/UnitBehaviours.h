#pragma once
// The behaviours of units in a battle. Each unit has its own objects; EntityStateAction.cpp lists which types have
// which.

#include "battle/units/actions/EntityStateAction.h"

namespace UnitBehaviours {
using Factory = Ref<AbsEntityStateAction>();

// How a unit enters the battle: it gets its model and its place.
Factory InitializeByConfig, InitializeBattleSoldier, InitializeSpawnUnit, InitializeVirtualHero;
// Choosing a target, and a position to attack it from.
Factory FindAttackTarget, EnemyFindAttackTarget;
// Lists the targets of an enemy without a commander; at present each has one.
Factory EnemyFindTarget;
// How it walks there and shoots, or walks where the player sends it.
Factory MoveAndTryAttack;
// Guards, towers and bosses of the map.
Factory EnemySimpleAttack, EnemySoldierAttack;
Factory TriggerAttackBySkill;
// Test units.
Factory SingleSoldierLoad, MultipleSoldierLoad, MultipleUpdate;
}  // namespace UnitBehaviours
