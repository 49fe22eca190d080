#pragma once
// Shows one place of a city: the model of a building, a blank seat, a building site. The level board, effects, signs
// and texts are attached to its nodes.

#include "engine/draw/Material.h"
#include "scene/home/HomeBuildingInfo.h"
#include "scene/properties/AssetBundleProperty.h"

class Tween;
enum class EnumBuildingType : int32_t;

class HomeRenderer : public Counted {
public:
    explicit HomeRenderer(Ptr<Node> parent) : Parent(parent) {}

    Ref<Node> Root;                // none until something is shown
    Ref<HomeBuildingInfo> HBInfo;  // of the template; null if it has none
    Ref<Node> Body, Head, Foot, Level, Effect, Center;
    std::vector<Ref<Node>> CustomEffects;

    // False when nothing can be shown. The callback runs each time a new model is shown: during the call, later, or
    // twice if there is a stand-in while the model downloads. It may destroy the renderer.
    virtual bool CreateRenderer(Callback<> onLoadOK) = 0;
    virtual void DestroyRenderer();

    // The look of a selected building. PlayFlicker tells whether it has one, which nobody needs yet.
    virtual bool PlayFlicker() { return false; }
    virtual void StopFlicker() {}

protected:
    void SetRoot(Ptr<Node> root);
    void SetPlaceholder(const std::string& name);  // everything hangs at the seat itself

    Ref<Node> Parent;

private:
    void ForgetNodes();
    Ref<Node> placeholder;
};

// One of the fixed templates: "unopenedblank", "lockedblank", "unlockedblank", "creating".
class HomeTemplateRenderer : public HomeRenderer {
public:
    HomeTemplateRenderer(Ptr<Node> parent, std::string assetName) : HomeRenderer(parent), assetName(assetName) {}

    bool CreateRenderer(Callback<> onLoadOK) override;
    void DestroyRenderer() override;

private:
    const std::string assetName;
    const Ref<AssetBundleGameObjectProperty> object = Make<AssetBundleGameObjectProperty>("RendererBase");
};

// How a building's model is found, and what belongs to it.
struct BuildingRenderParam {
    explicit BuildingRenderParam(EnumBuildingType type) : BuildingType(type) {}

    EnumBuildingType BuildingType;
    std::string AssetName;
    ::AssetBundleLocator AssetBundleLocator;
    std::string DefaultAssetName;  // stands there while the model downloads
    ::AssetBundleLocator DefaultAssetBundleLocator;
    ::AssetBundleLocator ResAssetBundleLocator;  // of the materials: so far always the model's own
    std::string DefaultMaterialAssetName;
    std::string FlickerMaterialAssetName;  // while it is selected
    // Bundle and asset of an animation that begins a frame later. Only the climbing tower has one.
    ::AssetBundleLocator RuntimeAnimatorControllerABN;
    std::string RuntimeAnimatorControllerAN;

    bool HasDefault() const {
        return !DefaultAssetBundleLocator.IsEmpty() && DefaultAssetBundleLocator != AssetBundleLocator;
    }
    // The model, and the materials that its bundle has for it.
    void SetModel(const ::AssetBundleLocator& locator, const std::string& assetName);
};

class HomeNormalBuildingRenderer : public HomeRenderer {
public:
    HomeNormalBuildingRenderer(Ptr<Node> parent, BuildingRenderParam param)
        : HomeRenderer(parent), param(std::move(param)) {}
    static AssetBundleLocator UnknownBuilding();  // what shows a building without a model

    bool CreateRenderer(Callback<> onLoadOK) override;
    void DestroyRenderer() override;
    bool PlayFlicker() override;
    void StopFlicker() override;

private:
    enum class Look { Untouched, Flickers, Restored };

    void ShowDefault();
    void OnModelLoaded(Ptr<Node> object);
    void OnUnknownLoaded(Ptr<Node> object);
    void Show(Ptr<Node> object);
    void LoadAnimatorController();
    bool ApplyLook();
    bool ShowMaterial(AssetBundleProperty<Material>& material, const std::string& assetName);
    void ReplaceMaterial(Ptr<Material> material);

    const BuildingRenderParam param;
    const Ref<AssetBundleGameObjectProperty> model = Make<AssetBundleGameObjectProperty>("RendererBase");
    const Ref<AssetBundleGameObjectProperty> standIn = Make<AssetBundleGameObjectProperty>("RendererBase");
    const Ref<AssetBundleProperty<Material>> defaultMaterial = Make<AssetBundleProperty<Material>>("default");
    const Ref<AssetBundleProperty<Material>> flickerMaterial = Make<AssetBundleProperty<Material>>("flicker");
    Callback<> onLoadOK;  // none once the model stands there
    Disposable nextFrame, animatorController;
    Ref<Tween> growth;  // enlarges the building for a moment when it is tapped
    Look look = Look::Untouched;
};
