#pragma once
// The ground model of a scene: where buildings stand, how far the camera may look, and the decoration around the city.

#include "engine/core/OrderedMap.h"
#include "scene/camera/CameraProbe.h"
#include "scene/core/SceneEntity.h"
#include "scene/properties/AssetBundleProperty.h"

class RTSBuildingIndicatorProperty;

// The loaded model, with the nodes on which things stand by their numbers.
class GroundProperty : public AssetBundleRenderProperty {
public:
    using AssetBundleRenderProperty::AssetBundleRenderProperty;

    // Nodes whose names hold a prefix with a number behind it. The first one of a number keeps it, whatever its prefix.
    // Without a path the whole model is searched.
    void FindAllNode(const std::vector<std::string>& prefixes, const std::string& startNodePath);
    Ptr<Node> GetNode(int32_t number) const { return nodes.Get(number); }
    int32_t GetPrefixIndexCount(const std::string& prefix) const { return counts.Get(prefix); }

private:
    OrderedMap<int32_t, Ref<Node>> nodes;
    OrderedMap<std::string, int32_t> counts;
};

class GroundEntity : public BindingPropertyEntity {
public:
    GroundEntity();

    SceneType BelongSceneType{};

    // Replaces everything. False leaves an empty ground.
    bool LoadGround(const AssetBundleLocator& locator, const std::string& assetName,
                    std::vector<std::string> nodePrefixes = {}, std::string startNodePath = "");
    // For battles, whose grounds have no numbered nodes. False: it stands already. One that couldn't be loaded is tried
    // again.
    bool TryLoadGround(const AssetBundleLocator& locator, const std::string& assetName);
    void RevertGround() { LoadGround(bundle, asset, prefixes, startPath); }  // as it was last loaded, without a skin
    // The decoration around the city, from another bundle. False when it is shown already or can't be had.
    bool TryChangeSkin(const AssetBundleLocator& locator);

    bool IsReady() const { return ground != nullptr; }
    Ptr<GroundProperty> CurrentGround() const { return ground; }
    Ptr<CameraProbeProperty> CameraProbe() const { return probe; }
    float Altitude() const { return altitude; }
    Ptr<Node> ScenceDecoration() const { return decoration; }

    // ---- more of a battle's ground. Both parts are hidden until somebody shows them ----
    void LoadGroundGrid(const AssetBundleLocator& locator, const std::string& assetName) {
        LoadHidden(*grid, locator, assetName);
    }
    void LoadSceneFrame(const AssetBundleLocator& locator, const std::string& assetName) {
        LoadHidden(*frame, locator, assetName);
    }
    Ptr<AssetBundleRenderProperty> GroundGrid() const { return grid; }
    Ptr<AssetBundleRenderProperty> SceneFrameLoader() const { return frame; }

    // What lies under a building that is being placed; loaded once.
    void LoadBuildingIndicator(const AssetBundleLocator& locator, const std::string& assetName);
    void SwitchBuildingIndicator(bool green);
    void ShowBuildingIndicator(Ptr<Node> parent, float scale);
    void HideBuildingIndicator();

    void Clear() override;

private:
    void LoadHidden(AssetBundleRenderProperty& part, const AssetBundleLocator& locator, const std::string& assetName);
    void FindCameraProbe();

    Ref<GameObjectProperty> root = Make<GameObjectProperty>("Ground");
    Ref<GroundProperty> ground;
    Ref<AssetBundleRenderProperty> grid = Make<AssetBundleRenderProperty>("GroundGrid");
    Ref<AssetBundleRenderProperty> frame = Make<AssetBundleRenderProperty>("SceneFrameLoader");
    Ref<AssetBundleRenderProperty> skin = Make<AssetBundleRenderProperty>("Bg");
    Ref<RTSBuildingIndicatorProperty> indicator;
    Ref<CameraProbeProperty> probe;
    Ref<Node> decoration;
    AssetBundleLocator bundle, skinBundle;
    std::string asset, startPath;
    std::vector<std::string> prefixes;
    float altitude = 0;
};
