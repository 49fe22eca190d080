#include "worldmap/tiles/AreaRangeRender.h"

#include "engine/text/Format.h"
#include "worldmap/scene/BigMapLayer.h"

void AreaRangeRender::AttachWithData(RapidVector2Int location, const RangeRenderProperty& directions) {
    constexpr float out = 0.462f;  // just inside the tile's edge, beside the border of its neighbour
    static constexpr struct {
        int32_t flag;
        const char* name;
        float x, z;
    } edges[] = {{RangeRenderDiretion::Left, "left", -out, 0},
                 {RangeRenderDiretion::Top, "top", 0, out},
                 {RangeRenderDiretion::Right, "right", out, 0},
                 {RangeRenderDiretion::Bottom, "bottom", 0, -out}};
    if ((location == mLocation && directions == mShown) || !mSystem.TargetLayer) return;
    Detach();
    mLocation = location;
    mShown = directions;
    const Vector3 center = mSystem.TargetLayer->GetTileCenterInWorld(location, 1, 0.01f);
    for (const auto& edge : edges) {
        if (!(directions.Directions & edge.flag)) continue;
        const std::string bundle =
            Format("worldmapcityeffects/prefab/e_bigmap_area_{0}_{1}", directions.IsSelf ? "self" : "other", edge.name);
        const TileEffect effect = mSystem.RenderCacheManager().CreateEffectOn(
            mSystem.TargetLayer->AreaRangeRoot->Target(), WorldMapRenderCacheManager::Asset(bundle));
        if (effect) mAreaEffects.emplace_back(effect)->SetLocationPosition(center + Vector3{edge.x, 0, edge.z});
    }
}

void AreaRangeRender::Detach() {
    mShown = {};
    for (const TileEffect& effect : std::exchange(mAreaEffects, {})) effect->Return();
}
