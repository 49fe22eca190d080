/*
 * Plays particles by asset and puts them back into a pool when their time is over or their owner
 * dies. A play takes an idle copy or loads one, enters it in mActive by id and in mActiveIds as
 * the latest of its asset, and starts a timer process; CacheParticle undoes the entries. Plays
 * that meet a running one of the same asset wait in mDelayed. SetSuperset must come before the
 * first play, because the processes run on the layer's routine.
 */
#include "battle/combat/ParticleContainer.h"

#include "battle/flow/RoutineWaitfor.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"
#include "foundation/basic/Agent.h"
#include "scene/core/SceneContext.h"
#include "scene/properties/AssetBundleProperty.h"

namespace {
constexpr int32_t PARTICLEORDER_MAX = 32767;
Slot<int32_t> particleOrder;  // the id of the last one

// After 32767 comes 1 again, so ids stay below the keys of the delayed plays, which begin at 1 +
// 32767 = 32768.
int32_t NextParticleId() {
    *particleOrder = *particleOrder >= PARTICLEORDER_MAX ? 1 : *particleOrder + 1;
    return *particleOrder;
}
}  // namespace

struct ParticleContainer::Particle : ParticleIndicator {
    std::string AssetName;
    Ref<AssetBundleRenderProperty> Asset = Make<AssetBundleRenderProperty>("particleAsset");
    Ref<ParticleSystem> System;

    Particle() { ID = NextParticleId(); }
    void Start(const std::optional<Vector3>& forward) {
        if (!System) return;
        if (forward && *forward != Vector3::Zero) System->GetNode()->SetForward(*forward);
        System->Play();
    }
    void Park() {
        if (System) System->Stop();
        Obj->SetParent(Agent::rendercaches(), /*keepWorldPlace=*/true);
    }
};

// ---- playing ----

void ParticleContainer::PlayParticle(const AssetBundleLocator& bundle, const std::string& asset, const Play& play) {
    if (play.duration <= 0 || bundle.IsEmpty() || asset.empty()) return;
    const int32_t* playing = mActiveIds.Find(asset);
    if (!playing) return PlaySingleParticle(bundle, asset, play);
    // Asked before mDelayed[asset] creates the entry: only the first waiting play starts the
    // process, later ones just join its queue.
    const bool waits = mDelayed.Has(asset);
    DelayPlay& queue = mDelayed[asset];
    queue.bundle = bundle;
    queue.plays.push_back(play);
    if (!waits)  // under a key beyond all particles' ids, whose own processes are in the same table
        mProcesses->SetProcessAndCall(mLayer->SceneContext.Routine, *playing + PARTICLEORDER_MAX, PlayDelayed(asset),
                                      /*removeLast=*/true);
}

// Looks the queue up again after each wait, because it can grow or be cleared meanwhile. With two
// waiting plays, index 0 starts after the first wait and index 1 a frame later; after one more
// frame index 2 finds nothing, and the entry goes.
Routine ParticleContainer::PlayDelayed(std::string asset) {
    co_await RoutineWaitfor::TinyTime;
    for (size_t next = 0;; ++next) {
        const DelayPlay* queue = mDelayed.Find(asset);
        if (!queue || next >= queue->plays.size()) break;
        PlaySingleParticle(queue->bundle, asset, queue->plays[next]);
        co_await Wait::Frame{};
    }
    mDelayed.Remove(asset);
}

void ParticleContainer::PlayParticleAndRemoveLast(const AssetBundleLocator& bundle, const std::string& asset,
                                                  const Play& play) {
    if (play.duration <= 0 || bundle.IsEmpty() || asset.empty()) return;
    if (const int32_t* playing = mActiveIds.Find(asset)) {
        const int32_t id = *playing;
        // The pool hands out the copy returned last, so the new play gets this same object and id;
        // the timer of the old play must not outlive it.
        mProcesses->StopProcess(id);
        CacheParticle(id, 0);
    }
    PlayParticle(bundle, asset, play);
}

void ParticleContainer::PlaySingleParticle(const AssetBundleLocator& bundle, const std::string& asset,
                                           const Play& play) {
    const Ref<ParticleIndicator> particle = GetFromCacheOrCreate(bundle, asset);
    if (!particle) return;
    particle->Obj->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/true);
    particle->Obj->SetPosition(play.position);
    particle->Obj->SetLocalScale(play.scale);
    if (play.forward && *play.forward != Vector3::Zero) particle->Obj->SetForward(*play.forward);
    mActiveIds.Set(asset, particle->ID);
    mProcesses->SetProcessAndCall(mLayer->SceneContext.Routine, particle->ID,
                                  PlayFor(particle->ID, play.duration, play.owner), /*removeLast=*/true);
}

