#pragma once
// Objects that come and go as the player scrolls. A cache hands out one for an asset, and parks it far away when it is
// returned; the next who wants that asset gets it without any loading.
//
//   auto effects = Make<CategorizedParticleEffectCacheProperty>("ParticleEffectCacheRoot");
//   Ref<CachedParticleEffectProperty> smoke = effects->Rent(EnumLoaderType::Scene, locator, "");
//   smoke->Return();
//
// What is handed out stands at the origin and may still hang under the cache's root: its user gives it a parent.
// An object whose model is missing, or was destroyed with its parent, is loaded again when it is next handed out.
// Objects that are returned to a cleared cache are destroyed.

#include "foundation/basic/pools/ObjectPool.h"
#include "scene/properties/HangPointProperty.h"

class ParticleSystem;

struct AssetBundleCacheContext {
    EnumLoaderType Loader;
    AssetBundleLocator Locator;
    std::string AssetName;

    std::string Category() const { return EnumText(Loader) + Locator.ToString() + AssetName; }
};

template <class TARGET>
class CategorizedCacheProperty;

// An object of a cache. It knows its asset and its cache.
template <class TARGET, class BASE>
class CachedProperty : public BASE {
public:
    const AssetBundleCacheContext& Context() const { return context; }
    void Return() {
        Ref<TARGET> self = static_cast<TARGET*>(this);
        if (Ref<CategorizedCacheProperty<TARGET>> owner = cache.Lock())
            owner->Return(self);
        else
            self->DestroyTarget();
    }

protected:
    template <class... Args>
    explicit CachedProperty(const AssetBundleCacheContext& context, const Args&... args)
        : BASE(context.AssetName, args...), context(context) {}

    // ---- called by the cache, like LoadAsset; a target replaces them if necessary ----
    friend CategorizedCacheProperty<TARGET>;
    bool IsLoaded() const { return bool(this->Target()); }
    void OnRent() {}
    void OnReturn() {}

    AssetBundleCacheContext context;

private:
    Weak<CategorizedCacheProperty<TARGET>> cache;
};

template <class TARGET>
class CategorizedCacheProperty : public Counted {
public:
    using Maker = Function<Ref<TARGET>, AssetBundleCacheContext>;
    explicit CategorizedCacheProperty(std::string name, Maker make = &Make<TARGET, const AssetBundleCacheContext&>)
        : OffsetScreenRoot(Make<GameObjectProperty>(std::move(name))), make(std::move(make)) {}
    ~CategorizedCacheProperty() override { Dispose(); }
    void OnMade() override {
        if constexpr (std::is_base_of_v<GameObjectProperty, TARGET>) OffsetScreenRoot->CreateTarget();
    }

    const Ref<GameObjectProperty> OffsetScreenRoot;  // under which returned objects are parked

    Ref<TARGET> Rent(EnumLoaderType loader, const AssetBundleLocator& locator, const std::string& assetName) {
        const AssetBundleCacheContext context{loader, locator, assetName};
        return PoolOf(context.Category()).Rent(context);
    }
    void Return(const Ref<TARGET>& target) {
        if (Pool* pool = pools.Find(target->Context().Category()))
            pool->Return(target);
        else
            target->DestroyTarget();
    }
    void Clear() {
        for (auto& [category, pool] : std::exchange(pools, {})) pool.Clear();
    }
    void Dispose() {
        Clear();
        OffsetScreenRoot->DestroyTarget();
    }

    void Statistics(const Callback<std::string, ObjectPoolStatistics>& handler) const {  // of each category
        for (const auto& [category, pool] : pools) handler(category, pool.Statisttics());
    }
    std::string GetDebugDesc() const {  // how many are in use, and how many there are
        int32_t running = 0, made = 0;
        Statistics([&](const std::string&, const ObjectPoolStatistics& pool) {
            running += pool.RentCount - pool.ReturnCount;
            made += pool.CreateCount;
        });
        return std::to_string(running) + "/" + std::to_string(made) + "(R/A)";
    }

private:
    using Pool = ObjectPool<Ref<TARGET>, AssetBundleCacheContext>;

    Pool& PoolOf(const std::string& category) {
        Pool& pool = pools[category];
        if (pool.OnCreateInstance) return pool;
        pool.OnCreateInstance = [this](const AssetBundleCacheContext& context) {
            Ref<TARGET> target = make(context);
            target->cache = Ref(this);
            return target;
        };
        pool.OnBeforeRent = [](const Ref<TARGET>& target, const AssetBundleCacheContext&) {
            if (!target->IsLoaded()) target->LoadAsset();
            if constexpr (std::is_base_of_v<GameObjectProperty, TARGET>) target->SetPosition(Vector3::Zero);
            target->OnRent();
        };
        pool.OnBeforeReturn = [this](const Ref<TARGET>& target) {
            target->OnReturn();
            if constexpr (std::is_base_of_v<GameObjectProperty, TARGET>) Park(*target);
        };
        pool.OnClearInstance = [](const Ref<TARGET>& target) { target->DestroyTarget(); };
        return pool;
    }
    void Park(GameObjectProperty& target) {
        if (OffsetScreenRoot->Target())
            target.SetParent(*OffsetScreenRoot, /*keepWorldPlace=*/false);
        else
            target.RemoveFromParent();
        target.SetPosition({10000, 10000, 0});
    }

