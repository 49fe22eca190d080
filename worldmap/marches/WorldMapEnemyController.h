#pragma once
// The marches that come against the player.

#include "engine/reactive/ReactiveCollection.h"

class WorldMapEnemyController : public Counted {
public:
    ReactiveCollection<Ref<Counted>> Enemies;
};
