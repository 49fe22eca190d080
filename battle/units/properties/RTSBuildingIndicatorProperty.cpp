#include "battle/units/properties/RTSBuildingIndicatorProperty.h"

namespace {
constexpr const char* sides[] = {"up", "bottom", "left", "right"};
constexpr float arrowScale = 2.5f;  // relative to the size in the template
}  // namespace

void RTSBuildingIndicatorProperty::LoadIndicator(Ptr<Node> parent, const AssetBundleLocator& locator,
                                                 const std::string& assetName) {
    restingPlace = parent;
    showsGreen = true;
    arrows = {};
    if (!marker->ReloadSelfManagedAsset(EnumLoaderType::Scene, locator, assetName)) return;
    marker->SetParent(parent, /*keepWorldPlace=*/true);
    for (size_t i = 0; i < arrows.size(); ++i) {
        Arrow& arrow = arrows[i];
        arrow.green = marker->GetChildByPath(std::string("green/arrow/") + sides[i]);
        arrow.red = marker->GetChildByPath(std::string("red/arrow_red/") + sides[i]);
        if (arrow.green) arrow.size = arrow.green->LocalScale() * Vector3(arrowScale, arrowScale, 1);
    }
    marker->SetActive(false);
}

void RTSBuildingIndicatorProperty::Show(Ptr<Node> parent, float scale) {
    if (!marker->Target()) return;
    marker->SetActive(true);
    marker->SetParent(parent, /*keepWorldPlace=*/true);
    marker->SetLocationPosition(Vector3::Zero);
    marker->Target()->SetLocalScale({scale, 1, scale});
    for (const Arrow& arrow : arrows) {
        const Vector3 size{arrow.size.x / scale, arrow.size.y / scale, arrow.size.z};
        if (arrow.green) arrow.green->SetLocalScale(size);
        if (arrow.green && arrow.red) arrow.red->SetLocalScale(size);
    }
}

void RTSBuildingIndicatorProperty::Switch(bool green) {
    if (std::exchange(showsGreen, green) == green) return;
    if (Ptr<Node> legal = marker->GetChildByPath("green"); legal != nullptr) legal->SetActive(green);
    if (Ptr<Node> illegal = marker->GetChildByPath("red"); illegal != nullptr) illegal->SetActive(!green);
}

void RTSBuildingIndicatorProperty::Hide() {
    marker->SetParent(restingPlace, /*keepWorldPlace=*/true);
    marker->SetActive(false);
}
