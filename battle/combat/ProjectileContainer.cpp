/*
 * Lends projectiles by type and takes them back, making a new one only when none of that type is
 * idle.
 */
#include "battle/combat/ProjectileContainer.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "scene/core/SceneContext.h"

Ref<ProjectileProperty> ProjectileContainer::GetProjectileFromCacheOrCreate(ProjectileType type) {
    Ref<ProjectileProperty> projectile = mPool.TakeIdle(type);
    if (!projectile) {
        // Only a new projectile draws a number; ClearOnExiting empties the pool before the count
        // restarts at 0.
        ++mRequestId;
        projectile = Make<ProjectileProperty>(BattleLayer->SceneContext.Routine, *this, type, mRequestId);
        mPool.AddInUse(projectile);
    }
    return projectile;
}

void ProjectileContainer::ReturnProjectileToCache(ProjectileType type, Ptr<ProjectileProperty> projectile) {
    mPool.Return(type, projectile);
}

void ProjectileContainer::ClearOnExiting() {
    for (const Ref<ProjectileProperty>& projectile : mPool.Empty()) projectile->Clear();
    mRequestId = 0;
}
