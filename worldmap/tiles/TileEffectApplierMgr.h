#pragma once
// The effects on a tile's body that follow its state: a shield while it is protected, fire while it burns. A render
// adds its appliers once; they ask its present model.

#include "worldmap/tiles/WorldMapRenderCacheManager.h"

class TileEffectApplierMgr {
public:
    struct Place {
        // None: the body itself. A body without that node doesn't show the effect.
        EnumWorldMapRenderNodeAttachment Attachment = EnumWorldMapRenderNodeAttachment::None;
        Vector3 Position;
        float Scale = 1;
    };

    void AddBoolParticleApplier(EnumWorldMapTileEffectType type, Function<bool> isShown, const Place& place);
    void AddStateParticleApplier(Function<EnumWorldMapTileEffectType> state, const Place& place);
    void Update(WorldMapSystem& system, CachedRenderNodeProperty& body);
    void ClearEffects();

private:
    struct Applier {
        Function<EnumWorldMapTileEffectType> StateChecker;
        Place Where;
        EnumWorldMapTileEffectType Type{};  // that is shown
        TileEffect Effect;

        void Update(WorldMapSystem& system, CachedRenderNodeProperty& body);
        void ShowEffect(EnumWorldMapTileEffectType type, WorldMapSystem& system, CachedRenderNodeProperty& body);
        void ClearEffect();
    };
    std::vector<Applier> mAppliers;
};
