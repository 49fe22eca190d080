#pragma once
// The projectiles of a battle, which are reused.

#include "battle/combat/BattleAction.h"
#include "battle/combat/BattleContainer.h"
#include "battle/combat/BattlePool.h"

class ProjectileContainer : public BattleContainer {
public:
    Ref<ProjectileProperty> GetProjectileFromCacheOrCreate(ProjectileType type);
    // Called by the projectile at its end.
    void ReturnProjectileToCache(ProjectileType type, Ptr<ProjectileProperty> projectile);

    const BattlePool<ProjectileType, ProjectileProperty>& Pool() const { return mPool; }
    void ClearOnExiting() override;

private:
    BattlePool<ProjectileType, ProjectileProperty> mPool;
    int32_t mRequestId = 0;  // of the last one made; by it a projectile knows a shared picture as its own
};
