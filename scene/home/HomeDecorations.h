#pragma once
// The moving decorations of a city. Each has a root node of its own, and its model comes from a bundle.

#include "scene/core/SceneEntity.h"
#include "scene/properties/AssetBundleProperty.h"

class HomeDecoration : public SceneEntity {
public:
    explicit HomeDecoration(const char* name)
        : SceneEntity(EntityType::Decoration), render(Make<GameObjectProperty>(name)) {}

    Ptr<GameObjectProperty> Render() const { return render; }
    // Creates the root node again. The model may be loaded later.
    virtual void CreateRender(Ptr<Node> entityParent) {
        render->DestroyTarget();
        render->CreateTarget();
        render->SetParent(entityParent, /*keepWorldPlace=*/false);
    }
    void Clear() override {
        SceneEntity::Clear();
        render->DestroyTarget();
    }

private:
    const Ref<GameObjectProperty> render;
};

// A patrol that drives through the streets. It is downloaded when it is missing.
class HomePatrolEntity : public HomeDecoration {
public:
    explicit HomePatrolEntity(const char* name = "HomePatrolEntity", const char* loaderName = "HomePatrolLoader",
                              const char* bundle = "homexunluo/res.assetbundle", const char* assetName = "HomeXunLuo")
        : HomeDecoration(name),
          bundle(bundle),
          assetName(assetName),
          patrol(Make<AssetBundleRenderProperty>(loaderName)) {}

    void OnPostEnter();      // the city is ready: the patrol may appear from the next frame on
    void StartPatrolling();  // once the newcomer's guide has ended
    void Clear() override;

protected:
    virtual void OnShown() {}
    Ptr<Node> Shown() const { return patrol->Target(); }

private:
    void StartDownloadGroup();
    void OnDownloadGroupFinish();

    const char *bundle, *assetName;
    const Ref<AssetBundleRenderProperty> patrol;
    Disposable waits;  // for the next frame, then for the download
};

// A decoration that has several skins: shows the child of "Offset" whose name is the skin's number. No city has one.
class SkinDecorateEntity : public HomePatrolEntity {
public:
    explicit SkinDecorateEntity(int32_t skinId)
        : HomePatrolEntity("SkinDecorateEntity", "SkinDecorateLoader", "skindecorate/res.assetbundle",
                           "SkinDecoratePrefab"),
          skinId(skinId) {}
    void SetSkinDecorate(int32_t newSkinId);

protected:
    void OnShown() override { SetSkinDecorate(skinId); }

private:
    int32_t skinId;
};
