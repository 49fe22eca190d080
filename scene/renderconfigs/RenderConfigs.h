#pragma once
// Each hero, entity, weapon, armour and effect has a config asset that names the bundles of its parts. The config has a
// bundle of its own, "tank_a/prefab/tank_a_config", and is found by its plain name, too:
//
//   Ptr<HeroRenderConfig> tank = RenderConfigTotalManager::Instance().GetRenderConfig<HeroRenderConfig>("Tank A");
//
// Nobody uses them yet.

#include "engine/assets/Asset.h"
#include "engine/core/OrderedMap.h"
#include "foundation/toolkit/motion/TransformRecords.h"

enum class RenderConfigFlag { All = 2, Effect = 4, Entity = 8, Hero = 16, Weapon = 32, Armor = 64 };

struct RenderBundle {
    ManifestType Manifest = ManifestType::none;
    std::string AssetBundleName;
    int32_t AssetBundleIndex = -1;  // in the list of all bundles (AssetBundleIndex.h)
    void ListFields(Fields& f) {
        f("manifest", Manifest)("assetBundleName", AssetBundleName)("assetBundleIndex", AssetBundleIndex);
    }
};

class BaseRenderConfig : public Asset {
public:
    std::string Describe;
    RenderBundle Own;

    virtual RenderConfigFlag Kind() const = 0;
    void ListFields(Fields& f) override { f("describe", Describe)("own", Own); }
};

class EffectRenderConfig final : public BaseRenderConfig {
public:
    static constexpr const char* Missing = "There is no effect {0}";
    float Duration = 0;

    RenderConfigFlag Kind() const override { return RenderConfigFlag::Effect; }
    void ListFields(Fields& f) override;
};

enum class HeroFeature { None = 0, Jay = 1, Benjaman = 2, Johan = 3, Claiborn = 4, MaxCount = 5 };
ENUM_NAMES(HeroFeature, None, Jay, Benjaman, Johan, Claiborn, MaxCount)

class ArmorRenderConfig final : public BaseRenderConfig {
public:
    static constexpr const char* Missing = "There is no armour {0}";
    HeroFeature Feature = HeroFeature::None;  // the hero whose armour it is
    std::vector<RenderBundle> Prefabs;

    RenderConfigFlag Kind() const override { return RenderConfigFlag::Armor; }
    void ListFields(Fields& f) override;
};

// The config of a model that has effects of its own.
class PartsRenderConfig : public BaseRenderConfig {
public:
    enum class EffectName { None = 0, Death_Effect = 1, Hurt_Effect = 2, Attack_Effect = 3 };
    friend ENUM_NAMES(EffectName, None, Death_Effect, Hurt_Effect, Attack_Effect);

    struct Effect : RenderBundle {
        EffectName Name = EffectName::None;
        void ListFields(Fields& f);
    };
    std::vector<Effect> Effects;

    const Effect* FindEffect(EffectName findName) const;  // the first one; none for None
    void ListFields(Fields& f) override;
};

class EntityRenderConfig final : public PartsRenderConfig {
public:
    static constexpr const char* Missing = "There is no entity {0}";
    RenderConfigFlag Kind() const override { return RenderConfigFlag::Entity; }
};

class HeroRenderConfig final : public PartsRenderConfig {
public:
    static constexpr const char* Missing = "There is no hero {0}";
    RenderConfigFlag Kind() const override { return RenderConfigFlag::Hero; }
};

class WeaponRenderConfig final : public PartsRenderConfig {
public:
    static constexpr const char* Missing = "There is no weapon {0}";
    int32_t Id = 0;

    RenderConfigFlag Kind() const override { return RenderConfigFlag::Weapon; }
    void ListFields(Fields& f) override;
};

class RenderConfigTotalManager {
public:
    static RenderConfigTotalManager& Instance();

    // By its name, or by its bundle's, which ends in ".assetbundle" or ".ab". None, after a line in the log, when there
    // is none of that class.
    template <class T>
    Ptr<T> GetRenderConfig(const std::string& name) {
        Ptr<T> config = Cast<T>(Find(name));
        if (!config) Log::Error(T::Missing, name);
        return config;
    }
    Ptr<BaseRenderConfig> getRenderConfigByName(const std::string& name);
    Ptr<BaseRenderConfig> getRenderConfigByAssetBundleName(const std::string& assetBundleName);

    void Clear(int32_t flags);  // forgets those of these kinds

private:
    Ptr<BaseRenderConfig> Find(const std::string& name);

    OrderedMap<std::string, Ref<BaseRenderConfig>> loaded;  // by bundle
};
