#include "scene/ground/GroundEntity.h"

#include <algorithm>
#include <cctype>

#include "engine/text/Parse.h"
#include "foundation/basic/Agent.h"

namespace {

void FindNodes(Node& node, const std::string& prefix, const std::function<void(Node&, int32_t)>& found) {
    size_t at = node.Name().find(prefix);
    if (at != std::string::npos)
        if (auto number = ParseNumber<int32_t>(std::string_view(node.Name()).substr(at + prefix.size())))
            found(node, *number);
    node.VisitChildren([&](Node& child) { FindNodes(child, prefix, found); });
}

bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    return std::search(text.begin(), text.end(), part.begin(), part.end(), [](char a, char b) {
               return std::tolower(static_cast<unsigned char>(a)) == std::tolower(static_cast<unsigned char>(b));
           }) != text.end();
}

void CollectHoles(Node& node, std::vector<Ref<Node>>& holes) {
    if (ContainsIgnoringCase(node.Name(), "CameraProbeHole")) holes.push_back(&node);
    node.VisitChildren([&](Node& child) { CollectHoles(child, holes); });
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
            if (nodes.Has(number)) return;
            nodes.Set(number, &node);
            counts.Set(prefix, counts.Get(prefix) + 1);
        });
}

bool GroundEntity::LoadGround(const AssetBundleLocator& locator, const std::string& assetName,
                              const std::vector<std::string>& nodePrefixes, const std::string& startNodePath) {
    Clear();
    loadedBundle = locator;
    loadedAsset = assetName;
    root->CreateTarget();
    root->SetParent(Agent::scenes(), false);

    auto model = Make<GroundProperty>(assetName);
    if (!model->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) {
        Log::Error("the ground {0} is missing in {1}", assetName, locator.ToString());
        return false;
    }
    ground = model;
    ground->SetParent(*root, false);
    if (!nodePrefixes.empty()) ground->FindAllNode(nodePrefixes, startNodePath);

    Node& whole = *root->Target();
    if (Ptr<Node> quad = whole.FindDeep("CameraProbe"); quad.WasSet()) {
        std::vector<Ref<Node>> holes;
        CollectHoles(whole, holes);
        probe = Make<CameraProbeProperty>(quad, whole.FindDeep("CameraProbeScale"), holes);
    }
    if (Ptr<Node> level = whole.FindDeep("Altitude"); level.WasSet()) altitude = level->Position().y;
    decoration = whole.FindDeep("Bg");
    return true;
}

bool GroundEntity::TryLoadGround(const AssetBundleLocator& locator, const std::string& assetName) {
    if (locator == loadedBundle && assetName == loadedAsset) return false;
    LoadGround(locator, assetName);
    return true;
}

bool GroundEntity::TryChangeSkin(const AssetBundleLocator& locator) {
    if (locator == skinBundle) return false;
    auto next = Make<AssetBundleRenderProperty>("Bg");
    if (!next->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, "Bg")) return false;

    next->SetParent(decoration ? decoration->Parent() : root->Target(), false);
    if (skin->Target().WasSet())
        skin->DestroyTarget();
    else
        Destroy(decoration);  // the model's own
    skin = next;
    decoration = skin->Target();
    decoration->SetSiblingIndex(0);
    skinBundle = locator;
    return true;
}

void GroundEntity::LoadHidden(AssetBundleRenderProperty& part, const AssetBundleLocator& locator,
                              const std::string& assetName) {
    if (!part.ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return;
    part.SetParent(*root, true);
    part.SetActive(false);
}

void GroundEntity::Clear() {
    probe = nullptr;
    decoration = nullptr;
    if (ground.WasSet()) ground->DestroyTarget();
    ground = nullptr;
    for (const auto& part : {grid, frame, skin}) part->DestroyTarget();
    skinBundle = {};
    root->DestroyTarget();
}
