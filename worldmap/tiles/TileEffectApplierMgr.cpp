/*
 * Keeps effects in step with the state of a tile. Each Update asks every applier's condition for
 * the type to show and compares it with the shown one; only a difference returns the old effect
 * and creates another, on the body or on one of its attachment nodes. Type is other than None only
 * while Effect is held, which Update relies on when it plays a shield.
 */
#include "worldmap/tiles/TileEffectApplierMgr.h"

void TileEffectApplierMgr::AddBoolParticleApplier(EnumWorldMapTileEffectType type, Function<bool> isShown,
                                                  const Place& place) {
    AddStateParticleApplier([type, isShown] { return isShown() ? type : EnumWorldMapTileEffectType::None; }, place);
}

void TileEffectApplierMgr::AddStateParticleApplier(Function<EnumWorldMapTileEffectType> state, const Place& place) {
    mAppliers.push_back({std::move(state), place});
}

void TileEffectApplierMgr::Update(WorldMapSystem& system, CachedRenderNodeProperty& body) {
    for (Applier& applier : mAppliers) applier.Update(system, body);
}

void TileEffectApplierMgr::ClearEffects() {
    for (Applier& applier : mAppliers) applier.ClearEffect();
}

void TileEffectApplierMgr::Applier::Update(WorldMapSystem& system, CachedRenderNodeProperty& body) {
    const EnumWorldMapTileEffectType state = StateChecker();
    if (state != Type) ShowEffect(state, system, body);
    // Starts particles again that have ended. Our shields are plain domes without any, so nothing changes for them.
    if (Type == EnumWorldMapTileEffectType::Shield) Effect->Play();
}

void TileEffectApplierMgr::Applier::ShowEffect(EnumWorldMapTileEffectType type, WorldMapSystem& system,
                                               CachedRenderNodeProperty& body) {
    ClearEffect();
    const bool isOnBody = Where.Attachment == EnumWorldMapRenderNodeAttachment::None;
    const Ptr<Node> node = isOnBody ? body.Target() : body.GetAttachmentNode(Where.Attachment);
    if (node) Effect = system.RenderCacheManager().CreateEffectOn(node, type);
    // Type stays None if there is no node or no asset, so a wanted effect is tried again at the
    // next Update.
    if (!Effect) return;
    Type = type;
    Effect->SetLocationPosition(Where.Position);
    Effect->SetLocalScale(Where.Scale);
}

void TileEffectApplierMgr::Applier::ClearEffect() {
    Type = EnumWorldMapTileEffectType::None;
    // Empties the member before Return, so the same effect can't be given back twice.
    if (Effect) std::exchange(Effect, nullptr)->Return();
}
