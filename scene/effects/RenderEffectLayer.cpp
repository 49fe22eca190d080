/*
 * Shows effects at points of the world and keeps stopped ones for reuse. A request goes through
 * its candidates in order: a parked effect with the same key is played at once, otherwise a new
 * entity starts to load and plays when its object arrives. When an effect is stopped or its time
 * is over, it leaves the entity manager; a loaded one is parked under its key, an unloaded one is
 * cleared. A scene switch empties both stores.
 */
#include "scene/effects/RenderEffectLayer.h"

#include "engine/anim/Animator.h"
#include "engine/text/Utf.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/extensions/VectorExtension.h"
#include "scene/effects/EffectPlayer.h"

// Asset names that differ only in ASCII case share a key, and so share parked effects. The
// bundle's name goes in as the locator gives it.
std::string RenderEffectEntity::CreateEffectKey(const AssetBundleLocator& locator, const std::string& assetName) {
    return locator.AssetBundleName() + "|" + LowerAscii(assetName);
}

bool RenderEffectEntity::CreateEffect(const AssetBundleLocator& locator, const std::string& assetName,
                                      Callback<> whenLoaded) {
    if (locator.IsEmpty() || assetName.empty()) return false;
    key = CreateEffectKey(locator, assetName);
    onLoaded = std::move(whenLoaded);
    loaded = false;
    render = Make<AssetBundleGameObjectProperty>("effect_entity_" + std::to_string(EntityID()));
    static const AssetBundleLocator empty = AssetBundleLocator::Create("effectcommon/res.assetbundle");
    AssetBundleGameObjectProperty::Placeholder placeholder;
    // The placeholder is filled in only if its own bundle exists; otherwise the default one is
    // passed.
    if (AssetBundleLoader::IsAssetBundleExist(EnumLoaderType::Scene, empty)) placeholder = {empty, "e_empty", nullptr};
    return render->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Agent::effects(), locator, assetName,
                                        {this, &RenderEffectEntity::OnLoadComplete}, placeholder) != UnknownBundle;
}

void RenderEffectEntity::OnLoadComplete(Ptr<Node> object) {
    // Without an object the entity stays unloaded: PlayEffect then only notes the place, and the
    // layer clears the entity instead of parking it.
    loaded = object != nullptr;
    if (!loaded) return;
    player = object->GetBelow<EffectPlayer>(/*inactiveToo=*/true);
    if (onLoaded) onLoaded();
}

void RenderEffectEntity::PlayEffect(const Vector3& mountPointWorldPosition, HomeBuildingSize homeBuildingSize) {
    place = mountPointWorldPosition;
    if (!loaded) return;
    // Undoes Park, which hangs the object under rendercaches.
    render->Target()->SetParent(Agent::effects());
    // Moves it now instead of at the layer's next update, so that a reused effect doesn't start
    // where it last stood.
    Tick();
    if (!player) return;
    // Handed over at each start, because StopEffect takes the callback away from the player.
    player->OnDurationEnd = OnDurationEnd;
    player->Play(homeBuildingSize);
}

void RenderEffectEntity::PlayAnimator(const std::string& stateName) {
    if (!loaded) return;
    if (Ptr<Animator> animator = render->Target()->GetBelow<Animator>(/*inactiveToo=*/true)) animator->Play(stateName);
}

void RenderEffectEntity::StopEffect() {
    onLoaded = nullptr;  // one that arrives later doesn't begin to play
    if (!player) return;
    player->OnDurationEnd = nullptr;
    player->Stop();
}

void RenderEffectEntity::Park() {
    if (render && render->Target()) render->Target()->SetParent(Agent::rendercaches());
}

void RenderEffectEntity::Tick() {
    if (loaded && render->Target() && !VectorExtension::Equal(render->Target()->Position(), place))
        render->Target()->SetPosition(place);
}

void RenderEffectEntity::Clear() {
    BindingPropertyEntity::Clear();
    // Needs the player, so it comes before the pointer is dropped and the object destroyed.
    StopEffect();
    player = nullptr;
    OnDurationEnd = nullptr;
    loaded = false;
    if (render) render->DestroyTarget();
    render = nullptr;
}

Ptr<RenderEffectEntity> RenderEffectLayer::PlayEffect(const std::vector<Candidate>& candidates, HomeBuildingSize size,
                                                      const Vector3& place, Callback<> onDurationEnd) {
    for (const Candidate& candidate : candidates) {
        if (candidate.bundleName.empty() || candidate.assetName.empty()) continue;
        const AssetBundleLocator locator = AssetBundleLocator::CreateWithFix(candidate.bundleName);
        const std::string key = RenderEffectEntity::CreateEffectKey(locator, candidate.assetName);
        if (const Ref<RenderEffectEntity> effect = TakeParked(key)) {
            // Must come before PlayEffect, which copies the callback to the player.
            StopAtItsEnd(*effect, onDurationEnd);
            effect->PlayEffect(place, size);
            return effect;
        }
        const Ref<RenderEffectEntity> effect = entityMgr.CreateEntity();
        StopAtItsEnd(*effect, onDurationEnd);
        // The entity stores this callback itself, so it captures a raw pointer; with a Ref the
        // entity would keep itself alive.
        const auto play = [effect = effect.Raw(), place, size] { effect->PlayEffect(place, size); };
        if (effect->CreateEffect(locator, candidate.assetName, {effect, play})) return effect;
        // The load couldn't begin, so the entity is given up and the next candidate gets its turn.
        entityMgr.RemoveEntity(effect);
        effect->Clear();
    }
    return nullptr;
}

// It keeps its old id: whoever knew that must have forgotten it when the effect ended.
Ref<RenderEffectEntity> RenderEffectLayer::TakeParked(const std::string& effectKey) {
    std::vector<Ref<RenderEffectEntity>>* effects = parked.Find(effectKey);
    if (!effects || effects->empty()) return nullptr;
    Ref<RenderEffectEntity> oldest = effects->front();
    effects->erase(effects->begin());
    entityMgr.AddEntity(oldest);
    return oldest;
}

void RenderEffectLayer::StopAtItsEnd(RenderEffectEntity& effect, const Callback<>& onDurationEnd) {
    // Captures the id and not the effect, which would otherwise hold a reference to itself. The
    // caller is told first, while the effect can still be found by its id; after that it is
    // parked.
    effect.OnDurationEnd = {this, [this, id = effect.EntityID(), onDurationEnd] {
                                onDurationEnd();
                                StopEffect(id);
                            }};
}

void RenderEffectLayer::StopEffect(int32_t entityID) {
    Ref<RenderEffectEntity> effect = entityMgr.TryGetEntity(entityID);
    // An effect that has left the manager isn't found, so stopping it twice doesn't park it twice.
    if (!effect) return;
    entityMgr.RemoveEntity(effect);
    effect->StopEffect();
    // Still loading or failed: there is no object worth keeping for the next request.
    if (!effect->IsLoaded()) {
        effect->Clear();
        return;
    }
    effect->Park();
    parked[effect->EffectKey()].push_back(effect);
}

void RenderEffectLayer::OnUpdate() {
    entityMgr.Foreach([](RenderEffectEntity& effect) { effect.Tick(); });
}

Routine RenderEffectLayer::OnSwitching(SceneType, SceneType) {
    entityMgr.Clear();
    ClearParked();
    return {};
}

void RenderEffectLayer::ClearParked() {
    for (const auto& effects : std::exchange(parked, {}).Values())
        for (const Ref<RenderEffectEntity>& effect : effects) effect->Clear();
}
