#pragma once
// Shows the particles of a battle or of the campaign's map: hits, deaths, signs on the ground. They are loaded once and
// reused. Those that will be needed soon are preloaded, a few in each frame.

#include <optional>

#include "assets/bundles/AssetPathUtils.h"
#include "battle/combat/BattlePool.h"
#include "battle/combat/IParticleOwnerInterface.h"
#include "engine/math/Vector.h"
#include "scene/properties/processes/BindSetProperty.h"
#include "scene/properties/processes/ProcessProperty.h"

class ILayerInterface;
class Node;
class ParticleSystem;

class ParticleIndicator : public Counted {
public:
    int32_t ID = -1;
    Ref<Node> Obj;
    int32_t OwnerId = 0;    // the launcher that keeps it for its next shots; 0: none
    int32_t RequestId = 0;  // the projectile that shows it now
};

class ParticleContainer : public Counted, public ISubsetInterface {
public:
    static constexpr int32_t UnitLimit = 20, SoldierLimit = 10;  // of preloaded copies

    struct Play {
        Vector3 position;
        std::optional<Vector3> forward;
        Vector3 scale{1, 1, 1};
        float duration = 0;                    // seconds
        Ptr<IParticleOwnerInterface> owner{};  // the particle ends when it dies
    };
    // While one of the asset plays, the next ones follow a little later, one a frame.
    void PlayParticle(const AssetBundleLocator& bundle, const std::string& asset, const Play& play);
    // In place of the one of the asset that was started last.
    void PlayParticleAndRemoveLast(const AssetBundleLocator& bundle, const std::string& asset, const Play& play);
    void PlaySingleParticle(const AssetBundleLocator& bundle, const std::string& asset, const Play& play);  // at once

    // For callers that position and return the particle themselves. With a request's id it is returned only if that
    // request still uses it, with 0 in any case. Nobody gives a `forward` yet.
    Ref<ParticleIndicator> GetFromCacheOrCreate(const AssetBundleLocator& bundle, const std::string& asset,
                                                std::optional<Vector3> forward = {});
    void CacheParticle(int32_t id, int32_t requestId);
    OrderedMap<int32_t, Ref<ParticleIndicator>> OwnerExclusiveParticles;  // by their launchers

    // Preloads `count` more copies, but only up to a limit for each asset. `isUnit`: those of the map's units come
    // faster than those of soldiers.
    void DelayLoadAssets(const AssetBundleLocator& bundle, const std::string& asset, bool isUnit, int32_t count);

    void SetSuperset(Ptr<ISupersetInterface> super) override;
    void ClearOnExiting() override;
    void ClearOnLeave() override;

private:
    struct Particle;
    struct DelayPlay {
        AssetBundleLocator bundle;
        std::vector<Play> plays;
    };
    struct Preload {
        AssetBundleLocator bundle;
        std::string asset;
    };
    Ref<Particle> Load(const AssetBundleLocator& bundle, const std::string& asset);
    Routine PlayFor(int32_t id, float duration, Ref<IParticleOwnerInterface> owner);
    Routine PlayDelayed(std::string asset);
    Routine LoadQueue(bool isUnit);

    ILayerInterface* mLayer = nullptr;
    BattlePool<std::string, Particle> mPool;  // by asset
    OrderedMap<int32_t, Ref<Particle>> mActive;
    OrderedMap<std::string, int32_t> mActiveIds;  // the latest that plays, by asset
    OrderedMap<std::string, DelayPlay> mDelayed;
    OrderedMap<std::string, int32_t> mPreloaded;  // the number requested, by asset
    std::deque<Preload> mUnitQueue, mSoldierQueue;
    Ref<ProcessWithKeyProperty> mProcesses = Make<ProcessWithKeyProperty>();
};
