#pragma once
// Gives every scene its camera: from a template of its own, placed and zoomed as the scene wants it, and bound to the
// scene's ground.

#include "scene/camera/CameraEntity.h"
#include "scene/core/EntityManager.h"
#include "scene/core/SceneLayer.h"
#include "scene/properties/AssetBundleProperty.h"

enum class EnumWeatherType : int32_t;

class CameraLayer : public ILayerInterface {
public:
    explicit CameraLayer(SceneObjectContext& context)
        : ILayerInterface(context, SceneType::None, LayerType::Common), entityMgr(context) {}

    EntityManager<CameraEntity>& EntityMgr() { return entityMgr; }
    Ptr<CameraEntity> CurrentCamera() const { return currentCamera; }  // of the scene entered last
    Ptr<CameraEntity> ShownCamera() const;  // none if another camera shows the scene, as in the tower defence

    // Shows rain, snow or wind in front of the world map's camera, and of no other.
    void ShowWeatherEffectInCamera(EnumWeatherType weather);

    Routine OnSwitching(SceneType from, SceneType to) override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    void OnLeave() override;
    void OnDestroy() override;

private:
    struct Kind;
    static const Kind* KindOf(SceneType type);
    void SetUp(const Kind& kind);
    Ref<Camera> TakeCamera(const Kind& kind);
    static void Place(Camera& camera, const Kind& kind);
    Ref<Camera> Load(const Kind& kind);
    Ref<CameraProbeProperty> ProbeOf(const Kind& kind) const;
    void Discard(const char* name);
    Ptr<CameraEntity> Find(const std::string& name) const;

    EntityManager<CameraEntity> entityMgr;
    Ref<CameraEntity> currentCamera;
    OrderedMap<std::string, Ref<AssetBundleRenderProperty>> loaders;  // of the camera objects, by camera
    Ref<AssetBundleRenderProperty> weatherEffect = Make<AssetBundleRenderProperty>("weathereffect");
};
