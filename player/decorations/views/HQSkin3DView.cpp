/*
 * Shows the main building's model for a skin and level, in a pose taken from a small table.
 * ShowSkin() has to resolve the model first, because a preview finds its pose by asset name, while
 * cards and cells find theirs by skin id.
 */
#include "player/decorations/views/HQSkin3DView.h"

#include "city/buildings/BuildingUtils.h"
#include "scene/properties/CategorizedCacheProperty.h"

namespace {

struct SkinFit {
    int32_t skinId;
    std::string_view asset;
    ModelImage::Pose card, cell, preview;
};
constexpr SkinFit skinFits[] = {
    {3032, "citytile_entity_wm_city_custom_32", {0.7f}, {0.7f}, {0.7f}},
    {3033, "citytile_entity_wm_city_custom_33", {0.8f}, {0.8f}, {1, 0.2f}},
    {3034, "citytile_entity_wm_city_custom_34", {0.7f}, {0.7f}, {0.7f}},
    {3041, "citytile_entity_wm_city_custom_41", {}, {0.9f, -0.3f}, {1, -0.2f}},
    {3042, "citytile_entity_wm_city_custom_42", {}, {1, -0.5f}, {1, -0.2f}},
    {3046, "citytile_entity_wm_city_custom_46", {}, {0.8f, -0.15f}, {0.8f}},
};

}  // namespace

ModelImage::Pose HQSkin3DView::PoseOf(Place place, int32_t skinId, std::string_view asset) {
    for (const SkinFit& fit : skinFits) {
        if (place == Place::Preview && fit.asset == asset) return fit.preview;
        if (place != Place::Preview && fit.skinId == skinId) return place == Place::Card ? fit.card : fit.cell;
    }
    // A skin without a row gets the default pose. A card of 3041 gets the same one, since its
    // entry is empty, while its cell is fitted with {0.9f, -0.3f}.
    return {};
}

void HQSkin3DView::ShowSkin(int32_t skinId, int32_t level, Place place) {
    const AssetBundleCacheContext model =
        BuildingUtils::GetMainBuildRenderBundleAssetName_World(level, skinId, /*withSetting=*/false);
    ShowModel({model.Locator, model.AssetName}, PoseOf(place, skinId, model.AssetName));
}
