/*
 * Loads a ground model under a root node and finds in it the numbered nodes, the camera probe, the
 * altitude and the decoration. LoadGround notes its arguments, clears what stood before and builds
 * anew, which lets RevertGround repeat it. TryChangeSkin swaps the decoration alone. Grid, frame
 * and indicator are loaded by separate calls, but Clear removes them together with the model.
 */
#include "scene/ground/GroundEntity.h"

#include "battle/units/properties/RTSBuildingIndicatorProperty.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "foundation/basic/Agent.h"
#include "foundation/toolkit/motion/TransformExt.h"

namespace {

// Visits a node before its children, so the order of the tree decides which one is found first.
// What follows the first occurrence of the prefix must parse as a number: with "seat", "big_seat3"
// gives 3, while "seat" alone gives nothing.
void FindNodes(Node& node, const std::string& prefix, const std::function<void(Node&, int32_t)>& found) {
    size_t at = node.Name().find(prefix);
    if (at != std::string::npos)
        if (auto number = ParseNumber<int32_t>(std::string_view(node.Name()).substr(at + prefix.size())))
            found(node, *number);
    node.VisitChildren([&](Node& child) { FindNodes(child, prefix, found); });
}

}  // namespace

void GroundProperty::FindAllNode(const std::vector<std::string>& prefixes, const std::string& startNodePath) {
    Ptr<Node> start = startNodePath.empty() || !Target() ? Target() : Target()->Find(startNodePath);
    if (!start) {
        Log::Error("the ground {0} has no {1}", Name(), startNodePath);
        return;
    }
    for (const std::string& prefix : prefixes)
        FindNodes(*start, prefix, [&](Node& node, int32_t number) {
            // Numbers are shared by all prefixes: once "seat1" is in, "toy1" is passed over and
            // isn't counted for "toy" either.
            if (nodes.Has(number)) return;
            nodes.Set(number, &node);
            counts.Set(prefix, counts.Get(prefix) + 1);
        });
}

GroundEntity::GroundEntity() : BindingPropertyEntity(EntityType::Ground) {}

bool GroundEntity::LoadGround(const AssetBundleLocator& locator, const std::string& assetName,
                              std::vector<std::string> nodePrefixes, std::string startNodePath) {
    // Noted before anything can fail, so that RevertGround can repeat a failed load too. Clear
    // leaves these four alone.
    bundle = locator;
    asset = assetName;
    prefixes = std::move(nodePrefixes);
    startPath = std::move(startNodePath);
    Clear();
    root->CreateTarget();
    root->SetParent(Agent::scenes(), /*keepWorldPlace=*/false);

    auto model = Make<GroundProperty>(asset);
    if (!model->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, asset)) {
        Log::Error("the ground {0} is missing in {1}", asset, bundle.ToString());
        return false;
    }
    // Set only after the load succeeded, since IsReady tests this pointer.
    ground = model;
    ground->SetName(asset);
    // The searches for probe, altitude and decoration start at the root, so the model has to hang
    // there first.
    ground->SetParent(*root, /*keepWorldPlace=*/false);
    if (!prefixes.empty()) ground->FindAllNode(prefixes, startPath);
    FindCameraProbe();
    if (Ptr<Node> level = root->Target()->FindDeep("Altitude"); level != nullptr) altitude = level->Position().y;
    decoration = root->Target()->FindDeep("Bg");
    return true;
}

void GroundEntity::FindCameraProbe() {
    Node& rootNode = *root->Target();
    Ptr<Node> quad = rootNode.FindDeep("CameraProbe");
    if (quad == nullptr) return;
    auto found = Make<CameraProbeProperty>(quad, rootNode.FindDeep("CameraProbeScale"),
                                           TransformExt::FindChildIfContainName(&rootNode, "CameraProbeHole"));
    if (found->HasRoom())
        probe = found;
    else  // it would hold the camera where it stands
        Log::Error("the camera probe of {0} covers no ground", asset);
}

bool GroundEntity::TryLoadGround(const AssetBundleLocator& locator, const std::string& assetName) {
    if (IsReady() && locator == bundle && assetName == asset) return false;
    LoadGround(locator, assetName);
    return true;
}

bool GroundEntity::TryChangeSkin(const AssetBundleLocator& locator) {
    if (locator == skinBundle || !root->Target()) return false;
    auto newSkin = Make<AssetBundleRenderProperty>("Bg");
    // The new skin is loaded before the old decoration is touched, so a failure leaves the city as
    // it was.
    if (!newSkin->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, "Bg")) return false;

    // Takes its parent from the old decoration, and therefore comes before that is destroyed.
    newSkin->SetParent(decoration ? decoration->Parent() : root->Target(), /*keepWorldPlace=*/false);
    // The first change removes the model's own "Bg", later ones the skin put there before.
    if (skin->Target() != nullptr)
        skin->DestroyTarget();
    else
        Destroy(decoration);  // the model's own
    skin = newSkin;
    decoration = skin->Target();
    decoration->SetSiblingIndex(0);
    skinBundle = locator;
    return true;
}

void GroundEntity::LoadHidden(AssetBundleRenderProperty& part, const AssetBundleLocator& locator,
                              const std::string& assetName) {
    if (!part.ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return;
    part.SetParent(*root, /*keepWorldPlace=*/true);
    part.SetActive(false);
}

void GroundEntity::LoadBuildingIndicator(const AssetBundleLocator& locator, const std::string& assetName) {
    // Until Clear drops the indicator, further calls change nothing, even with another bundle.
    if (indicator) return;
    indicator = Make<RTSBuildingIndicatorProperty>();
    indicator->LoadIndicator(root->Target(), locator, assetName);
}

void GroundEntity::SwitchBuildingIndicator(bool green) {
    if (indicator) indicator->Switch(green);
}

void GroundEntity::ShowBuildingIndicator(Ptr<Node> parent, float scale) {
    if (indicator) indicator->Show(parent, scale);
}

void GroundEntity::HideBuildingIndicator() {
    if (indicator) indicator->Hide();
}

// Grid, frame and skin lose their targets but stay as objects, so they can be used without a null
// check. Emptying skinBundle lets the same skin be put on again after a reload.
void GroundEntity::Clear() {
    probe = nullptr;
    decoration = nullptr;
    if (ground) ground->DestroyTarget();
    ground = nullptr;
    for (const auto& part : {grid, frame, skin}) part->DestroyTarget();
    indicator = nullptr;
    skinBundle = {};
    root->DestroyTarget();
}
