#pragma once
// Particles over a view: loaded, placed, played.

#include "scene/properties/AssetBundleProperty.h"

class ParticleSystem;

class UIEffectProperty final : public AssetBundleRenderProperty {
public:
    explicit UIEffectProperty(std::string name = "UIEffectProperty") : AssetBundleRenderProperty(std::move(name)) {}

    // Without an asset's name it is the bundle's first.
    void Init(const AssetBundleLocator& locator, const std::string& assetName, Ptr<Node> root, Vector2 position = {});
    void Init(const AssetBundleLocator& locator, Ptr<Node> root) { Init(locator, "", root); }
    void SetPos(Vector2 position);
    void Play();
    void Stop();

private:
    RefList<ParticleSystem> particles;
};
