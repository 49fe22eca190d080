#pragma once
// The badge over a city on the map.

#include "ui/main/HudView.h"

class CachedRemoteAssetBundleGameObjectProperty;
class ShurikenCanvasRenderer;
template <class TARGET>
class CategorizedCacheProperty;

// It shows an object that is rented from the map's cache.
class IndividuationBadgeNodeItem : public UIItem {
public:
    IndividuationBadgeNodeItem();

    void ShowView(int32_t badgeId, CategorizedCacheProperty<CachedRemoteAssetBundleGameObjectProperty>& cache);
    template <class CityTile>
    void SetModel(const CityTile& city) {
        ShowOnMap(city.BIllustrated);
    }
    void ShowOnMap(int32_t badgeId);
    void EndUse();  // returns the object; needed before the map keeps this item for another city

protected:
    void OnBind(Binder& node) override { node("mBadgeNode", mBadge); }
    void OnDestroy() override;
    void Rent(const std::string& bundle, const std::string& name,
              CategorizedCacheProperty<CachedRemoteAssetBundleGameObjectProperty>& cache);

    Ref<Node> mBadge;

private:
    Ref<CachedRemoteAssetBundleGameObjectProperty> mPicture;
};

// While it is hidden, it draws no particles either.
class Individuation_Badge_WithParticle : public IndividuationBadgeNodeItem {
public:
    void SetScaleToControlVisible(bool visible) override;
};

namespace BadgeHudUIItemsFactory {
// None for a decoration that has no flat badge. Cities prefer a badge's model, which all of these have today: so this
// is only for one without.
Ref<UIItem> GetBadgeHudItemByConfig(int32_t configId, HudView& hudRoot, Ptr<Node> followTarget,
                                    const Vector3& offset = {},
                                    EnumHudLayerOrder layerOrder = EnumHudLayerOrder::Bottom);
}  // namespace BadgeHudUIItemsFactory
