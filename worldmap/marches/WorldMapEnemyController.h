#pragma once
// The marches that come against the player.

#include "engine/reactive/ReactiveCollection.h"
#include "worldmap/marches/EnemyModel.h"

class WorldMapEnemyController : public Counted {
public:
    ReactiveCollection<Ref<EnemyModel>> Enemies;
};
