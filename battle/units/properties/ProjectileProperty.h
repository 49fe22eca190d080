#pragma once
// A shot on its way, with the particles of its muzzle flash, its flight and its hit. The battle's container keeps
// finished shots and reuses them.

#include "battle/units/actions/ActionHolder.h"
#include "scene/properties/GameObjectProperty.h"

class ParticleContainer;
class ParticleIndicator;
class ProjectileContainer;
class RTSEffect;
class SkillDescriptionProperty;

class ProjectileProperty final : public ActionHolder<ProjectileType, ProjectileActionType, Ref<ProjectileProperty>> {
public:
    // The container must outlive it. Each shot has a number of its own.
    ProjectileProperty(Ref<RoutineObjectProperty> routine, ProjectileContainer& container, ProjectileType type,
                       int32_t requestUid);
    void OnMade() override;

    const ProjectileType Type;
    const int32_t RequestUID;
    ProjectileContainer* Container;
    bool IsActive() const { return Container != nullptr; }  // until the battle is left

    // ---- the shot ----
    Ref<SkillDescriptionProperty> Description;
    Ref<RTSActiveEntity> Launcher() const;
    void SetLauncher(const Ref<RTSActiveEntity>& unit) { mLauncher = unit; }
    Ref<RTSActiveEntity> Target() const;
    void SetTarget(const Ref<RTSActiveEntity>& unit) { mTarget = unit; }
    Vector3 FireForward, FlareForward, FirePosition, TargetPosition;
    Vector3 FlyPosition, HitPosition;
    bool IsRenderFollowLogic = true;     // otherwise its picture stays where it began
    std::optional<int32_t> EffectLevel;  // in place of its launcher's
    std::optional<float> DamageFactor;   // likewise
    // In place of its launcher's, also if there are none in the list.
    const std::optional<RefList<RTSEffect>>& UnitWeaponEffects() const { return mEffects; }
    void SetWeaponEffectCfg(const RefList<RTSEffect>& weaponEffects);
    Ptr<GameObjectProperty> ProjectileFlyRoot() const { return mFly.root; }

    // ---- its life, as its actions lead it ----
    void OnFlare(Ref<SkillDescriptionProperty> description);
    void OnPrepareParticle();
    void OnFly() { TryAction(ProjectileActionType::Fly); }
    void MoveRenderOnFly(const Vector3& position, std::optional<Vector3> forward = {});
    void OnHit(const Vector3& position);
    void OnHitDoom(bool delayed = false, float delay = 0);
    void OnTargetLostDoom(bool delayed = false, float delay = 0);  // at the place that it has reached
    void OnTimeoutDoom();
    void Clear();  // when the battle is left; it isn't used again

private:
    struct Picture {  // where a particle hangs
        Ref<GameObjectProperty> root;
        std::vector<int32_t> particles;
    };
    void TryAction(ProjectileActionType step);
    ParticleContainer& Particles() const;
    void Place(Picture& picture, const Vector3& position, const Vector3& forward);
    void Hang(Picture& picture, Ptr<ParticleIndicator> particle);
    Ref<ParticleIndicator> TakeSectorParticle(const RTSActiveEntity& from);
    void ShowFly(const RTSActiveEntity& from);
    void ShowHit(const Vector3& position);
    void Hide(Picture& picture, int32_t requestId = 0);
    void HideFlight();
    void Doom(ProjectileActionType how, bool delayed, float delay);
    ::Routine ReturnAfterHit();
    ::Routine HideAndReturnAfter(float delay);
    void Return();
    void ForgetShot();

    Weak<RTSActiveEntity> mLauncher, mTarget;
    std::optional<RefList<RTSEffect>> mEffects;
    bool mHasSectorEffect = false;
    Picture mFly, mFlare, mHit;
};
