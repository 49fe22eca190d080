/*
 * Draws the border on one tile as rented effects, one for each direction bit that is set. A call
 * with the same tile and border changes nothing; otherwise the old effects go back before new ones
 * are rented. Detach also forgets the border, so the same one can be drawn again.
 */
#include "worldmap/tiles/AreaRangeRender.h"

#include "engine/text/Format.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

constexpr float borderOffset = 0.462f;  // from the tile's middle: just inside its edge, beside its neighbour's border
constexpr struct {
    int32_t flag;
    const char* name;  // in its effect's
    float x, z;
} borderEdges[] = {{RangeRenderDiretion::Left, "left", -borderOffset, 0},
                   {RangeRenderDiretion::Top, "top", 0, borderOffset},
                   {RangeRenderDiretion::Right, "right", borderOffset, 0},
                   {RangeRenderDiretion::Bottom, "bottom", 0, -borderOffset}};

}  // namespace

void AreaRangeRender::AttachWithData(RapidVector2Int location, const RangeRenderProperty& border) {
    // Without a layer nothing is remembered, so a later call with the same values still draws.
    if ((location == mLocation && border == mShown) || !mSystem.TargetLayer) return;
    Detach();
    mLocation = location;
    mShown = border;
    const Vector3 center = mSystem.TargetLayer->GetTileCenterInWorld(location, /*tileLength=*/1, /*height=*/0.01f);
    for (const auto& edge : borderEdges) {
        // Directions of 5 are 1 + 4, so the left and right edges are drawn.
        if (!(border.Directions & edge.flag)) continue;
        const std::string bundle =
            Format("worldmapcityeffects/prefab/e_bigmap_area_{0}_{1}", border.IsSelf ? "self" : "other", edge.name);
        const TileEffect effect = mSystem.RenderCacheManager().CreateEffectOn(
            mSystem.TargetLayer->AreaRangeRoot->Target(), WorldMapRenderCacheManager::Asset(bundle));
        if (effect) mAreaEffects.emplace_back(effect)->SetLocationPosition(center + Vector3{edge.x, 0, edge.z});
    }
}

void AreaRangeRender::Detach() {
    mShown = {};
    // The list is emptied before the effects go back, so none is returned twice.
    for (const TileEffect& effect : std::exchange(mAreaEffects, {})) effect->Return();
}
