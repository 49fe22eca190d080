#pragma once
// Shown under an object that the player is placing on the battle's ground: its footprint with an arrow to each side,
// green where it may stand and red where it may not.

#include <array>

#include "scene/properties/AssetBundleProperty.h"

class RTSBuildingIndicatorProperty : public Counted {
public:
    ~RTSBuildingIndicatorProperty() override { Clear(); }

    // It stays hidden under the parent until it is shown.
    void LoadIndicator(Ptr<Node> parent, const AssetBundleLocator& locator, const std::string& assetName);
    void Show(Ptr<Node> parent, float scale);  // as large as the object; the arrows keep their size
    void Switch(bool green);
    void Hide();
    void Clear() { mMarker->DestroyTarget(); }

private:
    struct Arrow {
        Ref<Node> green, red;
        Vector3 size;
    };
    Ref<AssetBundleRenderProperty> mMarker = Make<AssetBundleRenderProperty>("Indicator");
    Ref<Node> mRestingPlace;
    std::array<Arrow, 4> mArrows;
    bool mShowsGreen = true;
};
