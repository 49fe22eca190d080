/*
 * Loads a marker scene and keeps it hidden under a resting parent. Show moves it under the object
 * and stretches it to the given scale, Switch swaps its green and red halves, and Hide brings it
 * back to rest. LoadIndicator has to succeed first, since Show does nothing while the marker has
 * no target.
 */
#include "battle/units/properties/RTSBuildingIndicatorProperty.h"

namespace {
constexpr const char* sides[] = {"up", "bottom", "left", "right"};
constexpr float arrowScale = 2.5f;  // relative to the size in the template
}  // namespace

void RTSBuildingIndicatorProperty::LoadIndicator(Ptr<Node> parent, const AssetBundleLocator& locator,
                                                 const std::string& assetName) {
    mRestingPlace = parent;
    mShowsGreen = true;
    mArrows = {};
    if (!mMarker->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return;
    mMarker->SetParent(parent, /*keepWorldPlace=*/true);
    for (size_t i = 0; i < mArrows.size(); ++i) {
        Arrow& arrow = mArrows[i];
        arrow.green = mMarker->GetChildByPath(std::string("green/arrow/") + sides[i]);
        arrow.red = mMarker->GetChildByPath(std::string("red/arrow_red/") + sides[i]);
        // The enlarged size is taken from the green arrow alone, so Show resizes a red arrow only
        // where its green one exists.
        if (arrow.green) arrow.size = arrow.green->LocalScale() * Vector3(arrowScale, arrowScale, 1);
    }
    mMarker->SetActive(false);
}

void RTSBuildingIndicatorProperty::Show(Ptr<Node> parent, float scale) {
    if (!mMarker->Target()) return;
    mMarker->SetActive(true);
    mMarker->SetParent(parent, /*keepWorldPlace=*/true);
    mMarker->SetLocationPosition(Vector3::Zero);
    mMarker->Target()->SetLocalScale({scale, 1, scale});
    for (const Arrow& arrow : mArrows) {
        // Divides out the marker's stretch: an arrow of width 2.5 at scale 2 is set to 1.25, which
        // the marker doubles to 2.5 again. The scale must not be zero.
        const Vector3 size{arrow.size.x / scale, arrow.size.y / scale, arrow.size.z};
        if (arrow.green) arrow.green->SetLocalScale(size);
        if (arrow.green && arrow.red) arrow.red->SetLocalScale(size);
    }
}

void RTSBuildingIndicatorProperty::Switch(bool green) {
    if (std::exchange(mShowsGreen, green) == green) return;
    if (Ptr<Node> legal = mMarker->GetChildByPath("green"); legal != nullptr) legal->SetActive(green);
    if (Ptr<Node> illegal = mMarker->GetChildByPath("red"); illegal != nullptr) illegal->SetActive(!green);
}

void RTSBuildingIndicatorProperty::Hide() {
    mMarker->SetParent(mRestingPlace, /*keepWorldPlace=*/true);
    mMarker->SetActive(false);
}
