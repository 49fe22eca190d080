/*
 * Loads an effect, collects its particle systems once, and starts or stops them from that list.
 */
#include "scene/properties/looks/UIEffectProperty.h"

#include "engine/anim/ParticleSystem.h"
#include "foundation/basic/logging/QNLogger.h"
#include "ui/core/UIObject.h"

void UIEffectProperty::Init(const AssetBundleLocator& locator, const std::string& assetName, Ptr<Node> root,
                            Vector2 position) {
    // Cleared before loading, so that after a failure Play and Stop find nothing instead of the
    // previous effect's particles.
    particles.clear();
    if (!ReloadSelfManagedAsset(EnumLoaderType::Ui, locator, assetName))
        return QNLogger::LogError("An effect can't be loaded: {0}", locator.ToString());
    LocalizeTexts(target);
    particles = target->GetAllBelow<ParticleSystem>();
    SetParent(root, /*keepWorldPlace=*/false);
    SetPos(position);
}

void UIEffectProperty::SetPos(Vector2 position) {
    if (!target) return;
    // A node with a rectangle is placed relative to its anchors.
    if (target->HasRect())
        target->SetAnchoredPosition(position);
    else
        target->SetPosition(position);
}

void UIEffectProperty::Play() {
    // The list already holds the systems at every depth, so including children would start nested
    // ones repeatedly.
    for (const Ref<ParticleSystem>& each : particles) each->Play(/*withChildren=*/false);
}

void UIEffectProperty::Stop() {
    for (const Ref<ParticleSystem>& each : particles) each->Stop(/*withChildren=*/false);
}
