/*
 * Fills the head of a march's target with a picture of the thing it is marching to. A tile type or
 * headquarters level becomes a model asset, the caller's render handle loads that model, and the
 * finished sprite overrides the head's usual one. Both setters end in ShowSnapshot and take the
 * handle by reference, so a handle created here lands in the caller's own variable. Sprites asked
 * for by name come straight from the sprite collection.
 */
#include "worldmap/marches/TargetHeadUtils.h"

#include "app/KelSystemManager.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingUtils.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "ui/controls/PrefabContent.h"
#include "ui/display/RenderTextureImageHandle.h"
#include "ui/effects/AdvancedImage.h"
#include "worldmap/TileType.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

namespace {

constexpr int32_t targetHeadPixels = 92;

// Gives an empty result for types without a model here, which SetBuildSpriteByName tests before it
// loads anything.
TileAsset GetBuildAssetBundleInfoByTileType(EnumTileType type, int32_t level) {
    using Models = WorldMapRenderCacheManager;
    switch (type) {
        case EnumTileType::Throne: return Models::GetBigThroneBodyRenderAssetInfo();
        // SetBuildSpriteByName passes level 0 unless told otherwise, so levels below 1 are drawn
        // as level 1.
        case EnumTileType::AllianceArea: return Models::GetAllianceAreaBodyRenderAssetInfo(std::max(level, 1));
        case EnumTileType::SmallThrone:
        case EnumTileType::MilitaryBase:  // whichever it is
            return Models::GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType::CommandoAttack);
        default: return {};
    }
}

void ShowSnapshot(const AssetBundleCacheContext& model, Ptr<UIPlayerHead> head,
                  Ref<RenderTextureImageHandle>& handler) {
    if (!handler) handler = Make<RenderTextureImageHandle>();
    // Plain pointers are captured, so the callback keeps neither the head nor the handle alive.
    const auto onLoaded = [head = head.Raw(), handle = handler.Raw()](Ref<Node> loaded) {
        // SUPERMINE: the display case for all things on the map.
        head->SetOverrideSprite(
            handle->GetSprite(loaded, EnumRTViewType::SUPERMINE, targetHeadPixels, targetHeadPixels));
    };
    handler->LoadRender(head->ImgHead()->GetNode(), model.Locator, model.AssetName, {head.Raw(), onLoaded});
}

}  // namespace

Ptr<Sprite> TargetHeadUtils::GetTargetHeadSpriteByName(const std::string& name) {
    return SpriteCollectionManager::GetSprite(name);
}

void TargetHeadUtils::SetTargetHeadSpriteByMainBuild(int32_t buildLevel, Ptr<UIPlayerHead> head,
                                                     Ref<RenderTextureImageHandle>& handler) {
    if (!head) return;
    // Without a default skin the id 0 is passed on.
    const auto skin = Systems().Player()->OwnPersonalDecoProvider.GetDefaultInfo(EnumPersonalCategory::HQSkin);
    ShowSnapshot(
        BuildingUtils::GetMainBuildRenderBundleAssetName_World(buildLevel, skin ? skin->CId : 0, /*withSetting=*/false),
        head, handler);
}

void TargetHeadUtils::SetBuildSpriteByName(EnumTileType type, Ptr<UIPlayerHead> head,
                                           Ref<RenderTextureImageHandle>& handler, int32_t level) {
    if (const auto model = GetBuildAssetBundleInfoByTileType(type, level); model && head)
        ShowSnapshot(*model, head, handler);
}
