/*
 * Puts a badge over a city on the world map by renting its picture from the map layer's cache and
 * hanging it under the item's own node. The config id is turned into a name, which serves both as
 * the bundle and as the asset inside it. An item holds at most one rented object: a new rent gives
 * the old one back first, and destruction gives back the last. The factory creates a HUD item only
 * for names in its fixed list, then lets that item fetch its picture.
 */
#include "player/decorations/views/BadgeHudItems.h"

#include "app/KelSystemManager.h"
#include "engine/ui/Canvas.h"
#include "player/decorations/PersonalDecoInfo.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "ui/effects/CanvasRenderers.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/scene/BigMapLayer.h"

namespace {

// Each lies in a bundle of its name.
constexpr std::string_view flatBadges[] = {"E_UI_MainCityBadge_yinghua",
                                           "E_UI_dingduanfufei_lv1",
                                           "E_UI_dingduanfufei_lv2",
                                           "E_huizhang_5021",
                                           "E_huizhang_5021_jp",
                                           "E_huizhang_5022",
                                           "E_huizhang_wanshengjie_2019",
                                           "E_crossover1huizhang",
                                           "E_shengdanhuizhang_shu",
                                           "E_shengdanhuizhang_xueren",
                                           "E_yuanxiaojiehuizhang_001",
                                           "E_zhuchenghuizhang_sharenhuodong",
                                           "E_huizhang_crossover2",
                                           "MainCityEmotion",
                                           "MainCityNangua",
                                           "MainCityRainbow",
                                           "MainCityWorldCup",
                                           "cityeffect",
                                           "cityeffect2"};

// The factory's test and the rent both go through this lookup, so the name that passes the list is
// also the one that is loaded.
std::string BadgeName(int32_t id) {
    return Make<PersonalDecoInfo>(IndividuationConfig::GetDataById(id))->DisplayCcbName();
}

}  // namespace

IndividuationBadgeNodeItem::IndividuationBadgeNodeItem() {
    SetAsset("playersystem/prefab/individuation/individuationbadgenodeitem.assetbundle");
}

// Without a map layer nothing changes: an earlier picture stays rented and shown.
void IndividuationBadgeNodeItem::ShowOnMap(int32_t badgeId) {
    if (Systems().WorldMap()->TargetLayer) ShowView(badgeId, *Systems().WorldMap()->TargetLayer->BadgeCacheRoot);
}

void IndividuationBadgeNodeItem::ShowView(int32_t badgeId, CategorizedRemoteAssetBundleGameObjectCacheProperty& cache) {
    const std::string name = BadgeName(badgeId);
    Rent(name, name, cache);
}

void IndividuationBadgeNodeItem::Rent(const std::string& bundle, const std::string& name,
                                      CategorizedRemoteAssetBundleGameObjectCacheProperty& cache) {
    // This comes before the check of the name, so an empty name still clears the item. Overwriting
    // mPicture without it would lose a rented object that was never returned.
    EndUse();
    if (name.empty()) return;
    mPicture = cache.Rent(EnumLoaderType::Ui, AssetBundleLocator::CreateWithFix(bundle + "/res"), name);
    // mPicture is kept even if it has no target to attach, so that EndUse() can still return it.
    if (!mPicture || !mPicture->Target()) return;
    mPicture->Target()->SetParent(mBadge);
    mBadge->GetOrAdd<AlphaGroup>()->SetTakesHits(false);  // taps are for the city; the picture may come later
}

void IndividuationBadgeNodeItem::EndUse() {
    // The exchange empties mPicture before Return() runs, so a second call, such as OnDestroy()
    // after an explicit EndUse(), finds nothing to return.
    if (const auto rented = std::exchange(mPicture, nullptr)) rented->Return();
}

void IndividuationBadgeNodeItem::OnDestroy() {
    EndUse();
    UIItem::OnDestroy();
}

void Individuation_Badge_WithParticle::SetScaleToControlVisible(bool visible) {
    UIItem::SetScaleToControlVisible(visible);
    // Particle renderers are switched one by one in addition to the scaling. Those below inactive
    // nodes are passed over and keep their state.
    for (Ptr<ShurikenCanvasRenderer> particles : mBadge->GetAllBelow<ShurikenCanvasRenderer>(/*inactiveToo=*/false))
        particles->SetEnabled(visible);
}

Ref<UIItem> BadgeHudUIItemsFactory::GetBadgeHudItemByConfig(int32_t configId, HudView& hudRoot, Ptr<Node> followTarget,
                                                            const Vector3& offset, EnumHudLayerOrder layerOrder) {
    // Tested before CreateHud(), so that a decoration without a flat badge leaves no empty item on
    // the HUD.
    if (!std::ranges::count(flatBadges, BadgeName(configId))) return nullptr;
    const auto badge = hudRoot.CreateHud<Individuation_Badge_WithParticle>(followTarget, offset, layerOrder);
    if (badge) badge->ShowOnMap(configId);
    return badge;
}
