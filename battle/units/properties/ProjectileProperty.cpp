/*
 * Leads a shot through muzzle flash, flight, hit and end, and shows a particle for each picture.
 * The pictures' root objects are made once and reused, while the particles are borrowed from the
 * battle's particle container. One of the doom calls ends the shot: it starts the last action,
 * forgets the shot's settings and leaves a routine to hide what is still seen and return the shot
 * to its container.
 */
#include "battle/units/properties/ProjectileProperty.h"

#include "battle/combat/ParticleContainer.h"
#include "battle/combat/ProjectileContainer.h"
#include "battle/combat/effects/RTSEffect.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "engine/time/Clock.h"
#include "foundation/basic/Agent.h"

ProjectileProperty::ProjectileProperty(Ref<RoutineObjectProperty> routine, ProjectileContainer& container,
                                       ProjectileType type, int32_t requestUid)
    : ActionHolder(std::move(routine)), Type(type), RequestUID(requestUid), Container(&container) {}

void ProjectileProperty::OnMade() {
    for (auto [picture, name] :
         {std::pair(&mFly, "projectileFly"), {&mFlare, "projectileFlare"}, {&mHit, "projectileHit"}}) {
        picture->root = Make<GameObjectProperty>(name);
        picture->root->CreateTarget();
        picture->root->SetParent(Agent::rendercaches(), /*keepWorldPlace=*/true);
    }
    Bind(ProjectileActionRows(), Type);
}

Ref<RTSActiveEntity> ProjectileProperty::Launcher() const { return mLauncher.Lock(); }
Ref<RTSActiveEntity> ProjectileProperty::Target() const { return mTarget.Lock(); }
ParticleContainer& ProjectileProperty::Particles() const { return *Container->BattleLayer->Particles; }

void ProjectileProperty::SetWeaponEffectCfg(const RefList<RTSEffect>& weaponEffects) {
    mEffects = weaponEffects;
    // Kept apart from the list, because Doom forgets the effects at once, while a delayed
    // HideFlight must still know whether the flying particle is shared.
    mHasSectorEffect = std::any_of(weaponEffects.begin(), weaponEffects.end(),
                                   [](const Ref<RTSEffect>& effect) { return effect->HasSectorEffect(); });
}

void ProjectileProperty::TryAction(ProjectileActionType step) {
    if (IsActive()) Begin(step, /*stopsEarlier=*/true, this);
}

// ---- its pictures ----

void ProjectileProperty::Place(Picture& picture, const Vector3& position, const Vector3& forward) {
    // Brings the root back from the render caches, where Hide parks it between uses.
    picture.root->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
    picture.root->SetPosition(position);
    picture.root->SetForward(forward);
}

void ProjectileProperty::Hang(Picture& picture, Ptr<ParticleIndicator> particle) {
    // Without a particle the root stays in place but shows nothing, and there is no id to give
    // back later.
    if (!particle || !particle->Obj) return;
    picture.particles.push_back(particle->ID);
    particle->Obj->SetParent(picture.root->Target());
    // A reused particle may still have the placement of its last use; after this the root alone
    // decides where it is and where it points.
    particle->Obj->SetLocalPosition(Vector3::Zero);
    particle->Obj->SetLocalRotation(Quaternion());
    particle->Obj->SetLocalScale(Vector3::One);
}

// Shots that strike a sector share one particle, which the launcher's next shot takes over.
Ref<ParticleIndicator> ProjectileProperty::TakeSectorParticle(const RTSActiveEntity& from) {
    OrderedMap<int32_t, Ref<ParticleIndicator>>& shared = Particles().OwnerExclusiveParticles;
    Ref<ParticleIndicator> particle = shared.Get(from.LauncherID());
    if (!particle) {
        particle = Particles().GetFromCacheOrCreate(from.ProjectileBoundleName(), from.ProjectileAssetName());
        if (!particle) return nullptr;
        particle->OwnerId = from.LauncherID();
        shared.Set(from.LauncherID(), particle);
    }
    // Also renumbers a particle that was already there. If shot 7 takes it over from shot 4, its
    // number becomes 7, and when shot 4 hides its flight with the number 4, the particle stays.
    particle->RequestId = RequestUID;
    return particle;
}

void ProjectileProperty::ShowFly(const RTSActiveEntity& from) {
    const Ref<ParticleIndicator> particle =
        mHasSectorEffect ? TakeSectorParticle(from)
                         : Particles().GetFromCacheOrCreate(from.ProjectileBoundleName(), from.ProjectileAssetName());
    Place(mFly, FirePosition, FireForward);
    // Gives OnTargetLostDoom a valid place even if the target is lost before the first move.
    FlyPosition = FirePosition;
    Hang(mFly, particle);
}

