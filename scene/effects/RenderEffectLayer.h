#pragma once
// Plays effects at places of the world. A stopped one is parked and taken again by the next request for the same
// effect, until the scene changes.

#include "scene/core/EntityManager.h"
#include "scene/core/SceneEntity.h"
#include "scene/core/SceneLayer.h"
#include "scene/home/HomeBuildingInfo.h"
#include "scene/properties/AssetBundleProperty.h"

class EffectPlayer;

class RenderEffectEntity : public BindingPropertyEntity {
public:
    RenderEffectEntity() : BindingPropertyEntity(EntityType::RenderEffect) {}

    Callback<> OnDurationEnd;

    static std::string CreateEffectKey(const AssetBundleLocator& locator, const std::string& assetName);
    const std::string& EffectKey() const { return key; }
    // False for an unknown bundle. While the bundle downloads, the effect is empty.
    bool CreateEffect(const AssetBundleLocator& locator, const std::string& assetName, Callback<> onLoaded);
    bool IsLoaded() const { return loaded; }

    void PlayEffect(const Vector3& mountPointWorldPosition, HomeBuildingSize homeBuildingSize);
    void PlayAnimator(const std::string& stateName);
    void StopEffect();
    void Park();  // out of sight

    void Tick() override;  // keeps it in its place, even if something moves it
    void Clear() override;

private:
    void OnLoadComplete(Ptr<Node> object);

    Ref<AssetBundleGameObjectProperty> render;
    Ref<EffectPlayer> player;
    Callback<> onLoaded;
    std::string key;
    Vector3 place;
    bool loaded = false;
};

class RenderEffectLayer : public ILayerInterface {
public:
    explicit RenderEffectLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::None), entityMgr(context) {}

    struct Candidate {
        std::string bundleName, assetName;
    };
    // The first candidate whose bundle is known; it plays once it is there. None when there is no such candidate.
    Ptr<RenderEffectEntity> PlayEffect(const std::vector<Candidate>& candidates, HomeBuildingSize homeBuildingSize,
                                       const Vector3& mountPointWorldPosition, Callback<> onDurationEnd = nullptr);
    void StopEffect(int32_t entityID);  // also what happens when its time is over
    Ptr<RenderEffectEntity> TryGetEntity(int32_t entityID) const { return entityMgr.TryGetEntity(entityID); }

    void OnUpdate() override;
    Routine OnSwitching(SceneType from, SceneType to) override;
    void OnLeave() override { entityMgr.Clear(); }
    void OnDestroy() override { ClearParked(); }

private:
    Ref<RenderEffectEntity> TakeParked(const std::string& effectKey);
    void StopAtItsEnd(RenderEffectEntity& effect, const Callback<>& onDurationEnd);
    void ClearParked();

    EntityManager<RenderEffectEntity> entityMgr;
    OrderedMap<std::string, std::vector<Ref<RenderEffectEntity>>> parked;  // by effect, the oldest first
};