// Looks at the time and the owner only between waits, so a particle can outlast its duration by
// about one wait. Without an owner only the time counts.
Routine ParticleContainer::PlayFor(int32_t id, float duration, Ref<IParticleOwnerInterface> owner) {
    const double start = Clock::RealTime();
    while (Clock::RealTime() - start < duration && (!owner || !owner->IsOwnerDead()))
        co_await RoutineWaitfor::ShortTime;
    CacheParticle(id, 0);
}

// ---- the cache ----

Ref<ParticleContainer::Particle> ParticleContainer::Load(const AssetBundleLocator& bundle, const std::string& asset) {
    Ref<Particle> particle = Make<Particle>();
    particle->AssetName = asset;
    if (!particle->Asset->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, asset)) return nullptr;
    particle->Obj = particle->Asset->Target();
    particle->System = particle->Obj->GetBelow<ParticleSystem>();
    return particle;
}

// Starts no timer and makes no entry in mActiveIds; PlaySingleParticle adds both. PlayParticle
// therefore doesn't wait for a particle that another caller took here.
Ref<ParticleIndicator> ParticleContainer::GetFromCacheOrCreate(const AssetBundleLocator& bundle,
                                                               const std::string& asset,
                                                               std::optional<Vector3> forward) {
    if (bundle.IsEmpty() || asset.empty()) return nullptr;
    Ref<Particle> particle = mPool.TakeIdle(asset);
    if (!particle) {
        particle = Load(bundle, asset);
        if (!particle) return nullptr;
        // TakeIdle registers what it returns; a new one must be registered here, or Return would
        // refuse it later.
        mPool.AddInUse(particle);
    }
    mActive.Set(particle->ID, particle);
    particle->Start(forward);
    return particle;
}

void ParticleContainer::CacheParticle(int32_t id, int32_t requestId) {
    const Ref<Particle> particle = mActive.Get(id);
    // An id that isn't active is ignored, so a second return does no harm. A projectile with
    // request 12 can't take away a particle that now shows for request 15.
    if (!particle || (requestId >= 1 && requestId != particle->RequestId)) return;
    if (particle->OwnerId > 0) OwnerExclusiveParticles.Remove(particle->OwnerId);
    particle->OwnerId = 0;
    if (particle->Obj) particle->Park();
    mActive.Remove(id);
    // If 7 and then 8 of one asset were started, the end of 7 leaves the entry at 8.
    if (mActiveIds.Get(particle->AssetName) == id) mActiveIds.Remove(particle->AssetName);
    mPool.Return(particle->AssetName, particle);
}

// ---- loading what will be needed ----

void ParticleContainer::DelayLoadAssets(const AssetBundleLocator& bundle, const std::string& asset, bool isUnit,
                                        int32_t count) {
    if (bundle.IsEmpty() || asset.empty()) return;
    std::deque<Preload>& queue = isUnit ? mUnitQueue : mSoldierQueue;
    const bool isLoading = !queue.empty();
    const int32_t limit = isUnit ? UnitLimit : SoldierLimit;
    // Counts what was requested, not what is idle now, and starts again from 0 only after
    // ClearOnExiting.
    int32_t& requested = mPreloaded[asset];
    for (int32_t i = 0; i < count && requested <= limit; ++i) {
        ++requested;
        queue.push_back({bundle, asset});
    }
    if (!isLoading && !queue.empty()) LoadQueue(isUnit).Start(this);
}

// Twelve queued units load as 5, 5 and 2, with a wait after each batch; twelve soldiers take
// twelve rounds. A copy that fails to load leaves the queue without another try.
Routine ParticleContainer::LoadQueue(bool isUnit) {
    std::deque<Preload>& queue = isUnit ? mUnitQueue : mSoldierQueue;
    const int32_t atOnce = isUnit ? 5 : 1;  // soldiers arrive later: theirs can wait
    co_await RoutineWaitfor::HalfSecond;
    while (!queue.empty()) {
        for (int32_t i = 0; i < atOnce && !queue.empty(); ++i) {
            const Preload next = queue.front();
            if (Ref<Particle> particle = Load(next.bundle, next.asset)) {
                particle->Park();
                mPool.AddIdle(next.asset, particle);
            }
            queue.pop_front();
        }
        co_await RoutineWaitfor::ThirtyFPSTime;
    }
}

// ---- its life ----

void ParticleContainer::SetSuperset(Ptr<ISupersetInterface> super) {
    mLayer = dynamic_cast<ILayerInterface*>(super.Raw());
}

void ParticleContainer::ClearOnExiting() {
    // The processes stop first, so that no timer returns a particle whose target is destroyed
    // below.
    mProcesses->Clear();
    for (const Ref<Particle>& particle : mPool.Empty()) particle->Asset->DestroyTarget();
    mActive.Clear();
    mActiveIds.Clear();
    mDelayed.Clear();
    mPreloaded.Clear();
    mUnitQueue.clear();
    mSoldierQueue.clear();
    OwnerExclusiveParticles.Clear();
}

void ParticleContainer::ClearOnLeave() {
    mLayer = nullptr;
    ClearOnExiting();
}
