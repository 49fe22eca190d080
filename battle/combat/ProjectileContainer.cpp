#include "battle/combat/ProjectileContainer.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "scene/core/SceneContext.h"

Ref<ProjectileProperty> ProjectileContainer::GetProjectileFromCacheOrCreate(ProjectileType type) {
    Ref<ProjectileProperty> projectile = pool.TakeIdle(type);
    if (!projectile) {
        projectile = Make<ProjectileProperty>(BattleLayer->SceneContext.Routine, *this, type, ++requestId);
        pool.SetOut(projectile);
    }
    return projectile;
}

void ProjectileContainer::ReturnProjectileToCache(ProjectileType type, Ptr<ProjectileProperty> projectile) {
    pool.Return(type, projectile);
}

void ProjectileContainer::ClearOnExiting() {
    for (const Ref<ProjectileProperty>& projectile : pool.Empty()) projectile->Clear();
    requestId = 0;
}