    const Maker make;
    OrderedMap<std::string, Pool> pools;
};

// ---- an asset ----

template <class T>
class CachedAssetBundleProperty final : public CachedProperty<CachedAssetBundleProperty<T>, AssetBundleProperty<T>> {
public:
    explicit CachedAssetBundleProperty(const AssetBundleCacheContext& context)
        : CachedProperty<CachedAssetBundleProperty, AssetBundleProperty<T>>(context) {}
    void LoadAsset() {
        this->ReloadSelfManagedAsset(this->context.Loader, this->context.Locator, this->context.AssetName);
    }
};
template <class T>
using CategorizedAssetBundleCacheProperty = CategorizedCacheProperty<CachedAssetBundleProperty<T>>;

// ---- an object out of a bundle ----

class CachedAssetBundleGameObjectProperty final
    : public CachedProperty<CachedAssetBundleGameObjectProperty, AssetBundleRenderProperty> {
public:
    explicit CachedAssetBundleGameObjectProperty(const AssetBundleCacheContext& context) : CachedProperty(context) {}
    void LoadAsset() { ReloadSelfManagedAsset(context.Loader, context.Locator, context.AssetName); }
};
using CategorizedAssetBundleGameObjectCacheProperty = CategorizedCacheProperty<CachedAssetBundleGameObjectProperty>;

// ---- one whose bundle may have to be downloaded: it stands in a node that is there at once ----

class CachedRemoteAssetBundleGameObjectProperty final
    : public CachedProperty<CachedRemoteAssetBundleGameObjectProperty, GameObjectProperty> {
public:
    explicit CachedRemoteAssetBundleGameObjectProperty(const AssetBundleCacheContext& context)
        : CachedProperty(context) {}
    bool IsLoaded() const { return bool(model->Target()); }
    void LoadAsset();
    void DestroyTarget() override;

private:
    Ref<AssetBundleGameObjectProperty> model =
        Make<AssetBundleGameObjectProperty>("remoteBadgeItem", /*needsParent=*/true);
};
using CategorizedRemoteAssetBundleGameObjectCacheProperty =
    CategorizedCacheProperty<CachedRemoteAssetBundleGameObjectProperty>;

// ---- particles: they play while they are rented ----

class CachedParticleEffectProperty final
    : public CachedProperty<CachedParticleEffectProperty, AssetBundleRenderProperty> {
public:
    explicit CachedParticleEffectProperty(const AssetBundleCacheContext& context) : CachedProperty(context) {}
    void LoadAsset();
    void OnRent() { Play(); }
    void OnReturn() { StopAndReset(); }

    void Play();
    void StopAndReset();
    void ReStart();  // from the beginning

private:
    RefList<ParticleSystem> particles;
};
using CategorizedParticleEffectCacheProperty = CategorizedCacheProperty<CachedParticleEffectProperty>;

// ---- models with hang points, all of one layout ----

class CachedRenderNodeProperty final : public CachedProperty<CachedRenderNodeProperty, RenderNodesProperty> {
public:
    CachedRenderNodeProperty(const AssetBundleCacheContext& context, EnumValue attachmentCapacity,
                             EnumValue bodyCapacity, const HangPointStruct& layout)
        : CachedProperty(context, attachmentCapacity, bodyCapacity), layout(layout) {}
    bool IsLoaded() const { return HasModel(); }
    void LoadAsset();

private:
    const HangPointStruct layout;
};

class CategorizedRenderNodeCacheProperty final : public CategorizedCacheProperty<CachedRenderNodeProperty> {
public:
    CategorizedRenderNodeCacheProperty(std::string name, EnumValue attachmentCapacity, EnumValue bodyCapacity,
                                       const HangPointStruct& layout)
        : CategorizedCacheProperty(std::move(name), [=](const AssetBundleCacheContext& context) {
              return Make<CachedRenderNodeProperty>(context, attachmentCapacity, bodyCapacity, layout);
          }) {}
    // None for a bundle that isn't here.
    Ref<CachedRenderNodeProperty> Rent(EnumLoaderType loader, const AssetBundleLocator& locator,
                                       const std::string& assetName);
};