void ProjectileProperty::ShowHit(const Vector3& position) {
    Place(mHit, position, -FireForward);
    const Ref<RTSActiveEntity> from = Launcher();
    // The particle's names come from the launcher, so once that is gone, the hit is placed but not
    // shown.
    if (!from) return;
    const ProjectileNameProperty& names = from->ProjectileName();
    Hang(mHit, Particles().GetFromCacheOrCreate(names.HitParticleBoundle, names.HitParticle));
}

void ProjectileProperty::Hide(Picture& picture, int32_t requestId) {
    // The list is emptied as it is read, so hiding a picture twice doesn't return its particles
    // twice.
    for (int32_t id : std::exchange(picture.particles, {})) Particles().CacheParticle(id, requestId);
    picture.root->SetParent(Agent::rendercaches(), /*keepWorldPlace=*/true);
}

// A shared particle that a later shot has taken over has that shot's number, and stays.
void ProjectileProperty::HideFlight() {
    Hide(mFly, mHasSectorEffect ? RequestUID : 0);
    Hide(mFlare);
}

// ---- its life ----

void ProjectileProperty::OnFlare(Ref<SkillDescriptionProperty> description) {
    if (!IsActive()) return;
    Description = std::move(description);
    TryAction(ProjectileActionType::Flare);
}

void ProjectileProperty::OnPrepareParticle() {
    const Ref<RTSActiveEntity> from = Launcher();
    if (!IsActive() || !from) return;
    ShowFly(*from);
    Place(mFlare, FirePosition, FlareForward);
    const ProjectileNameProperty& names = from->ProjectileName();
    Hang(mFlare, Particles().GetFromCacheOrCreate(names.FlareParticleBoundle, names.FlareParticle));
}

void ProjectileProperty::MoveRenderOnFly(const Vector3& position, std::optional<Vector3> forward) {
    // Follows the shot even when the picture stays behind, because a lost target shows its hit
    // here.
    FlyPosition = position;
    if (!IsRenderFollowLogic) return;
    mFly.root->SetPosition(position);
    if (forward) mFly.root->SetForward(*forward);
}

void ProjectileProperty::OnHit(const Vector3& position) {
    if (!IsActive()) return;
    // Set before the hit action begins, since that action is given this shot and may read it.
    HitPosition = position;
    ShowHit(position);
    TryAction(ProjectileActionType::Hit);
}

void ProjectileProperty::OnHitDoom(bool delayed, float delay) { Doom(ProjectileActionType::HitDoom, delayed, delay); }
void ProjectileProperty::OnTargetLostDoom(bool delayed, float delay) {
    if (IsActive()) ShowHit(FlyPosition);
    Doom(ProjectileActionType::TargetDeadDoom, delayed, delay);
}
void ProjectileProperty::OnTimeoutDoom() { Doom(ProjectileActionType::TimeoutDoom, /*delayed=*/false, 0); }

void ProjectileProperty::Doom(ProjectileActionType how, bool delayed, float delay) {
    if (!IsActive()) return;
    // Begins before ForgetShot, so the action still finds the effects, description and factors of
    // the shot when it starts.
    TryAction(how);
    ForgetShot();
    // Without a delay the flight vanishes now and only the hit stays for a while. With one, flight
    // and hit both remain until the wait is over.
    if (!delayed) HideFlight();
    mProcess->SetProcessAndCall(ProjectileActionType::DelayDoom, delayed ? HideAndReturnAfter(delay) : ReturnAfterHit(),
                                /*removeLast=*/true);
}

::Routine ProjectileProperty::ReturnAfterHit() {
    co_await RoutineWaitfor::OneSecond;  // the hit is still seen
    Return();
}

::Routine ProjectileProperty::HideAndReturnAfter(float delay) {
    // The time is checked only after each wait of half a second, so a delay of 0.7 ends at about
    // 1.0, and a delay of 0 doesn't wait at all.
    const double start = Clock::RealTime();
    while (Clock::RealTime() - start < static_cast<double>(delay)) co_await RoutineWaitfor::HalfSecond;
    HideFlight();
    Return();
}

void ProjectileProperty::Return() {
    Hide(mHit);
    mHasSectorEffect = false;
    // Comes last, because the container may reuse the shot from here on.
    Container->ReturnProjectileToCache(Type, this);
}

void ProjectileProperty::ForgetShot() {
    // Leaves no list, which is not the same as an empty one: without a list the launcher's own
    // effects count, with an empty list none do.
    mEffects.reset();
    Description = nullptr;
    EffectLevel = {};
    DamageFactor = {};
}

void ProjectileProperty::Clear() {
    ForgetShot();
    mHasSectorEffect = false;
    ClearActions();
    Container = nullptr;
    mLauncher = {};
    for (Picture* each : {&mFly, &mFlare, &mHit}) {
        // The ids are only forgotten here, not handed back to the particle container as Hide does.
        each->particles.clear();
        each->root->DestroyTarget();
    }
}
